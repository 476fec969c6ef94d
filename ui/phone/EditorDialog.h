#pragma once
#include <functional>

#include "engine/ui/Graphics.h"
#include "ui/Names.h"

namespace Tovan::EditorMock {
// The phone's alert. The pressed button goes to the game as the phone tells it, by number.
class EditorDialog : public Component {
public:
    Ref<SceneObject> dialog;
    Ref<Image> image; // dims the game behind it
    Ref<Text> title, message, ok, cancel, more;
    std::function<void(int button)> callback;

    // Without a text there is no such button.
    void Show(const string& newTitle, const string& newMessage, const string& newOk, const string& newCancel,
              const string& newMore, std::function<void(int button)> whenClicked);
    void OnClicked(const string& button);
    void OnCreate() override { SetShown(false); }
    static void Describe(TypeBuilder<EditorDialog>& type);

private:
    void SetShown(bool on);
};

// A short note that goes by itself.
class EditorToast : public Component {
public:
    Ref<Text> text;
    float duration = 2.5f; // seconds of real time
    void Show(string_view note);
    void OnUpdate() override;
    static void Describe(TypeBuilder<EditorToast>& type);

private:
    float left = 0;
};
} // namespace Tovan::EditorMock
