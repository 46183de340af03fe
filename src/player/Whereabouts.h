#pragma once
#include <memory>
#include <vector>

#include "app/core/Manager.h"
#include "app/core/Registered.h"
#include "engine/core/Delegate.h"
#include "player/LevelEnums.h"

class HotelLevelRewardModel;
class HotelMapTimeRewardModel;
class HotelUpgradeModel;

// Where the player is: on which level, map and world, with the models of that map. The game's is the ClientMgr, which
// knows the map itself too.
class Whereabouts : public Manager<Whereabouts> {
public:
    static constexpr const char* TypeName = "ClientMgr";
    static constexpr int FirstMapId = 11, FirstLevelId = 11001;

    struct Maker {
        std::unique_ptr<Whereabouts> (*Make)();
    };
    static std::unique_ptr<Whereabouts> MakeForGame();

    Whereabouts();
    ~Whereabouts() override;

    // Called once a frame: AddTick({this, &HotelUpgradeModel::Tick}).
    using Ticked = Delegate<void(float seconds)>;
    void AddTick(Ticked one) { _ticked.push_back(std::move(one)); }
    void RemoveTick(const Ticked& one);

    int CurLevelId() const;  // map * 1000 + number
    void SetCurLevelId(int levelId);
    int CurMapId() const { return CurLevelId() / 1000; }
    int CurWorldId() const { return CurLevelId() / 10000; }
    int CurLevel() const;    // the number that the player reads: it goes on growing on a finished map
    int MaxWorldID() const;  // of the highest map of the main line that is unlocked; 0 when none is
    bool IsMapMain() const { return CurMapMode == eMapMode::Main; }
    bool IsInActivityMap() const;
    eMapMode CurActivityMapType() const;

    eMapMode CurMapMode = eMapMode::Main;
    int NextWorldId = 1;       // whose picture the loading window shows
    bool IsInTheGame = false;  // a level has been started
    bool AnyUpgradeToDisplay = false;

    // Of the map that is built; none without one.
    std::shared_ptr<HotelUpgradeModel> UpgradeModel;
    std::shared_ptr<HotelLevelRewardModel> LevelRewardModel;
    std::shared_ptr<HotelMapTimeRewardModel> MapTimeRewardModel;

private:
    void OnFrame() override;

    int _curLevelId = FirstLevelId;
    std::vector<Ticked> _ticked;
};
