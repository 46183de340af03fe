/*
 * Loads the groups and steps of the level guides from one text and answers which steps a group has
 * and which group opens a level. The loading is registered as a step of the game's start. A
 * content check reads the same tables and reports doubled groups, steps that can't end and levels
 * whose special rule no guide explains.
 */
#include "guide/level/HotelGGConfigManager.h"

#include <set>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/ConfigText.h"
#include "config/ContentCheck.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Text.h"
#include "guide/level/HotelGameGuideStepExecutor.h"
#include "player/LevelEnums.h"

static constexpr const char* GameGuidePath = "Configs/GuideConfig/gameguide";

void HotelGGConfigManager::ReadData() {
    ConfigTables tables{{"group", GuideGroups}, {"step", GuideSteps}};
    if (!LoadTables(LoadText(GameGuidePath), tables, {.ShippedAs = GameGuidePath})) {
        // A failure is only logged, and the game goes on with whatever the tables hold then.
        Ferrunkit::DebugUtil::LogError("Load gameguide config error!");
    }
}

std::vector<Row<HotelGGStep>> HotelGGConfigManager::StepsOf(int groupId) const {
    std::vector<Row<HotelGGStep>> steps;
    for (const auto& step : GuideSteps) {
        if (step->GroupId == groupId) steps.push_back(step);
    }
    // The table needn't be in order: steps 203, 201, 202 come out as 201, 202, 203. Steps with the
    // same id keep their order in the table.
    std::ranges::stable_sort(steps, {}, [](const Row<HotelGGStep>& step) { return step->StepId; });
    return steps;
}

Row<HotelGGGroup> HotelGGConfigManager::OpeningGuide(int levelId) const {
    for (const auto& group : GuideGroups) {
        bool opensLevels = group->TriggerType == HotelGGEventTypeEnum::LevelStart;
        // The first fitting row of the table wins. A value that isn't a number opens no level.
        if (opensLevels && ToNumber<int>(group->TriggerValue1) == levelId) return group;
    }
    return nullptr;
}

static const Registered<StartStep> NAMELESS{
    {"Tamberlo.HotelGGConfigManager", [] { HotelGGConfigManager::Instance().ReadData(); }}};

// No window shows a sign for what these rules forbid.
static bool HasUnsignedRule(const HotelLevelConfig& level) {
    // Goes by the order of the enum: a single rule numbered above MissGuest is enough.
    return std::ranges::any_of(level.FailType, [](int rule) { return rule > int(eFaildConditionType::MissGuest); });
}

static void CheckRulesAreTold(ContentCheck& check, const HotelGGConfigManager& guides) {
    Rows<WorldConfigModel::MapsUserGroup> groups;
    LoadTables(LoadText("Configs/UserGroup/world"), {groups});
    auto& tables = HotelConfigManager::Instance();
    for (const auto& group : groups) {
        // Has to run before HotelConfigsLevel is read for this group; a group whose tables can't
        // be set up is passed over.
        if (!tables.InitMapConfigs(*group)) continue;
        for (const auto& level : tables.HotelConfigsLevel) {
            if (HasUnsignedRule(*level) && !guides.OpeningGuide(level->LevelId)) {
                check.Say(GameGuidePath, Format("nothing tells the rule of level {0}", level->LevelId));
            }
        }
    }
}

// The guide to golden orders has a row for each level in which it may come.
static void CheckGroups(ContentCheck& check, const HotelGGConfigManager& guides) {
    std::set<std::string> known;
    for (const auto& group : guides.GuideGroups) {
        std::string id = std::to_string(group->Id);
        bool isNew = known.insert(id).second;
        // A second GoldOrder row with id 9 passes, a second LevelStart row with id 9 is reported.
        if (!isNew && group->TriggerType != HotelGGEventTypeEnum::GoldOrder) {
            check.Say(GameGuidePath, "there is another group " + id);
        }
    }
    // The set is copied into the function, as it may be called after this method has returned and
    // its local set is gone.
    check.Exists("level guide", [known](const std::string& id) { return known.contains(id); });
}

static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    auto& config = HotelGGConfigManager::Instance();
    // Read here as well, so the check doesn't depend on the start step having run.
    config.ReadData();
    // The name "level guide" must be the one that CheckGroups answers for, or the group ids of the
    // steps have nothing to be looked up in.
    check.In(GameGuidePath).Lead("level guide", "step.GroupId").Lead("text", "step.DialogKey");
    CheckGroups(check, config);
    for (const auto& step : config.GuideSteps) {
        if (!HotelGameGuideStepExecutor::CanEverFinish(*step)) {
            check.Say(GameGuidePath, Format("step {0} would hold its level for ever", step->StepId));
        }
    }
    CheckRulesAreTold(check, config);
}};
