#include "programs/Person.h"

#include <algorithm>

#include "app/Listen.h"
#include "engine/drawing/Screen.h"
#include "engine/types/Format.h"
#include "engine/ui/Pointer.h"
#include "game/core/CurrencyActions.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/digging/DiggingSiteBox.h"
#include "game/digging/PlayerMovement.h"
#include "game/digging/SiteGate.h"
#include "game/museum/DisplayItemSlot.h"
#include "game/museum/ICleanFossilManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/museum/IGalleryManager.h"
#include "game/museum/ILeadingTourManager.h"
#include "game/museum/VisitorMgr.h"
#include "game/museum/VisitorTourMgr.h"
#include "game/museum/ZoneLock.h"
#include "programs/Seen.h"

using namespace Engine;
using namespace Tovan::Kz;

Person::Person(IHand& hand, double upgradeShare) : hand(hand), upgradeShare(upgradeShare) {
    Listen(true);
}
Person::~Person() {
    Listen(false);
}
void Person::Listen(bool on) {
    Tovan::Kz::Listen(this, on, &Person::OnGold);
}
void Person::OnGold(const CurrencyChangeAction& change) {
    if (change.Type == Currency::GOLD) earned += std::max(0.0, double(change.NewValue) - double(change.OldValue));
}
void Person::Play(double minutes) {
    for (double end = hand.Seconds() + minutes * 60; hand.Seconds() < end;) {
        journal.Pass(hand.Seconds());
        Act();
    }
    hand.Steer(Vec3(0));
    journal.Print();
}
void Person::Act() {
    bool canSeeFigure = FindFirst<PlayerMovement>();
    if (!IsCovered()) coveredSince = -1;
    if (!canSeeFigure)
        Wait(0.5); // a scene is loading
    else if (IsCovered())
        LeavePopup();
    else if (Scenes::ActiveName() == "SceneDiggingSite")
        WorkInPit();
    else
        WorkInHall();
}

// ---- the finger ----
bool Person::IsCovered() const {
    return TouchedAt(hand.Thumb());
}
void Person::Wait(double seconds) {
    for (double end = hand.Seconds() + seconds; hand.Seconds() < end;) hand.Steer(Vec3(0));
}
bool Person::IsOnScreen(const string& text) const {
    auto seen = VisibleTexts();
    return std::any_of(seen.begin(), seen.end(), [&](const SeenText& one) { return one.text == text; });
}
bool Person::Press(const string& name) {
    try {
        hand.Tap(TouchablePixel(name));
        return true;
    } catch (const std::exception&) {
        return false;
    }
}
void Person::LeavePopup() {
    if (coveredSince < 0) coveredSince = hand.Seconds();
    if (hand.Seconds() - coveredSince > 120) throw std::runtime_error("something covers the game for two minutes");
    Wait(1);
    for (const char* answer : {"Hire", "Tap to collect", "Collect", "Claim", "Tap to go on", "Close", "Later"})
        if (Press(answer)) return Wait(1);
    hand.GoBack();
    Wait(0.5);
}
bool Person::GoTo(Vec3 place, float reach) {
    string scene(Scenes::ActiveName());
    for (double end = hand.Seconds() + 90; hand.Seconds() < end;) {
        auto* player = FindFirst<PlayerMovement>();
        if (!player || Scenes::ActiveName() != scene || IsCovered()) return false;
        Vec3 way = WayTo(place);
        bool isThere = way == Vec3(0) || GroundDistance(player->transform->Position(), place) < reach;
        hand.Steer(isThere ? Vec3(0) : way);
        if (isThere) return true;
    }
    throw std::runtime_error(Format("can't get to {0:0.0}, {1:0.0}", place.x, place.z));
}
bool Person::GoTo(const string& name) {
    for (SceneObject* object : ObjectsNamed(name))
        if (object->ActiveInHierarchy()) return GoTo(object->transform->Position());
    return false; // not there yet
}

// ---- in the pit ----
void Person::WorkInPit() {
    if (entered < 0) {
        entered = hand.Seconds();
        auto* box = FindFirst<DiggingSiteBox>();
        if (box && box->CircleTransform().object->ActiveInHierarchy() && GoTo(box->CircleTransform().Position()))
            Wait(3);
        return;
    }
    constexpr double trip = 180; // then one wants to see the hall again, if there is something to do
    double stay = hand.Seconds() - entered;
    if (stay > trip && (CanPlace() || Gold() >= nextStep || stay > 2 * trip)) {
        GoTo("ExitGate");
        return Wait(0.5);
    }
    if (!IsSomethingToDig()) return Wait(1);
    for (double end = hand.Seconds() + 5; hand.Seconds() < end && IsSomethingToDig() && !IsCovered();)
        hand.Steer(WayToNextTile());
}

