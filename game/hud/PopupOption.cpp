#include "game/hud/PopupOption.h"

namespace Tovan::Kz::UI {
void PopupOption::Setup(DummyData data) {
    AcceptCallback = RejectCallback = nullptr;
    PopupBase::Setup(data);
}
void PopupOption::Accept() {
    Answer(AcceptCallback);
}
void PopupOption::Reject() {
    Answer(RejectCallback);
}
void PopupOption::Answer(Action& answer) {
    Action chosen = std::move(answer); // it may ask the next question, which has its own answers
    AcceptCallback = RejectCallback = nullptr;
    isAnswered = true;
    if (chosen) chosen();
    if (isAnswered) Close();
}
void PopupOption::Describe(TypeBuilder<PopupOption>& type) {
    type.Base<PopupBase>()
        .Field("title", &PopupOption::title)
        .Field("content", &PopupOption::content)
        .Field("textAccept", &PopupOption::textAccept)
        .Field("textReject", &PopupOption::textReject)
        .Method("Accept", &PopupOption::Accept)
        .Method("Reject", &PopupOption::Reject);
}
REGISTER_TYPE(PopupOption);
} // namespace Tovan::Kz::UI
