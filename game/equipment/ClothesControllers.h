#pragma once
#include "app/KzMono.h"
#include "game/equipment/Cloth.h"

namespace Tovan::Kz {
struct IClothesManager;

// Dresses a figure: a hat on its head, a tool in its hand, clothes in place of its own.
class CharacterClothController : public KzMono {
public:
    void WearClothes();
    static void Describe(Engine::TypeBuilder<CharacterClothController>& type);

protected:
    virtual Engine::SceneObject* GetHeadObj() = 0; // templates, or none
    virtual Engine::SceneObject* GetBodyObj() = 0;
    virtual Engine::SceneObject* GetToolItem() = 0;

private:
    void PutOn(Ref<Engine::Transform> place, const Engine::SceneObject* model);
    Ref<Engine::Transform> headRoot, toolParent, bodyRoot;
    Ref<Engine::SceneObject> defaultBody, defaultTool;
};

// In what the player wears.
class PlayerClothesController : public CharacterClothController {
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<PlayerClothesController>& type);

protected:
    Engine::SceneObject* GetHeadObj() override { return Worn(ClothPosition::Head); }
    Engine::SceneObject* GetBodyObj() override { return Worn(ClothPosition::Body); }
    Engine::SceneObject* GetToolItem() override { return Worn(ClothPosition::Tool); }

private:
    Engine::SceneObject* Worn(ClothPosition position) const;
};

// In what others say: helpers and portraits.
class FixedClothesController : public CharacterClothController {
public:
    void SetCloth(const Cloth& head, const Cloth& body, const Cloth& tool); // type None: nothing
    static void Describe(Engine::TypeBuilder<FixedClothesController>& type);

protected:
    Engine::SceneObject* GetHeadObj() override { return ModelOf(head); }
    Engine::SceneObject* GetBodyObj() override { return ModelOf(body); }
    Engine::SceneObject* GetToolItem() override { return ModelOf(tool); }

private:
    Engine::SceneObject* ModelOf(ClothType type) const;
    ClothType head = ClothType::None, body = ClothType::None, tool = ClothType::None;
};
} // namespace Tovan::Kz
