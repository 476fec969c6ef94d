#pragma once
#include <cstdint>
#include <memory>

#include "engine/drawing/Solid.h"
#include "engine/types/Node.h"

namespace Engine {
// Which values of a target an animation names; the others are left alone.
enum PoseChannel : std::uint16_t {
    PlaceX = 1,
    PlaceY = 2,
    PlaceZ = 4,
    Turned = 8,
    ScaleX = 16,
    ScaleY = 32,
    ScaleZ = 64,
    Opened = 128,
    Alpha = 256,
    Shown = 512,
    AnyPlace = PlaceX | PlaceY | PlaceZ,
    AnyScale = ScaleX | ScaleY | ScaleZ
};
struct Posture { // of one target
    BonePose pose;
    float alpha = 1;
    std::uint16_t channels = 0;
};
using Postures = vector<Posture>; // in the order of the controller's targets

// One value over time.
struct Track {
    enum Way : std::uint8_t { InOut, Linear, In, Out, Back, Jump };
    struct Key {
        float at = 0;
        Vec3 value{0};
        Way way = InOut; // to here
    };
    int target = 0;
    std::uint16_t channel = 0;
    vector<Key> keys;
    Vec3 At(float time, float loop) const; // loop: its length, 0 for none
};
struct AnimationState {
    struct Condition {
        int name;
        bool wanted;
    };
    struct Call {
        float at;
        string operation;
    };
    string name, motion;
    int layer = 0, on = -1, speed = -1, phase = -1, then = -1; // numbers of names and states; -1: none
    bool isHeld = false;                                       // has conditions
    vector<Condition> conditions;                              // all of them keep it running
    float round = 0;                                           // in a round the last keys lead on to the first
    bool endless = false;                                      // one round after the other
    float length = 0, blend = -1;                              // -1: what is usual
    vector<Call> calls;                                        // by time
    vector<Track> tracks;
};

// A file of Animations/: states, what makes them follow each other, what they move.
class Controller {
public:
    explicit Controller(string_view path);
    int StateNamed(string_view name) const; // -1: none
    int NameOf(string_view name) const;     // of a flag, number or trigger; -1: no state asks for it
    void Pose(const AnimationState& state, float time, Postures& postures) const;

    static constexpr int layers = 2;
    string path;
    vector<AnimationState> states;
    vector<string> names;         // flags, numbers and triggers
    vector<string> targets;       // of the tracks; the first are a figure's bones where a state has a motion
    vector<bool> isMoved[layers]; // by target
    bool hasMotions = false;
    void Miss(string_view name) const; // asked for in vain: reported once, no harm

private:
    mutable vector<string> missed;
    void ReadState(const Node& node, AnimationState& state);
    void ReadEntry(const Node& item, AnimationState& state);
    void ReadConditions(string_view text, AnimationState& state);
    void ReadCalls(const Node& node, AnimationState& state);
    void ReadTracks(const Node& node, AnimationState& state);
    void Complain(const AnimationState& state, const string& what) const;
    int Name(string_view name);
    int Target(string_view name);
};
} // namespace Engine
