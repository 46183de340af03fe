#pragma once
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "app/core/Manager.h"
#include "config/hub/EventModules.h"
#include "config/world/WorldConfigModel.h"
#include "meta/cup/ModelHome.h"
#include "meta/postcards/PostCardModel.h"
#include "services/content/DownloadUtils.h"

struct StorageChallengeCup;

namespace ChallengeCup {

namespace Tables = Tamberlo::ConfigHub::ChallengeCupUserGroup;

enum class DownloadStatus { Default, NeedDownload, Downloading };  // Default: nothing is missing

// What there is to play after the last hotel: each day one hotel is drawn, whose levels cost a fee and pay tokens.
// These furnish the cup's rooms, and each finished room is a cup.
class Model : public Manager<Model>, public DownloadingListener {
public:
    using Maps = WorldConfigModel::Maps;
    using RoomOpenState = PostCardModel::RoomOpenState;

    static constexpr const char* TypeName = "ChallengeCup.Model";
    static constexpr int CurrentRoom = -1;  // in place of a room's id
    enum Chapter {
        DIALOG_CLICK_ENTER = 6011,
        DIALOG_NOT_ELIGIBLE,
        DIALOG_END,
        DIALOG_TURN_WHEEL,
        DIALOG_ALL_COMPLETED
    };

    bool AlreadyChecked = false;  // the roulette of this arrival has begun
    bool CompletedCheck = false;  // no roulette is still to come: the room may be cleaned
    int DecoCoinAddNum = 0;       // tokens for the level that was won last
    ChallengeCup::DownloadStatus DownloadStatus = DownloadStatus::Default;
    float DownloadProgress = 0;

    void Init();
    void OnLevelEnd(bool isWon);
    static StorageChallengeCup& GetData();
    ModelHome& HomeModel() { return _homeModel; }

    // --- Tables: none, with an error in the log, when there are no rows ---------------------------------------------
    static Row<Tables::Base> GetConfig();
    static Rows<Tables::LevelData> GetLevelConfig();
    static Rows<Tables::CupShow> GetCupShowList();
    static Row<Tables::Reward> GetChallengeCupReward();
    static int CurrencyId();

    // --- Rooms and cups ---------------------------------------------------------------------------------------------
    static bool CheckChallengeCupEnable();  // unlocks it when the time has come; false again after the last cup
    static bool IsPastAllMain();
    static bool HasAllCups();
    static int CurrentRoomId();
    static PostCardModel::Progress GetRoomDecorationData(int roomId);
    static RoomOpenState GetRoomState(int roomId);

    // --- The hotel of the day ---------------------------------------------------------------------------------------
    static int CurrentMapId();
    const std::vector<Row<Maps>>& GetRandomHotelsPool();  // chosen once for each start of the game
    bool TryRandomHotelId(bool isForced = false);         // true: a new day has brought a new draw
    static int GetTodaySuccCount();                       // as far as the table goes
    static int GetCostCoin() { return NextLevel().CostCoin; }
    static int GetDecoTokenNumber() { return NextLevel().DecoToken; }
    static int GetDecoTokenAdNumber() { return NextLevel().DecoTokenAd; }

    // --- The way in (Arrival.cpp) -----------------------------------------------------------------------------------
    void EnterChallengeRoom();
    void OnEnterNormalRoomFromHomeState(int roomId);
    void EnterRoom(int roomId = CurrentRoom);  // all that it needs is on this machine
    bool CheckForChallengeCup();               // the room stands; true when there is something to tell
    void AfterChangeRoom();                    // a room is finished, and it wasn't the last
    void Leave();
    static void TellOfFinishedRoom(int roomId);  // when no other follows

    // True while files are missing; they are fetched if there is a network.
    bool TryDownload(int roomId, bool popWin);
    static DownloadUtils::FileList GetResAll(int roomId);

    void Debug_ForceRefreshHotel();
    void Debug_ClearChallengeCupData();
    static void Debug_SetRandomHotelId(int mapId);

private:
    static Tables::LevelData NextLevel();
    static void CatchUpWithFinishedRooms();

    void OnEnterRoom();
    static void InitChallengeCupMap();
    bool WaitsForDownload(int roomId);
    Routine SpinAfterWelcome();
    Routine Spin(float delay);
    void EndRoulette();
    void OnHotelAnnounced();
    void CheckHotelResAndTryPopLackResUi();

    void OnDownloadVersionFileFailed() override;
    void OnDownloadResFailed() override;
    void OnDownloadFinished() override;
    void OnDownloading(float rate) override { DownloadProgress = rate; }

    ModelHome _homeModel;
    std::vector<Row<Maps>> _mapsPool;
    RoutineHandle _roulette;
    bool _dialogAllCompletedShowed = false;
};

}  // namespace ChallengeCup
