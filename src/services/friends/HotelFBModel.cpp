#include "services/friends/HotelFBModel.h"

#include "engine/core/Log.h"
#include "engine/scene/Clock.h"
#include "save/Save.h"

bool HotelFBModel::ShouldPopUpFBLikeUs() const {
    NOT_BUILT("friends: when the player is asked to like the game");
    return false;
}

void HotelFBModel::RecordLikeUsPopToday() { Save::Hotel().LikeUsData.Dt = Clock::Instance().UtcMilliseconds(); }

void HotelFBModel::LikeUs() { Save::Hotel().LikeUsData.IsLiked = true; }
