#pragma once
#include "engine/ui/Widgets.h"
#include "ui/Names.h"

namespace Tovan::UI {
// The base of pressable buttons: it grows while it is pressed, and can hold back or repeat what it does.
class RippleBase : public Button, public IPointerDown, public IPointerUp {
public:
    float delayBetweenInvoke = 0; // seconds in which further clicks are ignored
    bool invokeRepeatedly = false;
    float pointerHoldInterval = 0;
    bool invokeOnce = false; // until it is enabled again
    float activeScale = 1.1f;
    bool realtime = true;

    float ScaleFactor() const { return scaleFactor; }
    void SetScaleFactor(float factor); // over whatever scale it has
    void ResetInvokeState();
    void ResetToDefault();
    virtual void OnClicked() {}
    virtual void OnPointerHold() {}

    void OnPointerDown(const Pointer& p) override;
    void OnPointerUp(const Pointer& p) override;
    void OnPointerClick(const Pointer& p) override;
    void OnEnable() override { ResetInvokeState(); }
    void OnDisable() override { ResetToDefault(); }
    void OnPause(bool paused) override;
    static void Describe(TypeBuilder<RippleBase>& type);

private:
    void Grow();
    void Shrink();
    Routine ScaleTo(float end);
    Routine Hold();
    Routine DelayClick();
    float scaleFactor = 1;
    bool invokedOnceFlag = false, invoked = false;
};

// What "click" gives an object.
class RippleButton : public RippleBase {
public:
    bool playButtonSound = true;
    SceneEvent<> onPointerHold;
    void OnClicked() override;
    void OnPointerHold() override { onPointerHold(); }
    static void Describe(TypeBuilder<RippleButton>& type);
};

// Answers several quick taps.
class TapTapButton : public Component, public IPointerClick {
public:
    int rate = 5; // taps within a second
    SceneEvent<> onClick;
    void OnPointerClick(const Pointer& p) override;
    static void Describe(TypeBuilder<TapTapButton>& type);

private:
    int count = 0;
    double stamp = 0;
};

// Answers a sequence of numbers that others feed.
class PatternTrigger : public Component {
public:
    string pattern = "2,7,1,8,2,8,1,8,2,8";
    SceneEvent<> onTriggered;
    const vector<int>& Pattern() const { return numbers; }
    void Feed(int v);
    void OnEnable() override;
    static void Describe(TypeBuilder<PatternTrigger>& type);

private:
    vector<int> numbers, _input;
};
} // namespace Tovan::UI
