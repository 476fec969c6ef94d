#pragma once
#include "app/BaseApp.h"

namespace Engine {
struct AudioClip;
}
namespace Tovan::Kz {
// Layer 1 is for popups that silence all the rest while they are open.
struct ISoundManager : virtual IManager {
    using Clip = Ref<Engine::AudioClip>;
    virtual void PlaySound(Clip sound, int layer) = 0;
    virtual void PlaySfxCashRegister() = 0;
    virtual void PlaySfxPlacePiece() = 0;
    virtual void PlaySfxPlace() = 0;
    virtual void PlaySfxPop() = 0;
    virtual void PlaySfxCollect() = 0;
    virtual void PlaySfxFossilComplete(bool isMainFossil) = 0;
    virtual void PlaySfxSiteComplete() = 0;
    virtual void PlaySfxSellTicket() = 0;
    virtual void PlaySfxTourComplete() = 0;
    virtual void PlaySfxOpenBox() = 0;
    virtual void PlaySfxBoxFall() = 0;
    virtual void PlaySfxOpenBoxComplete() = 0;
    virtual void PlaySfxClickBox() = 0;
    virtual void PlaySfxButton() = 0;
    virtual void PlaySfxDigFossil() = 0;
    virtual void PlaySfxDigDiamond() = 0;
    virtual void PlaySfxDig(bool main) = 0; // by the player, or by others
    virtual void PlaySfxDigCrit() = 0;
    virtual void PlaySfxGoldenStrile() = 0;
    virtual void PlaySfxClickCollect() = 0;
    virtual void PlaySfx(const string& src, int layer) = 0; // a resource path
    virtual void ChangeMusic(Clip musicClip) = 0;
    virtual void PlaySceneMusic(const string& scene) = 0;
};
} // namespace Tovan::Kz
