#pragma once
#include "engine/objects/Event.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Pointer.h"

namespace Engine {
struct Button : Component, IPointerClick, IPressable {
    bool interactable = true;
    SceneEvent<> onClick;
    bool IsInteractable() const override { return interactable; }
    void OnPointerClick(const Pointer& p) override;
    static void Describe(TypeBuilder<Button>& type);
};
// A value between two others. The player can change it where somebody listens; else it only shows.
class Slider : public Component, public IPointerDown, public IDrag {
public:
    float low = 0, high = 1;
    Ref<Image> fill;
    SceneEvent<float> onChange;
    virtual float Get() const { return value; }
    virtual void Set(float newValue); // held between low and high
    void OnPointerDown(const Pointer& p) override { Follow(p); }
    void OnDrag(const Pointer& p) override { Follow(p); }
    void OnEnable() override { Show(); }
    void OnLateUpdate() override { Show(); }
    static void Describe(TypeBuilder<Slider>& type);

protected:
    void Show(); // what it is set to
    float value = 0;

private:
    void Follow(const Pointer& p);
};
struct Toggle : Component, IPointerClick {
    bool on = false;
    SceneEvent<bool> onChange;
    void OnPointerClick(const Pointer& p) override;
    static void Describe(TypeBuilder<Toggle>& type);
};
class Dropdown : public Component, public IPointerClick { // each tap is the next option
public:
    vector<string> options;
    int selected = 0;
    SceneEvent<int> onChange;
    string Caption() const;
    void OnLateUpdate() override;
    void OnPointerClick(const Pointer& p) override;
    static void Describe(TypeBuilder<Dropdown>& type);
};
// Lets the player write into the text on its object.
class InputField : public Component, public IPointerClick {
public:
    string text, hint;
    int limit = 0;                                // characters; 0: any number
    SceneEvent<string> onSubmit, onEnd, onChange; // submitting also ends the edit: both events come
    void Activate();                              // opens the keyboard: what is typed goes here
    void Select() { Activate(); }
    void Submit();
    void Leave();
    bool IsActive() const;
    void OnEnable() override { Show(); }
    void OnUpdate() override;
    void OnDisable() override { Leave(); }
    void OnPointerClick(const Pointer&) override { Activate(); }
    static void Describe(TypeBuilder<InputField>& type);

private:
    void Write(const string& typed);
    void Erase();
    void Change(string newText);
    void Show();
    float erasing = 0; // seconds for which the key has been held
};
// Shows a part of its content, which a finger moves.
class ScrollView : public Component, public IBeginDrag, public IDrag, public IEndDrag {
public:
    enum Direction { Neither, Horizontal, Vertical, Both } direction = Vertical;
    Ref<RectTransform> content, viewport; // the first child, and its own rectangle, where none is named
    Ref<Slider> horizontalBar, verticalBar;
    float sensitivity = 1;
    bool inertia = true; // goes on when the finger has left
    SceneEvent<Vec2> onChange;
    bool Moves(int axis) const { return direction >> axis & 1; }
    Vec2 Normalized() const;        // x 0 left, y 1 top
    void SetNormalized(Vec2 place); // measured with up-to-date layout, also while the view is disabled
    void SetSteps(int steps);       // of its bars; 0: continuous
    void OnCreate() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnBeginDrag(const Pointer& p) override;
    void OnDrag(const Pointer& p) override;
    void OnEndDrag(const Pointer& p) override;
    static void Describe(TypeBuilder<ScrollView>& type);

private:
    Vec2 Hidden() const; // how far the content can be moved
    Vec2 Place() const;  // how far it is moved: to the left and up
    void MoveTo(Vec2 place);
    void Tell(); // bars and listeners
    Vec2 speed{0}, told{-1};
    bool dragging = false;
    int steps = 0;
};
constexpr std::pair<string_view, ScrollView::Direction> scrollDirections[] = {{"horizontal", ScrollView::Horizontal},
                                                                              {"vertical", ScrollView::Vertical},
                                                                              {"both", ScrollView::Both},
                                                                              {"neither", ScrollView::Neither}};
constexpr auto& Names(ScrollView::Direction) {
    return scrollDirections;
}
} // namespace Engine
