#pragma once
#include <optional>

#include "app/KzMono.h"
#include "game/core/Region.h"

namespace Engine {
struct Particles;
}
namespace Tovan::Kz {
using Engine::Vec3;
class Bus;
class DisplayItemSlot;
class IActionService;
class LineUpPath;
class Visitor;
struct CycleAdsCompleteAction;
struct IDisplayItems;
struct IGalleryManager;
struct IPooler;
struct IStoryManager;
struct PlacePieceAction;
struct SpawnVisitorAction;
struct UpgradeAction;

// The visitors of the gallery on screen, and its ticket window: the player sells by standing there, until an employee
// is hired.
class VisitorMgr : public KzMono {
public:
    const Kz::LineUpPath& LineUpPath() const { return *lineUpPath; }
    Engine::Transform* MetroSpawnSite() const { return metroSpawnSite.Get(); }
    Engine::Transform* GoOutSite() const { return goOutSite.Get(); }
    int QueueLength() const { return int(visitorWaitForTicket.size()); }

    bool Sell1Ticket(); // false: nobody is ready to buy
    void SellAllTicket();
    void SetAutoSell(bool value);
    DisplayItemSlot* GetAMainSlot(); // an exhibit to visit; none while there is nothing to see
    std::optional<Vec3> GetAMainSlotPosition();
    DisplayItemSlot* GetAMainCompletedSlot() const; // for a tour; none while none is complete

    void OnEnable() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<VisitorMgr>& type);

private:
    void Listen(bool on);
    void OnUpgrade(const UpgradeAction& action);
    void OnSpawnVisitor(const SpawnVisitorAction& action);
    void OnAdsComplete(const CycleAdsCompleteAction& action);
    void OnPlacePiece(const PlacePieceAction&) { LookAround(); }
    void LookAround(); // for waiting visitors and for exhibits
    bool HasRoom() const;
    Engine::Routine SpawnVisitor(float delay);
    Engine::Routine ReceiveInvited();
    void LetIn(Engine::Transform& door);
    Engine::Routine SpawnVisitorInstantly();
    Visitor& TakeVisitor();
    void PlaceStrollers();
    bool IsFirstReady() const;
    bool IsPlayerSelling() const;
    void SellByEmployee();
    void CompleteFirstSale();

    Ref<Engine::Transform> goOutSite, sellTicketSite, metroSpawnSite, busSpawnSite;
    Ref<Kz::LineUpPath> lineUpPath;
    Ref<Engine::SceneObject> employeeModel;
    Ref<Bus> bus;
    Ref<Engine::Particles> touchEff;

    static constexpr float TICKER_TIME = 1.2f;
    vector<Ref<Visitor>> visitorWaitForTicket; // the head first
    Region region = Region::None;
    float nextTimeTicket = 0;
    bool isAutoSell = false;
    vector<Ref<DisplayItemSlot>> listSlot, listCompletedMainSlot;

    IActionService* actionService = nullptr;
    IGalleryManager* galleryManager = nullptr;
    IStoryManager* storyManager = nullptr;
    IPooler* pooler = nullptr;
    IDisplayItems* displayItems = nullptr;
};
} // namespace Tovan::Kz
