#pragma once
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/draw/Sprite.h"
#include "player/LevelEnums.h"

class Guest;

// The mistake that has ended the level, so that it can be pointed at.
struct FailData {
    eFaildConditionType FailType = eFaildConditionType::None;
    Ref<Guest> FailGuest;
    Vec3 FailPosition;  // in the world
    SpritePtr NeedsSprite;
};
