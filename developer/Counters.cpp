// What the developers' panels count: memory and frames.
#include <malloc.h>

#include "developer/DebugCanvas.h"
#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"

using namespace Engine;

// 0 for a scripted picture: a frame without time doesn't count.
static float FrameSeconds() {
    return Time::UnscaledDelta() > 0 ? std::max(DebugCanvas::frameSeconds, Time::UnscaledDelta()) : 0;
}

class ProfilerStatistic : public Component {
public:
    void Toogle() { container->SetActive(!container->ActiveSelf()); }
    void OnUpdate() override;
    static void Describe(TypeBuilder<ProfilerStatistic>& type);

private:
    void Sample();
    float sampleInterval = 1; // seconds of game time
    Ref<SceneObject> container;
    Ref<Text> _stat;
    string _stringBuilder;
    double _lastSampleTime = 0;
};
void ProfilerStatistic::OnUpdate() {
    if (Time::Now() - _lastSampleTime < sampleInterval || !_stat || !_stat->IsEnabled()) return;
    Sample();
    _lastSampleTime = Time::Now();
}
void ProfilerStatistic::Sample() {
    struct mallinfo2 heap = mallinfo2();
    std::size_t used = heap.uordblks + heap.hblkhd, reserved = heap.arena + heap.hblkhd;
    constexpr std::size_t notCounted = 0; // by this machine's libraries
    const std::pair<const char*, std::size_t> counters[] = {
        {"UsedHeap", used},          {"ForGraphics", notCounted},      {"ManagedHeap", notCounted},
        {"ManagedUsed", notCounted}, {"TempAllocator", notCounted},    {"TotalAllocated", used},
        {"TotalReserved", reserved}, {"UnusedReserved", heap.fordblks}};
    _stringBuilder.clear();
    for (auto [name, bytes] : counters) {
        if (!_stringBuilder.empty()) _stringBuilder += '\n';
        _stringBuilder += Format("{0}: {1:F} MB", name, float(bytes) / 1'000'000);
    }
    _stat->text = _stringBuilder;
}
void ProfilerStatistic::Describe(TypeBuilder<ProfilerStatistic>& type) {
    type.Base<Component>()
        .Field("sampleInterval", &ProfilerStatistic::sampleInterval)
        .Field("container", &ProfilerStatistic::container)
        .Field("stat", &ProfilerStatistic::_stat)
        .Method("Toogle", &ProfilerStatistic::Toogle);
}
REGISTER_TYPE(ProfilerStatistic);

// The rate of single frames, ten times a second.
class FPSCounter : public Component {
public:
    void OnEnable() override { StartRoutine(Count()); }
    static void Describe(TypeBuilder<FPSCounter>& type) { type.Base<Component>().Field("text", &FPSCounter::text); }

private:
    Routine Count() {
        while (true) {
            if (FrameSeconds() > 0) count = 1 / FrameSeconds();
            text->text = Format("FPS: {0}", int(std::nearbyint(count)));
            co_await Seconds(0.1f);
        }
    }
    Ref<Text> text;
    float count = 0;
};
REGISTER_TYPE(FPSCounter);

namespace Tovan::Common {
class FPS : public Component { // smoothed
public:
    void Show() { object->SetActive(true); }
    void Hide() { object->SetActive(false); }
    void Toggle() { object->SetActive(!object->ActiveInHierarchy()); }
    void OnUpdate() override {
        if (FrameSeconds() <= 0) return;
        deltaTime += (FrameSeconds() - deltaTime) * 0.1f;
        text->text = Engine::ToText(1 / deltaTime, "0");
    }
    static void Describe(TypeBuilder<FPS>& type) {
        type.Base<Component>()
            .Field("text", &FPS::text)
            .Method("Show", &FPS::Show)
            .Method("Hide", &FPS::Hide)
            .Method("Toggle", &FPS::Toggle);
    }

private:
    Ref<Text> text;
    float deltaTime = 0;
};
REGISTER_TYPE(FPS);
} // namespace Tovan::Common
