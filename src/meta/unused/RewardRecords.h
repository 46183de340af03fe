#pragma once
#include <map>
#include <string>

#include "engine/data/Fields.h"
#include "engine/scene/Component.h"

// Whether a reward has been claimed.
struct ClaimRewards {
    std::string id;
    bool status = false;
    FIELDS(ClaimRewards, id, status)
};

// What a coupon brings, or why it doesn't.
struct CouponData {
    bool IsError = false;
    std::string title, desc;
    std::map<int, int> Items;  // counts by item
};

// Marks a node as that of a room.
class UIRoomUpgradeParm : public Component {
public:
    int RoomID = 0;
};
