#include "game/museum/PileOfMoney.h"

#include <cmath>

#include "engine/motion/Tween.h"
#include "foundation/Constances.h"
#include "game/core/GlobalVar.h"
#include "game/core/IEffectService.h"
#include "game/core/ObjectPooler.h"
#include "game/core/Player.h"
#include "game/museum/IGalleryManager.h"

namespace Tovan::Kz {
using Engine::Ease, Engine::Random, Engine::SceneObject, Engine::Time;

void PileOfMoney::OnEnable() {
    galleryManager = Get<IGalleryManager>();
    moneyTextStartPos = textMoney->Position();
    textMoney->object->SetActive(false);
    mapMoney.assign(std::size_t(row * column), 0);
}
Vec3 PileOfMoney::TakePlace() {
    auto lowest = std::min_element(mapMoney.begin(), mapMoney.end());
    int cell = int(lowest - mapMoney.begin()), height = ++*lowest;
    return {dX * (float(cell % column) - float(column) * 0.5f + 0.5f), dY * float(height),
            dZ * (float(cell / column) - float(row) * 0.5f + 0.5f)};
}
SceneObject& PileOfMoney::TakeNote(const char* tag) {
    SceneObject& note = *pooler->SpawnFromPool(tag);
    Engine::KillTweens(note); // it may still have been on its way from an earlier sale
    note.transform->SetLocalScale(Vec3(1));
    return note;
}
SceneObject& PileOfMoney::AddNote() {
    return *moneys.emplace_back(&TakeNote("money"));
}
void PileOfMoney::AddMoney(double gold) {
    int number = int(std::min(std::ceil(gold / double(GoldToObjNumber)), double(MaxMoneyModel)));
    for (int missing = number - moneyModelNumber; missing > 0; --missing) {
        Engine::Transform& note = *AddNote().transform;
        note.SetLocalPosition(TakePlace());
        note.SetLocalEuler(Vec3(0));
    }
    moneyModelNumber = number;
}
void PileOfMoney::AddMoney(Engine::Transform& visitor, int number) {
    number = std::min(number, 16);
    bool isFull = moneyModelNumber >= MaxMoneyModel;
    for (int i = 0; i < number; ++i)
        if (isFull) {
            Vec3 goal(-Random::Range(0.f, 0.3f), 0.5f, Random::Range(0.f, 0.3f));
            Fly(TakeNote("money_fly_only"), visitor, goal, float(i) * 0.2f, false);
        } else
            Fly(AddNote(), visitor, TakePlace(), float(i) * 0.05f, true);
    if (!isFull) moneyModelNumber += number;
}
void PileOfMoney::Fly(SceneObject& note, Engine::Transform& visitor, Vec3 goal, float delay, bool belongsToPile) {
    note.transform->SetLocalEuler({0, float(Random::Range(-135, 1350)), 0});
    note.SetActive(false);
    auto begin = [this, &note, from = Ref(&visitor), goal, belongsToPile] {
        if (belongsToPile && !std::ranges::count(moneys, Ref(&note))) return; // collected meanwhile
        Engine::Transform& place = *note.transform;
        note.SetActive(true);
        if (from) place.SetPosition(from->Position());
        Engine::TweenSequence flight(note);
        flight.Append(Engine::JumpLocalTo(place, goal, 2, 0.5f))
            .Join(Engine::RotateLocalTo(place, Vec3(0), 0.5f).SetEase(Ease::InSine))
            .Insert(0, Engine::ScaleTo(place, Vec3(1.5f), 0.2f).SetEase(Ease::OutSine))
            .Insert(0.2f, Engine::ScaleTo(place, Vec3(1), 0.3f).SetEase(Ease::InSine));
        if (!belongsToPile) flight.Call([&note] { note.SetActive(false); });
    };
    Engine::TweenSequence(note).Interval(delay).Call(std::move(begin));
}

// ---- collecting ----
void PileOfMoney::OnUpdate() {
    if (GlobalVar::EnableFirstPerson || (NextTimeCheck -= Time::Delta()) >= 0) return;
    NextTimeCheck = CheckLoop;
    CheckCollectMoney();
}
void PileOfMoney::CheckCollectMoney() {
    if (Player::Distance(transform->Position()) > collectRadius) return;
    if (galleryManager->GoldOnTable() <= 0) return;
    std::ranges::fill(mapMoney, 0);
    moneyModelNumber = 0;
    auto collected = std::exchange(moneys, {});
    auto* effects = Get<IEffectService>();
    effects->RunEffCollectDollarPile(collected);
    SecuredDouble credited = galleryManager->CollectSellTicketGold();
    effects->FlyingNumber(credited, moneyTextStartPos, Constances::diamondColor, false);
}
void PileOfMoney::Describe(Engine::TypeBuilder<PileOfMoney>& type) {
    type.Base<KzMono>()
        .Field("pooler", &PileOfMoney::pooler)
        .Field("collectRadius", &PileOfMoney::collectRadius)
        .Field("column", &PileOfMoney::column)
        .Field("row", &PileOfMoney::row)
        .Field("textMoney", &PileOfMoney::textMoney);
}
REGISTER_TYPE(PileOfMoney);
} // namespace Tovan::Kz
