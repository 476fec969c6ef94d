#include "ui/widgets/Padinator.h"

#include "app/NativeBridge.h"
#include "app/Settings.h"
#include "engine/drawing/Screen.h"
#include "engine/types/Format.h"
#include "foundation/Logger.h"
#include "monetisation/Mediation.h"

namespace Tovan::UI {
struct PadCondition {
    string_view name;
    bool (*holds)();
};
static bool Never() {
    return false;
}
static const PadCondition padConditions[] = {
    {"Android", [] { return Settings::Android; }},
    {"iOS", [] { return Settings::IOS; }},
    {"iPhoneX", &Never},
    {"iPhoneNotch", &Never},
    {"iPhoneDynamicIsland", &Never},
    {"Tablet", [] { return EditorSupport::DeviceUtils::IsTablet; }},
    {"AspectBasedTablet", [] { return EditorSupport::DeviceUtils::Aspect() > 0.7f; }},
    {"LongDevice", [] { return EditorSupport::DeviceUtils::Aspect() <= 0.5f; }},
    {"BannerAds", [] { return Ads::Mediation::ShouldShowAds(); }},
};
bool Padinator::ConditionInfo::Holds() const {
    for (auto& [name, holds] : padConditions)
        if (name == propertyName) return holds() != negate;
    return true;
}
string Padinator::ConditionInfo::ToText() const {
    return (negate ? "Not " : "Is ") + propertyName;
}
bool Padinator::Pad::Applies() const {
    return std::all_of(conditions.begin(), conditions.end(), [](auto& condition) { return condition.Holds(); });
}
string Padinator::Pad::ToText() const {
    string text;
    for (auto& condition : conditions) text += (text.empty() ? "" : " && ") + condition.ToText();
    return text;
}

const Padinator::Place& Padinator::Original() {
    auto& rectangle = static_cast<RectTransform&>(*transform);
    if (!original) original = {rectangle.Anchored(), rectangle.OffsetMin(), rectangle.OffsetMax(), rectangle.Size()};
    return *original;
}
Sides Padinator::SafeAreaOffsets() {
    Rect area = Screen::SafeArea();
    if (area.y < 1) return {}; // only one that leaves a gap below counts
    Vec2 share = Original().size / Screen::Size(), rest = Screen::Size() - area.Min() - area.Size();
    return {area.x * share.x, rest.y * share.y, rest.x * share.x, area.y * share.y};
}
Sides Padinator::TotalOffsets() {
    Sides total = applySafeArea ? SafeAreaOffsets() : Sides();
    for (const Pad& pad : pads)
        if (pad.Applies())
            total = {total.left + pad.offsets.left, total.top + pad.offsets.top, total.right + pad.offsets.right,
                     total.bottom + pad.offsets.bottom};
    return total;
}
void Padinator::Move(const Sides& by) {
    auto& rectangle = static_cast<RectTransform&>(*transform);
    if (reposition) return rectangle.SetAnchored(Original().position + Vec2(by.left - by.right, by.bottom - by.top));
    rectangle.SetOffsetMin(Original().offsetMin + Vec2(by.left, by.bottom));
    rectangle.SetOffsetMax(Original().offsetMax - Vec2(by.right, by.top));
}
void Padinator::Apply() {
    Move(TotalOffsets());
}
void Padinator::Restore() {
    Move({});
}
void Padinator::ResetAndApply() {
    original.reset();
    Apply();
}
static string OffsetsText(const Sides& sides) {
    return Format("({0}, {1}, {2}, {3})", sides.top, sides.right, sides.bottom, sides.left);
}
void Padinator::LogInfo() {
    Logger::Log("Padinator", "SafeArea Offets {0}, Total Offsets {1}", OffsetsText(SafeAreaOffsets()),
                OffsetsText(TotalOffsets()));
}

void Padinator::ConditionInfo::Describe(TypeBuilder<ConditionInfo>& type) {
    type.Field("negate", &ConditionInfo::negate).Field("propertyName", &ConditionInfo::propertyName);
}
void Padinator::Pad::Describe(TypeBuilder<Pad>& type) {
    type.Field("offsets", &Pad::offsets).Field("conditions", &Pad::conditions);
}
void Padinator::Describe(TypeBuilder<Padinator>& type) {
    type.Base<Component>()
        .Needs<RectTransform>()
        .Field("applySafeArea", &Padinator::applySafeArea)
        .Field("reposition", &Padinator::reposition)
        .Field("pads", &Padinator::pads);
}
REGISTER_TYPE(Padinator);
REGISTER_TYPE(iPhoneX);
} // namespace Tovan::UI
