#pragma once
#include "game/museum/GalleryConfig.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
struct FloorMoney { // a bundle in a museum, and where it lies
    Engine::Vec3 place{0};
    SecuredLong amount;
    static void Describe(Engine::TypeBuilder<FloorMoney>& type);
};
// What the museum earns: waves of visitors in every opened region, tickets, and their gold on the tables.
struct IGalleryManager : virtual IManager {
    virtual SecuredDouble GoldOnTable() const = 0; // of the current region
    virtual const GalleryConfig* Config() const = 0;
    virtual void Sell1Ticket(Engine::Transform* visitor) = 0;
    virtual SecuredDouble CollectSellTicketGold() = 0; // answers what the wallet got
    virtual int GetSyncVisitorThenClear() = 0;
    virtual void AddSyncVisitor(Region region, int number) = 0;
    virtual bool TakeInvitedVisitor() = 0; // one of the bus that a video has paid for; false: none is left
    virtual void KeepMoney(Region region, vector<FloorMoney> money) = 0; // while nobody is there
    virtual vector<FloorMoney> TakeKeptMoney(Region region) = 0;
    virtual void Save() = 0; // after each change of what lies on the floor
    virtual void BackToGallery() = 0;
};
} // namespace Tovan::Kz
