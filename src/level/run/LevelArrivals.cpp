/*
 * Turns the level's timelines into guests on the map. InitGuestTimelines fills the lists, and the
 * Create methods then get the seconds passed, add them to the clock of their own list and take out
 * the entries that are due. Normal and side guests pass through LetIn, which also starts the short
 * gap that both kinds keep. CreateAndTriggerEnabel tells whether the shift goes on, moves from the
 * guide's guests to the real ones and sets off the end. The rest decides about cars and lets in
 * ghosts and Santa, on countdowns of their own.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/GuestTimeline.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/rooms/ClubCenterComponent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/run/SantaVisit.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "level/themes/pets/PetFeedingZoneComponent.h"
#include "player/flights/EffectManager.h"
#include "ui/sound/AudioManager.h"

namespace {

constexpr float SecondsBetweenGuests = 0.5f, SecondsAfterLastGuest = 2;
constexpr int CoolingCeiling = 3;

// Copies the rows, since the level uses its timelines up: entries are moved out and erased as
// their guests come. It appends and doesn't clear what is there.
template <class T>
void AppendCopies(std::vector<T>& timeline, const Rows<T>& rows) {
    for (const Row<T>& row : rows) timeline.push_back(*row);
}

bool IsOfHotGroup(const HotelTimelineConfig& entry) {
    auto group = HotelConfigManager::Instance().GetGuestGroupConfigById(entry.GroupId);
    return group && group->HotDuration > 0;
}

int CountNormalGuests(const HotelLevelCollection::Guests& guests, const auto& counts) {
    return int(std::ranges::count_if(
        guests, [&](const Ref<Guest>& guest) { return guest && !guest->IsSpecialGuest && counts(*guest); }));
}

HotelLevelCollection::Guests GuestsOfKind(HotelLevelCollection::Guests guests, bool special) {
    std::erase_if(guests, [=](const Ref<Guest>& guest) { return !guest || guest->IsSpecialGuest != special; });
    return guests;
}

}  // namespace

void HotelLevelCollection::InitGuestTimelines() {
    int levelId = ClientMgr::Instance().CurLevelId();
    int playedId =
        HotelLevelConfig->LevelId;  // a finished map stays at its last level, and plays the last ones in turn
    // This also runs when the guide's lesson is over, so the time spent there must not count
    // towards the first real guests.
    QueueElapseTime = SpecialElapseTime = BathElapseTime = SkiingElapseTime = 0;
    AppendCopies(HotelTimelineInfos, GuestTimeline::CreatTimelineQueue(levelId));
    SetDynamicDifficulty();
    RoomServiceGenerator::Instance().StartGenerate(levelId);
    AppendCopies(SpecialTimelineConfigs, GuestTimeline::CreatSpecialTimelineList(playedId));
    InitBathTimeline();
    AppendCopies(SkiingGuestTimelines, GuestTimeline::CreatSkiingTimelineList(levelId));
}

// Without hot water a bather would stay for ever.
void HotelLevelCollection::InitBathTimeline() {
    int levelId = ClientMgr::Instance().CurLevelId(), bathers = int(HotelLevelConfig->BathGuestTimeline.size());
    auto bath = MapBaseController->GetComponentByType(eHotelComponentType::BathRoom);
    if (bath && MapBaseController->IsOpen(eHotelComponentType::Boiler)) {
        AppendCopies(BathGuestTimelines, GuestTimeline::CreatBathTimelineList(levelId, bath->ID()));
    } else if (bathers > 0) {
        Ferrunkit::DebugUtil::LogError("level {0} has bathers, but no bath with a boiler is open", levelId);
        // These bathers won't come, so they are taken off the guests still awaited.
        ChangeRemainGuestCount(-bathers, true);
    }
}

// Queues every entry of the level, but counts only those with BornType 0 as awaited, the same test
// that LetIn uses when a guest can't be made.
bool HotelLevelCollection::UseGuideTimeline() {
    for (const auto& entry : HotelConfigManager::Instance().HotelTimelineConfigs) {
        if (entry->LevelId != ClientMgr::Instance().CurLevelId()) continue;
        HotelTimelineInfos.push_back(*entry);
        if (entry->BornType == 0) ++RemainGuestCount;
    }
    return !HotelTimelineInfos.empty();
}

// The order of the tests matters. Special guests don't keep the shift open. During the guide an
// empty map ends nothing; once it is over, the real timelines are loaded here. A pet still calling
// for food puts off the end. Each call that gets past all this schedules an end of its own, so
// don't ask again while IsEnding is set.
bool HotelLevelCollection::CreateAndTriggerEnabel() {
    if (!HotelTimelineInfos.empty()) return true;
    if (CountNormalGuests(CurrentGuestList, [](Guest& guest) { return !guest.IsExitHotelStatue(); }) > 0) return true;
    if (IsInGuide) return false;
    if (IsUseTimelineConfig) {  // the lesson is over, and the shift begins
        IsUseTimelineConfig = false;
        InitGuestTimelines();
        return true;
    }
    if (auto pets = MapBaseController->PetFeedingZone; pets && pets->IsCallingOrder()) return false;
    IsEnding = true;
    After(SecondsAfterLastGuest, {this, &HotelLevelCollection::OnLastGuestGone});
    return false;
}

// IsEnding is cleared only after End has run; a level that goes on with a second chance can then
// come to its end again.
void HotelLevelCollection::OnLastGuestGone() {
    End();
    IsEnding = false;
}

// Guests for the fountain are left out, as they have a ceiling of their own. The count is of
// guests already let in: with GuestGroupFirst at 5, the default ceiling of 4 still holds when the
// sixth is considered, and the level's own from the seventh on.
bool HotelLevelCollection::IsReachCheckInCeiling() const {
    bool isFirstGroup = BornedNormalGuestCount <= HotelLevelConfig->GuestGroupFirst;
    int waiting =
        CountNormalGuests(CurrentGuestList, [](Guest& guest) { return guest.IsNeedCheckIn && !guest.IsNeedCooling; });
    return waiting >= (isFirstGroup ? DefaultCheckInCeiling : CheckInQueueCeilingCount);
}

bool HotelLevelCollection::IsReachCoolingCeiling() const {
    return CountNormalGuests(CurrentGuestList, [](Guest& guest) { return guest.IsNeedCooling; }) >= CoolingCeiling;
}

HotelLevelCollection::Guests HotelLevelCollection::CurrentNormalGuests() const {
    return GuestsOfKind(CurrentGuestList, false);
}

HotelLevelCollection::Guests HotelLevelCollection::CurrentSpecialGuests() const {
    return GuestsOfKind(CurrentGuestList, true);
}

// Nobody is kept waiting for a fountain or a club that the hotel doesn't have.
std::vector<HotelTimelineConfig>::iterator HotelLevelCollection::FirstWithRoomToWait() {
    const HotelMapBaseController& map = *MapBaseController;
    bool deskHasRoom = !IsReachCheckInCeiling(), fountainHasRoom = !IsReachCoolingCeiling();
    bool clubHasRoom = !map.ClubCenter || map.ClubCenter->TheSpaceChairs.empty() || map.ClubCenter->CanReserveNow();
    bool hasFountain = map.IsOpen(eHotelComponentType::Fountain);
    // A later entry may overtake one that has nowhere to wait. With the desk full and two guests
    // cooling, an ordinary entry at the front is passed over for a hot one behind it. Without an
    // open fountain a hot group queues at the desk like the others.
    return std::ranges::find_if(HotelTimelineInfos, [=](const HotelTimelineConfig& entry) {
        bool isHot = hasFountain && IsOfHotGroup(entry);
        return (isHot && fountainHasRoom) || (entry.IsSpaceVisitGuest ? clubHasRoom : deskHasRoom && !isHot);
    });
}

void HotelLevelCollection::CreateNormalGuest(float step) {
    if (HotelTimelineInfos.empty() && IsReachCheckInCeiling() && IsReachCoolingCeiling()) return;
    // The test of the interval comes last because it also counts down: during the guide, or while
    // a car is being dealt with, the countdown stands still.
    bool drives = !IsUseTimelineConfig && !HasParkingServiceNow && IsNextGuestDrive(step);
    QueueElapseTime += step;

    auto next = FirstWithRoomToWait();
    if (next == HotelTimelineInfos.end() || next->SpawnInterval > QueueElapseTime || CreateGuestMinInterval > 0) return;
    HotelTimelineConfig entry = std::move(*next);
    HotelTimelineInfos.erase(next);
    // Subtracting keeps the surplus. An interval of 5 reached at 5.3 leaves 0.3 for the next
    // guest; after a hold-up until 12 it leaves 7, so a next entry with interval 6 is already due
    // and waits only for the gap between guests.
    QueueElapseTime -= entry.SpawnInterval;
    if (IsUseTimelineConfig) drives = entry.IsDriving;

    Ref<Guest> guest = LetIn(std::move(entry), drives);
    if (!guest) return;
    // The guest counts itself first: with GuestGroupFirst at 5, the fifth still belongs to the
    // first group and the sixth doesn't.
    guest->IsFirstGroupGuest = ++BornedNormalGuestCount <= HotelLevelConfig->GuestGroupFirst;
    if (drives) {
        HasParkingServiceNow = true;
        ReSetDriveIntervalAndLimit();
    }
}

// Strictly in order and without a ceiling: only the front entry is looked at, but it keeps the
// same gap to other guests as the normal ones.
void HotelLevelCollection::CreateSideGuest(std::vector<HotelTimelineConfig>& timeline, float& elapsed, float step) {
    if (timeline.empty()) return;
    elapsed += step;
    if (timeline.front().SpawnInterval > elapsed || CreateGuestMinInterval > 0) return;
    HotelTimelineConfig entry = std::move(timeline.front());
    timeline.erase(timeline.begin());
    elapsed -= entry.SpawnInterval;
    LetIn(std::move(entry), false);
}

void HotelLevelCollection::CreateSpecialGuest(float step) {
    if (IsUseTimelineConfig) return;
    SpecialElapseTime += step;
    // Spawn is a moment on the special clock, not an interval after the guest before. Hence
    // nothing is subtracted, the list needn't be sorted, and all who are due come in the same
    // tick.
    auto isDue = [this](const SpecialTimelineConfig& entry) { return entry.Spawn <= SpecialElapseTime; };
    for (auto due = std::ranges::find_if(SpecialTimelineConfigs, isDue); due != SpecialTimelineConfigs.end();) {
        Row<SpecialTimelineConfig> entry(std::move(*due));
        SpecialTimelineConfigs.erase(due);
        if (auto guest = MapBaseController->CreateGuest(UseNewGuestId(), entry)) CurrentGuestList.push_back(guest);
        // Searched anew, because the erase has made the old iterator invalid.
        due = std::ranges::find_if(SpecialTimelineConfigs, isDue);
    }
}

Ref<Guest> HotelLevelCollection::LetIn(HotelTimelineConfig entry, bool drives) {
    for (List<int>* wishes : {&entry.SpecialService, &entry.RoomService}) *wishes = wishes->Copy();
    entry.RoomServiceInterval = entry.RoomServiceInterval.Copy();
    // The guide's guests keep the id from their table; all others get a new one.
    int id = IsUseTimelineConfig ? entry.Id : UseNewGuestId();
    bool isAwaited = entry.BornType == 0 && !entry.IsSkiingGuest;
    Ref<Guest> guest = MapBaseController->CreateGuest(id, Row<HotelTimelineConfig>(std::move(entry)), drives);
    if (!guest) {
        // The entry is already used up, so an awaited guest who couldn't be made must leave the
        // count too.
        if (isAwaited) ChangeRemainGuestCount(-1, true);
        return nullptr;
    }
    CreateGuestMinInterval = SecondsBetweenGuests;
    CurrentGuestList.push_back(guest);
    return guest;
}

// By the time that this is heard the guest is mostly gone, so its id comes with it.
void HotelLevelCollection::OnGuestExit(const BaseEvent& event) {
    MapBaseController->GuestExit(event.Get<int>(1));
    std::erase_if(CurrentGuestList,
                  [leaver = event.Get<Ref<Guest>>()](auto& guest) { return !guest || guest == leaver; });
}

void HotelLevelCollection::ChangeRemainGuestCount(int change, bool raiseEvent) {
    RemainGuestCount = std::max(0, RemainGuestCount + change);
    if (raiseEvent) CommonEvent::DispatchEvent(EventEnum::GAMEDATA_CHANGE);
}

bool HotelLevelCollection::IsCreateInvitedGuest(int groupId, std::string& avatar) {
    if (RemainInvitedGuestCount < 1 || IsInGuide || groupId == IgnoreInvitedGuestGroupId) return false;
    auto others = std::ranges::count_if(HotelTimelineInfos, [this](const HotelTimelineConfig& entry) {
        return entry.GroupId != IgnoreInvitedGuestGroupId && entry.SlotCount == 0;
    });
    // The chance is the invited guests left over the places left, where the 1 is the guest asked
    // about. With 2 invited and 3 others it is 2/4; with 1 invited and no others it is 1, so the
    // last place is sure to be used.
    if (Random::Instance().Unit() > float(RemainInvitedGuestCount) / float(others + 1)) return false;
    --RemainInvitedGuestCount;
    avatar = InvitedGuestAvatar;
    return true;
}

// --- By car ---------------------------------------------------------------------------------------------------------

float HotelLevelCollection::GetRandomDriveInterval() const {
    const List<float>& range = HotelLevelConfig->GuestDriveInterval;
    return range.size() < 2 ? NoCars : Random::Instance().Range(range[0], range[1]);
}

bool HotelLevelCollection::IsNextGuestDrive(float step) {
    // NoCars must be caught before the countdown: clamped at 0, its -1 would look like a car that
    // is due. A countdown that has reached 0 stays there, so the car waits for the next normal
    // guest to be let in.
    if (RemainDriveInterval == NoCars || RemainDriveLimit < 1) return false;
    RemainDriveInterval = std::max(0.f, RemainDriveInterval - step);
    return RemainDriveInterval == 0;
}

void HotelLevelCollection::ReSetDriveIntervalAndLimit() {
    RemainDriveInterval = GetRandomDriveInterval();
    RemainDriveLimit = std::max(0, RemainDriveLimit - 1);
}

// --- Visitors who are no guests -------------------------------------------------------------------------------------

void HotelLevelCollection::ResetGhostCreateData(int index) {
    const List<float>& times = HotelLevelConfig->GhostEnterTime;
    NextGhostIndex = index;
    // Past the last entry the delay is Never.
    NextGhostDelayTime = size_t(index) < times.size() ? times[size_t(index)] : Never;
}

void HotelLevelCollection::CheckCreateGhost(float step) {
    constexpr int redGhost = 1, blueGhost = 2;
    constexpr float wanderSeconds = 10;
    auto index = size_t(NextGhostIndex);
    if (index >= HotelLevelConfig->GhostEnterTime.size() || index >= HotelLevelConfig->GhostType.size()) return;
    int type = HotelLevelConfig->GhostType[index];
    if (type != redGhost && type != blueGhost) return;
    if (TriggerNextGhostTime) NextGhostDelayTime -= step;
    // If the ghost can't be created, index and delay stay as they are, and the next tick tries
    // again. Once it is there, the delay of the next one stands still until TriggerNextGhostTime
    // is set again.
    if (NextGhostDelayTime > 0 || !CreateGhost(type, 0, 0, wanderSeconds)) return;
    TriggerNextGhostTime = false;
    ResetGhostCreateData(NextGhostIndex + 1);
}

bool HotelLevelCollection::CreateGhost(int type, int spawnPoint, int firstWanderPoint, float wanderTime) {
    return IsStart && !IsPause && HotelGhost::Create(HotelGhostType(type), spawnPoint, firstWanderPoint, wanderTime);
}

void HotelLevelCollection::CheckCreateSanta() {
    constexpr float announcementSeconds = 3;
    if (IsInGuide) return;
    for (const SantaVisit& santa : Registered<SantaVisit>::All()) {
        // SantaEnterTime is 0 until a visit is planned, then the planned second, and Never once he
        // has come, which also keeps him from being planned again in this attempt. With a bonus
        // time and an entry at 60, the announcement shows at 57.
        if (!santa.IsActive() || (SantaEnterTime <= 0 && !PlanSanta(santa))) continue;
        if (NeedShowBonusTime && LevelPassTime >= SantaEnterTime - announcementSeconds) {
            NeedShowBonusTime = false;
            EffectManager::Instance().PlayEffect("UIXmasMapBonusTime", MapBaseController->EffectRoot,
                                                 announcementSeconds, true, nullptr, "UI/EventXmas2022");
            AudioManager::PlaySound("sfx_BonusTime");
        }
        if (LevelPassTime < SantaEnterTime) continue;
        SantaEnterTime = Never;
        santa.Enter();
    }
}

bool HotelLevelCollection::PlanSanta(const SantaVisit& santa) {
    SantaVisit::Plan plan = santa.PlanFor(ClientMgr::Instance().CurMapId());
    if (plan.EnterTimeRange.size() < 2) return false;
    int drawn = Random::Instance().Range(plan.EnterTimeRange[0], plan.EnterTimeRange[1]);
    // A QuickEnterTime takes the place of the drawn second.
    SantaEnterTime = plan.QuickEnterTime.value_or(float(drawn));
    NeedShowBonusTime = plan.IsBonusTime;
    return true;
}

void HotelLevelCollection::PickupGift(int giftId, int count) {
    using enum LevelMetaData::DataType;
    PickupedGiftsDataInLevel[giftId] += count;
    // The map keeps each gift under its own id, while in the level's data every id but 2 and 3
    // counts as LevelGift1.
    metaData.AddData(giftId == 3 ? LevelGift3 : giftId == 2 ? LevelGift2 : LevelGift1, count);
}
