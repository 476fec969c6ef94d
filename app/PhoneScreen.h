#pragma once
#include <deque>

#include "app/KzMono.h"
#include "platform/Screen.h"

namespace Engine {
class Image;
class Text;
} // namespace Engine

namespace Tovan {
// Shows what a phone shows above its apps: alerts one after the other, short notes, and the break that an ad is here.
class PhoneScreen : public Engine::Component, public Platform::IScreen {
public:
    void ShowToast(string_view text) override;
    void ShowAlert(string_view title, string_view message, span<const string> buttons,
                   function<void(int)> done) override;
    void ShowAd(string_view label, double seconds, function<void(bool)> done) override;
    void ShowPurchase(string_view product, string_view price, span<const string> methods,
                      function<void(int)> done) override;
    void Press(int button);
    void BreakOff() { EndAd(false); }
    void NextMethod();
    void Pay() { EndPurchase(way); }
    void CancelPurchase() { EndPurchase(-1); }

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
    static void Describe(Engine::TypeBuilder<PhoneScreen>& type);

private:
    struct Alert {
        string title, message;
        vector<string> buttons;
        function<void(int)> done;
    };
    void ShowNextAlert();
    void EndAd(bool watched);
    void EndPurchase(int method);
    Ref<Engine::SceneObject> alert, ad, toast, purchase;
    Ref<Engine::Text> title, message, adLabel, toastText, product, price, method;
    vector<Ref<Engine::SceneObject>> buttons;
    vector<Ref<Engine::Text>> labels;
    Ref<Engine::Image> progress;

    std::deque<Alert> alerts; // the first one is shown
    function<void(bool)> adDone;
    function<void(int)> purchaseDone;
    vector<string> ways; // to pay
    int way = 0;
    double adLasts = 1, adShown = 0, toastLeft = 0; // seconds of real time
};
} // namespace Tovan
