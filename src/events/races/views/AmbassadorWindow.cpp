/*
 * Stages the likes race: pillars grow with the scores, figures on them pose by rank, and two
 * chests show what can be won. The shared base window decides when a day begins and when a claim
 * is due, and calls the overrides here to build rows, refresh chests and play the result. The
 * figures are loaded by task, so a stand remembers its latest rank and face until its figure
 * arrives. One card node serves as both the day's card and the curtain, and the pillars and the
 * winners' stage take turns being visible.
 */
#include "events/races/views/AmbassadorWindow.h"

#include "config/world/WorldConfigModel.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "events/common/frame/ActivityMusic.h"
#include "events/common/views/ChestBox.h"
#include "events/races/LiveRaces.h"
#include "level/ClientMgr.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace EventAmbassador {

WINDOW_CLASS_AT(MainUIController, UINameConst::AmbassadorMainUI)

namespace {

constexpr const char *HalfWayBox = "Root/Prizes/Box1", *RankBox = "Root/Prizes/Box2";

// A place for one of the staff, who shows how the race is going.
class StaffStand : public Component {
public:
    // The face is one's own, whatever one wears; none: that of the figure.
    void Wear(const std::string& figure, const std::string& face = "") {
        _face = face;
        // Pillars call this at each update, so a repeated name must end here; otherwise a new
        // figure would be requested every time the standings change.
        if (std::exchange(_askedFor, figure) == figure) return;
        FashionOssaManager::Instance().CreateTask(figure, {this, &StaffStand::TakeOn});
    }

    // Keeps the rank even when there is no figure yet, so that TakeOn can strike the pose later. A
    // rank of 0 is looked up as 1.
    void Pose(int rank) {
        _rank = rank;
        auto prize = Model::Instance().FindRankRewardConfig(std::max(rank, 1));
        if (!_figure || !prize) return;
        // The prize's own animation comes first, then the idles in order. The loop ends at the
        // first one that the figure both has and manages to play.
        for (const char* animation : {prize->OssaAnimation.c_str(), "idle", "idle1", "idle2"}) {
            if (_figure->HasAnimation(animation) && _figure->PlayLoop(animation)) return;
        }
    }

    void Cheer(int rank) {
        _rank = rank;
        // The pose afterwards reads _rank when the cheer ends, so a rank that changed in between
        // is the one shown. Without a figure there is no cheer, but the rank is kept.
        if (_figure) _figure->PlayOnece("bravo", {this, [this] { Pose(_rank); }});
    }

private:
    void TakeOn(Ref<OssaController> figure) {
        // A failed load leaves the present figure standing.
        if (!figure) return;
        // The old figure goes before the new one is added, or both would share the stand.
        Host().DestroyChildren();
        CommonUtils::AddChild(Host(), *figure->RootTransform());
        _figure = figure;
        if (auto body = figure->GetComponent<FigureGraphic>(); body && !_face.empty()) {
            // The face is put between the base and the body's skin: face "f1" on a body with skin
            // "b2" gives "smooth+f1+b2".
            figure->SetSkin("smooth+" + _face + "+" + body->Skin());
        }
        // Makes up for a Pose or Cheer that came while the figure was still loading. At 0 there is
        // no rank to show yet.
        if (_rank > 0) Pose(_rank);
    }

    std::string _askedFor, _face;
    Ref<OssaController> _figure;
    int _rank = 0;
};

// A racer on a pillar.
class Pillar : public Race::RacerRow {
public:
    using RacerRow::RacerRow;

    // The order matters: the sound, the rise and the reaction all compare the present count with
    // LastCompleteCount, so that is brought level last.
    void UpdateData(bool isFirst) override {
        if (_racer->IsPlayer()) {
            Stand().Wear(_race.GetOssaName(false));
        } else {
            Stand().Wear(_racer->MyOssa, Face());
        }
        Column().Get<Label>(_racer->IsPlayer() ? "NameBG/Mine" : "NameBG/Text")->SetText(RacerName());
        Column().Find("Spot")->SetActive(_racer->IsPlayer());
        Column().Get<Label>("Tag/Num")->SetText(std::to_string(_racer->CompleteCount));
        // A new pillar starts at the height of the score shown last, so that Rise can grow it from
        // there to the present one.
        if (isFirst) Column().SetSize(SizeAt(_racer->LastCompleteCount));
        if (HasGained()) AudioManager::PlaySound("sfx_ui_fashion_show_score_up");
        // Any difference moves the pillar, so a lower count shrinks it; the sound needs a gain.
        if (_racer->CompleteCount != _racer->LastCompleteCount) Rise();
        React();
        _racer->LastCompleteCount = _racer->CompleteCount;
    }

private:
    static constexpr float Lowest = 116, Highest = 355;

