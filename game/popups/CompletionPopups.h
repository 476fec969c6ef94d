#pragma once
#include "game/digging/SiteTypes.h"
#include "game/hud/PopupBase.h"

namespace Engine {
class Animator;
class Image;
class Text;
} // namespace Engine
namespace Tovan::Kz::UI {
// A digging site is done: its gold, its boxes and the key to the next one. Taking them leads back to the museum.
class PopupCompleteSiteBox : public PopupBase<DSIdentifier> {
public:
    void OnPress();
    static void Describe(TypeBuilder<PopupCompleteSiteBox>& type);

protected:
    void DoSetup() override;

private:
    Ref<Engine::SceneObject> iconKey, iconMoney, iconBox;
    Ref<Engine::Text> textMoney, textBox;
    int64_t goldNumber = 0, boxNumber = 0;
    double openFrom = 0; // a tap before that was meant for something else
    bool isTaken = false;
};

// Every fossil of a museum is complete.
class PopupCompleteGallery : public PopupBase<Region> {
public:
    void OnPress();
    static void Describe(TypeBuilder<PopupCompleteGallery>& type);

protected:
    void DoSetup() override;

private:
    Ref<Engine::Text> textGallery;
    Ref<Engine::Image> iconGallery;
    double openFrom = 0;
};
} // namespace Tovan::Kz::UI
