#include "game/hud/PopupOption.h"

namespace Tovan::Kz::UI {
void PopupOption::Setup(DummyData data) {
    AcceptCallback = RejectCallback = nullptr;
    PopupBase::Setup(data);
}
void PopupOption::Accept() {
    if (AcceptCallback) AcceptCallback();
    Close();
}
void PopupOption::Reject() {
    if (RejectCallback) RejectCallback();
    Close();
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
