#include "game/popups/PopupCraftEquipment.h"

#include <algorithm>

#include "engine/drawing/Pictures.h"
#include "engine/input/Input.h"
#include "engine/types/Format.h"
#include "game/core/ISoundManager.h"
#include "game/popups/BoostTexts.h"

using Engine::Ease, Engine::TweenSequence;

namespace Tovan::Kz::UI {
static Ref<Sprite> FrameOf(ClothRarity rarity) {
    return Engine::Assets::Load<Sprite>(Engine::Format("Textures/Equipment/itemframe/{0}", rarity));
}

// ---- a piece to choose ----
void ClothItem::SetData(const Cloth& item) {
    Info = item;
    PresentData();
    button = object->GetBelow<Button>(true);
}
void ClothItem::PresentData() {
    auto* clothes = Get<IClothesManager>();
    const ClothConfig& look = clothes->Config()->Look(Info.Type);
    ShowContent(true);
    background->sprite = FrameOf(look.Rarity());
    icon->sprite = look.DisplayImage();
    iconNew->SetActive(clothes->IsNew(Info.Type));
    textLevel->text = Engine::Format("Lv. {0}", Info.Level);
}
void ClothItem::SetClickCallback(function<void()> callback) {
    button->onClick.RemoveAll();
    button->onClick.Add(this, std::move(callback));
}
void ClothItem::ShowEnable(bool on) {
    button->interactable = on;
    black->SetActive(!on);
}
void ClothItem::ShowContent(bool on) {
    for (int i = 0; i < transform->ChildCount(); ++i) transform->Child(i)->object->SetActive(on);
}
void ClothItem::Describe(TypeBuilder<ClothItem>& type) {
    type.Base<KzMono>()
        .Field("background", &ClothItem::background)
        .Field("icon", &ClothItem::icon)
        .Field("textLevel", &ClothItem::textLevel)
        .Field("iconNew", &ClothItem::iconNew)
        .Field("iconUse", &ClothItem::iconUse)
        .Field("black", &ClothItem::black);
}
REGISTER_TYPE(ClothItem);
} // namespace Tovan::Kz::UI

