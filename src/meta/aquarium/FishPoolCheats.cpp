// The aquarium's tab of the cheat panel.
#include "engine/Engine.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/FishPool.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"
#include "ui/lists/IListExtensions.h"

namespace FishAndDeco {
namespace {

void SpawnNew(const ItemRow& item) {
    if (!item) throw CheatRefused("There is no such item.");
    auto& pools = FishPoolManager::Instance();
    if (!pools.ShownPool()) throw CheatRefused("No tank is shown.");
    IsFish(*item) ? pools.AddNewFish(item->RawId) : pools.AddNewDeco(item->RawId);
}

void SpawnRandom(int count, ItemRow (FishConfigManager::*draw)() const) {
    for (int i = 0; i < count; ++i) SpawnNew((FishConfigManager::Instance().*draw)());
}

void ShowPool(const CheatInput& in) {
    if (!FishPoolManager::Instance().GetFishPool(in.Number())) throw CheatRefused("There is no such pool.");
    FishPoolManager::Instance().SwitchFishPool(in.Number());
}

void DeleteAllFishAndDeco(const CheatInput&) {
    StorageFishMainManager::Instance().Clear();
    Engine::Quit();
}

void StoreOneOfEach(const CheatInput&) {
    for (const ItemRow& item : FishConfigManager::Instance().ItemConfigList()) {
        StorageFishMainManager::Instance().AddRecord(*item);
    }
}

void GrantOne(const CheatInput& in) {
    const FishConfigManager& tables = FishConfigManager::Instance();
    int itemId = CommonUtils::ToInt32(in.Text(), VariVovir::IListExtensions::Random(tables.ItemConfigList())->Id);
    if (!tables.GetItemConfig(itemId)) throw CheatRefused("There is no such item.");
    FishPoolManager::Instance().AddItem(itemId, 1, ItemChangeReason::Debug);
}

void ForgetGuides(const CheatInput&) {
    using enum HotelWorldGuideStepEnum;
    for (auto step : {WorldGuide_FishPool_1, WorldGuide_FishPool_2, WorldGuide_FishPool_3}) {
        HotelWorldGuideManager::Instance().ClearStep(step);
    }
}

std::vector<DebugCfg> GetDebugCfg() {
    using Config = FishConfigManager;
    using Saved = StorageFishMainManager;
    using enum CheatPanel;
    std::vector<DebugCfg> entries = {
        {"Delete everything and quit", "", &DeleteAllFishAndDeco, Closes},
        {"Forget the claimed rewards", "", [](auto&) { Saved::Instance().GetRewardInfo().Clear(); }, Closes},
        {"Set the progress last seen (1: count)", "",
         [](auto& in) { Saved::Instance().SetViewedRewardProgress(in.Number()); }},
        {"Grant an item (1: id, else any)", "", &GrantOne, Closes},
        {"Forget the guides", "", &ForgetGuides, Closes},
    };
    if (!FishPoolManager::Instance().ShownPool()) return entries;

    const DebugCfg inTank[] = {
        {"Any fish", "", [](auto&) { FishPoolManager::Instance().SpawnRandomFish(); }, Closes},
        {"A fish (1: raw id)", "", [](auto& in) { SpawnNew(Config::Instance().GetFishConfig(in.Number())); }, Closes},
        {"A decoration (1: raw id)", "", [](auto& in) { SpawnNew(Config::Instance().GetDecoConfig(in.Number())); },
         Closes},
        {"Show a pool (1: id)", "", &ShowPool, Closes},
        {"One of each into storage", "", &StoreOneOfEach, Closes},
        {"Many fish (1: count)", "", [](auto& in) { SpawnRandom(in.CountOr(1), &Config::GetRandomFish); }, Closes},
        {"Many decorations (1: count)", "", [](auto& in) { SpawnRandom(in.CountOr(1), &Config::GetRandomDeco); },
         Closes},
    };
    entries.insert(entries.begin() + 1, std::begin(inTank), std::end(inTank));
    return entries;
}

const Registered<CheatTab> NAMELESS{{7, "水族馆", "Aquarium", &GetDebugCfg}};

}  // namespace
}  // namespace FishAndDeco