    std::string Face() const {
        // The face is found by the racer's name. A name that is not in the table gives an empty
        // face, and the figure keeps its own.
        for (const auto& person : _race.Tables().AIRandomNameList) {
            if (person->RandomName == _racer->MyName) return person->Face;
        }
        return "";
    }
    Node& Column() const { return *Host().Find("Progress"); }
    StaffStand& Stand() const { return Column().Find("Person")->GetOrAdd<StaffStand>(); }
    Vec2 SizeAt(int score) const {
        // With a total of 20, a score of 5 is a quarter of the way: 116 + 239 * 0.25 = 175.75.
        // Scores past the total stop at 355, and a total of 0 gives 116.
        return {Column().Size().X, std::min(Highest, Lowest + (Highest - Lowest) * PartOfTheWay(score))};
    }

    void Rise() {
        // A resize that is still running would pull against the new one.
        Tween::KillAll(Column());
        Tween::Resize(Column(), SizeAt(_racer->CompleteCount), MoveSeconds).SetEase(Ease::Linear);
    }

    void React() {
        constexpr int calmRank = 2;
        // With no likes, a rank of 0 or 1 says nothing yet, so such a racer is not treated as the
        // leader.
        bool isAtStart = _racer->CompleteCount == 0 && _racer->MyRanak <= 1;
        bool leads = _racer->MyRanak == 1 && !isAtStart;
        // At the start there is no gain to go by, so the sparkle depends on whether the day's card
        // is still unseen.
        bool sparkles = isAtStart ? !_race.Storage().FirstShowMain : HasGained();
        GetComponent<Animator>()->Play(leads ? "Hignest" : sparkles ? "Score" : "normal");
        // An act still waiting out its delay would otherwise show the old rank after the new one.
        _act.Stop();
        // Whether to cheer is settled now, because by the time Act wakes, UpdateData has levelled
        // the counts and HasGained would be false. A leader short of the goal cheers at every
        // update, others when they gain. At the start the pose is that of rank 2.
        _act = StartRoutine(Act(isAtStart ? calmRank : _racer->MyRanak, HasGained() || (leads && !IsAtGoal())));
    }

    // Each in their own time.
    Routine Act(int rank, bool cheers) {
        constexpr float longestDelay = 2;
        co_await Seconds(Random::Instance().Range(0.f, longestDelay));
        if (cheers) {
            Stand().Cheer(rank);
        } else {
            Stand().Pose(rank);
        }
    }

    RoutineHandle _act;
};

}  // namespace

MainUIController::MainUIController() : MainWindow(Model::Instance()) {}

void MainUIController::Bind() {
    MainWindow::Bind();
    OnButton(HalfWayBox, {this, &MainUIController::OnOpenHalfReward});
    OnButton(RankBox, {this, &MainUIController::OnOpenRankAward});
}

// What makes guests of one's own has no counter here: it flies to the way out.
void MainUIController::Show(const Args& args) {
    ActivityBGMDownLoad::Model::PlayMusic(_race.ActivityType());
    _race.SendFunnelBi("GAME_EVENT_ACTIVITY_MAINUI_SHOW");
    GetItem<Label>("Root/ConfirmButton/Text")
        ->SetText(Localized("UI_ambassador_play", ClientMgr::Instance().CurLevel()));
    EffectManager::Instance().SetInjectFlyDestFunc([exit = FindObj("Root/CloseButton")](int item) {
        bool fliesThere = exit && HotelItemModel::GetItemTypeById(item) == eBoosterType::CustomGuestMaterial;
        return fliesThere ? std::optional(Vec2(exit->Position().X, exit->Position().Y)) : std::nullopt;
    });
    MainWindow::Show(args);
}

// The stage goes at once.
void MainUIController::OnClose() {
    PlayCancelSound();
    DismissNow();
}

void MainUIController::OnCloseWindow(bool destroy) {
    MainWindow::OnCloseWindow(destroy);
    // The function set in Show belongs to this window's exit, but a shared manager holds it, so it
    // must be taken back here.
    EffectManager::Instance().ClearInjectFlyDestFunc();
    // Puts the map's own music in place of the event's. Without a config for the map, the music is
    // left as it is.
    if (auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId()))
        AudioManager::PlayMusic(map->HomeMusic);
}

Race::RacerRow& MainUIController::AddRow(Node& node, Race::Racer racer) { return node.Add<Pillar>(_race, racer); }

void MainUIController::ShowDay() {
    Race::RaceRecord record = _race.Storage();
    // A new day can begin while the winners are still on stage, so the pillars are brought back
    // first.
    ShowWinners(false);
    Card().SetActive(false);
    // A claimed result keeps the curtain up for good; otherwise the card appears just for a
    // running race that has not been introduced.
    if (record.GetRewards) return PlayCurtain("Normal");
    if (!_race.IsRacing() || record.FirstShowMain) return;
    PlayCurtain("Score_appear");
    StartRoutine(NoteCardSeen());
}

