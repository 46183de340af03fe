#pragma once
#include "config/core/LevelTables.h"
#include "player/Whereabouts.h"
#include "save/records/StorageMaps.h"

class CleanerRobot;
class CyberRobot;
class HotelCableCar;
class HotelElevator;
class HotelLevelCollection;
class HotelMapBaseController;
class HotelTaxi;
class LevelHud;
class Musician;
class Receptionist;
class SimpleScenodePool;
class Waiter;
class Witch;
enum class LevelDifficulty;

// The map that is built, the road into a level and out of it, and where the player is.
class ClientMgr : public Whereabouts {
public:
    static ClientMgr& Instance() { return static_cast<ClientMgr&>(Whereabouts::Instance()); }

    ClientMgr();
    ~ClientMgr() override;
    void Init();  // at the start of the game
    void ReadStorage();
    static SimpleScenodePool& ScenodePool() { return *Instance()._scenodePool; }  // shared by all windows

    bool IsUseElevatorEnterAndExit() const;
    ::LevelDifficulty LevelDifficulty() const;
    bool IsBuyingChance() const;  // a lost level waits for the player to go on or to give up

    // --- What is saved ----------------------------------------------------------------------------------------------
    int MaxLevel() const;
    void SetMaxLevel(int levelId);
    int LastFightLevelId() const;
    void SetLastFightLevelId(int levelId);
    bool ShouldShowLevelReward() const;
    void SetShouldShowLevelReward(bool should);
    bool IsPlayANewGameResetDecoFlag() const;  // a level has been played since the latest piece of decoration
    void SetIsPlayANewGameResetDecoFlag(bool played);

    // --- The road of a level ----------------------------------------------------------------------------------------
    void BeforeEnterHome();  // from the login
    void UpdateHomeUserTag();
    // Builds the map, hidden, in place of the one before; with cache, also the objects that its levels will need.
    void EnterMap(int mapId, bool cache = true, eMapMode mode = eMapMode::Main);
    void CheckLevelCahce();
    void SetKeepWin(int levelId);
    void OnLevelStart();
    void OnLevelEnd(int levelId, bool success);
    int CalMoney();   // what the won level pays
    int PassLevel();  // pays it, goes on to the next one, and says how much that was
    void ClearLevel();
    void QuitLevel();     // back to where the player came from
    void DisposeModel();  // the map's

    // Takes the news of a win: it is true only once, for whoever asks first. LastLevelSuccess stays.
    bool IsLastLevelSuccess() { return std::exchange(_isLastLevelSuccess, false); }
    void SetIsLastLevelSuccess(bool success) { _isLastLevelSuccess = success; }

    // --- What decorating costs --------------------------------------------------------------------------------------
    int RoomLockNodesNeedStar(int roomId) const;  // for all that the player doesn't own yet
    int MapLockNodesNeedStar(int mapId) const;
    int OriginDecorNodePrice(int roomId) const;
    int DecorCurrentBuyNodeMinNeed(int roomId);
    void SetDecorCurrentBuyNodeMinNeed(int roomId, int count);
    void RoomDataTransferCheck();  // repairs rooms of the save that hold the pieces of another room

    // --- The map that is built; each is none where the map has none -------------------------------------------------
    Ref<HotelMapBaseController> MapBaseController;
    Ref<HotelLevelCollection> LevelCollection;
    Ref<LevelHud> HotelGameUIController;
    Ref<::Waiter> Waiter;
    Ref<::Receptionist> Receptionist;
    Ref<::Musician> Musician;
    Ref<::Witch> Witch;
    Ref<::CleanerRobot> CleanerRobot;
    Ref<::CyberRobot> CyberRobot;
    Ref<HotelTaxi> hotelTaxi;
    Ref<HotelCableCar> hotelCableCar;
    Ref<HotelElevator> hotelElevator;

    int64_t EnterGameTimeStamp = 0;
    bool FirstEnterGame = false;  // the player has never been here before
    bool LoginIntoGame = false;   // home is being entered from the login
    bool IsMainUIReady = false;   // home's window for decorating is open
    bool IsStartPlay = false;     // it is about to
    bool IsHomeUser = false;      // came for the rooms rather than for the levels
    bool LastLevelSuccess = false, LastLevelFail = false;
    bool CanShowAd = false;     // on the way out of a level
    bool IsBuyingItem = false;  // the window for it is open
    bool IsDynamicDifficultyEnabled = false, IsABTestEnableDynamicDifficulty = false;
    bool IsLevelOrderAccelerate = false;  // guests hurry when nothing is left to do
    bool InKeepWinActivity = false;
    Shared<StorageKeepWin> CurKeepWinStorage;

    // --- For the debug panel ----------------------------------------------------------------------------------------
    bool Debug_PatienceInfinite = false, Debug_LevelTimeInfinite = false, Debug_OnlyCreateCustomGuestAvatar = false;
    LevelType DebugAllLevelType = LevelType::Normal;
    bool Debug_AllLevelIsTopspeed() const { return DebugAllLevelType == LevelType::TopSpeed; }
    bool Debug_AllLevelIsEndless() const { return DebugAllLevelType == LevelType::Endless; }
    void DEBUG_SetMaxLevel(int mapId, int levelId);

private:
    void OnRoomReady() { LoginIntoGame = false; }
    void OnBuyNode() { SetIsPlayANewGameResetDecoFlag(false); }
    void AnswerTheTables();
    void CloseMap();
    void ReportInvitation();

    bool _isLastLevelSuccess = false;
    std::shared_ptr<SimpleScenodePool> _scenodePool;
};
