#include "app/BaseApp.h"
#include "engine/sound/Sound.h"
#include "foundation/CoroutineUtils.h"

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
    CoroutineUtils::Delay(*this, delayTime, std::move(action));
}
RoutineHandle KzMono::WaitUntil(function<bool()> condition, function<void()> callback) {
    return CoroutineUtils::WaitUntil(*this, std::move(condition), std::move(callback));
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
    source->SetVolume(0);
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
