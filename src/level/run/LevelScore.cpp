/*
 * Keeps the score of a running level, judges mistakes and carries the level on after a loss.
 * Methods such as AddMoney raise a counter and announce the change; CompleteCondition selects the
 * counter that stands for the goal. The mistake handlers describe what went wrong and pass it to
 * Fail, which calls End if the level punishes that kind. If the player continues, TakeChance or
 * TakeWeakenChance gives help to suit the cause, and both finish in GoOn, which undoes the pause.
 */
#include <algorithm>
#include <cmath>

#include "config/core/ItemIds.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/facts/GameBIManager.h"
#include "level/guests/Guest.h"
#include "level/orders/GuestTimeline.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelLevelCollection.h"
#include "player/HotelUtils.h"
#include "player/fashion/EmployeeType.h"
#include "player/progress/HotelReputationModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/sound/Audio.h"

namespace {

using Fact = LevelMetaData::DataType;

constexpr float SecondsOfAContinue = 60;
constexpr int GuestsOfABoughtContinue = 3, GuestsOfAFreeContinue = 1, ContinuesUntilPresent = 3;

// Null means a kind without a counter: GetCurrent then returns 0 and AddCurrentMainObject does
// nothing.
int HotelLevelCollection::* CounterOf(eConditionType kind) {
    switch (kind) {
        case eConditionType::Money: return &HotelLevelCollection::Money;
        case eConditionType::Like: return &HotelLevelCollection::LikeCount;
        case eConditionType::Satisfaction: return &HotelLevelCollection::SatisfactionCount;
        case eConditionType::MatchRoom: return &HotelLevelCollection::MathRoomCount;
        default: return nullptr;
    }
}

// Sent after the counter has changed, so that listeners read the new total.
void AnnounceScore() { CommonEvent::DispatchEvent(EventEnum::GAMEDATA_CHANGE); }

std::string LevelIdText() { return std::to_string(ClientMgr::Instance().CurLevelId()); }

FailData MistakeAtButton(eFaildConditionType kind, Ref<Node> LevelHud::* button) {
    FailData mistake;
    mistake.FailType = kind;
    // Without a HUD the position keeps its default.
    if (auto hud = LevelHud::Get()) mistake.FailPosition = (*hud.*button)->Position();
    return mistake;
}

FailData MistakeWithGuest(eFaildConditionType kind, Ref<Guest> guest) {
    if (!guest) return {kind};
    return {kind, guest, guest->NeedsIndicatorPosition(), guest->NeedsItemSprite()};
}

}  // namespace

// --- The goal -------------------------------------------------------------------------------------------------------

eConditionType HotelLevelCollection::ConvertToCondition(int objectiveType) {
    // Objective numbers lie one below the enum: 0 becomes the kind with value 1, and the highest
    // one accepted becomes MatchRoom. Anything else gives None.
    bool isKnown = objectiveType >= 0 && objectiveType < int(eConditionType::MatchRoom);
    return isKnown ? eConditionType(objectiveType + 1) : eConditionType::None;
}

int HotelLevelCollection::GetCurrent(eConditionType kind) const {
    // None stands for the level's own goal.
    auto counter = CounterOf(kind == eConditionType::None ? CompleteCondition : kind);
    return counter ? this->*counter : 0;
}

SpritePtr HotelLevelCollection::GetMainObjectiveSprite() const {
    return HotelUtils::GetMainObjectiveSprite(CompleteCondition);
}

void HotelLevelCollection::AddCurrentMainObject(int value) {
    if (auto counter = CounterOf(CompleteCondition)) this->*counter += value;
}

void HotelLevelCollection::AddMoney(int coins) {
    metaData.AddData(Fact::Coins, coins);
    Money += coins;
    AnnounceScore();
}

void HotelLevelCollection::AddLike(Ref<Guest> guest) {
    metaData.AddData(Fact::Likes, 1);
    ++LikeCount;
    if (guest) CommonEvent::DispatchEvent(EventEnum::GUEST_LIKE, guest);
    AnnounceScore();
}

void HotelLevelCollection::AddSmile(Ref<Guest> guest) {
    metaData.AddData(Fact::Smiles, 1);
    GameBIManager::Instance().SendOneTimeBI("GAME_EVENT_FTE_GET_FIRST_FACE", LevelIdText());
    ++SatisfactionCount;
    CommonEvent::DispatchEvent(EventEnum::GUEST_SMILE, guest);
    AnnounceScore();
}

void HotelLevelCollection::AddMathRoom(Ref<Guest>) {
    metaData.AddData(Fact::MatchRoom, 1);
    ++MathRoomCount;
    AnnounceScore();
}

void HotelLevelCollection::AddVipCheck(Ref<Guest>) {
    ++VipGuestCheckCount;
    AnnounceScore();
}

void HotelLevelCollection::DebugComplete() {
    FaildReason.clear();
    // Adds just what is missing: 30 of 50 adds 20, and a goal already passed adds 0.
    AddCurrentMainObject(std::max(0, CompleteTarget - GetCurrent()));
    float vipShare = HotelReputationModel::Instance().GetVipGuestPercent(HotelLevelConfig->LevelId);
    // Rounded up: a share of 0.25 among 10 guests makes 3.
    VipGuestCheckCount = int(std::ceil(vipShare * float(HotelLevelConfig->GuestCount)));
    LevelListener::Tell(&LevelListener::OnDebugComplete);
    End();
}

// --- Mistakes -------------------------------------------------------------------------------------------------------

eFaildConditionType HotelLevelCollection::ConvertToFaildCondition(int failType) {
    // Here the numbers match the enum without a shift, unlike in ConvertToCondition.
    bool isKnown = failType > 0 && failType <= int(eFaildConditionType::CancelMoveStep);
    return isKnown ? eFaildConditionType(failType) : eFaildConditionType::None;
}

