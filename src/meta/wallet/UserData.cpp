/*
 * Answers for balances, icons and names by resource id, and writes an item's count as the text
 * shown to the player.
 */
#include "meta/wallet/UserData.h"

#include "engine/data/Format.h"
#include "level/HotelUtils.h"
#include "meta/wallet/HotelItemModel.h"
#include "save/StorageManager.h"
#include "save/records/StorageHotel.h"
#include "ui/texts/LocalizationManager.h"

std::string ItemData::GetValueTextFormat() const {
    if (Id != Gameplay::UserData::infinity_energy) return Format("{0:N0}", Count);
    constexpr int hour = 3600, day = 24 * hour;
    // The count of endless energy is in seconds and is rounded down to one unit: 1800 gives 30m,
    // 5400 gives 1h and 172800 gives 2d.
    return Count < hour  ? Format("{0}m", Count / 60)
           : Count < day ? Format("{0}h", Count / hour)
                         : Format("{0}d", Count / day);
}

namespace Gameplay {

int UserData::GetRes(int resourceId) {
    auto hotel = StorageManager::Instance().GetStorage<StorageHotel>();
    // Energy and stars have their own records in the save, which ItemNumber doesn't read, so they
    // must be caught before the call below.
    if (resourceId == Energy) return hotel->EnergyData.GetValue();
    if (resourceId == Star) return hotel->StarData.GetValue();
    return HotelItemModel::Instance().ItemNumber(resourceId);
}

SpritePtr UserData::GetResourceIcon(int resourceId) {
    auto item = HotelItemModel::GetItemConfigByID(resourceId);
    return item ? HotelUtils::GetCommonSprite(item->ImageSmall) : nullptr;
}

std::string UserData::GetResourceName(int resourceId) {
    return Localized("UI_boost_name_" + std::to_string(resourceId));
}

}  // namespace Gameplay
