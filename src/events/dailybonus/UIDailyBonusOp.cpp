/*
 * Runs the sign-in window: it draws the seven days, plays the day's step on the track, and then
 * lets the player claim. The model and the boards are changed first and the routines show the
 * result afterwards, so an animation is never what pays. While a step or a claim plays, both
 * buttons are hidden, and they come back according to whether the model still has something to
 * claim. The boards are signed on opening, but their rewards are paid only with the claim.
 */
#include "events/dailybonus/UIDailyBonusOp.h"

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "events/dailybonus/BoardGirl.h"
#include "events/dailybonus/DayCell.h"
#include "events/dailybonus/GiftTrack.h"
#include "meta/levelend/ListGiftBagController.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace DailyBonus {

using Ferrunkit::DebugUtil;
using Model = DailyBonusModel;

WINDOW_CLASS_AT(UIDailyBonusOp, UINameConst::Day30UIOp)

static Wait WindowGone(const char* path) {
    // The pointer is captured and not the text, so the path must outlive the wait; the callers
    // pass names from UINameConst.
    return Until([path] { return !UIManager::Instance().IsWindowOpen(path); });
}

void UIDailyBonusOp::Open() { UIManager::Instance().OpenWindow(UINameConst::Day30UIOp, UIWindowType::PopupTip); }

void UIDailyBonusOp::PrivateAwake() {
    _claimButton = OnClick("Root/Button/NextButton", {this, &UIDailyBonusOp::OnClickClaim});
    _closeButton = BindClick("Root/BGGroup/CloseButton", {this, [this](Node&) { Dismiss(); }});
    // Day d ends up at index d - 1, which ShowDays, Today and the second day's claim all count on.
    for (int day = 1; day <= Model::LoopDays; ++day) {
        _days.push_back(FindObj(Format("Root/Day{0}", day))->Add<DayCell>(day));
    }
    _track = FindObj("Root/LevelProgress")->Add<GiftTrack>(*this);
    _girl = FindObj("Root/DayRole")->Add<BoardGirl>();
}

void UIDailyBonusOp::OnOpenWindow(const Args&) {
    // A step or claim that is still playing owns the buttons and the cells, so another opening
    // leaves them as they are.
    if (_show.Running()) return;
    Model::ResetFinishedLoops();
    for (const auto& board : Model::Instance().SubModules()) {
        DebugUtil::Log("Day30>> 尝试签到 : {0} guid: {1}", int(board->RevealType()), board->ActivityGuid());
        board->TrySign();
    }
    Appear();
    ShowDays();
    _track->Show();
    ShowButtons();

    bool hasOutfit = _girl->Refresh();
    if (Model::CanDoProgress()) {
        // The routine hides the buttons that were just shown and brings the normal tip itself when
        // it ends, which is why the tip below is only for days without a step.
        _show = StartRoutine(PlayProgressStep(hasOutfit));
    } else if (!hasOutfit) {
        _girl->ShowNormalTip();
    }
}

static DayCell::State StateOf(int day, bool canClaim) {
    using enum DayCell::State;
    // With 9 claims the remainder is 2: days 1 and 2 lie behind, and day 3 is current if a claim
    // is open. With 7 it is 0, and the calendar starts afresh. Day 2 counts as owed while its own
    // claim is outstanding.
    int claimed = Model::Count() % Model::LoopDays;
    if (day <= claimed) return day == Model::SecondDay && !Model::SecondeDayClaim() ? Owed : Claimed;
    return day == claimed + 1 && canClaim ? Current : Ahead;
}

void UIDailyBonusOp::ShowDays() {
    bool canClaim = Model::CheckDailyBonus();
    for (int day = 1; day <= Model::LoopDays; ++day) {
        if (auto row = Model::GetConfigByDay(day - 1)) {
            _days[size_t(day - 1)]->Show(*row, StateOf(day, canClaim));
        } else {
            DebugUtil::LogError("Day30>> 配置错误 {0}", day);
        }
    }
}

// A negative count would give a negative remainder and so a wild index, hence the floor at 0. A
// count of 9 gives index 2, the cell of day 3.
DayCell& UIDailyBonusOp::Today() const { return *_days[size_t(std::max(Model::Count(), 0) % Model::LoopDays)]; }

void UIDailyBonusOp::ShowButtons() {
    bool canClaim = Model::CheckDailyBonus();
    _claimButton->SetActive(canClaim);
    _closeButton->SetActive(!canClaim);
}

void UIDailyBonusOp::HideButtons() {
    _claimButton->SetActive(false);
    _closeButton->SetActive(false);
}

// --- The day's step -------------------------------------------------------------------------------------------------

