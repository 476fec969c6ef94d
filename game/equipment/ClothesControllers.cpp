#include "game/equipment/ClothesControllers.h"

#include "foundation/Logger.h"
#include "foundation/ObjectExtensions.h"
#include "game/equipment/IClothesManager.h"

namespace Tovan::Kz {
using Engine::SceneObject, Engine::Transform, Engine::TypeBuilder;
using namespace Helper;

void CharacterClothController::PutOn(Ref<Transform> place, const SceneObject* model) {
    if (place) ObjectExtensions::ClearChildren(*place, true);
    if (!model) return;
    if (place)
        ObjectExtensions::SetLayer(*Engine::Copy(*model, place.Get()), place->object->layer);
    else
        Logger::Error(this, "Clothes", "This figure has no place for {0}", model->name);
}
void CharacterClothController::WearClothes() {
    PutOn(headRoot, GetHeadObj());
    SceneObject* tool = GetToolItem();
    PutOn(toolParent, tool ? tool : defaultTool.Get());
    SceneObject* body = GetBodyObj();
    if (defaultBody) defaultBody->SetActive(!body);
    PutOn(bodyRoot, body);
}
void CharacterClothController::Describe(TypeBuilder<CharacterClothController>& type) {
    type.Base<KzMono>()
        .Field("headRoot", &CharacterClothController::headRoot)
        .Field("toolParent", &CharacterClothController::toolParent)
        .Field("bodyRoot", &CharacterClothController::bodyRoot)
        .Field("defaultBody", &CharacterClothController::defaultBody)
        .Field("defaultTool", &CharacterClothController::defaultTool);
}
REGISTER_TYPE(CharacterClothController);

void PlayerClothesController::OnEnable() {
    Get<IActionService>()->Subscribe<ChangeClothAction>(this, &PlayerClothesController::WearClothes, 500);
    WearClothes();
}
void PlayerClothesController::OnDisable() {
    if (auto* actions = Get<IActionService>())
        actions->Unsubscribe<ChangeClothAction>(this, &PlayerClothesController::WearClothes);
}
SceneObject* PlayerClothesController::Worn(ClothPosition position) const {
    return Get<IClothesManager>()->GetWearingModel(position);
}
void PlayerClothesController::Describe(TypeBuilder<PlayerClothesController>& type) {
    type.Base<CharacterClothController>();
}
REGISTER_TYPE(PlayerClothesController);

void FixedClothesController::SetCloth(const Cloth& newHead, const Cloth& newBody, const Cloth& newTool) {
    std::tie(head, body, tool) = std::tuple(newHead.Type, newBody.Type, newTool.Type);
    WearClothes();
}
SceneObject* FixedClothesController::ModelOf(ClothType type) const {
    const ClothConfig* config = Get<IClothesManager>()->Config()->GetClothConfig(type);
    return config ? config->Model() : nullptr;
}
void FixedClothesController::Describe(TypeBuilder<FixedClothesController>& type) {
    type.Base<CharacterClothController>();
}
REGISTER_TYPE(FixedClothesController);
} // namespace Tovan::Kz
