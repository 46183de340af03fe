/*
 * Lists the tables that both races share and registers a content check for them. For each race the
 * check loads the tables, then examines columns, ids and icons, and finally compares each line-up
 * with the rewards of its race type.
 */
#include "config/events/RaceConfigs.h"

#include "app/core/Registered.h"
#include "config/ColumnCheck.h"
#include "engine/data/Format.h"

namespace Tamberlo::Config::Race {

ConfigTables RaceTables::Tables() {
    return {SpeedRaceBaseList, RaceRewardConfigList, HalfRewardConfigList, RaceAIGlobalList,
            RaceAIDataList,    RaceAIPutList,        AIRandomNameList};
}

static void CheckRace(ContentCheck& check, RaceTables& race, std::string_view atlas) {
    // Must come first: the loop below reads the loaded rows.
    race.InitConfig();
    std::string pace = Format("pace of {0}", race.Path);
    CheckColumns(check.In(race.Path), race.Tables());
    check.In(race.Path)
        .Ids(pace, "raceaidata.ID")
        .Lead(pace, "raceaiput.InputID")
        .Drawn(atlas, "speedracebase.IconBronze speedracebase.IconSilver speedracebase.IconGold")
        .Drawn("TarvikCommonAtlas", "racerewardconfig.BoxIcon halfrewardconfig.BoxIcon");
    for (const Row<RaceAIPut>& lineUp : race.RaceAIPutList) {
        auto prizes = race.RaceRewardConfigList.Where([&](auto& row) { return row.RaceType == lineUp->RaceType; });
        // The player takes a rank too, so rewards must outnumber opponents: four ids in InputID
        // need at least five reward rows of that RaceType, and with four the line-up is reported.
        if (prizes.size() > lineUp->InputID.size()) continue;
        check.Say(race.Path, Format("raceaiput {0}: not every rank has a reward", lineUp->ID));
    }
}

static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    CheckRace(check, SpeedRace::SpeedRaceConfigManager::Instance(), "UIEventRaceSpeedAtlas");
    CheckRace(check, EventAmbassador::EventAmbassadorConfigManager::Instance(), "UIEventAmbassadorAtlas");
}};

}  // namespace Tamberlo::Config::Race