namespace Tovan::Kz::UI::CraftCloth {
constexpr float flightTime = 0.5f;

// ---- how many of a kind ----
void ClothMaterialCount::SetData(const ClothConfig::CraftMaterial& entry) {
    MatInfo = entry;
    const ClothConfig& look = Get<IClothesManager>()->Config()->Look(entry.type);
    icon->sprite = look.DisplayImage();
    frame->sprite = FrameOf(look.Rarity());
}
void ClothMaterialCount::ShowTextCount(int chosen) {
    bool isFull = chosen >= MatInfo.count;
    textCount->text = Engine::Format("{0}/{1}", chosen, MatInfo.count);
    textCount->color = isFull ? colorFull : colorNotFull;
    iconFull->SetActive(isFull);
}
void ClothMaterialCount::Describe(TypeBuilder<ClothMaterialCount>& type) {
    type.Base<KzMono>()
        .Field("frame", &ClothMaterialCount::frame)
        .Field("icon", &ClothMaterialCount::icon)
        .Field("iconFull", &ClothMaterialCount::iconFull)
        .Field("textCount", &ClothMaterialCount::textCount)
        .Field("colorFull", &ClothMaterialCount::colorFull)
        .Field("colorNotFull", &ClothMaterialCount::colorNotFull);
}
REGISTER_TYPE(ClothMaterialCount);

// ---- the plan ----
void PopupCraftEquipment::DoSetup() {
    PopupBase::DoSetup();
    config = &Get<IClothesManager>()->Config()->Look(Data().Type);
    mats.clear();
    IsForging = false;
    ShowHeader();
    ShowCounters();
    ShowCells();
    ShowChoice();
    tooltip->object->SetActive(false);
    Engine::Input::onDown.Add(this, &PopupCraftEquipment::HideTooltip);
}
void PopupCraftEquipment::Cleanup() {
    PopupBase::Cleanup();
    Engine::Input::onDown.Remove(this, &PopupCraftEquipment::HideTooltip);
    Engine::KillTweens(*clothFrame->object); // of the forge
    for (auto& copy : std::exchange(flying, {}))
        if (copy) Engine::Destroy(copy.Get());
}
void PopupCraftEquipment::ShowHeader() {
    clothName->text = config->DisplayName();
    clothRarity->text = Engine::Format("{0}", config->Rarity());
    clothIcon->sprite = config->DisplayImage();
    clothFrame->sprite = FrameOf(config->Rarity());
    clothFrame->transform->SetLocalScale(Vec3(1));
    clothFrame->object->Get<CanvasGroup>()->alpha = 0.6f;
    iconBlueprint->SetActive(true);
}
void PopupCraftEquipment::ShowCounters() {
    auto& recipe = config->MaterialCreateFromBlueprint();
    matCounts = counters.Show<ClothMaterialCount>(recipe.size(), *materialCountPrefab, *materialCountParent);
    for (std::size_t i = 0; i < recipe.size(); ++i) matCounts[i]->SetData(recipe[i]);
}
void PopupCraftEquipment::ShowCells() {
    auto* clothes = Get<IClothesManager>();
    vector<Cloth> usable = clothes->PlayerCloths();
    std::erase_if(usable, [&](const Cloth& cloth) {
        return cloth.BluePrint || clothes->IsWearing(cloth) || config->MaterialNeed(cloth.Type) == 0;
    });
    std::ranges::stable_sort(usable, std::greater(),
                             [](const Cloth& cloth) { return std::pair(cloth.Type, cloth.Level.Value()); });
    textBlankMaterial->object->SetActive(usable.empty());
    matUIs = cells.Show<ClothItem>(usable.size(), *materialPrefab, *scrollViewContent);
    for (std::size_t i = 0; i < usable.size(); ++i) {
        matUIs[i]->SetData(usable[i]);
        matUIs[i]->SetClickCallback([this, cloth = usable[i]] { Toggle(cloth); });
    }
}

// ---- choosing ----
int PopupCraftEquipment::Chosen(ClothType type) const {
    return int(std::ranges::count(mats, type, &Cloth::Type));
}
void PopupCraftEquipment::Toggle(const Cloth& cloth) {
    if (IsForging) return;
    bool wasChosen = std::erase_if(mats, [&](const Cloth& chosen) { return chosen.Id == cloth.Id; }) > 0;
    if (!wasChosen && Chosen(cloth.Type) < config->MaterialNeed(cloth.Type)) mats.push_back(cloth);
    ShowChoice();
}
void PopupCraftEquipment::ShowChoice() {
    for (auto& count : matCounts) count->ShowTextCount(Chosen(count->MatInfo.type));
    for (auto& cell : matUIs) {
        bool isChosen = std::ranges::any_of(mats, [&](const Cloth& chosen) { return chosen.Id == cell->Info.Id; });
        cell->ShowIsUse(isChosen);
        cell->ShowEnable(isChosen || Chosen(cell->Info.Type) < config->MaterialNeed(cell->Info.Type));
    }
    buttonCraft->interactable = Get<IClothesManager>()->CheckCraftable(Data().Type, mats);
}

// ---- building ----
void PopupCraftEquipment::ClickCraft() {
    if (IsForging) return;
    Get<ISoundManager>()->PlaySfx("Sound/Effects/unlock_sound", 0);
    IsForging = true;
    if (mats.empty()) CompleteForging();
    for (int i = 0; i < int(mats.size()); ++i) Forge(i);
}
void PopupCraftEquipment::ClickClose() {
    if (!IsForging) Close();
}
void PopupCraftEquipment::Forge(int number) { // by tweens, which go on below another popup
    Engine::Transform& frame = *clothFrame->transform;
    bool isLast = number + 1 == int(mats.size());
    TweenSequence(*clothFrame)
        .Interval(0.3f * float(number))
        .Call([this, number] { Fly(mats[std::size_t(number)]); })
        .Interval(flightTime)
        .Append(ScaleTo(frame, Vec3(1.2f), 0.15f))
        .Call([this, isLast] {
            if (isLast) CompleteForging();
        })
        .Append(ScaleTo(frame, Vec3(1), 0.1f));
}
void PopupCraftEquipment::Fly(const Cloth& piece) {
    ClothItem& cell = **std::ranges::find(matUIs, piece.Id.Value(), [](auto& item) { return item->Info.Id.Value(); });
    SceneObject& copy = *Engine::Copy(*cell.object, clothFrame->transform->Parent());
    flying.emplace_back(&copy);
    copy.transform->SetPosition(cell.transform->Position());
    cell.ShowContent(false);
    MoveTo(*copy.transform, clothFrame->transform->Position(), flightTime).SetEase(Ease::InOutSine).OnComplete([&copy] {
        Engine::Destroy(&copy);
    });
}
void PopupCraftEquipment::CompleteForging() {
    iconBlueprint->SetActive(false);
    TweenSequence(*clothFrame)
        .Append(FadeTo(*clothFrame->object->Get<CanvasGroup>(), 1, 0.1f))
        .Interval(0.2f)
        .Call([this] {
            Dismiss(false);
            Get<IClothesManager>()->Craft(Data(), mats);
        });
}

// ---- what it will do ----
void PopupCraftEquipment::ShowTooltip() {
    if (tooltip->object->ActiveSelf()) return;
    auto& boosts = config->BoostInfos();
    textTooltip->object->SetActive(false);
    auto lines = textTooltips.Show<Text>(boosts.size(), *textTooltip->object, *tooltip);
    for (std::size_t i = 0; i < boosts.size(); ++i)
        lines[i]->text = BoostText(boosts[i]._boostType, boosts[i].GetBoostValue(1));
    seq.Kill();
    tooltip->SetLocalScale(Vec3(0));
    tooltip->object->SetActive(true);
    seq = ScaleTo(*tooltip, Vec3(1), 0.4f).SetEase(Ease::OutBack);
}
void PopupCraftEquipment::HideTooltip(const Engine::Finger&) {
    if (!tooltip->object->ActiveSelf()) return;
    seq.Kill();
    seq = ScaleTo(*tooltip, Vec3(0), 0.2f).SetEase(Ease::InSine).OnComplete([this] {
        tooltip->object->SetActive(false);
    });
}
void PopupCraftEquipment::Describe(TypeBuilder<PopupCraftEquipment>& type) {
    type.Base<PopupBase>()
        .Base<IEscapeResponder>()
        .Field("clothName", &PopupCraftEquipment::clothName)
        .Field("clothRarity", &PopupCraftEquipment::clothRarity)
        .Field("clothIcon", &PopupCraftEquipment::clothIcon)
        .Field("clothFrame", &PopupCraftEquipment::clothFrame)
        .Field("iconBlueprint", &PopupCraftEquipment::iconBlueprint)
        .Field("textBlankMaterial", &PopupCraftEquipment::textBlankMaterial)
        .Field("materialCountPrefab", &PopupCraftEquipment::materialCountPrefab)
        .Field("materialCountParent", &PopupCraftEquipment::materialCountParent)
        .Field("materialPrefab", &PopupCraftEquipment::materialPrefab)
        .Field("scrollViewContent", &PopupCraftEquipment::scrollViewContent)
        .Field("tooltip", &PopupCraftEquipment::tooltip)
        .Field("textTooltip", &PopupCraftEquipment::textTooltip)
        .Field("buttonCraft", &PopupCraftEquipment::buttonCraft)
        .Field("IsForging", &PopupCraftEquipment::IsForging)
        .Method("ClickCraft", &PopupCraftEquipment::ClickCraft)
        .Method("ClickClose", &PopupCraftEquipment::ClickClose)
        .Method("ShowTooltip", &PopupCraftEquipment::ShowTooltip);
}
REGISTER_TYPE(PopupCraftEquipment);
} // namespace Tovan::Kz::UI::CraftCloth
