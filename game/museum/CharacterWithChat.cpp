#include "game/museum/CharacterWithChat.h"

#include "engine/ui/Graphics.h"
#include "foundation/RandomPicks.h"

namespace Tovan::Kz {
using Engine::Ease, Engine::Random, Engine::ScaleTo, Engine::Vec3;

void CharacterWithChat::OnCreate() {
    bubbleScale = bubble->LocalScale();
}
void CharacterWithChat::OnEnable() {
    bubble->object->SetActive(false);
}
void CharacterWithChat::OnDisable() {
    talk.Kill();
    showing = isTalkingTime = false;
}
void CharacterWithChat::ShowChatting(string said, float duration, function<void()> callback) {
    talk.Kill();
    Engine::TweenSequence words(*object);
    if (showing)
        words.Append(ScaleTo(*bubble, Vec3(0), 0.15f));
    else
        bubble->SetLocalScale(Vec3(0));
    showing = true;
    bubble->object->SetActive(true);
    words.Call([this, said = std::move(said)] { text->text = said; })
        .Append(ScaleTo(*bubble, bubbleScale, 0.5f).SetEase(Ease::OutBack))
        .Interval(duration)
        .Append(ScaleTo(*bubble, Vec3(0), 0.15f).SetEase(Ease::InSine))
        .Call([this, callback = std::move(callback)] {
            showing = false;
            bubble->object->SetActive(false);
            if (callback) callback();
        });
    talk = words;
}
void CharacterWithChat::ShowTourChatting(const string& firstText, vector<string> said) {
    texts = std::move(said);
    RandomShuffle(texts);
    textIndex = 0;
    isTalkingTime = true;
    ShowChatting(firstText, 1.5f, [this] { SayNext(); });
}
void CharacterWithChat::SayNext() {
    if (!isTalkingTime || texts.empty()) return;
    const string& next = texts[textIndex];
    textIndex = (textIndex + 1) % texts.size();
    ShowChatting(next, 4, [this] { SayNext(); });
}
void CharacterWithChat::Describe(Engine::TypeBuilder<CharacterWithChat>& type) {
    type.Base<KzMono>().Field("text", &CharacterWithChat::text).Field("bubble", &CharacterWithChat::bubble);
}
REGISTER_TYPE(CharacterWithChat);
} // namespace Tovan::Kz
