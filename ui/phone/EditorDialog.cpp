#include "ui/phone/EditorDialog.h"

#include "engine/ui/Widgets.h"
#include "platform/Device.h"
#include "platform/Services.h"

namespace Tovan::EditorMock {
void EditorDialog::SetShown(bool on) {
    dialog->SetActive(on);
    image->SetEnabled(on);
}
void EditorDialog::Show(const string& newTitle, const string& newMessage, const string& newOk, const string& newCancel,
                        const string& newMore, std::function<void(int button)> whenClicked) {
    callback = std::move(whenClicked);
    title->text = newTitle;
    message->text = newMessage;
    ok->text = newOk;
    cancel->text = newCancel;
    more->text = newMore;
    for (const auto& label : {cancel, more}) label->object->GetAbove<Button>()->object->SetActive(!label->text.empty());
    SetShown(true);
}
void EditorDialog::OnClicked(const string& button) {
    if (auto& receive = Platform::Services::now->native->onMessage) receive("dialog:" + button);
    SetShown(false);
    if (auto answer = std::exchange(callback, nullptr)) answer(std::stoi(button));
}
void EditorDialog::Describe(TypeBuilder<EditorDialog>& type) {
    type.Base<Component>()
        .Field("dialog", &EditorDialog::dialog)
        .Field("image", &EditorDialog::image)
        .Field("title", &EditorDialog::title)
        .Field("message", &EditorDialog::message)
        .Field("ok", &EditorDialog::ok)
        .Field("cancel", &EditorDialog::cancel)
        .Field("more", &EditorDialog::more)
        .Method("OnClicked", &EditorDialog::OnClicked);
}
REGISTER_TYPE(EditorDialog);

void EditorToast::Show(string_view note) {
    text->text = note;
    left = duration;
    object->SetActive(true);
}
void EditorToast::OnUpdate() {
    if ((left -= Time::UnscaledDelta()) <= 0) object->SetActive(false);
}
void EditorToast::Describe(TypeBuilder<EditorToast>& type) {
    type.Base<Component>().Field("text", &EditorToast::text).Field("duration", &EditorToast::duration);
}
REGISTER_TYPE(EditorToast);
} // namespace Tovan::EditorMock
