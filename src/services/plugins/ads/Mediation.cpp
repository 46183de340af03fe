/*
 * Gives out the mediation in use: one handed over through Use, or else HouseAds.
 */
#include "services/plugins/ads/Mediation.h"

#include "engine/core/Singleton.h"
#include "services/plugins/house/HouseAds.h"

namespace Tivlet {

namespace {
struct OtherMediation : Singleton<OtherMediation> {
    std::unique_ptr<Mediation> InUse;
};
}  // namespace

Mediation& Mediation::Current() {
    if (auto& other = OtherMediation::Instance().InUse) return *other;
    return HouseAds::Instance();
}

void Mediation::Use(std::unique_ptr<Mediation> other) {
    // The listeners move while Current() still means the old mediation, so the new one must go in
    // last.
    other->OnInitialized = std::exchange(Current().OnInitialized, nullptr);
    other->OnReport = std::exchange(Current().OnReport, nullptr);
    OtherMediation::Instance().InUse = std::move(other);
}

}  // namespace Tivlet
