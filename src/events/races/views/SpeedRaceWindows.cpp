/*
 * Shows the speed race as lanes in a pool, and its result in a window of its own. A lane places
 * its float by score, glides it from the last shown score to the present one, and ends on the spot
 * of the rank chest. When the result is due, the pool gives way to the reward window, whose button
 * claims it. What follows the claim depends on the day: the pool opens again after the qualifier,
 * and a nickname may be offered after the final race.
 */
#include "events/races/views/SpeedRaceWindows.h"

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "events/races/LiveRaces.h"
#include "guide/HotelWorldGuideManager.h"
#include "player/HotelUtils.h"
#include "save/Save.h"
#include "services/profile/UserProfileModel.h"
#include "services/profile/heads/PlayerHead.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

WINDOW_CLASS_AT(SpeedRaceMainUIController, UINameConst::SpeedRaceMainUI)
WINDOW_CLASS_AT(SpeedRaceRewardUIController, UINameConst::SpeedRaceRewardUI)

namespace {

// Shows the child "Rank1" for the first, and so on.
void ShowMedal(Node& medals, int rank) {
    // Compares each child's name, so rank 2 leaves just "Rank2" visible, and a rank without a
    // medal hides them all.
    for (const Ref<Node>& medal : medals.Children()) medal->SetActive(medal->Name == Format("Rank{0}", rank));
}

// A racer's lane: the float moves along it, towards the chest that the racer's rank would win.
class Lane : public Race::RacerRow {
public:
    using RacerRow::RacerRow;

    void UpdateData(bool isFirst) override {
        // Name, head and click listeners are set once, since a row keeps its racer for life.
        if (isFirst) Dress();
        // A racer not ranked yet, at 0, is given the first medal.
        ShowMedal(*Host().Find("Medals"), std::max(_racer->MyRanak, 1));
        _prize = _race.GetRaceRewardByRank(_racer->MyRanak);
        if (_prize) Host().Get<Image>("RankReward/BoxIcon")->SetSprite(HotelUtils::GetCommonSprite(_prize->BoxIcon));
        if (_racer->IsPlayer()) UpdateHalfReward();
        // Without a gain the float stays where it is, but the first update must place it in any
        // case.
        if (isFirst || HasGained()) UpdateMoveData();
    }

private:
    // EndX is where the full score lies; CompleteX is further on, at the chest.
    static constexpr float StartX = 193, EndX = 770, CompleteX = 920.6f;

    // With a total of 20, a score of 10 gives 193 + 577 * 0.5 = 481.5. A total of 0 keeps the
    // float at 193.
    float XOf(int score) const { return StartX + (EndX - StartX) * PartOfTheWay(score); }
    Node& Marker() const { return *Host().Find(_racer->IsPlayer() ? "ProIcon" : "ProIconBot"); }
    static void PutAt(Node& node, float x) { node.SetAnchoredPosition({x, node.AnchoredPosition().Y}); }

    void Dress() {
        PlayerHead& head = PlayerHead::In(*Host().Find("Head"));
        if (_racer->IsPlayer()) {
            head.ShowOwn();
        } else {
            // The seed is the same whenever this opponent is shown, and opponents who share a head
            // image still differ by their id.
            int seed = _racer->GlobalID + _racer->MyHeadImage;
            head.Show(_racer->MyHeadImage, UserProfileModel::GetFakePortraitFrameId(seed, false));
        }
        Host().Get<Label>(_racer->IsPlayer() ? "NameText" : "NameTextBot")->SetText(RacerName());
        Host().Find("Mine")->SetActive(_racer->IsPlayer());
        Marker().SetActive(true);
        // Starts the bobbing at a different point for neighbouring ids, so the floats do not move
        // in step: id 7 starts at 2 / 5 = 0.4.
        Marker().Get<Animator>()->Play("bob", nullptr, float(_racer->GlobalID % 5) / 5);
        CommonUtils::AddClickListener(Host().Get<Button>("RankReward"), {this, &Lane::OnOpenRankAward});
        CommonUtils::AddClickListener(Host().Get<Button>("RewardGroup"), {this, &Lane::OnOpenHalfReward});
    }

