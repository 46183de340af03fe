#pragma once
#include "engine/scene/Node.h"

class HotelUtils {
public:
    // Windows look festive on the map of an event: shows the background's child Activity there, else Normal.
    static void SetUIBgTheme(const Ref<Node>& background);
};
