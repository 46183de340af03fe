#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "services/analytics/ItemChangeReason.h"

struct LevelInfo;

// Tells the makers of the game what players do in it. Events are named as in the schema of game events.
//   ZovuzAD::SendGameEvent("GAME_EVENT_LOADING_PROGRESS", "40");
class ZovuzAD {
public:
    static void SendGameEvent(std::string_view name, const std::string& data1 = "", const std::string& data2 = "",
                              const std::string& data3 = "", const std::string& status = "", bool isAuto = false);
    static std::optional<int> GameEventNumber(std::string_view name);  // none, with an error, for an unknown one
    static void SendEvent(const LevelInfo& level);
    // The player's balance has changed by this amount, and for which reason. Without one nobody is told.
    static void SendItemChangeEvent(std::string_view item, int64_t amount, int64_t balance,
                                    const ItemChangeReasonArgs& reason);
};
