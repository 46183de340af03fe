#include "meta/levelui/UIScheduleGroup.h"

#include <algorithm>

#include "engine/scene/Node.h"
#include "level/ClientMgr.h"

void UIScheduleGroup::Init(Node& group, UIScheduleSource source) {
    auto& client = ClientMgr::Instance();
    std::vector<UISchedule> schedules = Registered<UISchedule>::All();
    std::ranges::stable_sort(schedules, std::greater(), &UISchedule::Order);
    int number = 1;
    for (const UISchedule& schedule : schedules) {
        auto point = group.Find("Point" + std::to_string(number));
        if (!point) return;
        if (schedule.Create(*point, source, client.CurMapMode, client.CurLevelId())) ++number;
    }
}
