/*
 * Turns one building node of the fairground into a view of its mission. Init ties the node to its
 * row by name; Refresh then derives a state from the clock and the mission, and that state decides
 * which marks show and what a tap does. A tap on a completed building finishes the mission, reads
 * the state again and sends a drum to the window's car. The closing show sets states through
 * SetBuildingState too, without touching the missions behind them.
 */
#include "events/sevendays/views/BuildingItem.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "events/common/missions/GeneralGameMissionModel.h"
#include "events/sevendays/BiUtils.h"
#include "events/sevendays/Missions.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "player/flights/EffectFly.h"

namespace SevenDaysCarnival {

using GeneralGameMission::GeneralGameMissionModel;
using GeneralGameMission::RuntimeMissionState;
using enum BuildingItem::BuildingStateType;

// On false the row stays empty, and since Refresh and the click handler read it unchecked, such a
// building must not be used further.
bool BuildingItem::Init(UICarnivalMain& window) {
    _row = Carnival().Tables().BuildingInfosList.First(&Table::BuildingInfos::BuildingNodeName, Host().Name);
    if (!_row) return false;
    _window = window;
    Host().Get<Image>("Icon")->SetSprite("UISevenDaysAtlas/" + _row->Icon);
    window.BindClick(Host(), {this, &BuildingItem::OnClickBuilding});
    return true;
}

// The state is set first because the New mark depends on it: just an open, unfinished and unviewed
// building gets one.
void BuildingItem::Refresh() {
    SetBuildingState(GetStateTypeFromMission(), true);
    SetNew(_state == TypeNormal && !Carnival().IsMissionViewed(_row->MissionId));
}

BuildingItem::BuildingStateType BuildingItem::GetStateTypeFromMission() {
    _mission = GeneralGameMissionModel::Instance().FindMission(ConstDefine::MissionGroupTag, _row->MissionId);
    if (!_mission) {
        Ferrunkit::DebugUtil::LogError("CfgId : {0} 的 Mission 未找到", _row->MissionId);
        return TypeUnknownException;
    }
    // The clock is asked before the mission, which counts progress even before its unlock moment.
    // One completed early therefore still shows as locked until then.
    if (Carnival().NowStamp() < Carnival().UnlockMoment(*_mission)) return TypeLock;
    switch (_mission->State()) {
        case RuntimeMissionState::StateRunning: return TypeNormal;
        case RuntimeMissionState::StateCompete: return TypeComplete;
        case RuntimeMissionState::StateFinish: return TypeFinish;
        default:
            Ferrunkit::DebugUtil::LogError("异常的任务状态 {0} runtimeId {1} cfgId: {2}", int(_mission->State()),
                                           _mission->RuntimeId(), _mission->PrototypeCfgId());
            return TypeUnknownException;
    }
}

// Changes the stored state and the marks, never the mission. Without withCompleteFlag a complete
// building glows but offers no drum, as the closing show needs.
void BuildingItem::SetBuildingState(BuildingStateType state, bool withCompleteFlag) {
    _state = state;
    Host().Get<Image>("Icon")->Grey = state == TypeLock;
    Host().Find("Lock")->SetActive(state == TypeLock);
    Host().Find("Stamp")->SetActive(state == TypeFinish);
    Host().Find("OilDrum")->SetActive(state == TypeComplete && withCompleteFlag);
    Host().Find("vfx_Glow")->SetActive(state == TypeComplete);
}

void BuildingItem::SetNew(bool isNew) {
    _isNew = isNew;
    Host().Find("New")->SetActive(isNew);
}

void BuildingItem::MarkViewed() {
    SetNew(false);
    Carnival().SetMissionViewed(_row->MissionId);
}

SpritePtr BuildingItem::IconSprite() const { return Host().Get<Image>("Icon")->Picture(); }

int BuildingItem::GotScore() const {
    return _state == TypeFinish && AdditionOf(*_mission) ? AdditionOf(*_mission)->Score : 0;
}

uint64_t BuildingItem::GetUnLockCountdownStamp() const {
    if (_state != TypeLock) return 0;
    uint64_t now = Carnival().NowStamp();
    // The stamps are unsigned, so the larger is taken before subtracting. With an unlock at 100
    // and now at 105 this gives 105 - 105 = 0 instead of a huge number; that happens when the
    // moment passes while the building still shows as locked.
    return std::max(Carnival().UnlockMoment(*_mission), now) - now;
}

void BuildingItem::OnClickBuilding() {
    // Indexed by the state's number, so the order must match BuildingStateType: TypeComplete is 2
    // and reports "finish".
    static constexpr const char* reportedAs[] = {"close", "open", "finish", "receive", "TypeUnknownException"};
    BiUtils::SendBuildingClick(_row->BuildingNodeName, reportedAs[size_t(_state)]);
    switch (_state) {
        case TypeLock:
            if (_window->IsIdle()) _window->ShowBuildingTip(*this);
            break;
        case TypeNormal:
            if (_window->IsIdle()) ShowDetail();
            break;
        case TypeComplete:
            // Fuel may also be collected while earlier drums are in flight, since the coming drive
            // waits for those that join.
            if (_window->IsIdle() || _window->State() == CarnivalState::StateSupFuel) CollectFuel();
            break;
        case TypeFinish: break;
        case TypeUnknownException: Ferrunkit::DebugUtil::LogError("异常的Building状态{0}", reportedAs[size_t(_state)]);
    }
}

void BuildingItem::ShowDetail() {
    if (!_mission) return;
    MarkViewed();
    _window->ShowMissionDetail(*this);
}

void BuildingItem::CollectFuel() {
    // When the mission can't be finished, nothing changes and no drum flies.
    if (!GeneralGameMissionModel::Instance().TryFinishMission(*_mission)) return;
    SetBuildingState(GetStateTypeFromMission(), true);
    MarkViewed();
    Carnival().RefreshRedPoint();
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    _window->SupFuelToCar(Original(resources.LoadResource<Template>("UI/EventBPCarnival2022/vfx_FlyTrail_OilDrum")),
                          *Host().Find("OilDrum"));
    BiUtils::SendFinishMissionAndProgress(_row->MissionId, Carnival().FinishedMissionCount());
}

// The button goes off here and ShowForEnd leaves it off, so buildings that spring up in the
// closing show take no taps.
void BuildingItem::HideForEnd() {
    SetNew(false);
    GetComponent<Button>()->SetEnabled(false);
    GetComponent<Animator>()->SetEnabled(false);
    Host().SetActive(false);
}

// Grows from nothing to 1.2 times its size in 0.5 seconds and settles to full size in another 0.2.
void BuildingItem::ShowForEnd() {
    Host().SetActive(true);
    Host().SetLocalScale(0);
    Tween::Sequence()
        .Append(Tween::Scale(Host(), 1.2f, 0.5f).SetEase(Ease::OutBack))
        .Append(Tween::Scale(Host(), 1, 0.2f))
        .SetOwner(this);
}

}  // namespace SevenDaysCarnival
