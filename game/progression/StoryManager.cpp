#include "game/progression/StoryManager.h"

#include "game/core/ICurrencyService.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void StoryConfig::Describe(TypeBuilder<StoryConfig>& type) {
    type.Base<Asset>().Field("startGold", &StoryConfig::startGold).Field("startDiamond", &StoryConfig::startDiamond);
}
REGISTER_TYPE(StoryConfig);

void StoryManager::Init(IApp& app) {
    SavableManager::Init(app);
    _app = &app;
    Load();
}
void StoryManager::LoadPersistentData(PersistentData& data) {
    currentPlot = data.Get("currentplot", MainStory::BEGIN);
}
void StoryManager::StartUp() {
    SavableManager::StartUp();
    if (currentPlot != MainStory::BEGIN) return;
    auto* wallet = _app->Get<ICurrencyService>();
    wallet->AddDirect(Currency::GOLD, double(_config->startGold));
    wallet->Add(Currency::DIAMOND, double(_config->startDiamond));
    GoTo(MainStory::PAY_TWO_SLOT);
}
void StoryManager::GoTo(MainStory plot) {
    currentPlot = plot;
    _app->Get<IActionService>()->Dispatch<StoryChangeAction>(plot);
    Save();
}
void StoryManager::Describe(TypeBuilder<StoryManager>& type) {
    type.Base<SavableManager>()
        .Base<IStoryManager>()
        .Field("config", &StoryManager::_config)
        .Field("buyWorkerTutUI", &StoryManager::buyWorkerTutUI);
}
REGISTER_TYPE(StoryManager);
} // namespace Tovan::Kz
