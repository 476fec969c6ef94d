#pragma once
#include "engine/ui/Graphics.h"
#include "ui/views/CanvasView.h"

namespace Tovan::UI {
class LayoutRebuildHelper;

struct TextTooltipData {
    string Message;
    SpriteSet SpriteAsset; // pictures in the text
};
struct TextIconTooltipViewData {
    string Message;
    Ref<Sprite> Icon;
    SpriteSet SpriteAsset;
};

// One kind of content of the tooltip.
class ITooltipView : public Component {
public:
    virtual Routine Layout() = 0; // ends when the size is right
    virtual void Cleanup() {}
};
template <class TData> class BaseTooltipView : public ITooltipView {
public:
    const TData& Data() const { return data; }
    void Setup(TData newData) {
        data = std::move(newData);
        DoSetup();
    }
    Routine Layout() override { co_await NextFrame(); }

protected:
    virtual void DoSetup() {}

private:
    TData data;
};
class TextTooltipView : public BaseTooltipView<TextTooltipData> {
public:
    Ref<Text> text;
    Ref<LayoutRebuildHelper> rebuilder;
    void DoSetup() override;
    Routine Layout() override;
    static void Describe(TypeBuilder<TextTooltipView>& type);
};
class TextIconTooltipView : public BaseTooltipView<TextIconTooltipViewData> {
public:
    Ref<Text> text;
    Ref<Image> icon;
    Ref<LayoutRebuildHelper> rebuilder;
    void DoSetup() override;
    Routine Layout() override;
    static void Describe(TypeBuilder<TextIconTooltipView>& type);
};

// The bubble of a scene: it points at a place, stays inside the screen, and leaves after a while or at the next touch.
class SimpleTooltip : public CanvasView<DummyData> {
public:
    vector<Ref<ITooltipView>> views;
    Ref<CanvasGroup> canvasGroup;
    Ref<RectTransform> pointer;
    float screenPadding = 20, pointerHeight = 10;

    template <class TView, class TData> void Show(TData data, Vec3 worldPosition, float duration) {
        for (auto& candidate : views)
            if (auto* view = dynamic_cast<TView*>(candidate.Get())) {
                Begin(*view);
                view->Setup(std::move(data));
                StartRoutine(Appear(worldPosition, duration));
                return;
            }
    }
    void Show(const string& message, Vec3 worldPosition, float duration) {
        Show<TextTooltipView>(TextTooltipData{message, {}}, worldPosition, duration);
    }
    void Hide(bool animated);
    ITooltipView* CurrentView() const { return current.Get(); }
    RectTransform& RT() const { return static_cast<RectTransform&>(*transform); }

    void OnUpdate() override;
    static void Describe(TypeBuilder<SimpleTooltip>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;

private:
    void Begin(ITooltipView& view);
    Routine Appear(Vec3 worldPosition, float duration);
    void PlaceAt(Vec3 worldPosition);
    void Vanish();
    Ref<ITooltipView> current;
};

// A bubble that stands where the designer put it.
class LocalTooltip : public Kz::KzMono {
public:
    Ref<Transform> root;
    bool hideOnScreenTap = true;
    SceneEvent<> onShow;
    Transform* Root() const { return root.Get(); }
    bool IsShowing() const { return isShowing; }
    void Show();
    void Hide();
    void HideImmediate();

    void OnCreate() override;
    void OnEnable() override { HideImmediate(); }
    void OnDestroy() override;
    static void Describe(TypeBuilder<LocalTooltip>& type);

private:
    void OnTouched() {
        if (hideOnScreenTap) Hide();
    }
    bool isShowing = false;
};
} // namespace Tovan::UI