    void UpdateHalfReward() {
        Node& box = *Host().Find("RewardGroup");
        auto half = _race.FindHalfRewardConfig();
        box.SetActive(bool(half));
        if (!half) return;
        // Uses the scale of the floats, so the player's float reaches the box at just the score
        // that wins it.
        PutAt(box, XOf(half->Level));
        box.Get<Image>("Box")->SetSprite(HotelUtils::GetCommonSprite(half->BoxIcon));
        box.Find("CheckMark")->SetActive(_race.Storage().GetHalfRewards);
        if (_race.Storage().GetHalfRewards) box.SetIndex(Host().Find("Mine")->Index() + 1);  // behind the float
    }

    void UpdateMoveData() {
        // A glide routine still waiting would move the float to the chest on its own terms.
        _move.Stop();
        // A racer who had already arrived when last shown is put at the chest without a swim. One
        // who arrives by this gain swims first.
        if (IsAtGoal() && !HasGained()) return MoveToComplete(0);
        Marker().Get<Label>("Tips/Num")->SetText(std::to_string(_racer->CompleteCount));
        // The exchange hands the old count to Swim and stores the new one in a single step. From 4
        // to 7 likes, the float starts at 4, and HasGained is false from then on.
        _move = StartRoutine(Swim(std::exchange(_racer->LastCompleteCount, _racer->CompleteCount)));
    }

    Routine Swim(int from) {
        PutAt(Marker(), XOf(from));
        co_await Glide(XOf(_racer->CompleteCount), MoveSeconds).Ended();
        // The player's float jumps to the chest at once, while an opponent's glides there for half
        // a second.
        if (IsAtGoal()) MoveToComplete(_racer->IsPlayer() ? 0 : FinishSeconds);
    }

    Tween Glide(float x, float seconds) {
        // The float must follow one tween at a time, or an older one would drag it back.
        Tween::KillAll(Marker());
        return Tween::MoveAnchored(Marker(), {x, 0}, seconds, {1, 0}).SetEase(Ease::Linear);
    }

    // The float takes the chest's place.
    void MoveToComplete(float seconds) {
        if (seconds > 0) {
            Glide(CompleteX, seconds);
        } else {
            PutAt(Marker(), CompleteX);
        }
        Host().Find("RankReward/BoxIcon")->SetActive(false);
        for (const char* part : {"Tips", "Wake"}) Marker().Find(part)->SetActive(false);
    }

    void OnOpenRankAward() {
        // The prize is the one found at the last update, and may be missing for a rank that wins
        // nothing.
        if (_prize && !_race.Storage().GetRewards) Race::MainWindow::ShowContents(*_prize, *Host().Find("RankReward"));
    }

    void OnOpenHalfReward() {
        if (_race.Storage().GetHalfRewards || _race.Storage().GetRewards) return;
        // Relies on UpdateHalfReward, which hides the box when there is no such config.
        Race::MainWindow::ShowContents(*_race.FindHalfRewardConfig(), *Host().Find("RewardGroup"));
    }

    Row<Race::RaceRewardConfig> _prize;
    RoutineHandle _move;
};

}  // namespace

// --- The pool -------------------------------------------------------------------------------------------------------

SpeedRaceMainUIController::SpeedRaceMainUIController() : MainWindow(SpeedRaceActivityModel::Instance()) {}

Race::RacerRow& SpeedRaceMainUIController::AddRow(Node& node, Race::Racer racer) {
    return node.Add<Lane>(_race, racer);
}

void SpeedRaceMainUIController::ShowDay() {
    Race::RaceRecord record = _race.Storage();
    bool isNew = _race.IsRacing() && !record.FirstShowMain;
    // Cannot be true together with isNew, since one needs a running race and the other a race that
    // is not.
    bool waitsForTomorrow = !_race.IsRacing() && record.GetRewards && _race.GetTwoDaySpeedRaceStartDayCount() == 1;
    GetItem<Label>("Root/Goal/Num")->SetText(std::to_string(record.TotalCompletcOunt));
    FindObj("Root/Pool/vfx_Water")->SetActive(!waitsForTomorrow);
    Card().SetActive(isNew || waitsForTomorrow);
    // A new race's card leaves by itself; the one that waits for tomorrow stays.
    if (isNew) StartRoutine(Introduce());
}

