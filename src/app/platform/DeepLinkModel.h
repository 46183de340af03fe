#pragma once
#include "app/buses/SdkEvents.h"

// The game's answer to a link: none of its routes leads anywhere yet.
class DeepLinkModel {
public:
    static constexpr const char* RawQueryKey = "DeepLinkRawQueryString";  // among the preferences: the last one's query

    static void OnWorking(const Ferrunkit::SDKEvents::DeepLinkEvent& event);
};
