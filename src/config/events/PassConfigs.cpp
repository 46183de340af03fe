#include "config/events/PassConfigs.h"

#include <algorithm>
#include <memory>

#include "engine/core/Random.h"
#include "engine/data/Text.h"

namespace Tamberlo::Config::BP {

ConfigTables BPConfigManager::Tables() {
    return {BPBaseList, BPBundleList, BPRouteList,    BPItemPresetList, BPChestList,
            BTBaseList, BTTypeList,   BTGenerateList, BTTaskList,       BTTargetList};
}

void BPConfigManager::InitConfig(std::string_view configJson) { Events::LoadFromServer("BP", configJson, Tables()); }

std::string DrawName(const Rows<RankPlsyerRandomNames>& names, const std::vector<std::string>& taken) {
    auto free = names.Where([&](auto& row) { return std::ranges::find(taken, row.RandomName) == taken.end(); });
    const auto& from = free.empty() ? names : free;
    return from.empty() ? "" : from[size_t(Random::Instance().Range(0, int(from.size())))]->RandomName;
}

static constexpr struct {
    const char* Name;
    PassKind Kind;
} s_passes[] = {
    {"BPValentine2022", PassKind::Home},   {"BPMarch2022", PassKind::Home},       {"BPEaster2022", PassKind::Home},
    {"BPMayParty2022", PassKind::Home},    {"BPFarm2022", PassKind::Simple},      {"BPCamp2022", PassKind::Simple},
    {"BPForest2022", PassKind::Simple},    {"BPParis2022", PassKind::Rank},       {"BPCircus2022", PassKind::Rank},
    {"BPHalloween2022", PassKind::Rank},   {"BPAnimal2022", PassKind::Rank},      {"BPChristmas2022", PassKind::Rank},
    {"BPFashionprom2023", PassKind::Rank}, {"BPSpringStage2023", PassKind::Rank}, {"BPSuperBowl2023", PassKind::Rank},
};

namespace {
struct Passes : Singleton<Passes> {
    Passes() {
        for (auto& [name, kind] : s_passes) All.push_back(std::make_unique<PassConfigManager>(name, kind));
    }
    std::vector<std::unique_ptr<PassConfigManager>> All;
};
}  // namespace

PassConfigManager& PassConfigManager::Of(std::string_view pass) {
    auto known = std::ranges::find(s_passes, pass, [](auto& one) { return std::string_view(one.Name); });
    return *Passes::Instance().All.at(size_t(known - std::begin(s_passes)));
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
    BPConfig = {};
    BPConfig.InitConfig(configJson);
}

}  // namespace Tamberlo::Config::BP
