#pragma once
#include "app/KzMono.h"
#include "engine/types/EnumNames.h"
#include "foundation/Secured.h"

namespace Engine {
struct Sprite;
}
namespace Tovan::Kz {
enum class ShopSectionType { Money = 0, Promo = 1, Diamond = 2, Ticket = 3 };
constexpr auto& Names(ShopSectionType) {
    return Engine::namesBetween<ShopSectionType::Money, ShopSectionType::Ticket>;
}
enum class ShopItemType { SmallCash = 0, BigCash = 1 };
constexpr auto& Names(ShopItemType) {
    return Engine::namesBetween<ShopItemType::SmallCash, ShopItemType::BigCash>;
}
enum class ShopRewardType {
    diamond = 0,
    money = 1,
    vipCharacter = 2,
    rewardTicket = 3,
    noInterstitialAds = 4,
    characterDamage = 5,
    characterMoveSpeed = 6
};
constexpr auto& Names(ShopRewardType) {
    return Engine::namesBetween<ShopRewardType::diamond, ShopRewardType::characterMoveSpeed>;
}
struct ShopReward {
    ShopRewardType type = ShopRewardType::diamond;
    SecuredDouble value, minValue;
    static void Describe(Engine::TypeBuilder<ShopReward>& type);
};
struct ShopItemConfig {
    Ref<Engine::Sprite> icon;
    ShopItemType _type = ShopItemType::SmallCash;
    double cost = 0;
    vector<ShopReward> rewards;
    static void Describe(Engine::TypeBuilder<ShopItemConfig>& type);
};
struct ShopSectionConfig : Engine::Asset {
    string title; // "name" in the data
    ShopSectionType type = ShopSectionType::Money;
    vector<ShopItemConfig> items;
    static void Describe(Engine::TypeBuilder<ShopSectionConfig>& type);
};
} // namespace Tovan::Kz
