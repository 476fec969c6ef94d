#include "game/museum/TicketValueIncPopup.h"

#include <cmath>

#include "engine/motion/Tween.h"
#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "foundation/Secured.h"
#include "game/core/GetStats.h"

namespace Tovan::Kz {
using Engine::Ease, Engine::ScaleTo, Engine::Text, Engine::TweenSequence, Engine::Vec3;

void TicketValueIncPopup::OnCreate() {
    bubbleScale = bubble->LocalScale();
    bubbleBonusScale = bubbleBonus->LocalScale();
}
static void ShowRise(Text& text, double value) {
    text.text = "+$" + SecuredDouble(std::nearbyint(value)).ToString();
}
static Engine::TweenHandle Shrink(Text& text) {
    return ScaleTo(*text.transform, Vec3(0.8f), 0.05f);
}
static Engine::TweenHandle GrowBack(Text& text) {
    return ScaleTo(*text.transform, Vec3(1), 0.1f).SetEase(Ease::OutBack);
}
// The factor that a ticket's price has grows beside the bubble, and flies into it.
static void MultiplyBy(TweenSequence& steps, std::initializer_list<Text*> factors) {
    constexpr float grow = 0.3f, fly = 0.3f, wait = 0.2f, goal = 1.35f;
    for (Text* factor : factors) factor->transform->SetLocalScale(Vec3(0));
    TweenSequence growth(*factors.begin()[0]), flight(*factors.begin()[0]);
    for (Text* factor : factors) {
        growth.Insert(0, ScaleTo(*factor->transform, Vec3(1), grow).SetEase(Ease::OutSine));
        Vec3 place = factor->transform->LocalPosition();
        flight.Insert(0, MoveLocalTo(*factor->transform, {goal, place.y, place.z}, fly).SetEase(Ease::OutSine));
        flight.Insert(0, FadeTo(*factor, 0, fly).SetEase(Ease::OutSine));
    }
    steps.Append(growth).Interval(wait).Append(flight);
}
void TicketValueIncPopup::Show(int pieceNumber, int pieceValue, int bonus) {
    float ratio = Stats()->TicketBonus();
    bubble->SetLocalScale(Vec3(0));
    bubbleBonus->SetLocalScale(Vec3(0));
    showInc = pieceValue;
    ShowRise(*textTicketInc, pieceValue);
    ShowRise(*textTicketBonus, bonus);
    string factor = ratio > 1 ? Engine::Format("x{0}", std::nearbyint(double(ratio) * 100) / 100) : string();
    textBonus->text = textBonus2->text = factor;

    TweenSequence steps(*this);
    steps.Interval(0.6f).Append(ScaleTo(*bubble, bubbleScale, 0.25f).SetEase(Ease::OutBack));
    for (int i = 1; i < pieceNumber; ++i)
        steps.Append(Shrink(*textTicketInc))
            .Call([this, pieceValue] { ShowRise(*textTicketInc, double(showInc += pieceValue)); })
            .Append(GrowBack(*textTicketInc));
    if (bonus >= 1) steps.Append(ScaleTo(*bubbleBonus, bubbleBonusScale, 0.25f).SetEase(Ease::OutBack));
    if (ratio > 1) {
        MultiplyBy(steps, {textBonus.Get(), textBonus2.Get()});
        steps.Append(Shrink(*textTicketInc)).Join(Shrink(*textTicketBonus));
        steps.Call([=, this] {
            ShowRise(*textTicketInc, double(ratio) * pieceValue * pieceNumber);
            ShowRise(*textTicketBonus, double(ratio) * bonus);
        });
        steps.Append(GrowBack(*textTicketInc)).Join(GrowBack(*textTicketBonus));
    }
    steps.Interval(bonus >= 1 ? 2.5f : 1.5f)
        .Append(ScaleTo(*bubble, Vec3(0), 0.1f).SetEase(Ease::OutSine))
        .Join(ScaleTo(*bubbleBonus, Vec3(0), 0.1f).SetEase(Ease::OutSine))
        .Call([this] { Engine::Destroy(object); });
}
void TicketValueIncPopup::Describe(Engine::TypeBuilder<TicketValueIncPopup>& type) {
    type.Base<KzMono>()
        .Field("bubble", &TicketValueIncPopup::bubble)
        .Field("bubbleBonus", &TicketValueIncPopup::bubbleBonus)
        .Field("textTicketInc", &TicketValueIncPopup::textTicketInc)
        .Field("textTicketBonus", &TicketValueIncPopup::textTicketBonus)
        .Field("textBonus", &TicketValueIncPopup::textBonus)
        .Field("textBonus2", &TicketValueIncPopup::textBonus2);
}
REGISTER_TYPE(TicketValueIncPopup);
} // namespace Tovan::Kz
