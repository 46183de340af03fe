#pragma once
#include <limits>
#include <map>
#include <memory>
#include <vector>

#include "config/core/GuestTables.h"
#include "config/core/LevelTables.h"
#include "engine/data/OrderedMap.h"
#include "level/run/FailData.h"
#include "level/run/SpecialOrderHandler.h"
#include "player/LevelEnums.h"

class Guest;
enum class HotelGGEventTypeEnum;

// All that a level remembers of one attempt. Whatever stands here is forgotten with it: give it the value that it has
// before the first guest comes.
struct LevelAttempt {
    using Guests = std::vector<Ref<Guest>>;
    static constexpr int FirstNewGuestId = 100000, DefaultCheckInCeiling = 4;
    static constexpr float Never = std::numeric_limits<float>::max(), NoCars = -1;

    bool IsStart = false, IsPause = false, IsPauseTime = false, IsInGuide = false;
    bool IsEnding = false;                                 // the last guest is leaving
    float LevelTime = 0, LastTime = 0, LevelPassTime = 0;  // seconds allowed, left and played
    int64_t LevelEndTime = 0;
    Row<::DynamicDifficultyConfig> DynamicDifficultyConfig;  // none: the level isn't eased

    // --- Who comes --------------------------------------------------------------------------------------------------
    Guests CurrentGuestList;  // all who are on the map, as they came
    std::vector<HotelTimelineConfig> HotelTimelineInfos, BathGuestTimelines, SkiingGuestTimelines;  // still to come
    std::vector<SpecialTimelineConfig> SpecialTimelineConfigs;
    float QueueElapseTime = 0, SpecialElapseTime = 0, BathElapseTime = 0, SkiingElapseTime = 0;
    float CreateGuestMinInterval = 0;
    bool IsUseTimelineConfig = false;  // the guide's fixed guests come, and the clock waits for them
    int RemainGuestCount = 0, BornedNormalGuestCount = 0;
    int CheckInQueueCeilingCount = DefaultCheckInCeiling;
    std::vector<int> GuestRoomTypeList;  // the wishes still to be handed out

    int RemainDriveLimit = 0;
    float RemainDriveInterval = NoCars;
    bool HasParkingServiceNow = false;

    int InvitedGuestCountInLevel = 0, RemainInvitedGuestCount = 0, IgnoreInvitedGuestGroupId = 0;
    float InvitedGuestPatienceAccelerate = 1;
    std::string InvitedGuestAvatar;

    int NextGhostIndex = 0;
    float NextGhostDelayTime = Never;
    bool TriggerNextGhostTime = false;  // a ghost sets it when it is done with
    float SantaEnterTime = 0, CupidEnterTime = 0;
    bool NeedShowBonusTime = false;
    OrderedMap<int, int> PickupedGiftsDataInLevel;  // counts by gift

    // --- Services ---------------------------------------------------------------------------------------------------
    SpecialOrderHandler TheSpecialOrderHandler;
    Ref<Guest> CallSlotGuest, CurCallVipGuest, CurMoreCoinOrderGuest;
    int RoomServiceCeilingCount = 0;  // orders at the same time; 0: any number
    bool NeedShowRepeatLike = false;
    bool IsOnValentineActivity = false;  // likes are shown as hearts
    SpritePtr LevelRushSprite;

    // --- Score, mistakes and second chances -------------------------------------------------------------------------
    int Money = 0, LikeCount = 0, SatisfactionCount = 0, MathRoomCount = 0, Integral = 0;
    int AllRoomOrderCount = 0;
    int VipGuestMoney = 0, VipGuestCheckCount = 0, VipGuestAppearCount = 0;
    int MoreCoinOrderCount = 0, RemainMoreCoinOrder = 0;
    eConditionType CompleteCondition = eConditionType::None;
    int CompleteTarget = 0;
    std::vector<eFaildConditionType> FaildConditions, FaildReason;  // what the level forbids; what has happened of it
    FailData TheFailData;
    bool IsBuyingChance = false;  // lost, unless the player goes on: until they have chosen, nobody resumes it
    bool GiveUpChance = false;    // the next End is for good
    int BuyReviveCnt = 0, WatchAdReviveCount = 0;
    std::vector<std::string> BuyReviveReason;
    bool IsEnableLike = false, IsEnableSmile = false, IsEnableMatchRoom = false, IsEnableVipGuest = false;

    float ExtraMoney = 1, ExtraMoveSpeed = 1, ExtraWorkTime = 1;  // factors of boosters

protected:
    std::unique_ptr<Object> _delays = std::make_unique<Object>();  // owns them
    Guests _lstArrivedInGuests, _lstArrivedOutGuests, _lstReceptionGuests, _slotQueueGuests;
    std::map<int, Guests> _specialServiceLists;
    std::vector<HotelGGEventTypeEnum> _toldToGuides;
    OrderedMap<std::string, int> _finishedWork;
    float _levelPlayTime = 0;  // with the guide's guests
    int64_t _levelStartTime = 0;
    bool _canCheckOut = true;
    bool _isReviveSendItem = false;  // the next fly shoes are a present, not the player's choice
};
