#pragma once
#include <vector>

#include "engine/core/Delegate.h"
#include "events/coloring/paint/RegionFile.h"

namespace ColorSubMoudle {

// How far the regions of one colour are.
struct ByNumberColorStatus {
    int colorIndex = 0;
    Color color;
    int regionCount = 0, coloredRegionCount = 0;

    float Progress() const { return regionCount > 0 ? float(coloredRegionCount) / float(regionCount) : 0; }
    bool ColorCompleted() const { return coloredRegionCount >= regionCount; }
};

// What the play area asks its host.
using CheckCurrency = Delegate<bool(int regionId)>;  // may this region be painted? The host charges for it here
using CheckTouch = Delegate<bool()>;                 // do taps count now?

// What it tells. Each may be left empty.
struct PaintListener {
    Delegate<void(const std::vector<ByNumberColorStatus>& newStatus)> ColorStatusUpdate;
    Delegate<void(int colorIndex)> ColorComplete;
    Delegate<void(float progress)> Progress;
    Delegate<void(const ColorRegionInfo& region)> RegionComplete;
    Action GameComplete;
};

}  // namespace ColorSubMoudle
