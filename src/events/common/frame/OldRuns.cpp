/*
 * Trims the save's records of past runs. It first gathers the keys of the runs that still matter,
 * then passes that one set to each clean-up: the common one for most events, one by picture group
 * for colouring, and the one for marks of paid rewards. A dictionary that isn't named in
 * ForgetOldRuns isn't trimmed by it.
 */
#include "events/common/frame/OldRuns.h"

#include <map>
#include <set>

#include "events/common/frame/OwedRewards.h"
#include "events/common/frame/Utils.h"
#include "save/KeepLast.h"
#include "save/records/StorageHotelActivity.h"

namespace Activity {

using RunKeys = std::set<std::string>;

// Joins three sources under one form of key: the server's list, the runs that hold their type, and
// the chains' saved items. A chain's item with the user data "105" gives "Activity_105".
static RunKeys RunsInUse(const std::vector<Record>& list) {
    const StorageActivityCustom& runs = Configure::GetData().Custom;
    RunKeys keys;
    for (const Record& record : list) keys.insert(StorageKeyOf(record.Guid()));
    for (const auto& [type, holder] : runs.MainActivity) keys.insert(StorageKeyOf(holder->Id));
    for (const auto& step : runs.CustomList) keys.insert(StorageKeyOf(step->UserData));
    return keys;
}

// Colouring goes on from run to run, each with a copy of the record: the last of each group of pictures stays for good.
static void KeepLastOfEachGroup(StorageDictionary<std::string, StorageEventColor>& records, const RunKeys& inUse) {
    // Maps a group to the key seen last. With keys a, b, c, d in groups 1, 1, 2, 1, a goes when b
    // comes and b goes when d comes; c and d stay. An earlier one in use is spared.
    std::map<int, std::string> lastOfGroup;
    for (const std::string& key : records.Keys()) {
        std::string earlier = std::exchange(lastOfGroup[records[key]->CurrentGroup], key);
        if (!earlier.empty() && !inUse.contains(earlier)) records.Remove(earlier);
    }
}

void ForgetOldRuns(const std::vector<Record>& list) {
    const RunKeys inUse = RunsInUse(list);
    // The dictionaries differ in type, so they are passed as a pack and folded over, not looped
    // through.
    auto keepLastRuns = [&](auto&... records) { (KeepLastRounds(records, inUse), ...); };
    StorageHotelActivity& all = Configure::GetData();
    keepLastRuns(all.ActivityBPAnimal2022, all.ActivityBPCamp2022, all.ActivityBPChristmas2022,
                 all.ActivityBPCircus2022, all.ActivityBPEaster2022, all.ActivityBPFarm2022,
                 all.ActivityBPFashionprom2023, all.ActivityBPForest2022, all.ActivityBPHalloween2022,
                 all.ActivityBPMarch2022, all.ActivityBPMayParty2022, all.ActivityBPParis2022,
                 all.ActivityBPSpringStage2023, all.ActivityBPSuperBowl2023, all.ActivityBPValentine2022);
    keepLastRuns(all.ActivityChristmasCarnival, all.ActivityEaster2022, all.ActivityHalloween2022,
                 all.ActivityMarchCooking2022, all.ActivityThanksgiving);
    keepLastRuns(all.ActivityAmbassadorData, all.ActivityConsume, all.ActivityGarden, all.ActivityLevelRush,
                 all.ActivitySimplePass, all.ActivitySpeedRace, all.ActivityWinStreak2, all.ActivityWinStreakPlus);
    keepLastRuns(all.ActivityFashionGift, all.ActivityMagicGift, all.ActivityPiggyBank, all.ActivityPiggyBankUserGroup,
                 all.ActivityStageGift);
    KeepLastOfEachGroup(all.ActivityEventColor, inUse);
    // The same set again, so that the marks of a run stay while it is in use.
    OwedRewards::ForgetPaid(inUse);
}

}  // namespace Activity
