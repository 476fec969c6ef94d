#pragma once
#include "engine/objects/World.h"
#include "engine/ui/RectTransform.h"
#include "ui/Names.h"
#include "ui/phone/Resolution.h"

namespace Tovan::EditorMock {
struct BannerSize {
    int width = 0, height = 0;
    string ToString(string_view = {}) const; // "320x50"
    friend bool operator==(const BannerSize&, const BannerSize&) = default;
};

// The strip at the lower edge. While it is there, the game's screens end above it.
class EditorBannerAd : public Component {
public:
    static constexpr BannerSize BannerPhone{320, 50}, BannerTablet{728, 90}; // in dp
    Ref<RectTransform> phone, tablet;                                        // the one that fits is shown

    static EditorBannerAd* Banner() { return FindFirst<EditorBannerAd>(); }
    Vec2 CanvasSize() const;
    // In units of the canvas.
    static BannerSize ActualBannerSize(const Helper::Resolution& resolution, BannerSize size, Vec2 canvasSize);
    void OnEnable() override { Fit(); }
    void OnUpdate() override { Fit(); }
    void OnDisable() override;
    static void Describe(TypeBuilder<EditorBannerAd>& type);

private:
    void Fit(); // the window's size may change
};
} // namespace Tovan::EditorMock
