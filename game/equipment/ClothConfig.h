#pragma once
#include <algorithm>

#include "game/equipment/Cloth.h"

namespace Tovan::Kz {
// Tables that designers write by level: beyond them the last entry counts.
template <class T> T AtLevel(const vector<T>& table, int level) {
    return table.empty() ? T{} : table[std::size_t(std::clamp(level, 0, int(table.size()) - 1))];
}

// What designers say of one piece of equipment.
class ClothConfig : public Engine::Asset {
public:
    struct CraftMaterial {
        ClothType type = ClothType::None;
        int count = 0;
        static void Describe(Engine::TypeBuilder<CraftMaterial>& type);
    };
    struct ClothBoostInfo {
        ClothBoost _boostType = ClothBoost::AllProfit;
        vector<float> _boostValues; // by level; the first one belongs to none
        float GetBoostValue(int level) const { return AtLevel(_boostValues, level); }
        static void Describe(Engine::TypeBuilder<ClothBoostInfo>& type);
    };
    ClothType Type() const { return type; }
    Engine::SceneObject* Model() const { return model.Get(); } // a template
    ClothRarity Rarity() const { return rarity; }
    ClothPosition Position() const { return position; }
    const string& DisplayName() const { return displayName; }
    const string& Description() const { return description; }
    Ref<Engine::Sprite> DisplayImage() const { return displayImage; }
    const vector<CraftMaterial>& MaterialCreateFromBlueprint() const { return materialCreateFromBlueprint; }
    int MaterialNeed(ClothType type) const;
    const vector<ClothBoostInfo>& BoostInfos() const { return boostInfos; }
    float GetBoost(ClothBoost boost, int level) const; // of all its lines, in percent
    static void Describe(Engine::TypeBuilder<ClothConfig>& type);

private:
    ClothType type = ClothType::None;
    Ref<Engine::SceneObject> model;
    ClothRarity rarity = ClothRarity::Common;
    ClothPosition position = ClothPosition::Head;
    string displayName, description;
    Ref<Engine::Sprite> displayImage;
    vector<CraftMaterial> materialCreateFromBlueprint;
    vector<ClothBoostInfo> boostInfos;
};
} // namespace Tovan::Kz
