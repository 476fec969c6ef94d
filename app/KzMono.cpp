#include "app/BaseApp.h"
#include "engine/sound/Sound.h"

using namespace Engine;

namespace Tovan::Kz::Framework {
BaseApp* KzMono::app() const {
    if (BaseApp* living = BaseApp::Instance.Get()) return living;
    return FindFirst<BaseApp>();
}
void* KzMono::ServiceOf(const TypeRecord& type) const {
    BaseApp* holder = app();
    return holder ? holder->FindService(type) : nullptr;
}
IManager* KzMono::Get(const TypeRecord& type) const {
    BaseApp* holder = app();
    return holder ? holder->Get(type) : nullptr;
}

void KzMono::CallInDelay(float delayTime, function<void()> action) {
    StartRoutine(Delay(delayTime, std::move(action)));
}
Routine KzMono::Delay(float delayTime, function<void()> action) {
    co_await Seconds(delayTime);
    if (action) action();
}
RoutineHandle KzMono::WaitUntil(function<bool()> condition, function<void()> callback) {
    return StartRoutine(Wait(std::move(condition), std::move(callback)));
}
Routine KzMono::Wait(function<bool()> condition, function<void()> callback) {
    while (!condition()) co_await NextFrame();
    if (callback) callback();
}

RoutineHandle KzMono::FadeSound(Ref<AudioSource> source, float rateTime, function<void()> callback) {
    return StartRoutine(FadeOut(source, rateTime, std::move(callback)));
}
Routine KzMono::FadeOut(Ref<AudioSource> source, float rateTime, function<void()> callback) {
    float start = source->Volume();
    for (float left = rateTime; left > 0;) {
        co_await NextFrame();
        left -= Time::Delta();
        source->SetVolume(left * start / rateTime);
    }
    source->Pause();
    source->SetVolume(start);
    if (callback) callback();
}
RoutineHandle KzMono::IncreaseSound(Ref<AudioSource> source, float rateTime, float volume, function<void()> callback) {
    return StartRoutine(FadeIn(source, rateTime, volume, std::move(callback)));
}
Routine KzMono::FadeIn(Ref<AudioSource> source, float rateTime, float volume, function<void()> callback) {
    source->Play();
    for (float elapsed = 0; elapsed < rateTime;) {
        co_await NextFrame();
        elapsed += Time::Delta();
        source->SetVolume(volume * std::min(1.f, elapsed / rateTime));
    }
    if (callback) callback();
}

void KzMono::Describe(TypeBuilder<KzMono>& type) {
    type.Base<Component>();
}
REGISTER_TYPE(KzMono);
} // namespace Tovan::Kz::Framework
