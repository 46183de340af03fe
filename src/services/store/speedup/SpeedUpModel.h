#pragma once
#include <string>

#include "config/hub/OfferModules.h"
#include "engine/core/Singleton.h"

namespace UpgradeSpeedUp {

using Tamberlo::ConfigHub::UpgradeSpeedUp::SpeedUpBundle;

// The pack that halves all deliveries of one map, and brings some items. It is sold anew for each map.
class Model : public Singleton<Model> {
public:
    void Init();
    Row<SpeedUpBundle> GetBundle() const { return _bundles.empty() ? nullptr : _bundles.front(); }
    static std::string GetCurrentPrice(const Row<SpeedUpBundle>& bundle);

    static void Purchase(const Row<SpeedUpBundle>& bundle);  // for the current map
    void OnPurchaseSuccess() const;                          // throws when there is no pack to grant
    static void ClaimRewardByCfg(const SpeedUpBundle& bundle);

private:
    Rows<SpeedUpBundle> _bundles;
    bool _init = false;
};

}  // namespace UpgradeSpeedUp
