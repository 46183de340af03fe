#pragma once
#include "engine/core/Singleton.h"
#include "engine/draw/Sprite.h"
#include "player/analytics/ItemChangeReason.h"

// The currencies of which a player has one balance. False means that nothing has changed. Their events carry the
// balance and the change.

// What is bought for money. CHANGE_DIAMOND may be left out; OnDiamondChanged always comes.
class HotelDiamondModel : public Singleton<HotelDiamondModel> {
public:
    int DiamondNumber() const;
    void SetDiamondNumber(int count);  // tells nobody
    bool AddDiamond(int count, const ItemChangeReasonArgs& reason, bool disEvent = true);
    bool CostDiamond(int count, const ItemChangeReasonArgs& reason, bool disEvent = true);
    bool ChanageDiamond(int by);  // for the debug tools

    static SpritePtr GetDiamondSprite();
    static void OnDiamondIncreased(int balance, int added);
    static void OnDiamondDecreased(int balance, int spent) { OnDiamondIncreased(balance, -spent); }
};

// Earned in levels, spent on the rooms of the home: STAR_CHANGED.
class StarModel : public Singleton<StarModel> {
public:
    int StarNumber() const;
    void SetStarNumber(int count);  // tells nobody
    bool AddStar(int count, const ItemChangeReasonArgs& reason, bool disEvent = true);
    bool CostStar(int count, const ItemChangeReasonArgs& reason, bool disEvent = true);
};

// Spent on the rooms as well: MAGICWAND_CHANGED.
class MagicWandModel : public Singleton<MagicWandModel> {
public:
    int MagicWandNumber() const;
    void SetMagicWandNumber(int count);  // tells nobody
    bool AddMagicWand(int count, const ItemChangeReasonArgs& reason, bool disEvent = true);
    bool CostMagicWand(int count, const ItemChangeReasonArgs& reason, bool disEvent = true);
    bool MagicWandIncreased();  // since it was last asked

private:
    bool _isIncreased = false;
};
