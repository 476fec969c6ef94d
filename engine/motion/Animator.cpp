#include "engine/motion/Animator.h"

#include "engine/drawing/models/Model.h"
#include "engine/motion/Animated.h"

namespace Engine {
// ---- animators ----
Animator::Animator() = default;
Animator::~Animator() = default;
Animated& Animator::Inner() const {
    if (!inner) inner = std::make_unique<Animated>(const_cast<Animator&>(*this), controller, speed);
    return *inner;
}
void Animator::OnEnable() {
    Inner().Begin();
}
void Animator::OnDisable() {
    Inner().End();
}
void Animator::SetBool(string_view name, bool on) {
    Inner().player.Set(name, on);
}
void Animator::SetFloat(string_view name, float value) {
    Inner().player.Set(name, value);
}
void Animator::SetTrigger(string_view name) {
    Inner().player.Fire(name);
}
bool Animator::GetBool(string_view name) const {
    return Inner().player.Value(name) != 0;
}
string Animator::State(int layer) const {
    auto* state = Inner().player.State(layer);
    return state ? state->name : string();
}
void Animator::Play(string_view state, int, float normalizedTime) {
    Inner().player.Play(state, normalizedTime);
}
void Animator::Describe(TypeBuilder<Animator>& type) {
    type.Base<Component>().Field("controller", &Animator::controller).Main().Field("speed", &Animator::speed);
}
REGISTER_TYPE(Animator);

// ---- crowds ----
constexpr float crowdFrames = 30; // a second
constexpr float childScale = 0.74f;

CrowdFigure::CrowdFigure() = default;
CrowdFigure::~CrowdFigure() = default;
void CrowdFigure::OnEnable() {
    if (!inner) {
        inner = std::make_unique<Animated>(*this, controller, speed);
        inner->player.isTold = true;
        inner->afterStep = [this] { Count(); };
    }
    Dress();
    told.clear();
    if (inner->player.controller.NameOf("offset") >= 0) inner->player.Set("offset", Random::Value());
    inner->Begin();
}
// Somebody else each time.
void CrowdFigure::Dress() {
    if (models.empty()) return;
    auto* model = object->Get<Model>();
    if (!model) model = object->Add<Model>();
    model->ShowInCrowd(models[std::size_t(Random::Range(0, int(models.size())))], tint, Random::Value());
    transform->SetLocalScale(Vec3(Random::Value() < small ? childScale : 1));
}
void CrowdFigure::OnDisable() {
    inner->End();
}
void CrowdFigure::Play(string_view state) {
    if (!inner || told == state) return;
    told = state;
    inner->player.Play(state);
}
void CrowdFigure::Count() {
    const AnimationState* state = inner->player.State(0);
    frame = inner->player.Time() * crowdFrames;
    frameCount = state ? state->length * crowdFrames : 0;
    if (inner->player.roundEnded) onLoopEnd(*this);
}
void CrowdFigure::Describe(TypeBuilder<CrowdFigure>& type) {
    type.Base<Component>()
        .Field("controller", &CrowdFigure::controller)
        .Field("models", &CrowdFigure::models)
        .Field("tint", &CrowdFigure::tint)
        .Field("small", &CrowdFigure::small)
        .Field("speed", &CrowdFigure::speed);
}
REGISTER_TYPE(CrowdFigure);
} // namespace Engine