bool HotelLevelCollection::HasFailCondition(eFaildConditionType kind) const {
    return std::ranges::count(FaildConditions, kind) > 0;
}

void HotelLevelCollection::OnThrow(const BaseEvent& event) {
    metaData.AddData(Fact::DropItem, 1);
    // A hand other than the left one is shown at the right button.
    bool isLeft = event.Get<HandType>(1) == HandType::LeftHand;
    auto hand = isLeft ? &LevelHud::LeftHandBtn : &LevelHud::RightHandBtn;
    Fail(MistakeAtButton(eFaildConditionType::Drop, hand), "GAME_EVENT_FTE_FAIL_THROW_GOOD");
}

void HotelLevelCollection::OnMissOrder(const BaseEvent& event) {
    metaData.AddData(Fact::DropOrder, 1);
    Fail({eFaildConditionType::MissOrder, nullptr, event.Get<Vec3>(0), event.Get<SpritePtr>(1)},
         "GAME_EVENT_FIRST_THROW");
}

void HotelLevelCollection::OnMissGuest(const BaseEvent& event) {
    Fail(MistakeWithGuest(eFaildConditionType::MissGuest, event.Get<Ref<Guest>>()),
         "GAME_EVENT_FTE_FAIL_CUSTOMER_LEAVE");
}

void HotelLevelCollection::OnUnmathchRoom(const BaseEvent& event) {
    Fail(MistakeWithGuest(eFaildConditionType::UnmathchRoom, event.Get<Ref<Guest>>()));
}

void HotelLevelCollection::OnCancelMoveStep() {
    metaData.AddData(Fact::CancelStep, 1);
    Fail(MistakeAtButton(eFaildConditionType::CancelMoveStep, &LevelHud::ClearStepBtn));
}

void HotelLevelCollection::Fail(FailData mistake, const char* firstTimeEvent) {
    // The handlers write to metaData before this test, so their counts include mistakes that the
    // level doesn't punish.
    if (!IsStart || !HasFailCondition(mistake.FailType)) return;
    // The reason and its data have to be stored before End, which may note the reason and open the
    // mistake screen at once.
    FaildReason.push_back(mistake.FailType);
    if (firstTimeEvent) GameBIManager::Instance().SendOneTimeBI(firstTimeEvent, LevelIdText());
    TheFailData = std::move(mistake);
    End();
}

// --- Second chances -------------------------------------------------------------------------------------------------

void HotelLevelCollection::TakeChance(LevelChanceType kind) {
    if (kind == LevelChanceType::OrderSkipped) {
        FaildReason.clear();
        GiveAndUse(ItemId::Phonograph);
        --GameBIManager::Instance().LevelInfo.BoostMusic;  // its use will count it, but the player hasn't chosen it
    } else if (kind == LevelChanceType::GuestOver) {
        InviteMoreGuests(GuestsOfABoughtContinue);
    }
    // For None the increment is never reached, so that continue isn't counted. The third counted
    // one, and each after it, brings fly shoes.
    if (kind != LevelChanceType::None && ++BuyReviveCnt >= ContinuesUntilPresent) {
        // Set before the shoes are used, since UseFlyShoes reads and clears it.
        _isReviveSendItem = true;
        GiveAndUse(ItemId::FlyShoes);
    }
    GoOn(EventEnum::BuyReviveChance);
}

// Gives less than TakeChance: one guest instead of three, no boosters, and BuyReviveCnt stays as
// it is.
void HotelLevelCollection::TakeWeakenChance(LevelChanceType kind) {
    if (kind == LevelChanceType::OrderSkipped) FaildReason.clear();
    if (kind == LevelChanceType::GuestOver) InviteMoreGuests(GuestsOfAFreeContinue);
    GoOn(EventEnum::UseFreeReviveChance);
}

// The first guests of the level come once more.
void HotelLevelCollection::InviteMoreGuests(int count) {
    int levelId = ClientMgr::Instance().CurLevelId();
    RoomServiceGenerator::Instance().StopGenerate();
    Rows<HotelTimelineConfig> fresh = GuestTimeline::CreatTimelineQueue(levelId);
    RoomServiceGenerator::Instance().StartGenerate(levelId);
    // If the fresh queue is shorter than count, its last row repeats: 2 rows for 3 guests give
    // rows 0, 1 and 1.
    for (size_t i = 0; i < size_t(count) && !fresh.empty(); ++i) {
        HotelTimelineInfos.push_back(*fresh[std::min(i, fresh.size() - 1)]);
        // Changes the copy in the level's list, not the fresh row: with a GuestCount of 20, id 2
        // becomes 22.
        HotelTimelineInfos.back().Id += HotelLevelConfig->GuestCount;
        ++RemainGuestCount;
    }
    LastTime += SecondsOfAContinue;
    QueueElapseTime = 0;
}

// One is added before one is spent, so this works with none in stock and leaves the balance as it
// was.
void HotelLevelCollection::GiveAndUse(int itemId) {
    auto& wallet = HotelItemModel::Instance();
    wallet.AddItem(itemId, 1, {ItemChangeReason::BuyInLevelBoost, LevelIdText()});
    wallet.CostItem(itemId, 1, {ItemChangeReason::PlayLevel, LevelIdText()}, false);
}

void HotelLevelCollection::GoOn(const char* event) {
    AnnounceScore();
    CommonEvent::DispatchEvent(event);
    // Without this, OfferContinue would take the next loss for one already on offer and show
    // nothing.
    IsBuyingChance = false;
    // Undoes the Pause of OfferContinue; the audio was paused separately, by End, and needs its
    // own call.
    Resume();
    Ferrunkit::Audio::AudioManager::Instance().ResumeAll();
}
