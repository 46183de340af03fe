#include "guide/level/HotelGGConfigManager.h"

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/ConfigText.h"
#include "config/ContentCheck.h"
#include "guide/level/HotelGameGuideStepExecutor.h"

static constexpr const char* GameGuidePath = "Configs/GuideConfig/gameguide";

void HotelGGConfigManager::ReadData() {
    ConfigTables tables{{"group", GuideGroups}, {"step", GuideSteps}};
    if (!LoadTables(LoadText(GameGuidePath), tables, {.ShippedAs = GameGuidePath})) {
        Ferrunkit::DebugUtil::LogError("Load gameguide config error!");
    }
}

std::vector<Row<HotelGGStep>> HotelGGConfigManager::StepsOf(int groupId) const {
    std::vector<Row<HotelGGStep>> steps;
    for (const auto& step : GuideSteps) {
        if (step->GroupId == groupId) steps.push_back(step);
    }
    std::ranges::stable_sort(steps, {}, [](const Row<HotelGGStep>& step) { return step->StepId; });
    return steps;
}

static const Registered<StartStep> NAMELESS{
    {"Tamberlo.HotelGGConfigManager", [] { HotelGGConfigManager::Instance().ReadData(); }}};

static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    auto& config = HotelGGConfigManager::Instance();
    config.ReadData();
    check.In(GameGuidePath)
        .Ids("level guide", "group.Id")
        .Lead("level guide", "step.GroupId")
        .Lead("text", "step.DialogKey");
    for (const auto& step : config.GuideSteps) {
        if (!HotelGameGuideStepExecutor::CanEverFinish(*step)) {
            check.Say(GameGuidePath, Format("step {0} would hold its level for ever", step->StepId));
        }
    }
}};
