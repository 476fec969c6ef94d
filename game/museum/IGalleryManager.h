#pragma once
#include "game/museum/GalleryConfig.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
// What the museum earns: waves of visitors in every opened region, tickets, and their gold on the tables.
struct IGalleryManager : virtual IManager {
    virtual SecuredDouble GoldOnTable() const = 0; // of the current region
    virtual const GalleryConfig* Config() const = 0;
    virtual void Sell1Ticket(Engine::Transform* visitor) = 0;
    virtual SecuredDouble CollectSellTicketGold() = 0; // answers what the wallet got
    virtual int GetSyncVisitorThenClear() = 0;
    virtual void AddSyncVisitor(Region region, int number) = 0;
    virtual bool TakeInvitedVisitor() = 0; // one of the bus that a video has paid for; false: none is left
    virtual void BackToGallery() = 0;
};
} // namespace Tovan::Kz