// ---- in the hall ----
void Person::WorkInHall() {
    entered = -1;
    auto steps = Steps();
    nextStep = steps.empty() ? INFINITY : steps.front().cost;
    if (TakeMoney() || PlacePieces() || Pay() || BuyUpgrades() || TravelOn() || LeadTour() || Clean() || EnterPit())
        return;
    SellTickets();
}
double Person::Gold() const {
    return double(Get<ICurrencyService>()->Get(Currency::GOLD));
}
bool Person::TakeMoney() {
    double onTable = double(Get<IGalleryManager>()->GoldOnTable());
    if (onTable <= 0 || onTable < 0.05 * std::min(nextStep, Gold())) return false;
    if (GoTo("MoneyTable")) Wait(1.5);
    return true;
}
bool Person::CanPlace() const {
    auto* items = Get<IDisplayItems>();
    for (DisplayItem item : items->GetAllRegionsItems(Get<IRegionManager>()->CurrentRegion()))
        if (items->HasSlotOpenned(item) && items->GetPieceHoldNumber(item) > 0 && !items->IsCompleted(item))
            return true;
    return false;
}
bool Person::PlacePieces() {
    auto* items = Get<IDisplayItems>();
    for (DisplayItemSlot* slot : FindAll<DisplayItemSlot>()) {
        if (!slot->HaveOpened() || !slot->PlaceSite()->ActiveInHierarchy()) continue;
        if (items->GetPieceHoldNumber(slot->Type()) == 0 || items->IsCompleted(slot->Type())) continue;
        if (GoTo(slot->PlaceSite()->transform->Position())) Wait(2);
        return true;
    }
    return false;
}
vector<Person::Step> Person::Steps() const {
    vector<Step> steps;
    for (DisplayItemSlot* slot : FindAll<DisplayItemSlot>())
        if (slot->CanBeOpened() && !slot->HaveOpened())
            steps.push_back({double(slot->MoneyNeeded()), slot->transform->Position()});
    for (ZoneLock* lock : FindAll<ZoneLock>())
        if (lock->NoAdsEnabled() && lock->MoneyNeeded() > 0)
            steps.push_back({double(lock->MoneyNeeded()), lock->transform->Position()});
    for (SiteGate* gate : FindAll<SiteGate>())
        if (gate->_Status() == SiteGate::Status::WAIT_PAID)
            steps.push_back({double(gate->CurrentPrice()), gate->EntrancePoint()->Position()});
    std::stable_sort(steps.begin(), steps.end(), [](const Step& a, const Step& b) { return a.cost < b.cost; });
    return steps;
}
bool Person::CanPay() const {
    auto steps = Steps();
    return !steps.empty() && steps.front().cost <= Gold();
}
bool Person::Pay() {
    if (!CanPay()) return false;
    Step step = Steps().front();
    if (!GoTo(step.place, 1)) return true;
    double before = Gold();
    for (int i = 0; i < 8 && !IsCovered(); ++i) {
        Wait(0.5);
        if (Gold() >= before) break; // all is paid
        before = Gold();
    }
    return true;
}
bool Person::EnterPit() {
    for (SiteGate* gate : FindAll<SiteGate>()) {
        auto status = gate->_Status();
        bool canOpen = status == SiteGate::Status::LOCKED && Get<IRegionManager>()->HasKey();
        if (status != SiteGate::Status::OPENED && status != SiteGate::Status::OPENNING && !canOpen) continue;
        GoTo(gate->EntrancePoint()->Position());
        Wait(0.5);
        return true;
    }
    return false;
}

// ---- upgrades ----
bool Person::IsWorthIt(UpgradableAttribute upgrade, double cost) const {
    if (upgrade == UpgradableAttribute::TICKET_EMPLOYEE) return true;
    if (upgrade == UpgradableAttribute::WORKER_POWER &&
        Get<IUpgradableAttributes>()->GetValue(UpgradableAttribute::WORKER_NUMBER) < 1)
        return false;
    return spentOnUpgrades + cost <= upgradeShare * earned;
}
std::optional<UpgradableAttribute> Person::Wish() const {
    auto* upgrades = Get<IUpgradableAttributes>();
    std::optional<UpgradableAttribute> cheapest;
    double least = INFINITY;
    for (const auto& [name, upgrade] : Names(UpgradableAttribute())) {
        int most = upgrades->GetMaxLevel(upgrade);
        if (most > 0 && upgrades->GetLevel(upgrade) >= most) continue;
        double cost = double(upgrades->GetUpgradeCost(upgrade));
        Currency currency = upgrades->GetConfig(upgrade).CurrencyPaid();
        if (cost > double(Get<ICurrencyService>()->Get(currency)) || cost > least) continue;
        if (currency == Currency::GOLD ? !IsWorthIt(upgrade, cost) : upgrade != UpgradableAttribute::WORKER_NUMBER)
            continue; // diamonds are for workers
        least = cost;
        cheapest = upgrade;
    }
    return cheapest;
}
// Finds its row in the list, scrolls there as a thumb does, and presses the price.
bool Person::BuyRow(UpgradableAttribute upgrade) {
    Press(Get<IUpgradableAttributes>()->IsResearch(upgrade) ? "ResearchTab" : "UpgradeTab");
    const string& name = Get<IUpgradableAttributes>()->GetConfig(upgrade).DisplayName();
    Vec2 middle = Screen::Size() * 0.5f;
    for (int page = 0; page < 12; ++page) {
        if (auto price = PixelBeside(name, "Price")) {
            hand.Tap(*price);
            return true;
        }
        Vec2 far(0, Screen::Size().y * (page < 6 ? 0.15f : -0.15f));
        hand.Drag(middle, middle + far, 0.3f);
        Wait(0.5); // until the list rests
    }
    return false;
}
bool Person::BuyUpgrades() {
    if (hand.Seconds() - looked < 60 || !Wish()) return false;
    looked = hand.Seconds();
    if (!GoTo("Workbench/Point")) return true;
    Wait(1.5);
    if (!IsCovered()) return true;
    auto* upgrades = Get<IUpgradableAttributes>();
    for (auto upgrade = Wish(); upgrade; upgrade = Wish()) {
        int level = upgrades->GetLevel(*upgrade);
        double gold = Gold();
        if (!BuyRow(*upgrade) || upgrades->GetLevel(*upgrade) == level) break;
        spentOnUpgrades += gold - Gold();
        Wait(0.2);
    }
    hand.GoBack();
    Wait(0.5);
    return true;
}

