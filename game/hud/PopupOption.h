#pragma once
#include <functional>

#include "engine/ui/Graphics.h"
#include "game/hud/PopupBase.h"

namespace Tovan::Kz::UI {
// A question with two answers. Whoever opens it gives it its texts and what the answers do.
class PopupOption : public PopupBase<DummyData> {
public:
    using Action = std::function<void()>;
    void SetTitle(const string& text) { title->text = text; }
    void SetContent(const string& text) { content->text = text; }
    void SetTextAccept(const string& text) { textAccept->text = text; }
    void SetTextReject(const string& text) { textReject->text = text; }
    void SetAcceptCallback(Action action) { AcceptCallback = std::move(action); }
    void SetRejectCallback(Action action) { RejectCallback = std::move(action); }
    void AskNext() { isAnswered = false; } // an answer asks again: it stays open
    void Accept();
    void Reject();
    void Setup(DummyData data) override;
    static void Describe(TypeBuilder<PopupOption>& type);

private:
    void Answer(Action& answer);
    Ref<Text> title, content, textAccept, textReject;
    Action AcceptCallback, RejectCallback;
    bool isAnswered = false;
};
} // namespace Tovan::Kz::UI
