#pragma once
#include "platform/Platform.h"

namespace Platform {
// How the local services show themselves: the game draws this, above everything else. Without one they act as on a
// phone that cannot show them: a toast is a log line, an alert answers with its first button, an ad fails to display.
struct IScreen {
    virtual ~IScreen() = default;
    virtual void ShowToast(string_view text) = 0;
    // Calls back once, with the number of the pressed button.
    virtual void ShowAlert(string_view title, string_view message, span<const string> buttons,
                           function<void(int button)> done) = 0;
    // What the phone's store asks before it takes money. Calls back once, with the number of the way to pay; -1: none.
    virtual void ShowPurchase(string_view product, string_view price, span<const string> methods,
                              function<void(int method)> done) = 0;
    // A full-screen ad behind a progress bar. Calls back once: watched to the end, or broken off.
    virtual void ShowAd(string_view label, double seconds, function<void(bool watched)> done) = 0;
};
} // namespace Platform
