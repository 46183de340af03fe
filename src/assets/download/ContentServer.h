#pragma once
#include <string>

namespace Ferrunkit::Asset {

// Where the game fetches content that it doesn't bring along. Without an address in the settings it answers itself,
// from what the packer has put beside it.
class ContentServer {
public:
    static bool IsOwn();           // then nothing is fetched: what can't be had is damaged or missing here
    static std::string Address();  // what all addresses begin with, its "/" included
};

}  // namespace Ferrunkit::Asset
