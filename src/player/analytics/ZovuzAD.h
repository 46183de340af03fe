#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "player/analytics/ItemChangeReason.h"

struct LevelInfo;
namespace google::protobuf {
class Message;
}

// Tells the makers of the game what players do in it, each time with how far the player is and what they own. Events
// are named as in the schema of game events.
//   ZovuzAD::SendGameEvent("GAME_EVENT_LOADING_PROGRESS", "40");
class ZovuzAD {
public:
    enum class DecorFeatureType { enter_room, purchase_style, change_style, complete_room, preview_item };
    enum class DecorRoomItemChangeReason { DEFAULT, FREE, DIAMOND, ADS, EXHIBITION_TOKEN };
    struct Decoration {
        DecorFeatureType Feature;
        int RoomId = 0, RoomEnterTime = 0;
        int64_t NodeId = 0;
        std::string ItemId;
        DecorRoomItemChangeReason Reason = DecorRoomItemChangeReason::DEFAULT;
        int UnPurchasedItem = 0;
    };

    static void SendGameEvent(std::string_view name, const std::string& data1 = "", const std::string& data2 = "",
                              const std::string& data3 = "", const std::string& status = "", bool isAuto = false);
    // The player's balance has changed by this amount, and for which reason. Without one nobody is told.
    static void SendItemChangeEvent(std::string_view item, int64_t amount, int64_t balance,
                                    const ItemChangeReasonArgs& reason);
    static void SendDecorationEvent(const Decoration& decoration);
    static void SendEvent(const LevelInfo& level);
    static void SendEvent(const google::protobuf::Message& payload);  // of those in the schema; throws for any other

    // Names that tables give may be in any letter case, or be a number. An unknown one is an error in the log.
    static std::optional<int> GameEventNumber(std::string_view name);
    static ItemChangeReason ParseItemChangeReason(std::string_view name);  // Debug for an unknown one
    static std::string ItemChangeReasonName(ItemChangeReason reason);      // "Iap"

    static void SendOneThatWaits();  // once a frame: of those sent before the save was read
};
