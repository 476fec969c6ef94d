#pragma once
#include "engine/types/OrderedMap.h"
#include "game/core/CurrencyActions.h"
#include "game/digging/DigActions.h"
#include "game/digging/IInviteManager.h"
#include "game/digging/IRegionManager.h"
#include "game/equipment/Cloth.h"
#include "game/events/GamePass.h"
#include "game/events/ITaskManager.h"
#include "game/events/SpinManager.h"
#include "game/museum/MuseumActions.h"
#include "game/offers/IAdsManager.h"
#include "game/offers/IShopManager.h"
#include "game/story/IQuestManager.h"
#include "programs/person/Finger.h"

// Prints when things are reached, and in the end what each museum was like.
class Journal {
public:
    explicit Journal(const Finger& finger);
    ~Journal();
    void Pass(); // looks at the game; call it often
    void Print() const;
    double Earned() const { return earned; } // gold
    int Completed() const;                   // museums

    template <class T> T* Get() const { return ::Get<T>(); }

private:
    struct Museum {
        double began = 0, ended = 0, inPits = 0, withoutPit = 0, longestWithoutPit = 0;
    };
    void Listen(bool on);
    void Note(const std::string& what) const;
    std::string NameOf(Tovan::Kz::Region region) const;
    std::string NameOf(Tovan::Kz::DisplayItem item) const;
    void OnGold(const Tovan::Kz::CurrencyChangeAction& change);
    void OnSlot(const Tovan::Kz::OpenSlotAction& action);
    void OnZone(const Tovan::Kz::OpenZoneAction& action);
    void OnPieces(const Tovan::Kz::PlacePieceAction& action);
    void OnSite(const Tovan::Kz::CompleteDSAction& action);
    void OnGate(const Tovan::Kz::UnlockDSAction& action);
    void OnMuseum(const Tovan::Kz::RegionCompleteAction& action);
    void OnQuest(const Tovan::Kz::DoneTutorialQuestAction& action);
    void OnBox(const Tovan::Kz::OpenBoxAction& action);
    void OnBuilt(const Tovan::Kz::CraftClothAction& action);
    void OnImproved(const Tovan::Kz::UpgradeClothAction& action);
    void OnRank(const Tovan::Kz::ClaimGPRewardAction& action);
    void OnVideo(const Tovan::Kz::CycleAdsCompleteAction& action);
    void OnClothes() { Note("other clothes"); }
    void OnHelper() { Note("a helper comes along"); }
    void OnSpin() { Note("a spin"); }
    void OnChest() { Note("a chest of the challenge"); }

    const Finger& finger;
    double now, earned = 0; // the first: when it looked at the game
    Engine::OrderedMap<Tovan::Kz::Region, Museum> museums;
};
