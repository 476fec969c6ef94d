#pragma once
#include "app/KzMono.h"
#include "foundation/Secured.h"
#include "game/core/Region.h"

namespace Engine {
struct NavSurface;
}
namespace Tovan::Kz {
using Engine::Vec3;
class DroppedMoney;
class InvitedCharacterGallery;
class PileOfMoney;
class SiteGate;
struct CleanFossilCompleteAction;
struct DropMoneyAction;
struct FloorMoney;
struct OpenZoneAction;
struct SellTicketAction;
struct StartInviteAction;

// The museum of one region. What lies on its floor waits there while the player is elsewhere.
class GalleryView : public KzMono {
public:
    static inline bool FirstTimeSetupGallery = true; // the player begins where the scene says
    Kz::Region Region() const { return region; }
    DroppedMoney* GetOneMoney() const; // any of those on the floor; none when it is clean
    vector<FloorMoney> MoneyOnFloor() const;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<GalleryView>& type);

private:
    void Listen(bool on);
    void PlacePlayer();
    void PutPlayer(Vec3 position, float yaw);
    Engine::Routine Furnish();
    struct Flight {
        float height = 0, seconds = 0, delay = 0;
    };
    DroppedMoney& TakeBundle(Vec3 place, int64_t value, bool isTip);
    Vec3 NearestFloor(Vec3 wanted) const;
    Vec3 PlaceBesidePlayer() const;
    void Throw(DroppedMoney& bundle, Vec3 to, Flight flight);
    void OnSellTicket(const SellTicketAction& action);
    void OnDropMoney(const DropMoneyAction& action);
    void OnCleanComplete(const CleanFossilCompleteAction& action);
    void OnOpenZone(const OpenZoneAction& action);
    void OnInvite(const StartInviteAction&);

    Kz::Region region = Kz::Region::None;
    Ref<Engine::Transform> player, helicopterPlace;
    Ref<PileOfMoney> ticketTable;
    vector<Ref<SiteGate>> siteGates;
    Ref<Engine::NavSurface> navmeshSurface;
    Ref<InvitedCharacterGallery> invitedCharacterGO; // a template
};
} // namespace Tovan::Kz
