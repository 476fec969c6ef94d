#include "ui/popups/SupportPopup.h"

#include <algorithm>

#include "app/NativeBridge.h"
#include "engine/types/Letters.h"
#include "ui/popups/FeedbackMail.h"

namespace Tovan::UI {
static bool IsWordLetter(char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c < 0; // also every letter beyond ASCII
}
// The text's parts between dots: at least so many, all of them made of such letters.
template <class Fits> static bool AllParts(string_view text, int least, Fits fits) {
    int count = 0;
    for (;; ++count) {
        auto dot = text.find('.');
        string_view part = text.substr(0, dot);
        if (part.empty() || !std::all_of(part.begin(), part.end(), fits)) return false;
        if (dot == text.npos) return count + 1 >= least;
        text.remove_prefix(dot + 1);
    }
}
static bool IsAddressOfNumbers(string_view domain) {
    auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    bool isShort = true;
    for (std::size_t i = 0, length = 0; i < domain.size(); ++i)
        isShort &= (length = domain[i] == '.' ? 0 : length + 1) <= 3;
    return isShort && std::count(domain.begin(), domain.end(), '.') == 3 && AllParts(domain, 4, isDigit);
}
bool IsEmailAddress(string_view text) { // by hand: the standard expressions call themselves for each letter
    auto at = text.find('@');
    if (at == text.npos) return false;
    string_view name = text.substr(0, at), domain = text.substr(at + 1);
    auto isNameLetter = [](char c) {
        return IsWordLetter(c) || string_view("!#$%&'*+-/=?^`{|}~").find(c) != string_view::npos;
    };
    if (!AllParts(name, 1, isNameLetter)) return false;
    if (IsAddressOfNumbers(domain)) return true;
    string_view last = domain.substr(domain.rfind('.') + 1);
    auto isLatin = [](char c) { return (c | 32) >= 'a' && (c | 32) <= 'z'; };
    return last.size() >= 2 && last.size() <= 4 && std::all_of(last.begin(), last.end(), isLatin) &&
           AllParts(domain, 2, [](char c) { return IsWordLetter(c) || c == '-'; });
}

bool SupportPopup::IsValidEmail() const {
    return IsEmailAddress(email);
}
bool SupportPopup::IsValidMessage() const {
    return LetterCount(message) <= MaxLength;
}
string SupportPopup::LengthString() const {
    return std::to_string(LetterCount(message)) + "/" + std::to_string(MaxLength);
}
const vector<string>& SupportPopup::BindingFilters() const {
    static const vector<string> filters{"default", "progress", "reset"};
    return filters;
}
void SupportPopup::OnEmailChanged(const string& text) {
    email = text;
    TriggerChanged(Default);
}
void SupportPopup::OnMessageChanged(const string& text) {
    message = text;
    TriggerChanged(Default);
}
void SupportPopup::OnBeginShow(bool animated) {
    PopupView::OnBeginShow(animated);
    sending = false;
    ++showings;
    TriggerChanged(-1);
}
void SupportPopup::SendFeedBack() {
    if (!Sendable()) return;
    sending = true;
    SmtpHelper::Send(EmailContent(email, message), [self = Ref<SupportPopup>(this), sentFrom = showings](bool success) {
        if (self && self->showings == sentFrom) self->OnSent(success);
    });
    TriggerChanged(Progress);
}
void SupportPopup::OnSent(bool success) {
    sending = false;
    if (!object->ActiveInHierarchy()) return; // another popup covers it
    TriggerChanged(Progress);
    if (success) Dismiss(false);
    Helper::Utils::ShowSystemAlert(success ? thankYou : whoops, success ? feedbackSent : feedbackSendFailed, ok);
}
void SupportPopup::Describe(TypeBuilder<SupportPopup>& type) {
    type.Base<PopupView>()
        .Field("ok", &SupportPopup::ok)
        .Field("whoops", &SupportPopup::whoops)
        .Field("thankYou", &SupportPopup::thankYou)
        .Field("feedbackSent", &SupportPopup::feedbackSent)
        .Field("feedbackSendFailed", &SupportPopup::feedbackSendFailed)
        .Property("Email", &SupportPopup::Email)
        .Property("Message", &SupportPopup::Message)
        .Property("Sending", &SupportPopup::Sending)
        .Property("IsValidEmail", &SupportPopup::IsValidEmail)
        .Property("IsValidMessage", &SupportPopup::IsValidMessage)
        .Property("Sendable", &SupportPopup::Sendable)
        .Property("LengthString", &SupportPopup::LengthString)
        .Property("EmptyString", &SupportPopup::EmptyString)
        .Method("OnEmailChanged", &SupportPopup::OnEmailChanged)
        .Method("OnMessageChanged", &SupportPopup::OnMessageChanged)
        .Method("SendFeedBack", &SupportPopup::SendFeedBack);
}
REGISTER_TYPE(SupportPopup);
} // namespace Tovan::UI
