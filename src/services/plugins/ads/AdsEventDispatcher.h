#pragma once
#include <memory>

#include "engine/ui/Controls.h"
#include "services/plugins/PluginStructs.h"

namespace Tivlet {

// Providers make a new unit for each report; two are the same only if they are one object.
using AdsUnit = std::shared_ptr<AdsUnitDefine>;

// Where providers report, on the main thread, what becomes of their adverts. An error is null when all went well.
struct AdsEventDispatcher {
    Listeners<const AdsUnit&, const SDKError*> onAdsLoadFinish, onAdsPlayFinish;
    Listeners<const AdsUnit&> onAdsImpression, onAdsWatched, onAdsClick;
    Listeners<const AdsUnit&, bool> onAdsAvailabilityChanged;
};

}  // namespace Tivlet
