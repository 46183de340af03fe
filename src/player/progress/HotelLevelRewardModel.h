#pragma once
#include <string>

#include "config/core/LevelTables.h"
#include "player/wallet/ItemData.h"
#include "save/records/StorageMaps.h"

enum class eLevelRewardStatus { Cant, Got, Can };

// The rewards that some levels of a map carry: they are collected in order, chapter after chapter, without end. The
// tables of the map must be loaded.
class HotelLevelRewardModel {
public:
    explicit HotelLevelRewardModel(int mapId);

    int CurChapter() const { return _chapter; }
    const Rows<HotelLevelConfig>& GetCfgsByChapter() const { return _levels; }

    eLevelRewardStatus GetStatus(int levelNumber) const;
    bool IsGot(int levelId) const;
    bool IsLastReward(int levelNumber) const;  // of the chapter
    Rows<HotelLevelConfig> GetAllCanGet() const;
    std::vector<ItemData> GetReward();  // claims them all, and answers what was paid
    void PopUI() const;                 // the chest in which that is done

    // How far the chapter is, before and after the last level that was passed.
    float GetPreProgress() const;
    float GetCurProgress() const;
    std::string GetLevelProgress() const;  // "2/5"; "" once the player is beyond it

    struct NextReward {
        int Cell = -1;  // of so many that are filled from the right; -1: there is none ahead in this chapter
        int LevelsToGo = -1;
    };
    NextReward GetNextRewardData(int cellCount) const;

private:
    void LoadChapter(int chapter);
    void LeaveCompleteChapter();
    void Pay(const HotelLevelConfig& level, std::vector<ItemData>& paid);
    Rows<HotelLevelConfig> RewardedLevels() const;
    int GetCurPassLevel() const;
    int GetCurIndex() const;

    Shared<StorageMap> _storage;
    int _chapter = 0;
    Rows<HotelLevelConfig> _levels;
};
