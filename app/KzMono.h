#pragma once
#include "engine/Engine.h"

namespace Engine {
class AudioSource;
}
namespace Tovan {
using Engine::Ref;
using std::string, std::string_view, std::vector, std::span, std::function, std::int64_t;
} // namespace Tovan

namespace Tovan::Kz {
class BaseApp;
class GetStats;
struct IManager;

namespace Framework {
// The base of nearly every game component: the way to the app and its services, and calls that come later. What is
// started here ends with the component's object.
class KzMono : public Engine::Component {
public:
    BaseApp* app() const;
    template <class T> T* Get() const { return static_cast<T*>(ServiceOf(Engine::RecordOf<T>())); }
    IManager* Get(const Engine::TypeRecord& type) const;
    template <class T = GetStats> T* Stats() const { return Get<T>(); } // include game/core/GetStats.h

    void CallInDelay(float delayTime, function<void()> action); // seconds of game time; never in this frame
    // The condition is asked at once, then once a frame.
    Engine::RoutineHandle WaitUntil(function<bool()> condition, function<void()> callback);
    // Down to silence, where the source pauses and gets its volume back; and from silence up to the volume.
    Engine::RoutineHandle FadeSound(Ref<Engine::AudioSource> source, float rateTime, function<void()> callback = {});
    Engine::RoutineHandle IncreaseSound(Ref<Engine::AudioSource> source, float rateTime, float volume = 1,
                                        function<void()> callback = {});

    static void Describe(Engine::TypeBuilder<KzMono>& type);

private:
    void* ServiceOf(const Engine::TypeRecord& type) const;
    Engine::Routine FadeOut(Ref<Engine::AudioSource> source, float rateTime, function<void()> callback);
    Engine::Routine FadeIn(Ref<Engine::AudioSource> source, float rateTime, float volume, function<void()> callback);
};
} // namespace Framework
using Framework::KzMono;
} // namespace Tovan::Kz
