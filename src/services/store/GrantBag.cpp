/*
 * Grants a paid bundle item by item, with an analytics event after each grant, and shows them all
 * flying together at the end.
 */
#include "services/store/GrantBag.h"

#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"

void GrantBag(int bagId, const Rewards::Items& items) {
    for (const ItemData& item : items) {
        eBoosterType kind = HotelItemModel::GetItemTypeById(item.Id);
        bool isMoney = kind == eBoosterType::Coin || kind == eBoosterType::Diamond;  // reported once, as a bag's
        Rewards::Grant({item}, isMoney ? ItemChangeReason::None : ItemChangeReason::Iap);
        // Sent after the grant, since it reports the number that the player has by then.
        ZovuzAD::SendItemChangeEvent(HotelItemModel::GetItemBIType(item.Id), item.Count,
                                     HotelItemModel::Instance().ItemNumber(item.Id),
                                     {ItemChangeReason::Bag, std::to_string(bagId)});
    }
    Rewards::Fly(items);
}