Routine SpeedRaceMainUIController::Introduce() {
    Card().Get<Animator>()->Play("appear");
    co_await NoteCardSeen();
    // The card is switched off when the animation ends, not before, or the exit would be cut
    // short.
    Card().Get<Animator>()->Play("disappear", {this, [this] { Card().SetActive(false); }});
}

Routine SpeedRaceMainUIController::PresentResult() {
    SpeedRaceRewardUIController::Open();
    DismissNow();
    // Nothing is awaited here, so this statement is what makes the function a coroutine, as its
    // return type requires.
    co_return;
}

// --- The result -----------------------------------------------------------------------------------------------------

SpeedRaceRewardUIController::SpeedRaceRewardUIController()
    : EventWindow(SpeedRaceActivityModel::Instance()), _race(SpeedRaceActivityModel::Instance()) {}

void SpeedRaceRewardUIController::Open() {
    Race::Model& race = SpeedRaceActivityModel::Instance();
    // With no result due there is no window, just a warning in the log.
    if (!race.IsResultDue()) {
        return Ferrunkit::DebugUtil::LogWarning("the race has no reward for rank {0}", race.Storage().PlayerRank.Get());
    }
    race.Open<SpeedRaceRewardUIController>(race.Kind.RewardWindow);
}

void SpeedRaceRewardUIController::Bind() {
    OnButton("Root/ConfirmButton", {this, &SpeedRaceRewardUIController::ClickOnConfirm});
    AddEvent(_race.Kind.TimerUpdate, {this, &SpeedRaceRewardUIController::LeaveUnlessDue});
}

void SpeedRaceRewardUIController::Show(const Args&) {
    int rank = _race.Storage().PlayerRank, type = _race.GetCurrentTwoDaySpeedRaceType();
    auto prize = _race.FindRankRewardConfig(rank);
    if (!prize) return;
    GetItem<Label>("Root/Title/Text")->SetText(_race.RaceName(type));
    GetItem<Label>("Root/Desc")->SetText(Localized(_race.Kind.Texts.EndRank, rank));
    GetItem<Image>("Root/Podium/DivisionIcon")->SetSprite(_race.RaceIcon(type));
    GetItem<Image>("Root/Podium/BoxIcon")->SetSprite(HotelUtils::GetCommonSprite(prize->BoxIcon));
    PlayerHead::In(*FindObj("Root/Podium/Head")).ShowOwn();
    ShowMedal(*FindObj("Root/Podium/Medals"), rank);
}

void SpeedRaceRewardUIController::LeaveUnlessDue() {
    // The result can be claimed or its day can pass while this window is open, and then there is
    // nothing left to confirm.
    if (!_race.IsResultDue()) Dismiss();
}

// Who stands among the first three of the second day without a name of their own is shown where to choose one.
static void OfferNickname(int rank) {
    constexpr int lastPlaceOnPodium = 3;
    constexpr auto guide = HotelWorldGuideStepEnum::SpeedRaceChangeNameGuide;
    // Rank 3 still gets the offer and rank 4 does not; a nickname already set ends it for any
    // rank.
    if (rank > lastPlaceOnPodium || Save::Hotel().GameProfileData.SetNickSuccess) return;
    SpeedRaceActivityModel::Instance().BeginGuide(guide);
}

static void GoBackToThePool() {
    Race::Model& race = SpeedRaceActivityModel::Instance();
    // Runs after the claim, by which time the event may have ended.
    if (race.IsActivityActive()) race.OpenMain();
}

void SpeedRaceRewardUIController::ClickOnConfirm() {
    // Rank and day are read before the claim, which may change what the race reports.
    int rank = _race.Storage().PlayerRank;
    bool isQualifier = _race.GetCurrentTwoDaySpeedRaceType() == Race::Qualifier;
    // Neither action refers to this window: one is a free function, the other holds a copy of the
    // rank. They can therefore run after the window has been dismissed below.
    _race.ClaimResult(isQualifier ? Action(&GoBackToThePool) : Action([rank] { OfferNickname(rank); }));
    DismissNow();
}
