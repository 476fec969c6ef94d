#pragma once
#include "app/KzMono.h"
#include "engine/types/EnumNames.h"
#include "game/core/Currency.h"

namespace Tovan::Kz {
// Saves hold the numbers.
enum class DecorEnum {
    BENCH1 = 1001,
    BENCH2 = 1002,
    JARS = 1003,
    GLASS = 1004,
    CABINET = 1005,
    ROCK_1 = 1006,
    ROCK_2 = 1007,
    GRASS_1 = 1008,
    ROCK_3 = 1009,
    GLOBE = 1010,
    TREE_0 = 1011,
    BOOK = 1012,
    FOSSIL = 1013,
    STONE_PALM = 2001,
    ROCK_TREE = 2002,
    STONE_FLOWER = 2003,
    DRY_TREE = 2004,
    GLASS_BOX = 2005,
    ICE_CENTER = 2006,
    ICE_WALL = 2007,
    MINI_AUK = 2008,
    MAMMOTH_TREE_1 = 2009,
    MAMMOTH_TREE_2 = 2010,
    AUK_ROCK = 2011,
    STONE_FLOWER_2 = 2012,
    TREE_1 = 2013,
    AQUARIUM = 3001,
    TREE_2 = 3002,
    ANCIENT_PLANT = 3003,
    CORAL_1 = 3004,
    CORAL_2 = 3005,
    SAILBOAT = 3006,
    M3_ROCK1 = 3007,
    M3_ROCK2 = 3008,
    MEGALO_JAW = 3009,
    GIANT_AMBER = 4001,
    TREE_G4 = 4002,
    TREES_G4 = 4003,
    TWIN_TREE_G4 = 4004,
    DUONG_XI = 4005,
    GRASS_G4 = 4006,
    FLOWER_G4 = 4007,
    ROCK_TREE_G4 = 4008,
};
constexpr auto& Names(DecorEnum) {
    using enum DecorEnum;
    return Engine::namesOf<BENCH1, BENCH2, JARS, GLASS, CABINET, ROCK_1, ROCK_2, GRASS_1, ROCK_3, GLOBE, TREE_0, BOOK,
                           FOSSIL, STONE_PALM, ROCK_TREE, STONE_FLOWER, DRY_TREE, GLASS_BOX, ICE_CENTER, ICE_WALL,
                           MINI_AUK, MAMMOTH_TREE_1, MAMMOTH_TREE_2, AUK_ROCK, STONE_FLOWER_2, TREE_1, AQUARIUM, TREE_2,
                           ANCIENT_PLANT, CORAL_1, CORAL_2, SAILBOAT, M3_ROCK1, M3_ROCK2, MEGALO_JAW, GIANT_AMBER,
                           TREE_G4, TREES_G4, TWIN_TREE_G4, DUONG_XI, GRASS_G4, FLOWER_G4, ROCK_TREE_G4>;
}
struct Decor {
    DecorEnum type{};
    int64_t cost = 0;
    Currency currency = Currency::GOLD;
    static void Describe(Engine::TypeBuilder<Decor>& type);
};
class DecorConfig : public Engine::Asset {
public:
    const Decor& GetConfig(DecorEnum type) const; // what isn't listed costs nothing
    static void Describe(Engine::TypeBuilder<DecorConfig>& type);

private:
    vector<Decor> decors;
};
} // namespace Tovan::Kz
