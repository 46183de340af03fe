#pragma once
#include "config/hub/ConfigManagerBase.h"

// Which product sells each bundle of a season pass to the player's group: a module for each pass.
//   BundleBPConfigManager::Of("BPAnimal2022").GetConfig<Bundle>(CacheOperate::UseCache)
namespace Tamberlo::ConfigHub::BundleBP {

struct Bundle {
    int Id = 0;
    int GroupId = 0;  // the Id of the bundle in the tables of the pass
    int UserGroup = 0;
    int ShopItemId = 0;  // the product
    FIELDS(Bundle, Id, GroupId, UserGroup, ShopItemId)
};

class BundleBPConfigManager : public ModuleTables<Bundle> {
public:
    using ModuleTables::ModuleTables;
    static BundleBPConfigManager& Of(const std::string& pass);
};

// Gives a pass its module, before the game starts.
void OfferBundlesOf(const std::string& pass, int versionMinIOS, int versionMinAndroid);

}  // namespace Tamberlo::ConfigHub::BundleBP
