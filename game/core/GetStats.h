#pragma once
#include "game/core/Currency.h"
#include "game/core/ISkillManager.h"
#include "game/core/Region.h"
#include "game/core/UpgradableAttribute.h"
#include "game/equipment/Cloth.h"

namespace Tovan::Purchasing {
enum class BonusType;
}
namespace Tovan::Kz {
// The game's effective numbers, reckoned anew at each question. It also serves while the other services are still
// being initialised.
class GetStats : public virtual IManager {
public:
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}

    float PlayerSpeed() const;
    float PlayerPower() const;
    float PlayerDigSpeed() const;
    float PlayerLuckyStrike() const; // chances, 0 to 1
    float PlayerMultiDig() const;
    float PlayerGoldenStrike() const;
    int RoomInBag() const; // for so many more finds
    float WorkerPower() const;
    float WorkerDigSpeed() const; // a factor
    float WorkerLuckyStrike() const;
    float WorkerMultiDig() const;
    float WorkerGoldenStrike() const;

    float TicketBonus() const;
    int64_t GetTicketValue(Region region) const; // the price of a ticket there
    int64_t TicketValue() const { return GetTicketValue(CurRegion()); }
    int64_t VipTipsValue() const;
    int64_t GetTicketValue(Currency goldType) const; // display value of all regions that pay in it, without bonus
    Region CurRegion() const;
    Currency RegionGoldType() const;

    void ReceiveRewards(const string& reward); // see Rewards
    void ReceiveRewards(const vector<string>& rewards);
    void ReceiveRandomItem(ClothRarity rarity, int number, bool isBlueprint);
    void ReceiveRandomItem(int number, bool isBlueprint);

private:
    template <class T> T& Use() const { return *app->Get<T>(); }
    float Upgrade(UpgradableAttribute type) const;
    float SkillBoost(Skill skill) const; // 1 and more
    float WornBoost(ClothBoost boost) const;
    float Boost(std::initializer_list<ClothBoost> worn, ClothBoost helper) const; // a share
    float VipFactor(Purchasing::BonusType type) const;
    const IApp* app = &*BaseApp::Instance;
};
} // namespace Tovan::Kz
