#include "programs/person/Upgrades.h"

#include "game/core/ICurrencyService.h"
#include "game/core/IUpgradableAttributes.h"
#include "programs/Seen.h"

using namespace Engine;
using namespace Tovan::Kz;

bool Upgrades::IsWorthIt(UpgradableAttribute upgrade, double cost) const {
    if (upgrade == UpgradableAttribute::TICKET_EMPLOYEE) return true;
    if (upgrade == UpgradableAttribute::WORKER_POWER &&
        Get<IUpgradableAttributes>()->GetValue(UpgradableAttribute::WORKER_NUMBER) < 1)
        return false;
    return spent + cost <= share * journal.Earned();
}
std::optional<UpgradableAttribute> Upgrades::Wish() const {
    auto* upgrades = Get<IUpgradableAttributes>();
    std::optional<UpgradableAttribute> cheapest;
    double least = INFINITY;
    for (const auto& [name, upgrade] : Names(UpgradableAttribute())) {
        int most = upgrades->GetMaxLevel(upgrade);
        if (most > 0 && upgrades->GetLevel(upgrade) >= most) continue;
        double cost = double(upgrades->GetUpgradeCost(upgrade));
        Currency currency = upgrades->GetConfig(upgrade).CurrencyPaid();
        if (cost > double(Get<ICurrencyService>()->Get(currency)) || cost > least) continue;
        if (currency == Currency::GOLD ? !IsWorthIt(upgrade, cost) : upgrade != UpgradableAttribute::WORKER_NUMBER)
            continue;
        least = cost;
        cheapest = upgrade;
    }
    return cheapest;
}
bool Upgrades::BuyRow(UpgradableAttribute upgrade) {
    finger.Press(Get<IUpgradableAttributes>()->IsResearch(upgrade) ? "ResearchTab" : "UpgradeTab");
    const string& name = Get<IUpgradableAttributes>()->GetConfig(upgrade).DisplayName();
    return finger.Seek(3, [&] {
        auto price = PixelBeside(name, "Price");
        if (price) finger.Tap(*price);
        return price.has_value();
    });
}
bool Upgrades::Buy() {
    if (finger.Seconds() - looked < 60 || !Wish()) return false;
    looked = finger.Seconds();
    if (!finger.GoTo("Workbench/Point")) return true;
    finger.Wait(1.5);
    if (!finger.IsCovered()) return true;
    auto gold = [] { return double(Get<ICurrencyService>()->Get(Currency::GOLD)); };
    for (auto upgrade = Wish(); upgrade; upgrade = Wish()) {
        int level = Get<IUpgradableAttributes>()->GetLevel(*upgrade);
        double before = gold();
        if (!BuyRow(*upgrade) || Get<IUpgradableAttributes>()->GetLevel(*upgrade) == level) break;
        spent += before - gold();
        finger.Wait(0.2);
    }
    finger.GoBack();
    return true;
}
