/*
 * Hands the points out in order: a schedule that declines leaves its point to the next one, so
 * Point1 may go to the second schedule, and the first missing point ends the walk.
 */
#include "meta/levelui/UIScheduleGroup.h"

#include "engine/scene/Node.h"
#include "level/ClientMgr.h"

void UIScheduleGroup::Init(Node& group, UIScheduleSource source) {
    auto& client = ClientMgr::Instance();
    int number = 1;
    for (const auto& schedule : ControlCenterModel::Instance().GetSchedules()) {
        auto point = group.Find("Point" + std::to_string(number));
        if (!point) return;
        if (schedule.OnCreate(*point, source, client.CurMapMode, client.CurLevelId())) ++number;
    }
}
