#pragma once
#include "app/KzMono.h"
#include "engine/types/OrderedMap.h"
#include "foundation/Secured.h"
#include "game/core/Currency.h"
#include "game/museum/DisplayItem.h"

namespace Tovan::Kz {
// One pose of an exhibit.
struct SkinId {
    DisplayItem Type = DisplayItem::NONE;
    SecuredInt Index;
    bool operator==(const SkinId& other) const { return Type == other.Type && Index == other.Index; }
};
// The poses that exhibits can be shown in, and their prices. Pose 0 belongs to everybody.
class SkinConfig : public Engine::Asset {
public:
    struct ItemCostPair {
        SecuredInt index;
        Kz::Cost cost;
        static void Describe(Engine::TypeBuilder<ItemCostPair>& type);
    };
    struct SkinCostItem {
        DisplayItem _type = DisplayItem::NONE;
        vector<ItemCostPair> _costs;
        static void Describe(Engine::TypeBuilder<SkinCostItem>& type);
    };
    bool CanChangeSkin(DisplayItem type) const;
    using Costs = Engine::OrderedMap<SkinId, Kz::Cost>;
    Costs GetSkinCosts() const; // a pose that isn't there is not for sale
    static void Describe(Engine::TypeBuilder<SkinConfig>& type);

private:
    vector<SkinCostItem> skins;
};
} // namespace Tovan::Kz
