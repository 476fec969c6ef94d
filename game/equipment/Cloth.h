#pragma once
#include "app/ActionService.h"
#include "engine/types/EnumNames.h"
#include "foundation/Secured.h"

namespace Engine {
struct Sprite;
}
namespace Tovan::Kz {
// Saves hold the numbers.
enum class ClothRarity { Common = 0, Rare = 1, Epic = 2, Legendary = 3, Ultimate = 4 };
constexpr auto& Names(ClothRarity) {
    return Engine::namesBetween<ClothRarity::Common, ClothRarity::Ultimate>;
}
enum class ClothPosition { Head = 0, Body = 1, Tool = 2 };
constexpr auto& Names(ClothPosition) {
    return Engine::namesBetween<ClothPosition::Head, ClothPosition::Tool>;
}
// In percent. Those that end in All count for everybody who digs.
enum class ClothBoost {
    AllProfit = 0,
    PlayerPower = 1,
    DigFaster = 2,
    LuckyStrike = 3,
    MultiDig = 4,
    GoldenStrike = 5,
    DigFasterAll = 6,
    GoldenStrikeAll = 7,
    LuckyStrikeAll = 8,
    MultiDigAll = 9
};
constexpr auto& Names(ClothBoost) {
    return Engine::namesBetween<ClothBoost::AllProfit, ClothBoost::MultiDigAll>;
}
// The digits: rarity + 1, position + 1, a running number. What counts stands in the configuration.
enum class ClothType {
    None = 0,
    Snapback = 11000,
    Glasses = 11001,
    Headset = 11002,
    FarmerHat = 11003,
    FishingHat = 11004,
    Hoodie = 12000,
    Shirt = 12001,
    TShirt = 12002,
    FarmerSuit = 12003,
    ShortSleeveHoodie = 12004,
    Dustpan = 13000,
    PickAxe = 13001,
    Hammer = 13002,
    Pitchfork = 13003,
    Hoe = 13004,
    Bandana = 21000,
    BasebalHelmet = 21001,
    SkiingHat = 21002,
    GrouchoGlasses = 21003,
    BowlerHat = 21004,
    BaseballUniform = 22000,
    Gardener = 22001,
    Puffer = 22002,
    SleevelessSweater = 22003,
    BamboShirt = 22004,
    Bat = 23000,
    EggShovel = 23001,
    Rake = 23002,
    WalkingCane = 23003,
    CrookHandleStick = 23004,
    CowboyHat = 31000,
    PilotHat = 31001,
    AstronautHelmet = 31002,
    FiremanHat = 31003,
    Flower = 31004,
    Pileus = 31005,
    CowboyBody = 32000,
    PilotBody = 32001,
    AstronautBody = 32002,
    FiremanSuit = 32003,
    CactusSweeter = 32004,
    SantaSuit = 32005,
    ChainSaw = 33000,
    Umbrella = 33001,
    VacuumCleaner = 33002,
    Axe = 33003,
    BalloonShovel = 33004,
    PineTree = 33005,
    TVHead = 41000,
    WitchHat = 41001,
    HighendPuffer = 42000,
    WitchCloak = 42001,
    Antenna = 43000,
    Broom = 43001,
    PirateHat = 51000,
    PirateSuit = 52000,
    Anchor = 53000,
};
constexpr auto& Names(ClothType) {
    using enum ClothType;
    return Engine::namesOf<
        Snapback, Glasses, Headset, FarmerHat, FishingHat, Hoodie, Shirt, TShirt, FarmerSuit, ShortSleeveHoodie,
        Dustpan, PickAxe, Hammer, Pitchfork, Hoe, Bandana, BasebalHelmet, SkiingHat, GrouchoGlasses, BowlerHat,
        BaseballUniform, Gardener, Puffer, SleevelessSweater, BamboShirt, Bat, EggShovel, Rake, WalkingCane,
        CrookHandleStick, CowboyHat, PilotHat, AstronautHelmet, FiremanHat, Flower, Pileus, CowboyBody, PilotBody,
        AstronautBody, FiremanSuit, CactusSweeter, SantaSuit, ChainSaw, Umbrella, VacuumCleaner, Axe, BalloonShovel,
        PineTree, TVHead, WitchHat, HighendPuffer, WitchCloak, Antenna, Broom, PirateHat, PirateSuit, Anchor>;
}

// One piece of equipment that somebody owns.
struct Cloth {
    SecuredLong Id; // unique in the player's bag
    ClothType Type = ClothType::None;
    SecuredInt Level;
    SecuredLong Xp;         // toward the next level
    bool BluePrint = false; // to be crafted before it can be worn
    static void Describe(Engine::TypeBuilder<Cloth>& type);
};

struct OpenNewClothAction : IAction {}; // something came into the bag
struct ChangeClothAction : IAction {};  // worn, or taken off
struct UpgradeClothAction : IAction {
    Kz::Cloth Cloth;
    vector<Kz::Cloth> Materials;
    int OldLevel = 0;
};
struct CraftClothAction : IAction {
    Kz::Cloth Cloth;
    vector<Kz::Cloth> Materials;
};
struct WatchNewClothAction : IAction {
    ClothType type = ClothType::None;
};
struct ReceiveClothRewardAction : IAction { // granted as a reward
    vector<Cloth> Cloths;
};
} // namespace Tovan::Kz
