#include "ui/phone/EditorBannerAd.h"

#include "app/NativeBridge.h"
#include "engine/types/Format.h"
#include "engine/ui/Canvas.h"

namespace Tovan::EditorMock {
string BannerSize::ToString(string_view) const {
    return Format("{0}x{1}", width, height);
}

Vec2 EditorBannerAd::CanvasSize() const {
    return RectTransform::Of(object->GetAbove<Canvas>()->Outermost()->transform)->Size();
}
BannerSize EditorBannerAd::ActualBannerSize(const Helper::Resolution& resolution, BannerSize size, Vec2 canvasSize) {
    int pixels = int(float(size.width) / float(resolution.widthDp) * float(resolution.width));
    int width = int(canvasSize.x * (float(pixels) / float(resolution.width)));
    return {width, int(float(width) / float(size.width) * float(size.height))};
}
void EditorBannerAd::Fit() {
    constexpr float widestPhone = 0.65f, phoneDp = 1080 / 375.f, tabletDp = 1440 / 768.f; // in units of the canvas
    const bool isTablet = EditorSupport::DeviceUtils::Aspect() > widestPhone;
    const Vec2 canvas = CanvasSize(), pixels = Screen::Size(), dp = canvas / (isTablet ? tabletDp : phoneDp);
    const BannerSize size = ActualBannerSize({"", int(pixels.x), int(pixels.y), int(dp.x), int(dp.y)},
                                             isTablet ? BannerTablet : BannerPhone, canvas);
    phone->object->SetActive(!isTablet);
    tablet->object->SetActive(isTablet);
    RectTransform& strip = isTablet ? *tablet : *phone;
    const float unit = pixels.x / canvas.x;
    strip.SetSize({size.width, size.height});
    strip.SetAnchored({0, (Screen::SafeArea().y - Screen::banner) / unit});
    Screen::banner = float(size.height) * unit;
}
void EditorBannerAd::OnDisable() {
    Screen::banner = 0;
}
void EditorBannerAd::Describe(TypeBuilder<EditorBannerAd>& type) {
    type.Base<Component>().Field("phone", &EditorBannerAd::phone).Field("tablet", &EditorBannerAd::tablet);
}
REGISTER_TYPE(EditorBannerAd);
} // namespace Tovan::EditorMock
