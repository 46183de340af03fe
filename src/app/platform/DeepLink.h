#pragma once
#include <string>

#include "app/core/SdkEvents.h"

// Takes links that open the game, from the command line, and tells everybody of them.
class DeepLinkPlugin {
public:
    static void Init();  // takes the link that the game was started with
    // "scheme://host?route=shop&title=sale". One without a query is ignored.
    static void OnLinkActivated(const std::string& address);
};

// The game's answer to a link: none of its routes leads anywhere yet.
class DeepLinkModel {
public:
    static void OnWorking(const Ferrunkit::SDKEvents::DeepLinkEvent& event);
};
