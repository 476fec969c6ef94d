#include "engine/motion/StatePlayer.h"

#include <algorithm>
#include <cmath>

namespace Engine {
constexpr float figureBlend = 0.15f;

StatePlayer::StatePlayer(const Controller& controller)
    : controller(controller), shown(controller.targets.size()), parameters(controller.names.size()),
      base(controller.targets.size()) {}

// ---- what the game sets ----
void StatePlayer::Set(string_view name, float value) {
    int place = controller.NameOf(name);
    if (place >= 0) {
        parameters[std::size_t(place)].value = value;
        parameters[std::size_t(place)].isSet = true;
        return;
    }
    controller.Miss(name); // one behaviour moves several kinds of models
    for (auto& [known, old] : others)
        if (known == name) return void(old = value);
    others.emplace_back(name, value);
}
void StatePlayer::Fire(string_view trigger) {
    int place = controller.NameOf(trigger);
    if (place < 0) return controller.Miss(trigger);
    parameters[std::size_t(place)].fired = true;
}
float StatePlayer::Value(string_view name) const {
    if (int place = controller.NameOf(name); place >= 0) return parameters[std::size_t(place)].value;
    for (auto& [known, value] : others)
        if (known == name) return value;
    return 0;
}
float StatePlayer::Number(int name, float otherwise) const {
    if (name < 0 || !parameters[std::size_t(name)].isSet) return otherwise;
    return parameters[std::size_t(name)].value;
}
bool StatePlayer::Holds(const AnimationState& state) const {
    return std::all_of(state.conditions.begin(), state.conditions.end(),
                       [this](auto& one) { return (parameters[std::size_t(one.name)].value != 0) == one.wanted; });
}

// ---- states ----
const AnimationState* StatePlayer::State(int layer) const {
    bool plays = layer >= 0 && layer < Controller::layers && playing[layer].state >= 0;
    return plays ? &StateOf(playing[layer]) : nullptr;
}
int StatePlayer::FirstState(int layer) const {
    for (std::size_t i = 0; i < controller.states.size(); ++i)
        if (controller.states[i].layer == layer) return int(i);
    return -1;
}
void StatePlayer::Begin() {
    for (Playing& layer : playing) layer = {};
    for (int layer = 0; layer < Controller::layers; ++layer)
        if (int first = FirstState(layer); first >= 0) Start(first);
}
void StatePlayer::Play(string_view name, float share) {
    if (int state = controller.StateNamed(name); state >= 0)
        Start(state, share);
    else
        controller.Miss(name);
}
void StatePlayer::Start(int number, float share) {
    const AnimationState& state = controller.states[std::size_t(number)];
    Playing& layer = playing[state.layer];
    bool isFirst = layer.state < 0;
    layer.from = shown;
    layer.state = number;
    layer.time = share * state.length;
    layer.told = share > 0 ? layer.time : -1;
    layer.age = 0;
    layer.blend = isFirst ? 0 : state.blend >= 0 ? state.blend : isFigure ? figureBlend : 0;
    layer.ended = false;
    hasBegun = true;
}
void StatePlayer::Step(float seconds) {
    roundEnded = moved = false;
    for (int i = 0; i < Controller::layers; ++i) {
        Playing& layer = playing[i];
        if (layer.state < 0) continue;
        Advance(layer, seconds);
        for (int changes = 0; changes < 4; ++changes) { // states that lead on at once
            int next = Next(i);
            if (next < 0) break;
            Start(next);
        }
    }
    moved |= std::exchange(hasBegun, false);
    if (moved && isSeen) Show();
}
void StatePlayer::Advance(Playing& layer, float seconds) {
    const AnimationState& state = StateOf(layer);
    float before = layer.time;
    if (layer.age < layer.blend) moved = true;
    layer.age += seconds;
    layer.time += seconds * Number(state.speed, 1);
    bool isLower = &layer == &playing[0];
    if (state.endless) {
        for (; layer.time >= state.length; layer.time -= state.length) { // a long frame counts in full
            CallUpTo(layer, state.length);
            layer.told = -1;
            roundEnded |= isLower;
        }
        if (layer.time < 0) layer.time = state.length - std::fmod(-layer.time, state.length);
    } else {
        float end = state.length * (1 - Number(state.phase, 0));
        bool ends = layer.time >= end;
        layer.time = std::clamp(layer.time, 0.f, std::max(end, 0.f));
        if (ends && !std::exchange(layer.ended, true)) roundEnded |= isLower;
    }
    CallUpTo(layer, layer.time);
    if (layer.time != before) moved = true;
}
void StatePlayer::CallUpTo(Playing& layer, float time) {
    for (auto& call : StateOf(layer).calls)
        if (call.at > layer.told && call.at <= time) calls.push_back(call.operation);
    layer.told = std::max(layer.told, time);
}
int StatePlayer::Next(int number) {
    Playing& layer = playing[number];
    const AnimationState& state = StateOf(layer);
    if (isTold) return layer.ended ? state.then : -1;
    int held = -1;
    for (std::size_t i = 0; i < controller.states.size(); ++i) {
        const AnimationState& other = controller.states[i];
        if (other.layer != number) continue;
        if (other.on >= 0 && std::exchange(parameters[std::size_t(other.on)].fired, false)) return int(i);
        if (held < 0 && other.isHeld && Holds(other)) held = int(i);
    }
    bool waits = state.on >= 0 && !state.isHeld && !layer.ended; // what a trigger began is played to its end
    if (held >= 0 && held != layer.state && !waits) return held;
    if (state.isHeld && !Holds(state)) return state.then >= 0 ? state.then : FirstState(number);
    return layer.ended ? state.then : -1;
}

// ---- what is seen ----
float StatePlayer::Fade(const Playing& layer) {
    float share = layer.age < layer.blend ? layer.age / layer.blend : 1;
    return share * share * (3 - 2 * share);
}
void StatePlayer::Put(const Playing& layer, Postures& postures) const {
    const AnimationState& state = StateOf(layer);
    float time = layer.time + Number(state.phase, 0) * state.length;
    if (state.endless)
        time = std::fmod(time, state.length);
    else
        time = std::min(time, state.length);
    controller.Pose(state, time, postures);
}
static void Mix(const Posture& from, Posture& to, float share) {
    auto mixed = [share](auto a, auto b) { return a + (b - a) * share; };
    for (int i = 0; i < 3; ++i) // the shorter way
        to.pose.turn[i] = from.pose.turn[i] + std::remainder(to.pose.turn[i] - from.pose.turn[i], 360.f) * share;
    to.pose.offset = mixed(from.pose.offset, to.pose.offset);
    to.pose.scale = mixed(from.pose.scale, to.pose.scale);
    to.pose.open = mixed(from.pose.open, to.pose.open);
    to.alpha = mixed(from.alpha, to.alpha);
    if (share < 0.5f) to.pose.active = from.pose.active;
    to.channels |= from.channels;
}
void StatePlayer::Show() {
    const Playing &lower = playing[0], &upper = playing[1];
    if (isFigure)
        for (std::size_t i = 0; i < base.size(); ++i)
            if (controller.isMoved[0][i]) base[i] = {{}, 1, AnyPlace | Turned | AnyScale};
    if (lower.state >= 0) Put(lower, base);
    Postures next = base;
    if (float share = Fade(lower); share < 1)
        for (std::size_t i = 0; i < next.size(); ++i) Mix(lower.from[i], next[i], share);
    if (upper.state >= 0) {
        Put(upper, next);
        if (float share = Fade(upper); share < 1)
            for (std::size_t i = 0; i < next.size(); ++i)
                if (controller.isMoved[1][i]) Mix(upper.from[i], next[i], share);
    }
    shown = std::move(next);
}
} // namespace Engine