Routine UIDailyBonusOp::PlayProgressStep(bool hasOutfit) {
    HideButtons();
    if (!hasOutfit) _girl->HideTip();
    _track->SendTrail(Today().Host().Position().Flat());
    co_await Seconds(GiftTrack::FlightSeconds);

    // The step is taken between the flight and the growth: Grow reads the new progress, and
    // NextGift then looks past the box just reached. The box is already paid here, and ShowBox
    // only presents it.
    Row<BoxRow> box = Model::TryClaimGift();
    Tween growth = _track->Grow();
    // After the last box NextGift is 0, for which ShowTip does nothing.
    if (!hasOutfit) _track->ShowTip(Model::NextGift());
    co_await growth.Ended();

    _track->Settle();
    if (!hasOutfit) _girl->ShowNormalTip();
    if (box) co_await ShowBox(box);
    ShowButtons();
}

// The row is taken by value because the routine outlives the call across its waits; a reference
// could dangle.
Routine UIDailyBonusOp::ShowBox(Row<BoxRow> box) {
    constexpr float glitterSeconds = 0.4f;
    _track->Glitter(box->BonusOrder);
    co_await Seconds(glitterSeconds);

    GetComponent<Animator>()->Play("Tarvik0Bouns_disappear");
    ListGiftBagController::Open({box->Bonus.begin(), box->Bonus.end()}, {box->BonusNum.begin(), box->BonusNum.end()},
                                ChestType(box->BoxType));
    co_await WindowGone(UINameConst::ListGiftBagWindow);
    GetComponent<Animator>()->Play("Tarvik0Bouns_appear");
    // The check mark waits until the reward window has closed, so that it appears on the returning
    // calendar.
    _track->MarkBoxes();
}

// --- The claim ------------------------------------------------------------------------------------------------------

static bool IsWorn(int item) {
    using enum eBoosterType;
    eBoosterType kind = HotelItemModel::GetItemTypeById(item);
    return kind == Fashion || kind == Portrait || kind == PortraitFrame;
}

static std::vector<ItemData> PayBoards() {
    std::vector<ItemData> gains;
    for (const auto& board : Model::Instance().SubModules()) {
        // Signs again in case the day has changed since the window was opened; otherwise the
        // board's own check makes this a no-op.
        board->TrySign();
        std::ranges::copy(board->TryGetAllReward(), std::back_inserter(gains));
    }
    // Tidying stays outside the loop, which is still walking the same list of boards.
    Model::Instance().TidySubModule();
    return gains;
}

void UIDailyBonusOp::OnClickClaim() {
    PlayClickSound();
    HideButtons();
    // Today follows from the claim count, so the cell is picked before ClaimBonus can move that
    // count on. A regrant belongs to the second day's cell instead. The boards are paid while the
    // arguments are evaluated, before the routine starts.
    Ref<DayCell> today = Today();
    Model::Claim claim = Model::ClaimBonus();
    _show = StartRoutine(PlayClaim(claim, claim.IsRegrant ? _days[Model::SecondDay - 1] : today, PayBoards()));
}

Routine UIDailyBonusOp::PlayClaim(Model::Claim claim, Ref<DayCell> cell, std::vector<ItemData> fromBoards) {
    constexpr float flightSeconds = 0.8f;
    // The windows follow one another, each waiting for the last to close. Outfits and portraits
    // get the fashion window, anything else a gift list of its own.
    for (auto [item, count] : fromBoards) {
        if (IsWorn(item)) {
            UIManager::Instance().OpenWindow(UINameConst::UIPurchaseFashion, UIWindowType::PopupTip, {item});
            co_await WindowGone(UINameConst::UIPurchaseFashion);
        } else {
            ListGiftBagController::Open({item}, {count}, ChestType::Blue);
            co_await WindowGone(UINameConst::ListGiftBagWindow);
        }
    }
    // Without a day nothing was paid, so there is nothing to mark or fly, though the boards' gains
    // were still shown above.
    if (claim.Day) {
        cell->PlayClaimed();
        Rewards::Fly(
            Rewards::Of(claim.Day->DailyReward, claim.Day->RewardNum),
            {.From = cell->RewardPlaces().front(), .FromEach = cell->RewardPlaces(), .Seconds = flightSeconds});
        co_await Seconds(flightSeconds);
    }
    // A regrant doesn't use up today's claim, so the days are redrawn and the claim button returns
    // for a second click.
    if (claim.IsRegrant && Model::CheckDailyBonus()) {  // today's own is still to be had
        ShowDays();
        ShowButtons();
    } else {
        AfterClaim();
    }
}

// It stays for as long as there is an outfit to look forward to.
void UIDailyBonusOp::AfterClaim() {
    // With no board left there is no reason to stay, so the window closes by itself. Otherwise
    // only the close button comes back, as the claim is done.
    if (!BoardGirl::FindBoard()) return Dismiss();
    if (!_girl->Refresh()) _girl->ShowNormalTip();
    _closeButton->SetActive(true);
}

}  // namespace DailyBonus
