#pragma once
#include "engine/core/Log.h"

// The buttons of home, around its room.
class UIMainGroupController {
public:
    static void HideOtherUIForPopPanel(bool /*animated*/) { NOT_BUILT("home: its buttons make way for a window"); }
    static void TryAnimShow() { NOT_BUILT("home: its buttons come back"); }
    static void RefreshUpdateItem() { NOT_BUILT("home: its play button shows that upgrades have arrived"); }
};
