#pragma once
#include "engine/motion/Tween.h"

namespace Engine {
// A running tween, and what a handle points to.
class TweenState : public std::enable_shared_from_this<TweenState> {
public:
    // Moves the target: along 0 is the value read at the beginning and 1 the end, time the plain share of the time.
    using Mover = function<void(double along, double time)>;
    // Reads the start value.
    using Begin = function<Mover(const TweenState&)>;

    TweenState(Object& target, float seconds, Begin begin);
    virtual ~TweenState() = default;

    void Advance(float delta);
    void GoTo(double time); // its own time, with the delay
    void Finish();          // calls back
    void Kill(bool complete);
    void Restart();
    double Length() const; // endless ones count once
    TweenState& Whole();   // the outermost sequence that holds it
    bool IsEndless() const { return loops < 0; }
    virtual bool HasLostTarget() const { return !owner || !target; }
    virtual bool Concerns(const Object& object) const;

    Ref<Object> owner, target;
    Ease ease = Ease::Default;
    Loop loop = Loop::Restart;
    float delay = 0;
    double duration = 0;
    int loops = 1, axes = 0;
    bool relative = false, from = false, realTime = false, paused = false, over = false;
    function<void()> onStep, onComplete;
    std::weak_ptr<TweenState> sequence;
    bool isStep = false; // of a sequence, which moves it
    long born;

protected:
    virtual void Show(int round, double share);
    virtual void Rewind();
    double Bent(double share) const;
    void Guard(const function<void()>& call) const;
    bool began = false, ending = false;

private:
    friend class SequenceState;
    Begin begin;
    Mover move;
    double time = 0;
};
TweenHandle StartTween(std::shared_ptr<TweenState> tween);
} // namespace Engine
