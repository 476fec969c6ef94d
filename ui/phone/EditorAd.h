#pragma once
#include <functional>

#include "engine/ui/Canvas.h"
#include "foundation/MasterTool.h"
#include "ui/binding/Providers.h"

namespace Tovan::EditorMock {
// An ad that fills the screen behind a progress bar. Each ends once: watched, or broken off.
class EditorAd : public ProviderComponent, public MasterTool::IToolProvider {
public:
    using Callback = std::function<void()>;
    bool escapable = false;                    // by the back key
    float fadeDuration = 0.2f, adDuration = 5; // seconds of real time
    string imageTags = "landscape,nature";

    void Show(Callback complete, Callback notComplete);
    void DownloadNewImage(); // for the next ad
    void OnClickInterrupt() { End(notComplete); }
    void OnClickFinish() { End(complete); }
    const Ref<Engine::Sprite>& Sprite() const { return sprite; }
    float Progress() const { return progress; } // 0 to 1

    int Order() const override { return 41; }
    string Label() const override { return object->name; }
    bool HasTarget() const override;
    void OnCreate() override { canvasGroup = object->Get<CanvasGroup>(); }
    void OnUpdate() override;
    static void Describe(TypeBuilder<EditorAd>& type);

private:
    void Run();
    void End(Callback& outcome);
    Callback complete, notComplete;
    Ref<CanvasGroup> canvasGroup;
    Ref<Engine::Sprite> sprite; // designers give one for the time before the first download
    float progress = 0;
};
} // namespace Tovan::EditorMock
