#pragma once
#include "foundation/SharedSwitch.h"
#include "game/core/ISoundManager.h"

namespace Engine {
class AudioSource;
}
namespace Tovan::Kz {
struct ChangeSceneAction;
struct IActionService;
struct PayDiggingSiteAction;

// Music and effects over the one source beside it.
class SoundManager : public KzMono, public ISoundManager {
public:
    // Popups with sounds of their own keep it while they are open: lower layers are silent then.
    static inline SharedSwitch SoundLayer;

    void Init(IApp& app) override;
    void StartUp() override {}
    void Cleanup() override;

    void PlaySound(Clip sound, int layer) override;
    void PlaySfxCashRegister() override { PlaySound(cashRegister, 0); }
    void PlaySfxPlacePiece() override { PlaySound(placePiece, 0); }
    void PlaySfxPlace() override { PlaySound(place, 0); }
    void PlaySfxPop() override { PlaySound(pop, 0); }
    void PlaySfxCollect() override { PlaySound(collect, 0); }
    void PlaySfxFossilComplete(bool isMainFossil) override {
        PlaySound(isMainFossil ? fossil_complete : fossil_complete2, 0);
    }
    void PlaySfxSiteComplete() override { PlaySound(site_complete, 0); }
    void PlaySfxSellTicket() override { PlaySound(sell_ticket, 0); }
    void PlaySfxTourComplete() override { PlaySound(tour_complete, 0); }
    void PlaySfxOpenBox() override { PlaySound(open_box, 1); }
    void PlaySfxBoxFall() override { PlaySound(box_fall, 1); }
    void PlaySfxOpenBoxComplete() override { PlaySound(open_box_complete, 1); }
    void PlaySfxClickBox() override { PlaySound(click_box, 1); }
    void PlaySfxButton() override { PlaySound(button, 0); }
    void PlaySfxDigFossil() override { PlaySound(dig_fossil, 0); }
    void PlaySfxDigDiamond() override { PlaySound(dig_diamond, 0); }
    void PlaySfxDig(bool main) override { PlaySound(main ? dig_sound : dig_sound2, 0); }
    void PlaySfxDigCrit() override { PlaySound(dig_crit, 0); }
    void PlaySfxGoldenStrile() override { PlaySound(golden_strike, 0); }
    void PlaySfxClickCollect() override { PlaySound(click_collect, 0); }
    void PlaySfx(const string& src, int layer) override;
    void ChangeMusic(Clip musicClip) override;
    void PlaySceneMusic(const string& scene) override;
    static void Describe(Engine::TypeBuilder<SoundManager>& type);

private:
    void OnChangeScene(const ChangeSceneAction& action);
    void OnOpenZone() { PlaySound(payZoneComplete, 0); }
    void OnOpenSlot() { PlaySound(paySlotComplete, 0); }
    void OnPaySite(const PayDiggingSiteAction& action);
    void OnMusicSwitched();
    void StartMusic(Clip musicClip);

    Ref<Engine::AudioSource> soundPlayer;
    Clip buttonClick, cashRegister, placePiece, place, pop, collect, fossil_complete, fossil_complete2, site_complete,
        payZoneComplete, paySlotComplete, payDigingSiteComplete, sell_ticket, tour_complete, open_box, box_fall,
        open_box_complete, click_box, button, dig_fossil, dig_diamond, dig_sound, dig_sound2, dig_crit, golden_strike,
        click_collect;
    Clip gallery_1, digging_1, gallery_2, digging_2; // music of the first region, and of all others
    IActionService* actions = nullptr;
    Engine::RoutineHandle fade; // one at a time
};
} // namespace Tovan::Kz
