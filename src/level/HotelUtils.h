#pragma once
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

class HotelUtils {
public:
    // Windows look festive on the map of an event: shows the background's child Activity there, else Normal.
    static void SetUIBgTheme(const Ref<Node>& background);

    static SpritePtr GetCommonSprite(std::string_view name);  // of the pictures that all of the game shares
    static std::string GetCurWorldCoinEff();                  // the effect in which this world's coins fly

    // A reward has landed where its balance is shown: that is to be read anew.
    static void SendItemChangeEventOnFlyEnd(int itemId);
};
