#pragma once
#include "app/core/Manager.h"
#include "config/core/GameTables.h"
#include "engine/draw/Sprite.h"
#include "meta/wallet/ItemData.h"

// All that the player owns. Each change goes through here, whoever keeps the balance.
class HotelItemModel : public Manager<HotelItemModel> {
public:
    static constexpr const char* TypeName = "HotelItemModel";

    static Row<HotelItemConfig> GetItemConfigByID(int itemId);  // none when there is no such item
    static eBoosterType GetItemTypeById(int itemId);
    static eBoosterType Type2Booster(int type);  // of a row's type

    int ItemNumber(int itemId) const;

    // False when nothing has changed. The reason is for analytics, as the schema of game events names it.
    bool AddItem(int itemId, int count, std::string_view reason, bool disEvent = true);
    bool CostItem(int itemId, int count, std::string_view reason, bool disEvent = true);
    void ProcessFragmentsComposite(int itemId);  // whole sets of fragments become what they are fragments of

    static SpritePtr GetItemSprite(int itemId, bool useSmall = false);

private:
    bool Change(int itemId, int by, std::string_view reason);
};
