#pragma once
#include <string>

#include "config/hub/ConfigManagerBase.h"

// Which product sells a bundle of an event goes by the player's group, and stands in a module of config/hub. Keep a
// NotedOrder when a purchase begins, and start it by StoreModel::PurchaseOffer.
//   auto sold = SoldBundles::Offered<Bundle>(module).First(&Bundle::BundleId, 2);
namespace Activity::SoldBundles {

using Module = Tamberlo::ConfigHub::ConfigManagerBase;

// The rows of the player's group, in which the player stays from now on.
template <class Record, class ItsModule>
Rows<Record> Offered(ItsModule& module) {
    return module.template GetConfig<Record>(Tamberlo::ConfigHub::CacheOperate::UseCache);
}

void LoadAllGroups(const Module& module, const ConfigTable& table);

// The row of a product that has been paid. The player's group may have changed since, so the others count too.
template <class Record, class ItsModule>
Row<Record> Paid(ItsModule& module, int Record::* product, int shopId) {
    if (Row<Record> own = Offered<Record>(module).First(product, shopId)) return own;
    Rows<Record> all;
    LoadAllGroups(module, all);
    return all.First(product, shopId);
}

std::string Price(int shopId);  // "", and an error in the log, when the shop doesn't have it

}  // namespace Activity::SoldBundles
