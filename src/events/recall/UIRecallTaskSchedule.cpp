/*
 * Places a small widget with today's recall task beside a level's goal or on its result, where a
 * fresh gain flies in from the matching counter. TryCreate decides whether a widget is due and
 * adds this component only when there is a gain; enabling it starts TakeInGain. The gain is
 * measured against TaskProgressViewed2, a mark separate from the one the task window keeps, and
 * TakeInGain moves that mark at its end. The widget's own wait is built from the same constants as
 * the waits here, so both have to change together.
 */
#include "events/recall/UIRecallTaskSchedule.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "events/common/views/ProgressWidget.h"
#include "events/recall/RecallModel.h"
#include "level/ClientMgr.h"
#include "meta/levelend/LevelResultController.h"
#include "player/flights/EffectManager.h"
#include "save/Save.h"
#include "ui/sound/AudioManager.h"

constexpr float ResultSeconds = 1, CounterSeconds = 1, GainFlightSeconds = 1.2f;  // one after the other

static auto LoadRecallTemplate(const std::string& name) {
    return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/EventRecall/" + name);
}

// Where the result counts what today's task asks for; none for levels won.
static Ref<Node> CounterOfTarget() {
    Ref<LevelResultController> result = LevelResultController::Get();
    // With no result on show there is nowhere to fly from, and TakeInGain skips the flight.
    if (!result) return nullptr;
    switch (RecallModel::Instance().GetTaskTargetType()) {
        using enum RecallModel::TaskTarget;
        case Money: return result->TransNeedMoney;
        case Like: return result->TransNeedLike;
        case Satisfaction: return result->TransNeedSatisfaction;
        case MatchRoom: return result->TransNeedMatchRoom;
        default: return nullptr;
    }
}

static Activity::LevelWidget WidgetShowing(Activity::WidgetProgress progress) {
    bool hasFlight = RecallModel::Instance().GetTaskTargetType() != RecallModel::TaskTarget::PassLevel;
    return {.Shows = [progress](const Activity::LevelVisit&) { return progress; },
            .Icon = [] { return RecallModel::Instance().GetTaskTargetSprite(); },
            .OnTap = [](Node&) {},  // it only sounds
            .Wait = ResultSeconds + (hasFlight ? CounterSeconds : 0) + GainFlightSeconds,
            .GoalSound = "sfx_mysterybox_turn"};
}

// After a win the current level is the next one already.
bool UIRecallTaskSchedule::TryCreate(Node& point, UIScheduleSource source, eMapMode mode, int levelId) {
    using enum RecallModel::TaskStatus;
    RecallModel& model = RecallModel::Instance();
    bool isResult = source == UIScheduleSource::LevelResult;
    Activity::LevelVisit visit{isResult ? ClientMgr::Instance().LastFightLevelId() : levelId, isResult};
    RecallModel::TaskStatus status = model.TaskGetStatus(RecallModel::Today, visit.LevelId);
    if (mode == eMapMode::ChallengeCup || (status != Doing && status != Reach)) return false;
    auto look = LoadRecallTemplate("UIRecallTaskSchedule");
    if (!look) return false;

    const StorageEventRecallTask& record = *model.GetDataTask();
    // Beside a goal nothing counts as gained. On a result, a progress of 12 with 9 seen gives 3.
    int gained = isResult ? record.TaskProgress - record.TaskProgressViewed2 : 0;
    Node& widget = look->MakeIn(point);
    widget.Add<Activity::ProgressWidget>(
        WidgetShowing({record.TaskProgress, model.GetConfigTask()->ObjectiveValue, gained}), visit);
    // The day goes along because today may be another one by the time the waits are over.
    if (gained > 0) widget.Add<UIRecallTaskSchedule>(model.GetDay(), gained);
    return true;
}

Routine UIRecallTaskSchedule::TakeInGain() {
    // Emptied at once, so that enabling the component again doesn't send the same gain a second
    // time.
    int gained = std::exchange(_gained, 0);
    co_await Seconds(ResultSeconds);
    // Looked up only after the wait, since the result may have closed in the meantime.
    if (Ref<Node> counter = CounterOfTarget(); counter && gained > 0) {
        co_await Seconds(CounterSeconds);
        FlyIcons(*counter, gained);
    }
    // Runs with or without a flight, so the next result starts from here. The record is that of
    // the day at creation, and is left alone if there is none.
    if (auto* record = RecallModel::Instance().GetDataTask(_day))
        record->TaskProgressViewed2 = record->TaskProgress.Get();
}

void UIRecallTaskSchedule::FlyIcons(const Node& from, int count) {
    constexpr int mostIcons = 8;
    auto trail = LoadRecallTemplate("vfx_FlyTrail");
    if (!trail) return;
    Node& icon = *Host().Find("Root/Icon");
    // One icon flies for each point up to eight: a gain of 3 sends 3, a gain of 250 sends 8.
    auto flights = EffectManager::Instance().FlyObjects(trail, from.Position().Flat(), icon.Position().Flat(),
                                                        GainFlightSeconds, std::min(count, mostIcons));
    for (const Ref<EffectFly>& flight : flights)
        flight->Host().Get<Image>("Image")->SetSprite(icon.Get<Image>()->Picture());
    // Only the last icon carries the landing sound, so a whole swarm is heard once.
    if (!flights.empty()) flights.back()->FeedBackSound = "sfx_ui_Common_Item_down";
    AudioManager::PlaySound("sfx_ui_Common_Diamond");
}
