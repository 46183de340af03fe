#pragma once
#include <variant>

#include "save/records/StorageRaces.h"

// The two races keep the same things in records of different classes. These views make them one; use them at once.
namespace Race {

struct SavedRacer {
    SavedRacer(StorageSpeedAIRuntime& racer) : Record(racer), BuffTimes(racer.AIListBuffTime) {}
    SavedRacer(StorageAmbassadorAIRuntime& racer) : Record(racer), BuffTimes(racer.AIListBuffTime), Staff(&racer) {}

    StorageRacer& Record;
    StorageList<int>& BuffTimes;
    StorageAmbassadorAIRuntime* Staff = nullptr;
};

// One run of a race.
class RaceRecord {
public:
    template <class Opponent>
    RaceRecord(StorageRace<Opponent>& race)
        : Whole(race),
          TotalCompletcOunt(race.TotalCompletcOunt),
          PlayerCompeleteCount(race.PlayerCompeleteCount),
          PlayerRank(race.PlayerRank),
          PopMainUICount(race.PopMainUICount),
          RaceType(race.RaceType),
          RaceDay(race.RaceDay),
          GetHalfRewards(race.GetHalfRewards),
          GetRewards(race.GetRewards),
          Started(race.Started),
          Finished(race.Finished),
          PopLoginUI(race.PopLoginUI),
          PopMainUI(race.PopMainUI),
          FirstShowMain(race.FirstShowMain),
          StartTime(race.StartTime),
          _opponents(&race.AIRuntimes) {}

    std::vector<int> OpponentIds() const {
        return std::visit([](auto* all) { return all->Keys(); }, _opponents);
    }
    SavedRacer Opponent(int id) const {  // is added if need be
        return std::visit([id](auto* all) { return SavedRacer(*all->GetOrAdd(id)); }, _opponents);
    }
    void ClearOpponents() const {
        std::visit([](auto* all) { all->Clear(); }, _opponents);
    }

    StorageBase& Whole;
    Saved<int>&TotalCompletcOunt, &PlayerCompeleteCount, &PlayerRank, &PopMainUICount, &RaceType, &RaceDay;
    Saved<bool>&GetHalfRewards, &GetRewards, &Started, &Finished, &PopLoginUI, &PopMainUI, &FirstShowMain;
    Saved<uint64_t>& StartTime;

private:
    std::variant<StorageDictionary<int, StorageSpeedAIRuntime>*, StorageDictionary<int, StorageAmbassadorAIRuntime>*>
        _opponents;
};

// What each race hands on to the next of its kind.
struct History {
    static History In(auto& record) {
        return {record.RaceWin1stCount, record.RaceCombowWinCount, record.RacePlayerLastRank,
                record.RacePlayerLastComplete};
    }

    Saved<int>& RaceWin1stCount;
    Saved<int>& RaceCombowWinCount;  // 0 after one win, 1 after two in a row
    Saved<int>& RacePlayerLastRank;  // 0: none has been finished
    Saved<int>& RacePlayerLastComplete;
};

}  // namespace Race
