#pragma once
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

// What kind of map the player is on.
enum class eMapMode { All = -1, Main, Sakura, Extreme, ChallengeCup, Halloween = 5 };

// Which level, map and world the player is on, and everything that belongs to the running level.
class ClientMgr : public Manager<ClientMgr> {
public:
    static constexpr const char* TypeName = "ClientMgr";
    static constexpr int FirstLevelId = 11001;

    void Init();  // at the start of the game

    // Called once a frame: AddTick({this, &HotelUpgradeModel::Tick}).
    using Ticked = Delegate<void(float seconds)>;
    void AddTick(Ticked one) { _ticked.push_back(std::move(one)); }
    void RemoveTick(const Ticked& one);

    int CurLevelId() const { return _curLevelId; }  // map * 1000 + number
    void SetCurLevelId(int levelId) { _curLevelId = levelId; }
    int CurMapId() const { return _curLevelId / 1000; }
    int CurWorldId() const { return _curLevelId / 10000; }
    int MaxWorldID() const;  // of the highest map of the main line that is unlocked; 0 when none is

    void BeforeEnterHome();  // from the login
    void UpdateHomeUserTag();
    void DisposeModel();  // the running level's

    eMapMode CurMapMode = eMapMode::Main;
    bool FirstEnterGame = false;  // the player has never been here before
    bool LoginIntoGame = false;   // home is being entered from the login
    bool IsInTheGame = false;     // a level has been started
    bool IsStartPlay = false;     // it is about to
    bool IsHomeUser = false;      // came for the rooms rather than for the levels

private:
    void OnFrame() override;
    void OnRoomReady() { LoginIntoGame = false; }

    int _curLevelId = FirstLevelId;
    std::vector<Ticked> _ticked;
};
