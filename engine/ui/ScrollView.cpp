/*
 * Scrolls content inside a viewport by changing the content's local position. Place() counts how
 * far it has gone left and up from its start, and Hidden() is the largest such distance within
 * bounds. Dragging moves the content and gathers speed; OnLateUpdate() then lets it glide, pulls
 * it back from beyond the ends and tells bars and listeners. This relies on the content's pivot
 * being its upper left corner, which OnCreate() sees to.
 */
#include <algorithm>
#include <cmath>

#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace Engine {
void ScrollView::OnCreate() {
    auto& own = static_cast<RectTransform&>(*transform);
    own.clips = true;
    if (!viewport) viewport = &own;
    if (!content && own.ChildCount() > 0) content = RectTransform::Of(own.Child(0));
    // Moves the pivot to the upper left without moving the area, because Place() reads the local
    // position as that corner.
    if (content) content->MovePivot({0, 1});
}
void ScrollView::OnDisable() {
    // A view disabled in mid-drag would otherwise count as held when it returns, and would not
    // settle.
    dragging = false;
    speed = Vec2(0);
}

// ---- places ----
Vec2 ScrollView::Hidden() const {
    // Content smaller than the viewport gives 0, not a negative distance. Callers check both
    // references first.
    return glm::max(content->Size() - viewport->Size(), Vec2(0));
}
static Vec2 UpperLeft(const RectTransform& content) { // where the content begins when nothing is hidden before it
    RectTransform* above = content.ParentRect();
    Rect area = above ? above->OwnRect() : Rect();
    return {area.x, area.y + area.height};
}
Vec2 ScrollView::Place() const {
    Vec2 way = Vec2(content->LocalPosition()) - UpperLeft(*content);
    // Content lying 30 to the left of its start has place 30, and so has content lying 30 above
    // it.
    return {-way.x, way.y};
}
void ScrollView::MoveTo(Vec2 place) {
    // An axis that does not scroll keeps its present place.
    Vec2 moved = Place();
    for (int axis : {0, 1})
        if (Moves(axis)) moved[axis] = place[axis];
    content->SetLocalPosition(Vec3(UpperLeft(*content) + Vec2(-moved.x, moved.y), content->LocalPosition().z));
}
Vec2 ScrollView::Normalized() const {
    if (!content || !viewport) return {0, 1};
    Vec2 hidden = Hidden(), place = Place();
    // With 200 hidden, place 50 gives 0.75 for y. Where nothing is hidden, the answer is the
    // start: left and top.
    return {hidden.x > 0 ? place.x / hidden.x : 0, hidden.y > 0 ? 1 - place.y / hidden.y : 1};
}
void ScrollView::SetNormalized(Vec2 place) {
    if (!content || !viewport) return;
    // Layout is brought up to date from the topmost rectangle down, since Hidden() depends on the
    // sizes. Bars and listeners hear of the new place in the next OnLateUpdate().
    RectTransform* top = viewport.Get();
    while (RectTransform* above = top->ParentRect()) top = above;
    Layout::Update(*top);
    speed = Vec2(0);
    MoveTo(Hidden() * Vec2(place.x, 1 - place.y));
}
void ScrollView::SetSteps(int count) {
    steps = count;
    // Lies outside the usual range, so the next Tell() sees a change and sets the bars again.
    told = Vec2(-1);
}

// ---- moving ----
void ScrollView::OnBeginDrag(const Pointer&) {
    dragging = true;
    speed = Vec2(0);
}
void ScrollView::OnDrag(const Pointer& p) {
    constexpr float resistance = 0.4f; // beyond the ends
    Canvas* canvas = object->GetAbove<Canvas>();
    if (!dragging || !content || !viewport || !canvas) return;
    // x is turned round because a finger going left reveals what lies to the right.
    Vec2 way = Vec2(-p.delta.x, p.delta.y) / canvas->ScaleFactor(), place = Place(), hidden = Hidden();
    for (int axis : {0, 1}) {
        if (hidden[axis] <= 0) way[axis] = 0;
        // Resistance applies only further outwards: 10 units become 4 there, while the way back
        // counts in full.
        bool isBeyond = (place[axis] < 0 && way[axis] < 0) || (place[axis] > hidden[axis] && way[axis] > 0);
        if (isBeyond) way[axis] *= resistance;
    }
    MoveTo(place + way);
    // Averaged with the earlier speed to smooth out uneven frames; a frame without duration would
    // divide by zero.
    if (Time::UnscaledDelta() > 0) speed = glm::mix(speed, way / Time::UnscaledDelta(), 0.5f);
}
void ScrollView::OnEndDrag(const Pointer&) {
    dragging = false;
    if (!inertia) speed = Vec2(0);
}
void ScrollView::OnLateUpdate() {
    constexpr float slowing = 2.5f, pull = 14, still = 10; // shares a second; units a second
    if (!content || !viewport) return;
    float delta = Time::UnscaledDelta();
    if (!dragging) {
        Vec2 place = Place(), inside = glm::clamp(place, Vec2(0), Hidden());
        bool isOutside = false;
        // Half a unit of tolerance keeps rounding from starting the pull.
        for (int axis : {0, 1}) isOutside |= Moves(axis) && std::abs(place[axis] - inside[axis]) > 0.5f;
        if (isOutside) speed *= std::exp(-pull * delta);
        // The exponential makes the slowing independent of the frame rate: after 0.4 seconds about
        // 37% of the speed is left, however many frames that took.
        speed *= std::exp(-slowing * delta);
        if (glm::length(speed) < still) speed = Vec2(0);
        // Inside the bounds both places are equal and only the speed counts. Outside, a frame of
        // 0.05 seconds covers about half of the way back.
        if (isOutside || speed != Vec2(0)) MoveTo(glm::mix(place, inside, 1 - std::exp(-pull * delta)) + speed * delta);
    } else if (speed != Vec2(0))
        speed *= std::exp(-pull * delta); // a finger that rests throws nothing
    Tell();
}
void ScrollView::Tell() {
    Vec2 now = Normalized();
    if (now == told) return;
    told = now;
    auto show = [this](Ref<Slider>& bar, float share) {
        float last = float(steps - 1);
        // Five steps leave four intervals: share 0.6 becomes 2.4, rounds to 2 and shows as 0.5.
        // With fewer than two steps the share passes unrounded, which also avoids dividing by
        // zero.
        if (bar) bar->Set(bar->low + (bar->high - bar->low) * (steps > 1 ? std::round(share * last) / last : share));
    };
    show(horizontalBar, now.x);
    show(verticalBar, now.y);
    onChange(now);
}
void ScrollView::Describe(TypeBuilder<ScrollView>& type) {
    type.Base<Component>()
        .Needs<RectTransform>()
        .Field("direction", &ScrollView::direction)
        .Main()
        .Field("content", &ScrollView::content)
        .Field("viewport", &ScrollView::viewport)
        .Field("horizontalBar", &ScrollView::horizontalBar)
        .Field("verticalBar", &ScrollView::verticalBar)
        .Field("sensitivity", &ScrollView::sensitivity)
        .Field("inertia", &ScrollView::inertia)
        .Field("onChange", &ScrollView::onChange);
}
REGISTER_TYPE(ScrollView);
} // namespace Engine
