/*
 * Works out where the player is from a single level id: divided by 1000 it gives the map, by 10000
 * the world, so 21005 is number 5 on map 21 of world 2. The map mode decides where that id comes
 * from: the challenge cup reads it from the save, the other playable modes from the field that
 * SetCurLevelId fills. Set the mode before the level, since both getter and setter look at it.
 * Registered ticks are run here once a frame.
 */
#include "player/Whereabouts.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "engine/scene/Clock.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelMapTimeRewardModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "save/Save.h"

const char* ToText(eMapMode mode) {
    switch (mode) {
        case eMapMode::All: return "All";
        case eMapMode::Main: return "Main";
        case eMapMode::Sakura: return "Sakura";
        case eMapMode::Extreme: return "Extreme";
        case eMapMode::ChallengeCup: return "ChallengeCup";
        case eMapMode::Halloween: return "Halloween";
    }
    return "";
}

// All has a name but can't be played, and a number without a name, such as 4, gives an empty text.
static bool CanBePlayed(eMapMode mode) { return mode != eMapMode::All && *ToText(mode); }

static void RequirePlayable(eMapMode mode) {
    if (!CanBePlayed(mode)) throw std::out_of_range("CurMapMode");
}

std::unique_ptr<Whereabouts> Whereabouts::MakeForGame() {
    const auto& makers = Registered<Maker>::All();
    return makers.empty() ? std::make_unique<Whereabouts>() : makers.front().Make();
}

Whereabouts::Whereabouts() = default;
Whereabouts::~Whereabouts() = default;

void Whereabouts::RemoveTick(const Ticked& one) {
    auto place = std::ranges::find(_ticked, one);
    if (place != _ticked.end()) _ticked.erase(place);
}

void Whereabouts::OnFrame() {
    std::erase_if(_ticked, [](const Ticked& one) { return !one; });  // whose object is gone
    // Runs over a copy, so that a tick may add or remove ticks while it is called; one added now
    // has its first turn in the next frame.
    for (auto& one : std::vector(_ticked)) Guarded("a tick", [&] { one(Clock::Instance().Delta()); });
}

int Whereabouts::CurLevelId() const {
    if (CurMapMode == eMapMode::Main) return _curLevelId;
    RequirePlayable(CurMapMode);
    if (CurMapMode != eMapMode::ChallengeCup) return _curLevelId;
    int mapId = Save::Hotel().StorageChallengeCup.CurrentHotelId;
    int level = HotelMapModel::Instance().GetLatestLevelByMap(mapId);
    // The model may give a bare number below 11001: 3 on map 12 becomes 12003, while 12003 is
    // taken as it is.
    return level >= FirstLevelId ? level : mapId * 1000 + level;
}

void Whereabouts::SetCurLevelId(int levelId) {
    RequirePlayable(CurMapMode);
    _curLevelId = levelId;
    if (IsMapMain()) NextWorldId = CurWorldId();
}

int Whereabouts::CurLevel() const {
    auto& progress = HotelMapModel::Instance();
    // On a finished map number 30 with 5 further levels played reads as 35.
    return CurLevelId() % 1000 + (progress.IsCleanLevel(CurMapId()) ? progress.GetOverLevelCount(CurMapId()) : 0);
}

int Whereabouts::MaxWorldID() const {
    int highest = 0, world = 0;
    for (auto map : Save::Hotel().Maps) {
        if (!map->Unlock || map->MapId <= highest || !WorldConfigModel::GetConfigMap(map->MapId, true)) continue;
        highest = map->MapId;
        world = map->LevelId / 10000;
    }
    if (highest == 0) Ferrunkit::DebugUtil::Log("MaxWorldID error, maxMap null");
    return world;
}

bool Whereabouts::IsInActivityMap() const {
    auto map = WorldConfigModel::GetConfigMap(CurMapId());
    return map && map->IsActivityMap;
}

eMapMode Whereabouts::CurActivityMapType() const {
    auto map = WorldConfigModel::GetConfigMap(CurMapId());
    // A number in the table that has no name, such as 4, counts as Main.
    return map && *ToText(eMapMode(map->ActivityMapType)) ? eMapMode(map->ActivityMapType) : eMapMode::Main;
}
