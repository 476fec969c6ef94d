#include "developer/DebugCanvas.h"

#include <stdexcept>

#include "engine/assets/TreeReader.h"
#include "engine/drawing/Solid.h"
#include "engine/ui/Canvas.h"

using namespace Engine;

DebugCanvas& DebugCanvas::Open() {
    if (!Instance) {
        Copy(*Ref(Assets::Template("Developer/DebugCanvas")));
        Instance->object->Get<Canvas>()->SetEnabled(false); // nobody sees it, but its tools work
    }
    return *Instance;
}
void DebugCanvas::OnCreate() {
    if (Instance) return Destroy(object);
    Instance = this;
    KeepAcrossLoads(object);
}
void DebugCanvas::Call(std::string_view text) {
    SceneCall call;
    string misfit;
    if (!FindCall(*object, text, call, &misfit)) misfit = "nobody has it";
    if (!misfit.empty()) throw std::runtime_error(string(text) + ": " + misfit);
    call.operation->Call(call.target.Get(), call.constants);
}
void DebugCanvas::Show() {
    object->SetActive(true);
    object->Get<Canvas>()->SetEnabled(true);
}
void DebugCanvas::Hide() {
    object->SetActive(false);
}
void DebugCanvas::ToggleDebugPanel() {
    debugPanel->SetActive(!debugPanel->ActiveSelf());
}
void DebugCanvas::ToggleQuality() {
    quality->SetActive(!quality->ActiveSelf());
}

// ---- what drawing costs ----
void DebugCanvas::ReplaceShader() { // all faces are as bright as their colour
    for (auto* solid : FindAll<SolidRenderer>()) {
        solid->glow = 1;
        solid->Changed();
    }
}
void DebugCanvas::TurnOffRenderers() { // about a quarter
    for (auto* renderer : FindAll<Renderer>()) {
        bool isSolid = Cast<SolidRenderer>(renderer) || Cast<MeshRenderer>(renderer);
        if (isSolid && renderer->IsEnabled() && Random::Range(0.f, 1.f) <= 0.25f) renderer->SetEnabled(false);
    }
}

void DebugCanvas::Describe(TypeBuilder<DebugCanvas>& type) {
    type.Base<Component>()
        .Field("debugPanel", &DebugCanvas::debugPanel)
        .Field("quality", &DebugCanvas::quality)
        .Method("Show", &DebugCanvas::Show)
        .Method("Hide", &DebugCanvas::Hide)
        .Method("ToggleDebugPanel", &DebugCanvas::ToggleDebugPanel)
        .Method("ToggleQuality", &DebugCanvas::ToggleQuality)
        .Method("_ToggleQuality", &DebugCanvas::_ToggleQuality)
        .Method("ReplaceShader", &DebugCanvas::ReplaceShader)
        .Method("TurnOffRenderers", &DebugCanvas::TurnOffRenderers);
}
REGISTER_TYPE(DebugCanvas);
