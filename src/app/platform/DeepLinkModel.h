#pragma once
#include "app/buses/SdkEvents.h"

// The record of the links that have opened the game. They lead nowhere yet.
class DeepLinkModel {
public:
    static constexpr const char* RawQueryKey = "DeepLinkRawQueryString";  // among the preferences: the last one's query

    static void OnWorking(const Ferrunkit::SDKEvents::DeepLinkEvent& event);
};
