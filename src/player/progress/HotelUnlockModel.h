#pragma once
#include "engine/core/Singleton.h"

// What the player has come far enough for. What counts in a level does so only from its own map on.
class HotelUnlockModel : public Singleton<HotelUnlockModel> {
public:
    bool IsLikeUnlock() const;
    bool IsSmileUnlock() const;
    bool IsMatchRoomUnlock() const;
    bool IsVipGuestUnlock() const;
    bool IsEnableLike(int mapId) const;
    bool IsEnableSmile(int mapId) const;
    bool IsEnableMatchRoom(int mapId) const;
    bool IsEnableVipGuest(int mapId) const;

    bool IsUpgradeUnlock() const;
    bool IsWorlMapUnlock() const;
    bool IsFashionUnlock() const;
    bool IsCancelMoveUnlock() const;
};
