/*
 * Keeps a manager for each registered pass, found by name, and draws names for the players on a
 * pass's board. The kind of a pass decides which tables its manager lists. A text that the manager
 * takes is read a second time into BPConfig, which holds the way and the tasks.
 */
#include "config/events/PassConfigs.h"

#include <algorithm>
#include <memory>

#include "app/core/Registered.h"
#include "engine/core/Random.h"
#include "engine/data/Text.h"

namespace Tamberlo::Config::BP {

ConfigTables BPConfigManager::Tables() {
    return {BPBaseList, BPBundleList, BPRouteList,    BPItemPresetList, BPChestList,
            BTBaseList, BTTypeList,   BTGenerateList, BTTaskList,       BTTargetList};
}

void BPConfigManager::InitConfig(std::string_view configJson) { Events::LoadFromServer("BP", configJson, Tables()); }

std::string DrawName(const Rows<RankPlsyerRandomNames>& names, const std::vector<std::string>& taken) {
    // Without any names no round below could find a free one, and the loop would not end.
    if (names.empty()) return "";
    // Round 1 tries the bare names, round 2 appends " 2", and so on. With "Fox" as the only name,
    // and "Fox" and "Fox 2" taken, round 3 returns "Fox 3".
    for (int round = 1;; ++round) {
        std::string number = round > 1 ? " " + std::to_string(round) : "";
        auto free = names.Where([&](auto& row) { return std::ranges::count(taken, row.RandomName + number) == 0; });
        if (!free.empty()) return free[size_t(Random::Instance().Range(0, int(free.size())))]->RandomName + number;
    }
}

namespace {
struct Passes : Singleton<Passes> {
    Passes() {
        for (auto& [name, kind] : Registered<KnownPass>::All()) {
            All.push_back(std::make_unique<PassConfigManager>(name, kind));
        }
    }
    // Held by pointer so that the references given out by Of don't depend on where the vector
    // keeps its elements.
    std::vector<std::unique_ptr<PassConfigManager>> All;
};
}  // namespace

// The name must match exactly, case included; an unknown one throws.
PassConfigManager& PassConfigManager::Of(std::string_view pass) {
    for (auto& known : Passes::Instance().All) {
        if (known->Pass == pass) return *known;
    }
    throw std::out_of_range("there is no pass " + std::string(pass));
}

std::vector<PassConfigManager*> PassConfigManager::All() {
    std::vector<PassConfigManager*> all;
    for (auto& pass : Passes::Instance().All) all.push_back(pass.get());
    return all;
}

PassConfigManager::PassConfigManager(const std::string& pass, PassKind kind)
    : FeatureConfigManager("Configs/Events/" + pass + "/event" + LowerCase(pass)), Pass(pass), Kind(kind) {}

ConfigTables PassConfigManager::Tables() {
    ConfigTables tables{BaseList, BIList, TutorialList};
    if (Kind != PassKind::Home) tables.push_back(FlyBubbleList);
    if (Kind == PassKind::Rank) {
        tables.insert(tables.end(), {RankCoreList, RankTacticsList, RankRewardsList, RankPlsyerRandomNamesList});
    }
    return tables;
}

void PassConfigManager::TookTables(std::string_view configJson) {
    // Emptied first, so that no rows of an earlier text remain if this one fails to load.
    BPConfig = {};
    BPConfig.InitConfig(configJson);
}

}  // namespace Tamberlo::Config::BP
