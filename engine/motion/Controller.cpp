#include "engine/motion/Controller.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/drawing/models/FigureBones.h"
#include "engine/objects/Log.h"

namespace Engine {
namespace {
constexpr std::pair<string_view, std::uint16_t> trackNames[] = {
    {"x", PlaceX},      {"y", PlaceY},      {"z", PlaceZ},    {"turn", Turned}, {"scale", AnyScale}, {"scaleX", ScaleX},
    {"scaleY", ScaleY}, {"scaleZ", ScaleZ}, {"open", Opened}, {"alpha", Alpha}, {"active", Shown}};
constexpr std::pair<string_view, Track::Way> wayNames[] = {{"in-out", Track::InOut}, {"linear", Track::Linear},
                                                           {"in", Track::In},        {"out", Track::Out},
                                                           {"back", Track::Back},    {"jump", Track::Jump}};
template <class List> auto Named(const List& list, string_view name) {
    return std::find_if(std::begin(list), std::end(list), [name](auto& entry) { return entry.first == name; });
}
template <class List> int PlaceIn(const List& list, string_view name) {
    auto found = std::find(list.begin(), list.end(), name);
    return found == list.end() ? -1 : int(found - list.begin());
}

float Along(Track::Way way, float t) {
    switch (way) {
    case Track::Linear: return t;
    case Track::In: return t * t;
    case Track::Out: return 1 - (1 - t) * (1 - t);
    case Track::Back: return 1 + (t - 1) * (t - 1) * (2.70158f * (t - 1) + 1.70158f);
    case Track::Jump: return t < 1 ? 0 : 1;
    default: return t * t * (3 - 2 * t);
    }
}
bool ReadKeyValue(const Node& node, Vec3& value) { // a lone number is the first of three
    if (node.Is(Node::Number) || node.Is(Node::Flag)) value = {float(node.number), 0, 0};
    return node.Is(Node::Number) || node.Is(Node::Flag) || ReadData(node, value);
}
} // namespace

Vec3 Track::At(float time, float loop) const {
    const Key &first = keys.front(), &last = keys.back();
    if (time < first.at || time >= last.at) {
        if (loop <= 0) return time < first.at ? first.value : last.value;
        float gap = first.at + loop - last.at; // the last one leads on to the first
        if (gap < 1e-5f) return first.value;
        float gone = time < first.at ? time + loop - last.at : time - last.at;
        return glm::mix(last.value, first.value, Along(first.way, std::clamp(gone / gap, 0.f, 1.f)));
    }
    auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.at; });
    const Key &to = *next, &from = *(next - 1);
    return glm::mix(from.value, to.value, Along(to.way, (time - from.at) / (to.at - from.at)));
}

