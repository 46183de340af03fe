/*
 * Offers the game its config modules while static objects are set up. Each Offered object hands
 * over a module's name and a getter, so nothing here builds the module itself. Season passes come
 * by name instead: OfferBundlesOf records them, and Passes turns the records into managers, which
 * Of looks up.
 */
#include <map>
#include <memory>

#include "app/core/Registered.h"
#include "config/hub/AdGiftModules.h"
#include "config/hub/AdModule.h"
#include "config/hub/EventModules.h"
#include "config/hub/OfferModules.h"
#include "config/hub/PassModules.h"
#include "config/hub/StoreModules.h"
#include "config/world/WorldConfigManager.h"

namespace Tamberlo::ConfigHub {

// NAMELESS has to give each object a name of its own, or these definitions would clash.
static const Offered<Ad::AdConfigManager> NAMELESS;
static const Offered<AdBox::AdBoxConfigManager> NAMELESS;
static const Offered<AdTask::AdTaskConfigManager> NAMELESS;
static const Offered<AdTaskV2::AdTaskV2ConfigManager> NAMELESS;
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
static const Offered<DiamondGift::DiamondGiftConfigManager> NAMELESS;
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

namespace {
struct PassModule {
    std::string Name;  // of the pass
    int VersionMinIOS, VersionMinAndroid;
};

// Reads the records once, when it is built, so a pass recorded later gets no manager. The pass
// BPAnimal2022 becomes the module BundleBPAnimal2022.
struct Passes : Singleton<Passes> {
    Passes() {
        for (const auto& [pass, ios, android] : Registered<PassModule>::All()) {
            All[pass] = std::make_unique<BundleBPConfigManager>(ModuleInfo{"Bundle" + pass, ios, android});
        }
    }
    // By pass, without the "Bundle" in front. It owns the managers, so references from Of hold as
    // long as it does.
    std::map<std::string, std::unique_ptr<BundleBPConfigManager>> All;
};
}  // namespace

// Throws std::out_of_range for a pass that has no manager.
BundleBPConfigManager& BundleBPConfigManager::Of(const std::string& pass) { return *Passes::Instance().All.at(pass); }

void OfferBundlesOf(const std::string& pass, int versionMinIOS, int versionMinAndroid) {
    Registered<PassModule>({pass, versionMinIOS, versionMinAndroid});
    // The getter keeps its own copy of the name, as the caller's string may be gone by the time it
    // runs. It finds the manager only if the pass was recorded before Passes was built.
    OfferedModule("Bundle" + pass, [pass]() -> ConfigManagerBase& { return BundleBPConfigManager::Of(pass); });
}

}  // namespace BundleBP

}  // namespace Tamberlo::ConfigHub
