#pragma once
#include <optional>

#include "player/wallet/ItemData.h"

// What it costs to end a wait now, by the table of transports. For waits that diamonds can end.
class TimeResTransporter {
public:
    static std::optional<ItemData> ConvertTime(uint64_t milliseconds);  // none for times that the table leaves out
};
