#include "level/ClientMgr.h"

#include <algorithm>

#include "app/core/BackKeyGuard.h"
#include "app/core/DebugUtil.h"
#include "app/core/EventDispatcher.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Text.h"
#include "engine/scene/Clock.h"
#include "meta/scene/SceneFsm.h"
#include "save/Save.h"
#include "ui/common/BackKey.h"
#include "ui/window/UIRoot.h"

static const Registered<BackKeyGuard> NAMELESS{
    {"a level runs", [] { return ClientMgr::HasInstance() && ClientMgr::Instance().IsInTheGame; }, true}};

void ClientMgr::Init() {
    _curLevelId = std::max<int>(FirstLevelId, Save::Hotel().MaxLevel);
    UIRoot::Instance().mRoot->GetOrAdd<CheckChain>();
    EventDispatcher::Instance().AddEventListener(EventEnum::OnHomeUIInitOver, {this, &ClientMgr::OnRoomReady});
    HotelConfigManager::Instance().CurMapId.Set({this, [this] { return CurMapId(); }});
    HotelConfigManager::Instance().IsExtremeMode.Set({this, [this] { return CurMapMode == eMapMode::Extreme; }});
}

int ClientMgr::MaxWorldID() const {
    int highest = 0, world = 0;
    for (auto map : Save::Hotel().Maps) {
        if (!map->Unlock || map->MapId <= highest || !WorldConfigModel::GetConfigMap(map->MapId, true)) continue;
        highest = map->MapId;
        world = map->LevelId / 10000;
    }
    return world;
}

void ClientMgr::RemoveTick(const Ticked& one) {
    auto place = std::ranges::find(_ticked, one);
    if (place != _ticked.end()) _ticked.erase(place);
}

void ClientMgr::OnFrame() {
    std::erase_if(_ticked, [](const Ticked& one) { return !one; });  // whose object is gone
    for (auto& one : std::vector(_ticked)) Guarded("a tick", [&] { one(Clock::Instance().Delta()); });
}

void ClientMgr::BeforeEnterHome() {
    LoginIntoGame = true;
    SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Home});
}

void ClientMgr::UpdateHomeUserTag() {
    std::string creative = Save::Common().Marketing.Creative;
    IsHomeUser = LowerCase(creative).find("home") != creative.npos;
}

void ClientMgr::DisposeModel() { IsInTheGame = false; }

int ClientMgr::CurLevelId() const { return _curLevelId; }
void ClientMgr::SetCurLevelId(int levelId) { _curLevelId = levelId; }
void ClientMgr::OnPause(bool) {}
