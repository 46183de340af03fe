#include <map>
#include <memory>

#include "config/hub/EventModules.h"
#include "config/hub/OfferModules.h"
#include "config/hub/PassModules.h"
#include "config/hub/StoreModules.h"
#include "config/world/WorldConfigManager.h"

namespace Tamberlo::ConfigHub {

static const Offered<World::WorldConfigManager> s_world;
static const Offered<Store::StoreConfigManager> s_store;
static const Offered<BundleStore::BundleStoreConfigManager> s_bundleStore;
static const Offered<BundleThanksGiving::BundleThanksGivingConfigManager> s_thanksGiving;
static const Offered<BundleChristmasCarnival::BundleChristmasCarnivalConfigManager> s_christmasCarnival;
static const Offered<PrivilegeCard::PrivilegeCardConfigManager> s_privilegeCard;
static const Offered<RvShop::RvShopConfigManager> s_rvShop;
static const Offered<Debts::DebtsConfigManager> s_debts;
static const Offered<SpecialOffer::SpecialOfferConfigManager> s_specialOffer;
static const Offered<StageGift::StageGiftConfigManager> s_stageGift;
static const Offered<CorsairGift::CorsairGiftConfigManager> s_corsairGift;
static const Offered<UpgradeSpeedUp::UpgradeSpeedUpConfigManager> s_upgradeSpeedUp;
static const Offered<BundleMagicGift::BundleMagicGiftConfigManager> s_magicGift;
static const Offered<BundleFashionGift::BundleFashionGiftConfigManager> s_fashionGift;
static const Offered<BundleIndependenceDay::BundleIndependenceDayConfigManager> s_independenceDay;
static const Offered<ChallengeCupUserGroup::ChallengeCupUserGroupConfigManager> s_challengeCup;
static const Offered<Recall::RecallConfigManager> s_recall;
static const Offered<CustomGuestAcceptApply::CustomGuestAcceptApplyConfigManager> s_customGuest;
static const Offered<BundleEaster2022::BundleEaster2022ConfigManager> s_easter2022;
static const Offered<BundleHalloween2022::BundleHalloween2022ConfigManager> s_halloween2022;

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

static const bool s_offered = [] {
    for (const ModuleInfo& info : s_passes) {
        OfferedModule(info.Name, [&]() -> ConfigManagerBase& { return BundleBPConfigManager::Of(PassOf(info)); });
    }
    return true;
}();

}  // namespace BundleBP

}  // namespace Tamberlo::ConfigHub
