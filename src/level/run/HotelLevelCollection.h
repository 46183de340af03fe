#pragma once
#include "app/buses/EventDispatcher.h"
#include "engine/motion/Tween.h"
#include "level/facts/LevelMetaData.h"
#include "level/run/LevelAttempt.h"

class DrivenCar;
class HotelMapBaseController;
struct HotelItemConfig;
struct MagicLadderChanges;
struct SantaVisit;
enum class eCanWorkReason;
enum class GuestServiceState;
enum class MapPointQueueType;

// How many rooms of a type there are for guests to come. The first three count no more than are still wanted.
struct RoomNumberInfo {
    int RoomType = 0;
    int FreeNow = 0;
    int UseableNow = 0;   // also the dirty ones
    int TobeUseable = 0;  // also those whose guest wants nothing more
    int RemainInTimeline = 0;
    int FreeNowWithoutLimit = 0, UseableNowWithoutLimit = 0, TobeUseableWithoutLimit = 0;
};

// The running level: its clock, the guests who come, the queues at the desk, what has been earned and how it ends.
// It stands on the node of its map, which makes it (Host().Add<HotelLevelCollection>(*this)) and ticks it, and serves
// all levels played there: what it holds of one attempt is in LevelAttempt.
class HotelLevelCollection : public Component, public LevelAttempt {
public:
    explicit HotelLevelCollection(HotelMapBaseController& map);
    static HotelLevelCollection& Instance();  // of the map that is built; ClientMgr's may be asked whether there is one
    void Dispose() { _listening.Clear(); }

    // --- Start, clock and end (HotelLevelCollection.cpp, LevelEnd.cpp) -----------------------------------------------
    void Start(const std::vector<int>& boosters = {});  // spends them, and energy
    void GameStart();                                   // after the story: the map's shows, the goal, then the guests
    void ReloadData();
    void CleanLevel();
    void Tick(float seconds);
    void TriggerComponentsTick(float seconds);
    void TriggerGuestsTick(float seconds);
    void Pause() { SetPaused(true); }
    void Resume() { SetPaused(false); }
    void PauseTime() { SetTimePaused(true); }  // everything goes on ticking, but no time passes
    void ResumeTime() { SetTimePaused(false); }
    void End();                               // or offers to go on, unless the player has given up
    void GiveUp();                            // a level that is lost, with no further offer
    Tween After(float seconds, Action call);  // a delayed call that pauses and ends with this attempt

    Ref<HotelMapBaseController> MapBaseController;
    Row<::HotelLevelConfig> HotelLevelConfig;  // also after its end
    LevelMetaData metaData;                    // likewise, for missions
    bool IsCheckInReception = false;           // one queue for those who come and those who go
    int CurNewGuestId = FirstNewGuestId;       // never given twice on a map

    // --- Who comes (LevelArrivals.cpp) ------------------------------------------------------------------------------
    void InitGuestTimelines();
    bool CreateAndTriggerEnabel();  // false: no guest is left to come or to be served
    void CreateNormalGuest(float step);
    void CreateSpecialGuest(float step);
    void CreateBathGuest(float step) { CreateSideGuest(BathGuestTimelines, BathElapseTime, step); }
    void CreateSkiingGuest(float step) { CreateSideGuest(SkiingGuestTimelines, SkiingElapseTime, step); }
    bool IsReachCheckInCeiling() const;
    bool IsReachCoolingCeiling() const;
    Guests CurrentNormalGuests() const;
    Guests CurrentSpecialGuests() const;
    void ChangeRemainGuestCount(int change, bool raiseEvent);
    int UseNewGuestId() { return CurNewGuestId++; }
    void ReSetNewGuestId() { CurNewGuestId = FirstNewGuestId; }
    bool IsCreateInvitedGuest(int groupId, std::string& avatar);

    float GetRandomDriveInterval() const;
    bool IsNextGuestDrive(float step);
    void ReSetDriveIntervalAndLimit();
    void ResetGhostCreateData(int index);
    void CheckCreateGhost(float step);
    bool CreateGhost(int type, int spawnPoint, int firstWanderPoint, float wanderTime);
    void CheckCreateSanta();
    void PickupGift(int giftId, int count);

    // --- The desk (LevelReception.cpp) ------------------------------------------------------------------------------
    void OnGuestArrivedReception(Guest& guest, GuestServiceState state);
    void OnGuestLeaveReception(int guestId, GuestServiceState state);
    int CheckInQueueCount() const { return int(_lstArrivedInGuests.size()); }
    const Guests& ArrivedInGuests() const { return _lstArrivedInGuests; }
    const Guests& ArrivedOutGuests() const { return _lstArrivedOutGuests; }
    const Guests& ReceptionGuests() const { return _lstReceptionGuests; }
    eCanWorkReason CanCheckIn() const;
    eCanWorkReason CanCheckOut() const;
    eCanWorkReason CanCheckInOrOut() const;
    void CheckIn();  // the first guest waits for the player to choose a room
    void CheckOut();
    void CheckInOrOut();
    void ChangeIdle();

    void SetGuestRoomTypeList(std::vector<int> types) { GuestRoomTypeList = std::move(types); }
    std::map<int, RoomNumberInfo> CalculateRoomInfo(bool includeWaiting) const;
    // A room type that the hotel can give soon. It is no longer among the wishes to be handed out: ask once for a
    // guest.
    int GetRecommendRoomType(int asked, bool includeWaiting, bool freeFirst);

    // --- Services (LevelServices.cpp) -------------------------------------------------------------------------------
    void OnGuestArrivedSpecialService(int serviceId, Guest& guest);  // one guest at a time calls
    void OnGuestExitSpecialService(int serviceId, Guest& guest);
    void AddSpecialServiceGuestList(int serviceId, Guest& guest);
    void DelSpecialServiceGuestList(int serviceId, Guest& guest);
    Guests GetSpecialServiceGuestList(int serviceId) const;

