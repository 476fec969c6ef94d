#pragma once
#include "app/KzMono.h"
#include "engine/motion/Tween.h"

namespace Engine {
class Text;
}
namespace Tovan::Kz {
// What the player's figure says while it leads a tour.
class CharacterWithChat : public KzMono {
public:
    void ShowChatting(string said, float duration, function<void()> callback = {});
    void ShowTourChatting(const string& firstText, vector<string> texts); // one after the other, until it is stopped
    void StopTourChatting() { isTalkingTime = false; }                    // the last one is still said
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<CharacterWithChat>& type);

private:
    void SayNext();
    Ref<Engine::Text> text;
    Ref<Engine::Transform> bubble;
    Engine::Vec3 bubbleScale{0}; // its full size, as the template says
    Engine::TweenHandle talk;
    bool showing = false, isTalkingTime = false;
    vector<string> texts;
    std::size_t textIndex = 0;
};
} // namespace Tovan::Kz
