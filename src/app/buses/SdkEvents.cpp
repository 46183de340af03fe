#include "app/buses/SdkEvents.h"

#include "app/core/DebugUtil.h"

namespace Ferrunkit::SDKEvents {

DeepLinkEvent& DeepLinkEvent::Data(const NameValues& parameters) {
    if (parameters.empty()) return *this;
    auto joined = [&](std::string_view name, std::string& into) {
        std::string all;
        bool found = false;
        for (auto& [key, value] : parameters) {
            if (key != name) continue;
            all += (found ? "," : "") + value;
            found = true;
        }
        if (found) into = all;
    };
    joined("route", Route);
    joined("title", Title);
    joined("content", Content);
    RawData = parameters;
    return *this;
}

AdsOnCurrencySpend& AdsOnCurrencySpend::Data(std::string name, int cut) {
    DebugUtil::Log("AdsOnCurrencySpend : {0} {1}", name, cut);
    Name = std::move(name);
    Cut = std::max(cut, 0);
    return *this;
}

}  // namespace Ferrunkit::SDKEvents
