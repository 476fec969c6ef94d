#include "game/events/DeedsLeft.h"

#include <algorithm>

#include "game/core/IUpgradableAttributes.h"
#include "game/digging/IRegionManager.h"
#include "game/museum/IDecorManager.h"
#include "game/museum/IDisplayItems.h"

namespace Tovan::Kz {
constexpr int64_t endless = 1'000'000'000'000;

template <class T> static const T& Use() {
    return *BaseApp::Instance->IApp::Get<T>();
}
template <class Kind, class Test> static int64_t Count(Test isLeft) {
    return std::ranges::count_if(Names(Kind{}), [&](auto& each) { return isLeft(each.second); });
}
template <class Test> static int64_t Exhibits(Test isLeft) {
    return Count<DisplayItem>([&](DisplayItem type) {
        const DisplayItemConfig* exhibit = Use<IDisplayItems>().GetConfig(type);
        return exhibit && isLeft(*exhibit);
    });
}
template <class Test> static int64_t Museums(Test isLeft) {
    return Count<Region>(
        [&](Region region) { return Use<IRegionManager>().GetRegionConfig(region) && isLeft(region); });
}
template <class Test> static int64_t Levels(Test isAskedFor) {
    auto& upgrades = Use<IUpgradableAttributes>();
    int64_t left = 0;
    for (auto& [name, type] : Names(UpgradableAttribute{}))
        if (isAskedFor(type))
            for (auto& balance : upgrades.GetConfig(type).RegionBalances())
                left += balance._maxLevel > 0
                            ? std::max(balance._maxLevel - upgrades.GetLevel(type, balance._region), 0)
                            : endless;
    return left;
}
static int64_t Poses() {
    auto& items = Use<IDisplayItems>();
    int64_t left = 0;
    Cost cost;
    for (auto& [name, type] : Names(DisplayItem{}))
        for (int pose = 1; items.GetSkinCost(type, pose, cost); ++pose) left += !items.HasPose(type, pose);
    return left;
}

int64_t DeedsLeft(TaskEnum kind) {
    auto& items = Use<IDisplayItems>();
    auto& upgrades = Use<IUpgradableAttributes>();
    switch (kind) {
    case TaskEnum::DigTiles: return items.IsAllGalleryFossilsCompleted() ? 0 : endless;
    case TaskEnum::BuildPodium:
        return Exhibits(
            [&](auto& exhibit) { return exhibit.OpenSlotCost() > 0 && !items.HasSlotOpenned(exhibit.Type()); });
    case TaskEnum::CompleteMainFossils:
        return Exhibits([&](auto& exhibit) { return exhibit.IsMainFossil() && !items.IsCompleted(exhibit.Type()); });
    case TaskEnum::CompleteGallery:
        return Museums([&](Region region) { return !items.IsAllGalleryFossilsCompleted(region); });
    case TaskEnum::OpenNewGallery:
        return Museums([&](Region region) { return !Use<IRegionManager>().IsRegionOpened(region); });
    case TaskEnum::UpgradeNTimes: return Levels([&](auto type) { return !upgrades.IsResearch(type); });
    case TaskEnum::ResearchNTimes: return Levels([&](auto type) { return upgrades.IsResearch(type); });
    case TaskEnum::HireWorker: return Levels([&](auto type) { return type == UpgradableAttribute::WORKER_NUMBER; });
    case TaskEnum::UnlockDecorateItems:
        return Count<DecorEnum>([](DecorEnum decor) { return !Use<IDecorManager>().HasOpened(decor); });
    case TaskEnum::UnlockNPose: return Poses();
    case TaskEnum::SpendMoney: // for displays and upgrades; little else costs as much as such a task asks for
        return DeedsLeft(TaskEnum::BuildPodium) + DeedsLeft(TaskEnum::UpgradeNTimes) > 0 ? endless : 0;
    default: return endless;
    }
}
} // namespace Tovan::Kz
