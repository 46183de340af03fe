#pragma once
#include <vector>

#include "events/common/offers/Offers.h"

namespace Passes {

class HomePass;

// From the notice into the room. Then the older passes explain their main window; the newer ones the room, and that.
std::vector<Activity::Guide> GuidesOf(HomePass& pass);

}  // namespace Passes