    void OnCallSlotService(Guest& guest);
    Ref<Guest> GetCallSlotGuest() const;
    void OnGuestArrivedSlotQueue(Guest& guest);
    void OnGuestExitSlotQueue(Guest& guest);
    Ref<Guest> GetSlotGuest();  // takes the first out of the queue

    void OnGuestArrivedFountain(Guest& guest);
    void OnGuestExitFountain(Guest& guest);
    void OnGuestArrivedStage(Guest& guest);
    void OnGuestExitStage(Guest& guest);
    void GuestHandoverCar(Ref<DrivenCar> car);  // the waiter parks it
    void VendingMachineFullSupply();
    void CallPetFeedingOrder(int itemId);
    Ref<Node> GetFeedingPet() const;
    Ref<Guest> GetCurVipGuest() const { return CurCallVipGuest; }

    void GuestFinish(Guest& guest);
    int CallingServicesCountNow() const;
    bool IsCallingServicesReachCeiling() const;
    int AllowCallServiceCountNow() const;
    void AddFinishWorkCnt(std::string_view tag, int count = 1);
    void ShowRepeatLike() { NeedShowRepeatLike = true; }
    void HideRepeatLike() { NeedShowRepeatLike = false; }

    // --- Score, mistakes and second chances (LevelScore.cpp) --------------------------------------------------------
    static eConditionType ConvertToCondition(int objectiveType);
    static eFaildConditionType ConvertToFaildCondition(int failType);
    int GetCurrent(eConditionType kind = eConditionType::None) const;  // None: of the level's own goal
    bool IsComplete() const { return GetCurrent() >= CompleteTarget; }
    bool IsSuccess() const { return FaildReason.empty() && IsComplete(); }
    bool HasFailCondition(eFaildConditionType kind) const;
    SpritePtr GetMainObjectiveSprite() const;
    void AddCurrentMainObject(int value);
    void AddMoney(int coins);
    void AddLike(Ref<Guest> guest = nullptr);
    void AddSmile(Ref<Guest> guest);
    void AddMathRoom(Ref<Guest> guest);
    void AddVipCheck(Ref<Guest> guest);
    void TakeChance(LevelChanceType kind);        // a bought one
    void TakeWeakenChance(LevelChanceType kind);  // a free one, or one for an advert
    void DebugComplete();

    // --- Boosters and easing (LevelBoosters.cpp) --------------------------------------------------------------------
    void UseItem(int itemId);  // as when the wallet has spent one
    void SetDynamicDifficulty();

    // --- Analytics (LevelReport.cpp) --------------------------------------------------------------------------------
    void SendLevelInfoBI();
    static void SendBIEventOnLevelPass(int levelId);
    static const char* GetTargetBiStr(eConditionType kind);

    void TellGuidesOnce(HotelGGEventTypeEnum type, int value = 0);  // in a level
    bool HasToldGuides(HotelGGEventTypeEnum type) const;

private:
    // One of the desk's queues in the order in which it stands, and the other list that its guests are on.
    struct DeskQueue {
        Guests &Ordered, &Other;
        MapPointQueueType Line;
    };

    void Listen();
    void PayEntry(const std::vector<int>& boosters);
    void PrepareHud();
    void ShowMapChanges();
    void ShowGoal();
    void BeginShift(const MagicLadderChanges& ladders);
    void SetPaused(bool paused);
    void SetTimePaused(bool paused);
    void OnGameGuideStart() { IsInGuide = true; }
    void OnGameGuideEnd() { IsInGuide = false; }

    void OnLastGuestGone();
    void OfferContinue();
    void Win();
    void Lose();
    void ShowResult(const Args& result);
    static Routine EmployeePlayEndAnimation(bool won);

    void InitBathTimeline();
    bool UseGuideTimeline();  // false when the level has none
    std::vector<HotelTimelineConfig>::iterator FirstWithRoomToWait();
    void CreateSideGuest(std::vector<HotelTimelineConfig>& timeline, float& elapsed, float step);
    Ref<Guest> LetIn(HotelTimelineConfig entry, bool drives);
    void OnGuestExit(const BaseEvent& event);
    bool PlanSanta(const SantaVisit& santa);

    DeskQueue QueueOf(bool checksIn);
    void TalkAboutRooms(Ref<Guest> guest);
    void SayGoodbye(Ref<Guest> guest);
    void LetReceptionistTalk();
    int CountWaitingFor(int roomType) const;

    void OnCallVendingOrder();
    void OnCallLoverOrder();
    void OnVipWaitCheckIn(const BaseEvent& event);
    void OnMoreCoinOrder(const BaseEvent& event);
    void OnFinishGuestService();

    void OnThrow(const BaseEvent& event);
    void OnMissOrder(const BaseEvent& event);
    void OnMissGuest(const BaseEvent& event);
    void OnUnmathchRoom(const BaseEvent& event);
    void OnCancelMoveStep();
    void Fail(FailData mistake, const char* firstTimeEvent = nullptr);
    void InviteMoreGuests(int count);
    void GiveAndUse(int itemId);
    void GoOn(const char* event);

    void OnItemUse(const BaseEvent& event) { UseItem(event.Get<int>()); }
    void UseEndlessBoosters();
    static void ShowStaffHurrying();
    void UseFlyShoes(const HotelItemConfig& item);
    void UseSandglass(const HotelItemConfig& item);
    void UseDoubleCoins(const HotelItemConfig& item);
    void UsePhonograph(const HotelItemConfig& item);
    void UseMagicWand(const HotelItemConfig& item);

    Listening _listening;
};
