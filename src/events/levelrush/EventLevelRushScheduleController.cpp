/*
 * Shows or hides the level rush widget as the model's state changes. Events drive Refresh, which
 * can do both, while a repeating look only hides.
 */
#include "events/levelrush/EventLevelRushScheduleController.h"

#include "engine/motion/Tween.h"
#include "events/levelrush/LevelRushActivityModel.h"

constexpr const char* RushWidgetNews[] = {EventEnum::ACTIVITY_UPDATE, EventEnum::DOWNLOAD_FINISH};

void EventLevelRushScheduleController::OnCreate() {
    constexpr float firstLook = 1, nextLooks = 0.1f;
    for (const char* news : RushWidgetNews) {
        EventDispatcher::Instance().AddEventListener(news, {this, &EventLevelRushScheduleController::Refresh});
    }
    // Time alone can end the task, so the state is also polled between events.
    Tween::Repeat(firstLook, nextLooks, {this, &EventLevelRushScheduleController::HideIfOver});
    LevelRushActivityModel::Instance().Report(Activity::OpsAction::Play);
}

void EventLevelRushScheduleController::Refresh() {
    auto& model = LevelRushActivityModel::Instance();
    Host().SetActive(model.IsDoing());
    if (model.IsDoing()) model.Report(Activity::OpsAction::Play);
}

// Never shows the widget again; that is left to Refresh.
void EventLevelRushScheduleController::HideIfOver() {
    if (!LevelRushActivityModel::Instance().IsDoing()) Host().SetActive(false);
}
