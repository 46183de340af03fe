#include <map>
#include <memory>

#include "config/hub/AdModule.h"
#include "config/hub/EventModules.h"
#include "config/hub/OfferModules.h"
#include "config/hub/PassModules.h"
#include "config/hub/StoreModules.h"
#include "config/world/WorldConfigManager.h"

namespace Tamberlo::ConfigHub {

static const Offered<Ad::AdConfigManager> NAMELESS;
static const Offered<World::WorldConfigManager> NAMELESS;
static const Offered<Store::StoreConfigManager> NAMELESS;
static const Offered<BundleStore::BundleStoreConfigManager> NAMELESS;
static const Offered<BundleThanksGiving::BundleThanksGivingConfigManager> NAMELESS;
static const Offered<BundleChristmasCarnival::BundleChristmasCarnivalConfigManager> NAMELESS;
static const Offered<PrivilegeCard::PrivilegeCardConfigManager> NAMELESS;
static const Offered<RvShop::RvShopConfigManager> NAMELESS;
static const Offered<Debts::DebtsConfigManager> NAMELESS;
static const Offered<SpecialOffer::SpecialOfferConfigManager> NAMELESS;
static const Offered<StageGift::StageGiftConfigManager> NAMELESS;
static const Offered<CorsairGift::CorsairGiftConfigManager> NAMELESS;
static const Offered<UpgradeSpeedUp::UpgradeSpeedUpConfigManager> NAMELESS;
static const Offered<BundleMagicGift::BundleMagicGiftConfigManager> NAMELESS;
static const Offered<BundleFashionGift::BundleFashionGiftConfigManager> NAMELESS;
static const Offered<BundleIndependenceDay::BundleIndependenceDayConfigManager> NAMELESS;
static const Offered<ChallengeCupUserGroup::ChallengeCupUserGroupConfigManager> NAMELESS;
static const Offered<Recall::RecallConfigManager> NAMELESS;
static const Offered<CustomGuestAcceptApply::CustomGuestAcceptApplyConfigManager> NAMELESS;
static const Offered<BundleEaster2022::BundleEaster2022ConfigManager> NAMELESS;
static const Offered<BundleHalloween2022::BundleHalloween2022ConfigManager> NAMELESS;

namespace BundleBP {

static const ModuleInfo s_passes[] = {
    {"BundleBPValentine2022", 43, 40}, {"BundleBPMarch2022", 47, 44},       {"BundleBPEaster2022", 52, 49},
    {"BundleBPMayParty2022", 53, 50},  {"BundleBPFarm2022", 56, 53},        {"BundleBPCamp2022", 57, 54},
    {"BundleBPForest2022", 59, 56},    {"BundleBPParis2022", 61, 58},       {"BundleBPCircus2022", 63, 60},
    {"BundleBPHalloween2022", 65, 62}, {"BundleBPAnimal2022", 66, 63},      {"BundleBPChristmas2022", 68, 66},
    {"BundleBPSuperBowl2023", 72, 70}, {"BundleBPFashionprom2023", 70, 68}, {"BundleBPSpringStage2023", 73, 71},
};

static std::string PassOf(const ModuleInfo& info) {
    return std::string(info.Name.substr(std::string_view("Bundle").size()));
}

namespace {
struct Passes : Singleton<Passes> {
    Passes() {
        for (const ModuleInfo& info : s_passes) All[PassOf(info)] = std::make_unique<BundleBPConfigManager>(info);
    }
    std::map<std::string, std::unique_ptr<BundleBPConfigManager>> All;
};
}  // namespace

BundleBPConfigManager& BundleBPConfigManager::Of(const std::string& pass) { return *Passes::Instance().All.at(pass); }

static const bool NAMELESS = [] {
    for (const ModuleInfo& info : s_passes) {
        OfferedModule(info.Name, [&]() -> ConfigManagerBase& { return BundleBPConfigManager::Of(PassOf(info)); });
    }
    return true;
}();

}  // namespace BundleBP

}  // namespace Tamberlo::ConfigHub
