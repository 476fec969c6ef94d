#pragma once
#include "engine/objects/Event.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Pointer.h"

namespace Engine {
// Not interactable: dimmed, no click, still covers what lies behind.
struct Button : Component, IPointerClick {
    bool interactable = true;
    SceneEvent<> onClick;
    bool CanPress() const; // also every group above allows it
    void OnPointerClick(const Pointer& p) override;
    static void Describe(TypeBuilder<Button>& type);
};
struct Slider : Component, IPointerDown, IDrag {
    float low = 0, high = 1;
    Ref<Image> fill;
    SceneEvent<float> onChange;
    virtual float Get() const { return value; }
    virtual void Set(float newValue); // held between low and high
    void OnPointerDown(const Pointer& p) override;
    void OnDrag(const Pointer& p) override;
    void OnEnable() override;
    static void Describe(TypeBuilder<Slider>& type);

protected:
    float value = 0;
};
struct Toggle : Component, IPointerClick {
    bool on = false;
    SceneEvent<bool> onChange;
    void OnPointerClick(const Pointer& p) override;
    static void Describe(TypeBuilder<Toggle>& type);
};
struct Dropdown : Component, IPointerClick {
    vector<string> options;
    int selected = 0;
    SceneEvent<int> onChange;
    string Caption() const;
    void OnPointerClick(const Pointer& p) override;
    static void Describe(TypeBuilder<Dropdown>& type);
};
struct InputField : Component, IPointerClick {
    string text, hint;
    int limit = 0;
    SceneEvent<string> onSubmit, onEnd, onChange; // submitting also ends the edit: both events come
    void Select(), Activate();                    // Activate opens the keyboard
    string DisplayText() const;
    void OnPointerClick(const Pointer& p) override;
    static void Describe(TypeBuilder<InputField>& type);
};
struct ScrollView : Component, IBeginDrag, IDrag, IEndDrag {
    string direction = "vertical";        // horizontal, both
    Ref<RectTransform> content, viewport; // content: the first child where none is named
    Ref<Slider> horizontalBar, verticalBar;
    bool horizontal = false, vertical = true;
    float sensitivity = 1;
    SceneEvent<Vec2> onChange;
    Vec2 Normalized() const;        // x 0 left, y 1 top
    void SetNormalized(Vec2 place); // measured with up-to-date layout, also while the view is disabled
    void SetSteps(int steps);
    void OnCreate() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnBeginDrag(const Pointer& p) override;
    void OnDrag(const Pointer& p) override;
    void OnEndDrag(const Pointer& p) override;
    static void Describe(TypeBuilder<ScrollView>& type);

private:
    Vec2 speed{0};
    bool dragging = false;
    int steps = 0;
};
} // namespace Engine
