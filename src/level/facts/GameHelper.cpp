/*
 * Keeps the entries and failures of each level in the save, in the record of the map that the
 * level belongs to; the public methods differ only in the dictionary they name and in whether they
 * add or read.
 */
#include "level/facts/GameHelper.h"

#include "player/HotelUtils.h"
#include "save/Save.h"

using LevelCounts = StorageDictionary<int, int> StorageMap::*;

// The member pointer picks the dictionary, so one search serves both counts. It gives null when no
// saved map has the level's map id: AddTo then writes nothing, and CountOf answers 0.
static StorageDictionary<int, int>* FindCounts(LevelCounts counts, int levelId) {
    for (auto map : Save::Hotel().Maps) {
        if (map->MapId == HotelUtils::GetMapIdByLevelId(levelId)) return &(*map.*counts);
    }
    return nullptr;
}

static void AddTo(LevelCounts counts, int levelId, int count) {
    if (auto* found = FindCounts(counts, levelId)) found->Set(levelId, found->Get(levelId) + count);
}

static int CountOf(LevelCounts counts, int levelId) {
    auto* found = FindCounts(counts, levelId);
    return found ? found->Get(levelId) : 0;
}

void GameHelper::AddLevelEnterTime(int levelId, int count) { AddTo(&StorageMap::EnterLevelCnt, levelId, count); }
int GameHelper::GetLevelEnterTime(int levelId) { return CountOf(&StorageMap::EnterLevelCnt, levelId); }
void GameHelper::AddLevelFailureCount(int levelId, int count) { AddTo(&StorageMap::LevelFailureCount, levelId, count); }
int GameHelper::GetLevelFailureCount(int levelId) { return CountOf(&StorageMap::LevelFailureCount, levelId); }
