#pragma once
#include <string>
#include <vector>

#include "services/profile/UserBehaviourModel.h"

enum class LookKind { Portrait, Frame };

enum class PortraitUnlockType {
    None,            // everybody has it
    UserBehaviour,   // a counter has reached the parameter
    DecoNodeUnlock,  // a place of a room is open
    MapUnlock,
    LevelUnlock,   // the level is passed
    CustomUnlock,  // the wallet holds its item
};

// A portrait or a frame, as its table has it.
struct ProfileLook {
    LookKind Kind;
    int Id, ItemId;
    std::string UnlockTip;
    PortraitUnlockType UnlockType;
    UserBehaviourType UnlockBehaviourType;
    int UnlockParam, SortOrder;

    static std::vector<ProfileLook> All(LookKind kind);  // in the table's order
    static std::string RedPointKey(LookKind kind, int id);

    bool IsEarned() const;
    std::string HowToEarn() const;  // for the player; "" when there is nothing to tell
};
