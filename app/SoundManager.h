#pragma once
#include "engine/Engine.h"
#include "engine/sound/Sound.h"

// The framework's own sounds, beside the game's: one source for music, one for effects, and clips that designers pick
// by name.
namespace Tovan::Sfx {
using Engine::AudioClip, Engine::AudioSource, Engine::Ref;
using std::string, std::vector;

struct IMuteToggle { // follows the manager's muting, below its object
    virtual ~IMuteToggle() = default;
    virtual void ToggleMute(bool mute) = 0;
};

class SoundManager : public Engine::Component {
public:
    static inline Ref<SoundManager> Instance;
    Ref<AudioClip> background, background_event, button, collect_cash, collect_coin, collect_diamond, upgrade_button,
        powerup_success, popup, sheet, evolve, upgrade, automate_maker, flying_cash, collect_goal_reward, goal_complete,
        new_character, new_processor, open_chest, spin, spinFinish;
    Ref<AudioSource> music, sfx;

    void PlaySfx(Ref<AudioClip> clip), PlayMusic(Ref<AudioClip> clip);
    void PlayCoinSound() { PlaySfx(collect_coin); }
    void PlayGemSound() { PlaySfx(collect_diamond); }
    void PlayUpgradeButtonSound() { PlaySfx(upgrade_button); }
    void PlayPopupSound() { PlaySfx(popup); }
    void PlayButtonSound() { PlaySfx(button); }
    void PlaySpinSound() { PlaySfx(spin); }
    void PlayPowerUpSound() { PlaySfx(powerup_success); }
    void PlaySpinFinishSound() { PlaySfx(spinFinish); }
    void PlayEvolveSound() { PlaySfx(evolve); }

    void SetMusicVolume(float volume) { music->SetVolume(volume); }
    void SetSfxVolume(float volume) { sfx->SetVolume(volume); }
    void MuteMusic() { music->mute = true; }
    void MuteAll();
    void ResumeAll() { ToggleOnOff(); }
    void ToggleOnOff(); // as the player's switches say

    void OnCreate() override;
    void OnDestroy() override;
    static void Describe(Engine::TypeBuilder<SoundManager>& type);

private:
    void Mute(bool muteMusic, bool muteSfx);
};

// One of the manager's clips, by the name of its field.
struct AudioClipSelector {
    string name;
    static vector<string> Identifiers();
    Ref<AudioClip> Value() const;
    static void Describe(Engine::TypeBuilder<AudioClipSelector>& type);
};
class SfxPlayer : public Engine::Component {
public:
    AudioClipSelector audioClip;
    void Play();
    static void Describe(Engine::TypeBuilder<SfxPlayer>& type);
};
} // namespace Tovan::Sfx
