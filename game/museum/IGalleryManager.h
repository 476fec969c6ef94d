#pragma once
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
class GalleryConfig : public Engine::Asset {
public:
    int Visitor1Way() const; // the size of a wave, drawn anew at each question
    int MaxWaitVisitor() const { return _maxWaitVisitor; }
    int SleepTime() const { return _sleepTime; } // seconds without a touch until the player falls asleep
    static void Describe(Engine::TypeBuilder<GalleryConfig>& type);

private:
    int _minVisitor1Wave = 0, _maxVisitor1Wave = 0, _maxWaitVisitor = 0, _sleepTime = 0;
};
// What the museum earns: waves of visitors in every opened region, tickets, and their gold on the tables.
struct IGalleryManager : virtual IManager {
    virtual SecuredDouble GoldOnTable() const = 0; // of the current region
    virtual const GalleryConfig* Config() const = 0;
    virtual void Sell1Ticket(Engine::Transform* visitor) = 0;
    virtual SecuredDouble CollectSellTicketGold() = 0; // answers what the wallet got
    virtual int GetSyncVisitorThenClear() = 0;
    virtual void AddSyncVisitor(Region region, int number) = 0;
    virtual void BackToGallery() = 0;
};
} // namespace Tovan::Kz
