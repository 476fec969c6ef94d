#include "game/popups/CanvasUpgradeableView.h"

#include <cmath>

#include "engine/types/Format.h"
#include "game/core/GetStats.h"
#include "game/core/ICurrencyService.h"

namespace Tovan::Kz::UI {
constexpr string_view nextValueMark = "<sprite=0>"; // an arrow before what the next level brings

void CanvasUpgradeableView::DoSetup() {
    CanvasViewBase::DoSetup();
    upgrades = Get<IUpgradableAttributes>();
    currencyService = Get<ICurrencyService>();
    config = &upgrades->GetConfig(Data());
    CheckTutorialStatus();
    Hear<UpgradeAction>(&CanvasUpgradeableView::OnUpgraded);
    Hear<CurrencyChangeAction>(&CanvasUpgradeableView::OnCurrencyChanged);
}
const vector<string>& CanvasUpgradeableView::BindingFilters() const {
    static const vector<string> filters{"Static", "Currency", "Upgrade"};
    return filters;
}
void CanvasUpgradeableView::OnUpgraded(const UpgradeAction& upgrade) {
    if (upgrade.Type != Data()) return;
    TriggerChanged(Upgraded);
    if (config->CurrencyPaid() == Kz::Currency::DIAMOND)
        actionService->Dispatch<CurrencyCollectAction>(Kz::Currency::DIAMOND, CollectType::Add);
}
void CanvasUpgradeableView::OnCurrencyChanged(const CurrencyChangeAction& change) {
    if (change.Type == config->CurrencyPaid()) TriggerChanged(Currency);
}

SpriteSet CanvasUpgradeableView::SpriteAsset() const {
    return currencyService->GetSpriteAsset(config->CurrencyPaid());
}
string CanvasUpgradeableView::Cost() const {
    return Format("<sprite=0>{0:0.#}", upgrades->GetUpgradeCost(Data()));
}
double CanvasUpgradeableView::Value() const {
    return upgrades->GetValue(Data());
}
int CanvasUpgradeableView::CurrentLevel() const {
    return upgrades->GetLevel(Data());
}
int CanvasUpgradeableView::MaxLevel() const {
    return upgrades->GetMaxLevel(Data());
}
bool CanvasUpgradeableView::MaxUpgraded() const {
    return MaxLevel() > 0 && CurrentLevel() >= MaxLevel(); // no maximum: no end
}
bool CanvasUpgradeableView::CanUpgrade() const {
    if (MaxUpgraded()) return false;
    if (config->CurrencyPaid() == Kz::Currency::DIAMOND) return true; // too few lead to the shop
    return double(currencyService->Get(config->CurrencyPaid())) >= double(upgrades->GetUpgradeCost(Data()));
}
string CanvasUpgradeableView::LevelStatus() const {
    return "lvl " + std::to_string(CurrentLevel());
}
string CanvasUpgradeableView::LevelStatusWorker() const {
    return "Quantity: " + std::to_string(CurrentLevel()) + "/" + std::to_string(MaxLevel());
}
Ref<Sprite> CanvasUpgradeableView::Icon() const {
    return config->Icon();
}
string CanvasUpgradeableView::DisplayName() const {
    return config->DisplayName();
}

string CanvasUpgradeableView::ValueText(double value) const {
    switch (Data()) {
    case UpgradableAttribute::AD_BOOST_VALUE:
    case UpgradableAttribute::AD_BOOST_DURATION: return Format("{0:0.0}", value);
    case UpgradableAttribute::REDUCE_CHARGING_TIME: // the shares are single precision: 0.35 lies just below
        return "-" + std::to_string(int(std::trunc(value * 100 + 1e-4)));
    default: return Engine::ToText(float(value));
    }
}
string CanvasUpgradeableView::Description() const {
    if (!upgrades->IsResearch(Data())) return config->Description();
    double next = config->GetValue(Stats()->CurRegion(), CurrentLevel() + 1);
    string text = Format(config->Description(), ValueText(Value()), ValueText(next));
    return MaxUpgraded() ? text.substr(0, text.find(nextValueMark)) : text;
}
void CanvasUpgradeableView::Upgrade() {
    upgrades->SelectUpgrade(Data());
}
void CanvasUpgradeableView::CheckTutorialStatus() {
    if (tutorial) tutorial->SetActive(false);
}
void CanvasUpgradeableView::Describe(TypeBuilder<CanvasUpgradeableView>& type) {
    using View = CanvasUpgradeableView;
    type.Base<CanvasViewBase>()
        .Field("tutorial", &View::tutorial)
        .Property("SpriteAsset", &View::SpriteAsset)
        .Property("Cost", &View::Cost)
        .Property("Value", &View::Value)
        .Property("CurrentLevel", &View::CurrentLevel)
        .Property("MaxLevel", &View::MaxLevel)
        .Property("MaxUpgraded", &View::MaxUpgraded)
        .Property("CanUpgrade", &View::CanUpgrade)
        .Property("LevelStatus", &View::LevelStatus)
        .Property("LevelStatusWorker", &View::LevelStatusWorker)
        .Property("Icon", &View::Icon)
        .Property("DisplayName", &View::DisplayName)
        .Property("Description", &View::Description)
        .Method("Upgrade", &View::Upgrade);
}
REGISTER_TYPE(CanvasUpgradeableView);
} // namespace Tovan::Kz::UI
