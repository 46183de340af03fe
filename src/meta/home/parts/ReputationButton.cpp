/*
 * Shows whether reputation is unlocked, opens the journal on a click, and plays the gain of
 * reputation on a bar. ShowTip starts the routine ShowProgress, which goes through the goals level
 * by level and has Fill move the bar up to each. Rise and ResetPos move the face of the button and
 * are independent of the bar. The gain must already be in the model when ShowTip is called, since
 * the start of the bar is counted back from the total.
 */
#include "meta/home/parts/ReputationButton.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Controls.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/progress/HotelReputationModel.h"

static constexpr const char* ReputationBar = "Root/ProgressTipBox/Root/Progress/ExpBar";

void ReputationButton::Refresh() {
    bool isLocked = !HotelReputationModel::Instance().IsUnlockReputation();
    Host().Find("Root/Lock")->SetActive(isLocked);
    Host().Get<Image>("Root/Icon")->Grey = isLocked;
    Host().Find("TipBox")->SetActive(false);
}

void ReputationButton::OnClick() {
    if (HotelReputationModel::Instance().IsUnlockReputation()) return OpenJournal();
    Host().Find("TipBox")->SetActive(true);
}

void ReputationButton::OnFrame() {
    // A press anywhere closes the hint of the lock.
    if (Input::Instance().PrimaryDown()) Host().Find("TipBox")->SetActive(false);
}

// The speed is in moves per second: at 2 the way up and the way down take half a second each. It
// must not be zero.
void ReputationButton::Rise(float stayTime, float speed) {
    constexpr float height = 250;
    Node& face = *Host().Find("Root");
    // Two sequences would pull the same node to different places.
    _rise.Kill();
    _rise = Tween::Sequence()
                .Append(Tween::MoveAnchored(face, {0, height}, 1 / speed).SetEase(Ease::OutBack))
                .Wait(stayTime)
                .Append(Tween::MoveAnchored(face, {}, 1 / speed).SetEase(Ease::InQuad))
                .SetOwner(this);
}

void ReputationButton::ResetPos() {
    // A sequence still running would move the face away again after the reset.
    _rise.Kill();
    Host().Find("Root")->SetAnchoredPosition({});
}

void ReputationButton::ShowTip(int earned, float delay) {
    _tip.Stop();
    // A hidden button still ends the old tip, but starts no new one.
    if (Host().IsActive()) _tip = StartRoutine(ShowProgress(earned, delay));
}

// What each level asks for, counted from the very beginning: 100, 300, 600.
static std::vector<int> ReputationGoals(int mapId) {
    const HotelReputationModel& reputation = HotelReputationModel::Instance();
    std::vector<int> goals;
    for (int level = 0, sum = 0; level < reputation.GetMaxLevel(mapId); ++level) {
        // A level without a row adds no goal, and the sum runs on past it.
        if (auto row = reputation.GetReputationConfig(mapId, level)) goals.push_back(sum += row->ExpToNextLv);
    }
    return goals;
}

Routine ReputationButton::ShowProgress(int earned, float delay) {
    constexpr float pause = 0.5f;
    int mapId = Gameplay::RoomManager::Instance().CurrentInOrStrorageRoom()->Data().MapId();
    std::vector<int> goals = ReputationGoals(mapId);
    if (goals.empty()) co_return;
    int total = HotelReputationModel::Instance().GetMapTotalExp(mapId);
    // Counts back to the value before the gain, kept between zero and the last goal.
    int shown = std::clamp(total - earned, 0, goals.back());
    // The first goal above the value, so one just reached counts as done: with goals 100, 300, 600
    // a value of 100 starts at 100/300. Past the last goal the bar is simply full.
    auto goal = std::ranges::upper_bound(goals, shown);
    SetRepSlider(shown, goal == goals.end() ? goals.back() : *goal);
    co_await Seconds(delay);

    Ref<Node> tip = Host().Find("Root/ProgressTipBox");
    tip->SetActive(true);
    // Hides the box however the routine ends, also when a new tip stops it halfway. The box may be
    // gone by then.
    Hold seen([tip] {
        if (tip) tip->SetActive(false);
    });
    tip->Get<Animator>()->Play("ProgressTipBox_appear");
    co_await Seconds(pause);
    // With a total of 350 and 100 earned, the bar fills from 250 to 300 of 300, then from 300 to
    // 350 of 600. A total of exactly 300 still gets the second step, which shows 300/600.
    for (; goal != goals.end() && shown <= total; shown = *goal++) co_await Fill(shown, std::min(total, *goal), *goal);
    co_await Seconds(pause);
    tip->Get<Animator>()->Play("ProgressTipBox_disappear");
    // Gives the animation time before the box is turned off.
    co_await Seconds(pause);
}

Routine ReputationButton::Fill(int from, int to, int goal) {
    constexpr float secondsForWholeBar = 4;
    // The pace depends on the goal, not on the distance: 50 points of a goal of 300 take two
    // thirds of a second.
    for (auto value = float(from); value < float(to);
         value += float(goal) * Clock::Instance().Delta() / secondsForWholeBar) {
        SetRepSlider(int(value), goal);
        co_await NextFrame();
    }
    // Lands on the exact value, as the last step of the loop may fall short of it, and does the
    // whole work when there is nothing to fill.
    SetRepSlider(to, goal);
}

void ReputationButton::SetRepSlider(int value, int goal) {
    Slider& bar = *Host().Get<Slider>(ReputationBar);
    bar.SetRange(0, float(goal));
    bar.SetValue(float(value));
    bar.Host().Get<Label>("ProgressText")->SetText(Format("{0}/{1}", value, goal));
}
