#pragma once
#include "platform/Platform.h"

namespace Platform {
enum class AdKind;
// How the local services show themselves: the game draws this, above everything else. Without one they act as on a
// phone that cannot show them: a toast is a log line, an alert answers with its first button, an ad fails to display.
struct IScreen {
    virtual ~IScreen() = default;
    virtual void ShowToast(string_view text) = 0;
    // The pressed button comes back as a native message. Alerts wait for each other.
    virtual void ShowAlert(string_view title, string_view message, span<const string> buttons) = 0;
    // What the phone's store asks before it takes money. Calls back once, with the number of the way to pay; -1: none.
    virtual void ShowPurchase(string_view product, span<const string> ways, function<void(int way)> done) = 0;
    // A full-screen ad behind a progress bar. Calls back once: watched to the end, or broken off.
    virtual void ShowAd(AdKind kind, function<void(bool watched)> done) = 0;
    virtual void SetBanner(bool shown) = 0;
    virtual void ShowShare(string_view message, string_view picture) = 0; // the picture's file may be missing
};
} // namespace Platform
