#pragma once
#include "game/core/SavableManager.h"
#include "game/digging/IInviteManager.h"

namespace Tovan::Kz {
struct IClothesManager;

struct CharacterNames {
    static const vector<string>& names(); // padded with spaces
    static string RandomName();
    static vector<string> Shuffle();
};

class InviteManager : public SavableManager, public IInviteManager {
public:
    string Key() const override { return "InviteManager"; }
    void Init(IApp& app) override;
    void StartUp() override { SavableManager::StartUp(); }
    void Cleanup() override;
    void OnPause(bool paused) override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    const InviteConfig* Config() const override { return config.Get(); }
    int64_t NextTimeInvitable() const override;
    int64_t RemainWorkingTime() const override { return remainWorkingTime; }
    int64_t LastOfflineTime() const override { return lastOfflineTime; }
    bool Invitable() const override { return timestampNextInvite > 0 && NextTimeInvitable() <= 0; }
    const vector<Kz::InviteCharacter>& InviteCharacters() const override { return characters; }
    int InviteIndex() const override { return inviteIndex; }
    const Kz::InviteCharacter* InvitingCharacter() const override;
    float DigSpeed() const override { return 1 + Strength(ClothBoost::DigFaster, ClothBoost::DigFasterAll); }
    float MultiDig() const override { return Strength(ClothBoost::MultiDig, ClothBoost::MultiDigAll); }
    float LuckyStrike() const override { return Strength(ClothBoost::LuckyStrike, ClothBoost::LuckyStrikeAll); }
    float GoldenStrike() const override { return Strength(ClothBoost::GoldenStrike, ClothBoost::GoldenStrikeAll); }
    void InviteCharacter(int index) override;
    float GetBoost(ClothBoost boost) const override;
    bool IsInviteEquipment(const Cloth& cloth) const override;
    int GetInvitorDigAbsentCount() const override;
    float GetPower() const override;
    void CheckReceiveOfflineReward(int64_t lastTime) override;
    int UnclaimedDiamonds() const override { return unclaimedDiamonds; }
    static void Describe(Engine::TypeBuilder<InviteManager>& type);

private:
    void OnNewSecond();
    void OnServerTimeSync();
    void OnOfflineClaim() { unclaimedDiamonds = std::max(0, unclaimedDiamonds - 1); }
    void SetupForInvitePlayer();
    void EndInvited();
    void SaveOfflineTime();
    int64_t DefaulNextTimeInvite() const;
    float Strength(ClothBoost own, ClothBoost everyones) const; // a share
    Kz::InviteCharacter Generate(string name) const;

    Ref<InviteConfig> config;
    int64_t timestampNextInvite = 20; // long ago: a new game offers a list at once. -1: set without a trusted time
    int64_t remainWorkingTime = 0, lastOfflineTime = -1;
    vector<Kz::InviteCharacter> characters;
    int inviteIndex = -1, unclaimedDiamonds = 0;
    IActionService* actions = nullptr;
    IClothesManager* cloths = nullptr;
};
} // namespace Tovan::Kz
