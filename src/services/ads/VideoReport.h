#pragma once
#include <string>

// Tells analytics of rewarded videos, by the name of their placement.
struct VideoReport {
    static void Offered(const std::string& placement);
    static void Watched(const std::string& placement);
};
