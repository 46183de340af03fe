#pragma once
#include <string>

#include "engine/core/Singleton.h"

namespace Ferrunkit {

// Dollar prices in the currency of the device's store, by fixed rates. The store says which currency that is.
class IAPUtils : public Singleton<IAPUtils> {
public:
    std::string DeviceCurrencyCode = "USD", DeviceCurrencySymbol = "US$";
    bool Has_Inited = false;

    static double GetLocalizedPrice(double priceInUSD);             // unchanged in a currency without a rate
    static std::string GetLocalizedPriceString(double priceInUSD);  // "US$1,299.00"
};

}  // namespace Ferrunkit
