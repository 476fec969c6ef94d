#include "game/museum/DecorManager.h"

#include "game/core/EventsAction.h"
#include "game/core/ICurrencyService.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
// What analytics calls a decoration; the later ones have no name.
static string_view EventNameOf(DecorEnum type) {
    using enum DecorEnum;
    static constexpr std::pair<DecorEnum, string_view> names[] = {
        {BENCH1, "chair1_trice_zone1_gallery1"},
        {BENCH2, "chair2_trex_zone2_gallery1"},
        {JARS, "displaycabinet_footsprint_zone2_gallery1"},
        {GLASS, "glasspodium_ptera_zone4_gallery1"},
        {CABINET, "displaycabinet_ptera_zone4_gallery1"},
        {ROCK_1, "cactus_shoni_zone4_gallery1"},
        {ROCK_2, "coconuttree_brachi_zone5_gallery1"},
        {GRASS_1, "fern_brachi_zone5_gallery1"},
        {ROCK_3, "rockery_spino_zone5_gallery1"},
        {GLOBE, "earth_ankyl_zone5_gallery1"},
        {TREE_0, "pots_trice_zone1_gallery1"},
        {BOOK, "book"},
        {STONE_PALM, "trees_rockart_zone3_gallery2"},
        {STONE_FLOWER, "twoicecoral_steller_zone4_gallery2"},
        {DRY_TREE, "drytree_arctodus_zone3_gallery2"},
        {GLASS_BOX, "displaycabin_decoratedbone_zone4_gallery2"},
        {ICE_CENTER, "bigcrystal_glyptodon_zone4_gallery2"},
        {ICE_WALL, "icerock_pingunius_zone4_gallery2"},
        {MINI_AUK, "pinguinus_pinguinus_zone4_gallery2"},
        {MAMMOTH_TREE_2, "trees_mammoth_zone2_gallery2"},
        {AUK_ROCK, "egg_pinguinus_zone4_gallery2"},
        {STONE_FLOWER_2, "icecoral_steller_zone4_gallery2"},
        {TREE_1, "pots_megalo_zone1_gallery2"},
    };
    auto named = std::find_if(std::begin(names), std::end(names), [type](auto& each) { return each.first == type; });
    return named == std::end(names) ? string_view() : named->second;
}

void DecorManager::Init(IApp& app) {
    SavableManager::Init(app);
    currencyService = app.Get<ICurrencyService>();
    actionService = app.Get<IActionService>();
    Load();
    for (auto& [name, type] : Names(DecorEnum{})) opened[type];
    opened[DecorEnum::BOOK] = true; // it is there from the start
}
bool DecorManager::DoOpen(DecorEnum type) {
    const Decor& decor = config->GetConfig(type);
    if (!currencyService->Sub(decor.currency, double(decor.cost))) return false;
    opened[type] = true;
    Save();
    ReportEvent(*actionService, Events::DecorateN, EventNameOf(type));
    actionService->Dispatch<UnlockDecorateAction>(type);
    return true;
}
void DecorManager::Describe(TypeBuilder<DecorManager>& type) {
    type.Base<SavableManager>().Base<IDecorManager>().Field("config", &DecorManager::config);
}
REGISTER_TYPE(DecorManager);
} // namespace Tovan::Kz
