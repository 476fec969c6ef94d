#pragma once
#include "engine/types/OrderedMap.h"
#include "game/digging/DigActions.h"
#include "game/digging/IRegionManager.h"
#include "game/museum/MuseumActions.h"

// Prints when things are reached, and in the end what each museum was like.
class Journal {
public:
    Journal();
    ~Journal();
    void Pass(double now); // looks at the game; call it often
    void Print() const;

    template <class T> T* Get() const { return Tovan::Kz::BaseApp::Instance->IApp::Get<T>(); }

private:
    struct Museum {
        double began = 0, ended = 0, inPits = 0, withoutPit = 0, longestWithoutPit = 0;
    };
    void Listen(bool on);
    void Note(const std::string& what) const;
    std::string NameOf(Tovan::Kz::Region region) const;
    std::string NameOf(Tovan::Kz::DisplayItem item) const;
    void OnSlot(const Tovan::Kz::OpenSlotAction& action);
    void OnZone(const Tovan::Kz::OpenZoneAction& action);
    void OnPieces(const Tovan::Kz::PlacePieceAction& action);
    void OnSite(const Tovan::Kz::CompleteDSAction& action);
    void OnGate(const Tovan::Kz::UnlockDSAction& action);
    void OnMuseum(const Tovan::Kz::RegionCompleteAction& action);

    double now = 0;
    Engine::OrderedMap<Tovan::Kz::Region, Museum> museums;
};
