#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Widgets.h"
#include "ui/Names.h"

namespace Tovan::UI {
// A place in a list that can be scrolled to by its name.
class ScrollRectAnchor : public Component {
public:
    string Name;
    SceneEvent<> onLocated;
    RectTransform& RT() const { return static_cast<RectTransform&>(*transform); }
    void SetName(const string& name) { Name = name; }
    static void Describe(TypeBuilder<ScrollRectAnchor>& type);
};
// Scrolls a vertical list to its anchors.
class ScrollRectLocator : public Component {
public:
    void Locate(const string& anchor, bool animate, float duration);
    void Locate(ScrollRectAnchor& anchor, bool animate, float duration);
    TweenHandle Locate(const RectTransform& item, float duration);
    void LocateImmediately(const RectTransform& item);
    void UpdateAnchors() { anchors = FindDirectAnchors(); }
    vector<Ref<ScrollRectAnchor>> FindDirectAnchors() const;
    void OnCreate() override { UpdateAnchors(); }
    static void Describe(TypeBuilder<ScrollRectLocator>& type);

private:
    ScrollView& View() const;
    Vec2 PlaceOf(const RectTransform& item) const;
    vector<Ref<ScrollRectAnchor>> anchors;
};
// Shows the bar of a list while it moves.
class ScrollbarFader : public Component {
public:
    Ref<ScrollView> scrollRect;
    float fadeInDuration = 0.5f, fadeOutDuration = 1;
    bool Scrollable() const;
    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(TypeBuilder<ScrollbarFader>& type);

private:
    void OnScrolled(Vec2);
    Ref<Image> scrollbarImage;
    float fadeSpeed = 0;
};
} // namespace Tovan::UI
