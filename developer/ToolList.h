#pragma once
#include "foundation/MasterTool.h"
#include "ui/views/CanvasListView.h"

// The page of tools: all that MasterTool finds, by groups.
struct Tool {
    Engine::Ref<Engine::Object> provider;
    Tovan::MasterTool::ToolMethod method;
    static void Describe(Engine::TypeBuilder<Tool>&) {}
};
struct ToolGroup {
    std::string name;
    std::vector<Tool> tools;
    static void Describe(Engine::TypeBuilder<ToolGroup>&) {}
};

class ToolList : public Tovan::UI::CanvasView<Tovan::UI::DummyData> {
public:
    Tovan::UI::ListData Groups() const;
    void OnEnable() override { Refresh(); }
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<ToolList>& type);

private:
    using Providers = std::vector<Engine::Ref<Tovan::MasterTool::IToolProvider>>;
    Providers Offering() const; // those that are still there and have something to act on
    void Refresh();
    Tovan::MasterTool registry;
    Providers shown;
};
class ToolGroupView : public Tovan::UI::CanvasView<ToolGroup> {
public:
    const std::string& Name() const { return Data().name; }
    Tovan::UI::ListData Tools() const { return Tovan::UI::MakeListData(Data().tools); }
    static void Describe(Engine::TypeBuilder<ToolGroupView>& type);
};
class ToolButtonView : public Tovan::UI::CanvasView<Tool> {
public:
    bool IsText() const { return Data().method.attribute->gui; }
    std::string Label() const;
    void Invoke();
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<ToolButtonView>& type);
};
