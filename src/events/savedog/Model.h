#pragma once
#include <vector>

#include "app/core/Manager.h"
#include "config/features/HomeConfigs.h"
#include "guide/HotelWorldGuideStepEnum.h"
#include "ui/tasks/TaskEntity.h"

struct StorageSaveDog;

namespace SaveDog {

using LevelRow = Row<Tamberlo::Config::SaveDog::Level>;
using MapRow = Row<Tamberlo::Config::SaveDog::Map>;

// The puzzle in which a drawn line shields a dog: which of its maps and levels are open, what they pay, and the way
// into a level and out of it. It is no live event, and costs nothing to play.
class Model : public Manager<Model>, public TaskSystem::ITask {
public:
    static constexpr const char* TypeName = "SaveDog.Model";
    static constexpr auto Guide1 = HotelWorldGuideStepEnum::WorldGuide_SaveDogGuide_1;
    static constexpr auto Guide2 = HotelWorldGuideStepEnum::WorldGuide_SaveDogGuide_2;
    static constexpr const char *GuideTask1 = "SaveDogFirstGuide", *GuideTask2 = "SaveDogSecondGuide";

    bool ActsUnasked = true;  // takes the player from home into its first level, and shows its guides

    void Init();
    std::vector<TaskSystem::TaskEntity> FillTasks() override;

    // --- Maps and levels --------------------------------------------------------------------------------------------
    static StorageSaveDog& Data();
    static const Rows<Tamberlo::Config::SaveDog::Map>& MapList();
    static int FirstLevel();
    static int FirstHotelLevel();  // with which that opens: the first guide comes there, the second one later
    static LevelRow GetLevelCfg(int levelId);
    static std::vector<LevelRow> GetLevelListByMap(int mapId);
    static std::vector<LevelRow> GetStageRewardsList(int mapId);

    // --- How far the player is --------------------------------------------------------------------------------------
    static bool IsUnlock();
    static bool IsPlayEnable();  // a level is open that isn't cleared
    static MapRow CurMap();      // the last one that is open
    static LevelRow CurLevel();  // its first level that isn't cleared
    static bool IsLevelFinish(int levelId);
    static bool IsLevelPreFinish(int levelId);
    static bool IsLevelCheck(int levelId);  // the player has come far enough in the hotel
    static bool IsLevelUnlock(int levelId);
    static bool IsMapUnlock(int mapId);
    static bool IsMapFinish(int mapId);
    static bool IsStageRewardsClaimed(int levelId);
    static int GetMapFinishLevelNum(int mapId);
    static int GetMapSumLevel(int mapId);
    static float GetMapProgress(int mapId);
    static float GetLevelInMapProgress(int levelId);

    static void FinishLevel(int levelId);        // pays the first time
    static bool ClaimStageRewards(int levelId);  // true when it has paid

    // --- Playing ----------------------------------------------------------------------------------------------------
    void EnterGame(int levelId, bool showTransfer);
    bool TryEnterFirstLevel();
    void LoadGame(int levelId);
    void UnloadGame();
    void Retry(int levelId);
    static void Quit(int levelId);
    static void GoHome(Action onArrived = nullptr);  // an attempt that still runs has no result
    static void PlayBgm();

private:
    Ref<Node> _game;
};

}  // namespace SaveDog
