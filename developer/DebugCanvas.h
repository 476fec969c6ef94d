#pragma once
#include "engine/Engine.h"

// The developers' panels, above every scene of the whole run. There is one.
class DebugCanvas : public Engine::Component {
public:
    static inline Engine::Ref<DebugCanvas> Instance;
    static inline float frameSeconds = 0; // what the last frame took, where the game counts each as a sixtieth
    static DebugCanvas& Open();           // hangs it into the game when it isn't there yet, unseen
    // "DevUI.SetCurrency(GOLD, 50)", as layouts write a click. An exception says what doesn't fit.
    void Call(std::string_view text);

    void Show(), Hide();
    void ToggleDebugPanel();
    void ToggleQuality();
    void _ToggleQuality(const std::string&) { ToggleQuality(); } // for events that tell a text

    void ReplaceShader(), TurnOffRenderers(); // experiments, until the scene is entered anew

    void OnCreate() override;
    static void Describe(Engine::TypeBuilder<DebugCanvas>& type);

private:
    Engine::Ref<Engine::SceneObject> debugPanel, quality;
};