// ---- a museum that is complete is left ----
Region Person::NextMuseum() const {
    auto* regions = Get<IRegionManager>();
    for (const vector<Region>* known : {&regions->OpenedRegions(), &regions->AvaiableRegions()})
        for (Region region : *known) {
            double cost =
                regions->IsRegionOpened(region) ? 0 : double(regions->GetRegionConfig(region)->openCost.Value);
            if (cost <= Gold() && !Get<IDisplayItems>()->IsAllGalleryFossilsCompleted(region)) return region;
        }
    return Region::None;
}
bool Person::TravelOn() {
    auto* regions = Get<IRegionManager>();
    bool isDone = Get<IDisplayItems>()->IsAllGalleryFossilsCompleted(regions->CurrentRegion());
    Region next = isDone ? NextMuseum() : Region::None;
    if (next == Region::None || !Press("MuseumList")) return false;
    Wait(2);
    const string& name = regions->GetRegionConfig(next)->displayName;
    for (int page = 0; page < 12 && !IsOnScreen(name); ++page) {
        Press(page < 6 ? "Before" : "After");
        Wait(1);
    }
    if (Press("Buy")) Wait(2);
    if (!Press("Travel")) hand.GoBack();
    Wait(5);
    return true;
}

// ---- while one saves ----
bool Person::LeadTour() {
    auto* tours = FindFirst<VisitorTourMgr>();
    Region here = Get<IRegionManager>()->CurrentRegion();
    bool isWaiting = tours && tours->TourState() == VisitorTourMgr::State::FREE && !tours->Visitors().empty() &&
                     Get<ILeadingTourManager>()->BatteryCharged() > 0 &&
                     Get<ILeadingTourManager>()->VisitorTourNumber().value(here, 0) > 0;
    if (!isWaiting || ObjectsNamed("TourStand").empty()) return false;
    SceneObject* stand = ObjectsNamed("TourStand").front();
    if (!stand->ActiveInHierarchy() || !GoTo(stand->transform->Position())) return false;
    Wait(0.5);
    if (!Press("Lead tour")) return false;
    for (int i = 0; i < 10 && tours->TourState() == VisitorTourMgr::State::LEADING_TOUR; ++i) {
        if (!GoTo(tours->SlotTarget()->PlacePos(), 0.8f)) return true;
        Wait(1); // for the guests
    }
    Wait(4.5);
    return true;
}
bool Person::Clean() {
    auto* cleans = Get<ICleanFossilManager>();
    if (cleans->BatteryCharged() == 0) return false;
    for (DisplayItemSlot* slot : FindAll<DisplayItemSlot>()) {
        if (!cleans->IsDirty(slot->Type()) || !slot->PlaceSite()->ActiveInHierarchy()) continue;
        if (!GoTo(slot->PlaceSite()->transform->Position())) return true;
        Wait(0.5);
        if (!Press("CleanTool/Act")) return false;
        Wait(1.5);
        Vec2 middle = Screen::Size() * Vec2(0.5f, 0.55f), side(Screen::Size().x * 0.3f, 0);
        for (int i = 0; i < 60 && cleans->ItemInClean() != DisplayItem::NONE; ++i) {
            Vec2 up(0, Screen::Size().y * 0.04f * float(i % 9 - 4));
            hand.Drag(middle - side + up, middle + side + up, 0.4f);
        }
        Wait(2);
        return true;
    }
    return false;
}
void Person::SellTickets() {
    auto* visitors = FindFirst<VisitorMgr>();
    bool isNeeded = Get<IUpgradableAttributes>()->GetValue(UpgradableAttribute::TICKET_EMPLOYEE) <= 0;
    if (visitors && isNeeded && visitors->QueueLength() > 0) GoTo("Tickets/Window");
    Wait(5);
}