// ---- reading ----
Controller::Controller(string_view path) : path(path) {
    Node file = Assets::ReadTree(path);
    if (!file.Is(Node::Map)) Log(LogLevel::Error, string(path) + ": no such controller");
    for (const Node& node : file.items)
        if (const Node* motion = node.Find("motion"); motion && motion->Is(Node::Text)) hasMotions = true;
    if (hasMotions)
        for (auto& bone : figureSkeleton) targets.emplace_back(bone.name);
    for (const Node& node : file.items)
        if (node.Is(Node::Map)) states.emplace_back().name = node.key;
    for (const Node& node : file.items)
        if (int place = StateNamed(node.key); place >= 0) ReadState(node, states[std::size_t(place)]);
    for (auto& moved : isMoved) moved.resize(targets.size());
    for (const AnimationState& state : states) {
        auto& moved = isMoved[state.layer];
        for (const Track& track : state.tracks) moved[std::size_t(track.target)] = true;
        if (!state.motion.empty()) std::fill_n(moved.begin(), figureBones, true);
    }
}
void Controller::ReadState(const Node& node, AnimationState& state) {
    for (const Node& item : node.items)
        if (!item.Is(Node::None)) ReadEntry(item, state); // else taken away from what it is like
    std::stable_sort(state.calls.begin(), state.calls.end(), [](auto& a, auto& b) { return a.at < b.at; });
    float end = 0;
    for (const Track& track : state.tracks) end = std::max(end, track.keys.back().at);
    for (const auto& call : state.calls) end = std::max(end, call.at);
    state.length = state.round > 0 ? state.round : end;
    state.endless = state.round > 0 && state.then < 0;
}
void Controller::ReadEntry(const Node& item, AnimationState& state) {
    auto isNumber = [&] {
        if (!item.Is(Node::Number)) Complain(state, item.key + " is no number");
        return item.Is(Node::Number);
    };
    if (item.key == "on")
        state.on = Name(item.text);
    else if (item.key == "speed")
        state.speed = Name(item.text);
    else if (item.key == "phase")
        state.phase = Name(item.text);
    else if (item.key == "motion")
        state.motion = item.text;
    else if (item.key == "then") {
        state.then = StateNamed(item.text);
        if (state.then < 0) Complain(state, "no state \"" + item.text + "\" can follow");
    } else if (item.key == "while")
        ReadConditions(item.text, state);
    else if (item.key == "loop") {
        if (isNumber()) state.round = item.Float();
    } else if (item.key == "blend") {
        if (isNumber()) state.blend = item.Float();
    } else if (item.key == "layer") {
        if (isNumber()) state.layer = std::clamp(int(item.number), 0, layers - 1);
    } else if (item.key == "call")
        ReadCalls(item, state);
    else
        ReadTracks(item, state);
}
void Controller::ReadConditions(string_view text, AnimationState& state) {
    state.isHeld = true;
    for (std::size_t at = 0; at < text.size();) {
        std::size_t blank = std::min(text.find(' ', at), text.size());
        string_view word = text.substr(at, blank - at);
        at = blank + 1;
        if (word.empty()) continue;
        bool wanted = word.front() != '!';
        state.conditions.push_back({Name(word.substr(wanted ? 0 : 1)), wanted});
    }
}
void Controller::ReadCalls(const Node& node, AnimationState& state) {
    for (const Node& call : node.items)
        if (call.items.size() == 2 && call.items[0].Is(Node::Number) && call.items[1].Is(Node::Text))
            state.calls.push_back({call.items[0].Float(), call.items[1].text});
        else
            Complain(state, "call wants [second, operation], not " + call.ToText());
}
void Controller::ReadTracks(const Node& node, AnimationState& state) {
    if (!node.Is(Node::Map)) return Complain(state, node.key + " has no tracks");
    for (const Node& item : node.items) {
        if (item.Is(Node::None)) continue;
        auto channel = Named(trackNames, item.key);
        if (channel == std::end(trackNames)) {
            Complain(state, node.key + "." + item.key + ": no such track");
            continue;
        }
        Track track{Target(node.key), channel->second, {}};
        bool isList = item.Is(Node::List) && !item.items.empty() && item.items[0].Is(Node::List);
        for (const Node& entry : isList ? item.items : vector<Node>{item}) {
            Track::Key key;
            bool fits = isList ? entry.items.size() >= 2 && entry.items[0].Is(Node::Number) &&
                                     ReadKeyValue(entry.items[1], key.value)
                               : ReadKeyValue(entry, key.value);
            if (fits && isList) key.at = entry.items[0].Float();
            if (fits && isList && entry.items.size() > 2) {
                auto way = Named(wayNames, entry.items[2].text);
                fits = way != std::end(wayNames);
                if (fits) key.way = way->second;
            }
            if (fits && (track.keys.empty() || key.at >= track.keys.back().at))
                track.keys.push_back(key);
            else
                Complain(state, node.key + "." + item.key + ": no key " + entry.ToText());
        }
        if (!track.keys.empty()) state.tracks.push_back(std::move(track));
    }
}
void Controller::Complain(const AnimationState& state, const string& what) const {
    Log(LogLevel::Error, path + ": " + state.name + ": " + what);
}
void Controller::Miss(string_view name) const {
    if (PlaceIn(missed, name) >= 0) return;
    missed.emplace_back(name);
    Log(LogLevel::Warning, path + ": nothing is called \"" + string(name) + "\"");
}
int Controller::StateNamed(string_view name) const {
    auto found = std::find_if(states.begin(), states.end(), [name](auto& state) { return state.name == name; });
    return found == states.end() ? -1 : int(found - states.begin());
}
int Controller::NameOf(string_view name) const {
    return PlaceIn(names, name);
}
int Controller::Name(string_view name) {
    if (int known = NameOf(name); known >= 0) return known;
    names.emplace_back(name);
    return int(names.size()) - 1;
}
int Controller::Target(string_view name) {
    if (int known = PlaceIn(targets, name); known >= 0) return known;
    targets.emplace_back(name);
    return int(targets.size()) - 1;
}

// ---- playing ----
void Controller::Pose(const AnimationState& state, float time, Postures& postures) const {
    if (!state.motion.empty()) {
        FigurePose bones = Motion(state.motion, state.length > 0 ? time / state.length : 0);
        for (std::size_t i = 0; i < bones.size(); ++i) {
            postures[i].pose = bones[i];
            postures[i].channels |= AnyPlace | Turned;
        }
    }
    for (const Track& track : state.tracks) {
        Posture& to = postures[std::size_t(track.target)];
        to.channels |= track.channel;
        Vec3 value = track.At(time, state.round);
        switch (track.channel) {
        case PlaceX: to.pose.offset.x = value.x; break;
        case PlaceY: to.pose.offset.y = value.x; break;
        case PlaceZ: to.pose.offset.z = value.x; break;
        case Turned: to.pose.turn = value; break;
        case AnyScale: to.pose.scale = Vec3(value.x); break;
        case ScaleX: to.pose.scale.x = value.x; break;
        case ScaleY: to.pose.scale.y = value.x; break;
        case ScaleZ: to.pose.scale.z = value.x; break;
        case Opened: to.pose.open = value.x; break;
        case Alpha: to.alpha = value.x; break;
        case Shown: to.pose.active = value.x >= 0.5f; break;
        }
    }
}
} // namespace Engine
