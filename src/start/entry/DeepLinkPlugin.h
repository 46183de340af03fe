#pragma once
#include <string>

// Takes links that open the game, from the command line, and tells everybody of them.
class DeepLinkPlugin {
public:
    static void Init();  // in the next frame it takes the link that the game was started with

    // "scheme://host?route=shop&title=sale". One without a query is ignored.
    static void OnLinkActivated(const std::string& address);
};