void MainUIController::PlayCurtain(const char* state) {
    Card().SetActive(true);
    Card().Get<Animator>()->Play(state);
}

// --- The two chests -------------------------------------------------------------------------------------------------

void MainUIController::ShowChests() {
    Race::RaceRecord record = _race.Storage();
    // The label shows half the total, rounded down: 25 likes give 12.
    ShowBox(HalfWayBox, _race.FindHalfRewardConfig().get(), record.TotalCompletcOunt / 2, record.GetHalfRewards);
    // This chest follows the player's present rank, so its look may change with the standings.
    ShowBox(RankBox, _race.GetRaceRewardByRank(record.PlayerRank).get(), record.TotalCompletcOunt, false);
}

// A null chest hides the box. The pointer is used within the call and not kept, since the callers'
// handles are temporaries.
void MainUIController::ShowBox(std::string_view path, const Race::RaceChest* chest, int likes, bool isClaimed) {
    Node& box = *FindObj(path);
    box.SetActive(chest);
    if (!chest) return;
    auto& looks = box.Find("Box")->GetOrAdd<Activity::ChestBox>();
    looks.SetLook(chest->RewardBoxType);
    looks.ShowOpen(isClaimed);
    box.Find("Check")->SetActive(isClaimed);
    box.Get<Label>("Base/Num")->SetText(std::to_string(likes));
}

void MainUIController::PlayHalfWay(const char* state) {
    // Needs ShowBox to have run with a chest, because that is what adds the ChestBox to the node.
    FindObj(HalfWayBox)->Get<Activity::ChestBox>("Box")->PlayAnim(state);
}

void MainUIController::OnOpenHalfReward() {
    if (_race.Storage().GetHalfRewards || _race.Storage().GetRewards) return;
    // The config is used unchecked, relying on ShowBox having hidden this box when there is none.
    ShowContents(*_race.FindHalfRewardConfig(), *FindObj(HalfWayBox));
}

void MainUIController::OnOpenRankAward() {
    if (_race.Storage().GetRewards) return;
    ShowContents(*_race.GetRaceRewardByRank(_race.Storage().PlayerRank), *FindObj(RankBox));
}

// --- The result -----------------------------------------------------------------------------------------------------

Routine MainUIController::PresentResult() {
    constexpr float secondsBehindCurtain = 2, secondsOnStage = 1.4f;
    AudioManager::PlaySound("sfx_ui_fashion_show_claim");
    PlayCurtain("Box_appear");
    // The pillars are swapped for the winners after these two seconds, when the curtain has had
    // time to cover them.
    co_await Seconds(secondsBehindCurtain);
    ShowWinners(true);
    co_await Seconds(secondsOnStage);
    FindObj("Root/RewardGroup/RewardBox")->SetActive(false);
    // When nothing is claimed, OnResultShown is called directly, so that the sequence still comes
    // to its end. A closing window does neither.
    if (!IsClosing() && !_race.ClaimResult({this, &MainUIController::OnResultShown})) OnResultShown();
}

void MainUIController::ShowWinners(bool isShown) {
    static constexpr std::pair<const char*, EmployeeType> stands[] = {{"RoleLeft", EmployeeType::RECEPTIONIST},
                                                                      {"RoleRight", EmployeeType::WAITER}};
    Node& stage = *FindObj("Root/RewardGroup");
    for (const char* part : {"Root/ContentGroup", "Root/Prizes"}) FindObj(part)->SetActive(!isShown);
    stage.SetActive(isShown);
    if (!isShown) return;

    int rank = _race.Storage().PlayerRank;
    for (auto [name, staff] : stands) {
        StaffStand& stand = stage.Find(name)->GetOrAdd<StaffStand>();
        stand.Wear(HotelFashionModel::Instance().GetOssaName(staff));
        stand.Pose(rank);
    }
    stage.Get<Label>("Place")->SetText(Localized(_race.Kind.Texts.EndRank, rank));
    // PresentResult hides this box at its end, so each showing has to bring it back.
    stage.Find("RewardBox")->SetActive(true);
    auto& chest = stage.Find("RewardBox")->GetOrAdd<Activity::ChestBox>();
    if (auto prize = _race.FindRankRewardConfig(rank)) chest.SetLook(prize->RewardBoxType);
    chest.PlayAnim("shake");
}

void MainUIController::OnResultShown() {
    if (IsClosing() || !_race.Storage().GetRewards) return;  // else another day has begun meanwhile
    ShowTexts();
    PlayCurtain("close");
    // After the qualifier the pillars return; after the other race the winners stay.
    if (_race.GetCurrentTwoDaySpeedRaceType() == Race::Qualifier) ShowWinners(false);
}

}  // namespace EventAmbassador
