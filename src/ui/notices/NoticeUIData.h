#pragma once
#include <string>

#include "engine/core/Delegate.h"

// What the common dialog asks or tells the player.
struct NoticeUIData {
    std::string TitleString;  // finished; "": that of the template
    std::string DescString;   // a text's key, or a finished text
    std::string Picture;      // above it
    Action OKCallback;
    std::string OKButtonText;  // finished; "": OK
    bool HasCancelButton = false;
    Action CancelCallback;
    std::string CancelButtonText;  // finished; "": No
    bool CancelLeadsOn = false;    // it is no refusal, but another way
    bool HasCloseButton = true;    // which calls nothing
    bool NoTweenClose = false;
    bool IsLockSystemBack = false;  // the back key does nothing as long as it is open
    bool IsHighSortingOrder = false;
    float Width = 660;
    float Height = 0;  // 0: that of the template
};
