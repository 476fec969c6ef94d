#pragma once
#include "app/KzMono.h"
#include "engine/types/Math.h"

namespace Tovan::Kz {
class ObjectPooler;
struct IGalleryManager;
using Engine::Vec3;

// The notes on the ticket table. They only show what the gallery manager counts; the player collects by coming near.
class PileOfMoney : public KzMono {
public:
    int NoteCount() const { return moneyModelNumber; }
    void AddMoney(double gold);                            // as much as lies there already
    void AddMoney(Engine::Transform& visitor, int number); // notes that fly over from a visitor
    void CheckCollectMoney();

    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<PileOfMoney>& type);

private:
    static constexpr int64_t GoldToObjNumber = 10;
    static constexpr int MaxMoneyModel = 200;
    static constexpr float dX = 0.6333333f, dY = 0.16666667f, dZ = 0.36666667f; // of a note
    static constexpr float CheckLoop = 0.15f;

    Vec3 TakePlace(); // on the lowest stack
    Engine::SceneObject& TakeNote(const char* tag);
    Engine::SceneObject& AddNote(); // to the pile
    void Fly(Engine::SceneObject& note, Engine::Transform& visitor, Vec3 goal, float delay, bool belongsToPile);

    Ref<ObjectPooler> pooler;
    float collectRadius = 2;
    int column = 1, row = 1;
    Ref<Engine::Transform> textMoney; // where the collected amount is shown
    vector<Ref<Engine::SceneObject>> moneys;
    vector<int> mapMoney; // notes on each cell, row by row
    int moneyModelNumber = 0;
    Vec3 moneyTextStartPos{0};
    float NextTimeCheck = 1;
    IGalleryManager* galleryManager = nullptr;
};
} // namespace Tovan::Kz
