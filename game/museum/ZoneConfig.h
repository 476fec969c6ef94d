#pragma once
#include "app/KzMono.h"
#include "game/museum/DisplayItem.h"
#include "game/museum/ZoneIdentifier.h"

namespace Tovan::Kz {
class ZoneConfig : public Engine::Asset {
public:
    struct EachZone {
        ZoneIdentifier identify;
        vector<DisplayItem> requireOpennedSlots;
        float lastSlotRequire = 0; // share to which the last unfinished one of them must be complete
        int64_t cost = 0;          // 0, or a multiple of 20: it is paid in twentieths
        static void Describe(Engine::TypeBuilder<EachZone>& type);
    };
    const vector<DisplayItem>& GetSlotRequire(ZoneIdentifier id) const; // none for an unknown zone
    float GetLastSlotRequire(ZoneIdentifier id) const;
    int64_t GetCost(ZoneIdentifier id) const;
    void ReportWrongPrices() const;
    static void Describe(Engine::TypeBuilder<ZoneConfig>& type);

private:
    const EachZone& Find(ZoneIdentifier id) const;
    vector<EachZone> zones;
};
} // namespace Tovan::Kz
