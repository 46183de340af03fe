/*
 * Answers what the player has come far enough for by comparing progress with gate levels read from
 * the global config. The Unlock answers look at progress alone, while the Enable ones go through
 * IsOpenOnMap and also weigh the map in question. Nothing is kept between calls, so the config has
 * to be loaded before the first question.
 */
#include "player/progress/HotelUnlockModel.h"

#include "config/core/HotelConfigManager.h"
#include "player/HotelUtils.h"

static const HotelGlobalConfig& Gates() { return *HotelConfigManager::Instance().HotelGlobalConfig; }

// Both conditions must hold: a gate level in map 2, once reached, answers false for map 1 but true
// for maps 2 and 3.
static bool IsOpenOnMap(int gateLevelId, int mapId) {
    return mapId >= HotelUtils::GetMapIdByLevelId(gateLevelId) && HotelUtils::IsArrivedLevel(gateLevelId);
}

bool HotelUnlockModel::IsLikeUnlock() const { return HotelUtils::IsArrivedLevel(Gates().LockLike); }
bool HotelUnlockModel::IsSmileUnlock() const { return HotelUtils::IsArrivedLevel(Gates().LockSmile); }
bool HotelUnlockModel::IsMatchRoomUnlock() const { return HotelUtils::IsArrivedLevel(Gates().LockRoomType); }
bool HotelUnlockModel::IsVipGuestUnlock() const { return HotelUtils::IsArrivedLevel(Gates().LockVip); }

bool HotelUnlockModel::IsEnableLike(int mapId) const { return IsOpenOnMap(Gates().LockLike, mapId); }
bool HotelUnlockModel::IsEnableSmile(int mapId) const { return IsOpenOnMap(Gates().LockSmile, mapId); }
bool HotelUnlockModel::IsEnableMatchRoom(int mapId) const { return IsOpenOnMap(Gates().LockRoomType, mapId); }
bool HotelUnlockModel::IsEnableVipGuest(int mapId) const { return IsOpenOnMap(Gates().LockVip, mapId); }

bool HotelUnlockModel::IsUpgradeUnlock() const { return HotelUtils::IsArrivedLevel(Gates().OpenUpgradeButton); }
bool HotelUnlockModel::IsWorlMapUnlock() const { return HotelUtils::IsArrivedLevel(Gates().OpenMapButton); }
bool HotelUnlockModel::IsFashionUnlock() const { return HotelUtils::IsArrivedLevel(Gates().OpenFashionButton); }
bool HotelUnlockModel::IsCancelMoveUnlock() const { return HotelUtils::IsArrivedLevel(Gates().CancelMoveUnlockLevel); }
