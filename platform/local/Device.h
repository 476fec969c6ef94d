#pragma once
#include "platform/Device.h"

namespace Platform {
// This computer, in the place of a phone.
class LocalDevice : public IDevice {
public:
    void SetFrameRate(int perSecond) override { frameRate = perSecond; }
    void KeepAwake(bool on) override;
    void RunInBackground(bool on) override { runsInBackground = on; }
    bool IsQuitting() override;
    string Fact(string_view name) override;
    int VersionCode() override;
    int Language() override;
    void Copy(string_view text) override;
    void Open(string_view address) override;

    int frameRate = 60; // what the game asked for last
    bool runsInBackground = false;
};
int LanguageNumber(string_view code); // "de", "zh-TW"; by the game's table

// Stands for the store's own prompt, which tells nobody what the player did.
struct LocalReview : IReview {
    bool fails = false;
    int launched = 0;
    Pending<Value> Request() override;
    Pending<void> Launch(const Value& information) override;
};

// The phone's methods, as far as a computer has something alike.
class LocalNative : public INative {
public:
    Value Call(string_view type, string_view method, span<const Value> arguments) override;
};
} // namespace Platform
