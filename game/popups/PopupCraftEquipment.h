#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Widgets.h"
#include "foundation/SmallComponents.h"
#include "game/equipment/IClothesManager.h"
#include "game/hud/PopupBase.h"
#include "ui/views/Copies.h"

namespace Engine {
struct Finger;
}
namespace Tovan::Kz::UI {
// A piece that a blueprint can be built from.
class ClothItem : public KzMono {
public:
    void SetData(const Cloth& item);
    void PresentData();
    void SetClickCallback(function<void()> callback);
    void ShowIsUse(bool on) { iconUse->SetActive(on); } // chosen
    void ShowEnable(bool on);
    void ShowContent(bool on); // it keeps its place
    Cloth Info;
    static void Describe(TypeBuilder<ClothItem>& type);

private:
    Ref<Image> background, icon;
    Ref<Text> textLevel;
    Ref<SceneObject> iconNew, iconUse, black;
    Ref<Button> button;
};
} // namespace Tovan::Kz::UI

namespace Tovan::Kz::UI::CraftCloth {
// How many pieces of a kind are chosen, of those that are needed.
class ClothMaterialCount : public KzMono {
public:
    void SetData(const ClothConfig::CraftMaterial& entry);
    void ShowTextCount(int chosen);
    ClothConfig::CraftMaterial MatInfo;
    static void Describe(TypeBuilder<ClothMaterialCount>& type);

private:
    Ref<Image> frame, icon;
    Ref<SceneObject> iconFull;
    Ref<Text> textCount;
    Engine::Color colorFull, colorNotFull;
};

// Builds a piece from its blueprint. The player chooses what is used up; it flies into the plan, and only then is gone.
class PopupCraftEquipment : public PopupBase<Cloth>, public IEscapeResponder {
public:
    void ClickCraft();
    void ClickClose();
    bool HandleEscape() override { return ClickClose(), true; }
    void ShowTooltip();
    bool IsForging = false;
    void Cleanup() override;
    static void Describe(TypeBuilder<PopupCraftEquipment>& type);

protected:
    void DoSetup() override;

private:
    void ShowHeader();
    void ShowCounters();
    void ShowCells();
    void Toggle(const Cloth& cloth);
    void ShowChoice();
    int Chosen(ClothType type) const;
    void Forge(int number);
    void Fly(const Cloth& piece);
    void CompleteForging();
    void HideTooltip(const Engine::Finger&);

    Ref<Text> clothName, clothRarity, textBlankMaterial, textTooltip;
    Ref<Image> clothIcon, clothFrame;
    Ref<SceneObject> iconBlueprint, materialCountPrefab, materialPrefab;
    Ref<Engine::Transform> materialCountParent, scrollViewContent, tooltip;
    Ref<Button> buttonCraft;
    const ClothConfig* config = nullptr;
    vector<Cloth> mats; // chosen
    Tovan::UI::Copies counters, cells, textTooltips;
    vector<Ref<ClothMaterialCount>> matCounts; // those that are shown
    vector<Ref<ClothItem>> matUIs;
    vector<Ref<SceneObject>> flying;
    Engine::TweenHandle seq; // of the tooltip
};
} // namespace Tovan::Kz::UI::CraftCloth
