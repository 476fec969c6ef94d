#include "game/core/Rewards.h"

#include "engine/types/Format.h"
#include "foundation/Logger.h"
#include "foundation/RandomPicks.h"
#include "game/core/GetStats.h"
#include "game/core/ICurrencyService.h"
#include "game/equipment/IClothesManager.h"
#include "game/offers/IShopManager.h"

namespace Tovan::Kz {
namespace {
// The parts of a reward text: its word, then whole numbers.
class RewardText {
public:
    explicit RewardText(string_view text) {
        for (std::size_t start = 0; start <= text.size();) {
            std::size_t end = std::min(text.find(':', start), text.size());
            parts.push_back(text.substr(start, end - start));
            start = end + 1;
        }
    }
    string_view Word() const { return parts[0]; }
    template <class T> T Number(std::size_t place) const {
        string_view text = parts.at(place);
        while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
        while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
        if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
        if (auto number = Engine::ParseNumber<T>(text)) return *number;
        throw std::invalid_argument("no number in reward: " + string(parts.at(place)));
    }

private:
    vector<string_view> parts;
};
template <class T, std::size_t count>
const T* FindWord(const std::pair<string_view, T> (&table)[count], string_view word) {
    for (auto& [known, meaning] : table)
        if (known == word) return &meaning;
    return nullptr;
}
constexpr std::pair<string_view, Currency> rewardCurrencies[] = {
    {"gold", Currency::GOLD}, {"diamond", Currency::DIAMOND}, {"ads_ticket", Currency::TICKET}};
constexpr std::pair<string_view, BoxEnum> rewardBoxes[] = {
    {"small_box", BoxEnum::Small}, {"big_box", BoxEnum::Big},
    {"pass_box", BoxEnum::Pass},   {"premium_pass_box", BoxEnum::PremiumPass},
    {"xmas_box", BoxEnum::XMas},   {"p_xmas_box", BoxEnum::PremiumXMas}};
constexpr std::pair<string_view, ClothRarity> rewardItems[] = {{"item_common", ClothRarity::Common},
                                                               {"item_rare", ClothRarity::Rare},
                                                               {"item_epic", ClothRarity::Epic},
                                                               {"item_legendary", ClothRarity::Legendary},
                                                               {"item_ultimate", ClothRarity::Ultimate}};
} // namespace

string Rewards::MistakeIn(const string& reward) {
    constexpr string_view others[] = {"cash_mul", "time_travel", "skill_card", "random_item"};
    RewardText text(reward);
    string_view word = text.Word();
    if (!FindWord(rewardCurrencies, word) && !FindWord(rewardBoxes, word) && !FindWord(rewardItems, word) &&
        std::ranges::find(others, word) == std::end(others))
        return "there is no such reward";
    try {
        text.Number<int64_t>(1);
        if (word == "skill_card") text.Number<int64_t>(2);
        return {};
    } catch (const std::exception&) {
        return "how many?";
    }
}
std::optional<BoxEnum> Rewards::BoxOf(string_view reward) {
    auto* box = FindWord(rewardBoxes, RewardText(reward).Word());
    return box ? std::optional(*box) : std::nullopt;
}
void Rewards::Receive(const string& reward) const {
    RewardText text(reward);
    string_view word = text.Word();
    if (auto* currency = FindWord(rewardCurrencies, word))
        Use<ICurrencyService>().Add(*currency, double(text.Number<int64_t>(1)));
    else if (word == "cash_mul" || word == "time_travel")
        Use<ICurrencyService>().Add(Currency::GOLD,
                                    double(text.Number<int64_t>(1) * Use<GetStats>().GetTicketValue(Currency::GOLD)));
    else if (word == "skill_card")
        Use<ISkillManager>().AddSkillTicket(Skill(text.Number<int>(1)), text.Number<int64_t>(2));
    else if (auto box = BoxOf(word))
        Use<IShopManager>().AddBox(*box, text.Number<int64_t>(1));
    else if (auto* rarity = FindWord(rewardItems, word))
        ReceiveItems(text.Number<int>(1), *rarity >= ClothRarity::Legendary, [rarity] { return *rarity; });
    else if (word == "random_item")
        ReceiveItems(text.Number<int>(1), false, &AnyRarity);
    else
        Logger::Error<Rewards>("There is no reward \"{0}\"", reward);
}
ClothRarity Rewards::AnyRarity() {
    constexpr std::array chances{70, 20, 10}; // common, rare, epic
    return ClothRarity(GetRandomIndex(chances));
}
void Rewards::ReceiveItems(int number, bool isBlueprint, const function<ClothRarity()>& rarity) const {
    IClothesManager& clothes = Use<IClothesManager>();
    vector<Cloth> received;
    for (int i = 0; i < number; ++i)
        received.push_back(isBlueprint ? clothes.GenerateRandomBlueprint(rarity(), true)
                                       : clothes.GenerateRandomCloth(rarity(), true));
    Use<IActionService>().Dispatch<ReceiveClothRewardAction>(received);
}
} // namespace Tovan::Kz
