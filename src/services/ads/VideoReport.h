#pragma once
#include <string_view>

#include "engine/core/Log.h"

// Tells analytics of rewarded videos, by the name of their placement.
struct VideoReport {
    static void Offered(std::string_view /*placement*/) { NOT_BUILT("analytics: a video should be displayed"); }
    static void Watched(std::string_view /*placement*/) { NOT_BUILT("analytics: a video was displayed"); }
};
