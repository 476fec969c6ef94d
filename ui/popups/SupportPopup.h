#pragma once
#include "ui/popups/SettingsPopup.h"

namespace Tovan::UI {
// A letter to the developers.
class SupportPopup : public Popup<GeneralPopupData> {
public:
    enum Filters { Default = 1, Progress = 2, Reset = 4 };
    static constexpr int MaxLength = 1000; // letters
    string ok = "OK", whoops = "Whoops", thankYou = "Thank you";
    string feedbackSent = "Your feedback has been sent", feedbackSendFailed = "Cannot send feedback. Please try again";

    const string& Email() const { return email; }
    const string& Message() const { return message; }
    bool Sending() const { return sending; }
    bool IsValidEmail() const;
    bool IsValidMessage() const;
    bool Sendable() const { return !sending && IsValidEmail() && IsValidMessage(); }
    string LengthString() const;
    string EmptyString() const { return {}; }

    void OnEmailChanged(const string& text);
    void OnMessageChanged(const string& text);
    void SendFeedBack();
    void OnSent(bool success);
    const vector<string>& BindingFilters() const override;
    static void Describe(TypeBuilder<SupportPopup>& type);

protected:
    void OnBeginShow(bool animated) override;

private:
    string email, message;
    bool sending = false;
    int showings = 0; // what became of a letter concerns only the form that it was written on
};
bool IsEmailAddress(string_view text);
} // namespace Tovan::UI
