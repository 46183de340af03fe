/*
 * Runs the carnival from launch to settlement on top of the saved data, the shared mission system
 * and the configuration tables. Init binds the hooks; TryLaunch opens the event once level, time
 * and route allow; CheckAtHome then shows the welcome or ends what is over. Missions open at
 * offsets from the launch stamp, and at settlement each finished one counts a point towards the
 * route's nodes, whose boxes ArriveRouteNode grants. TryOver settles when time runs out or the
 * last node is reached. State changes go through SetState, so the red point and entrance follow.
 */
#include "events/sevendays/SevenDaysCarnivalModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "engine/data/Format.h"
#include "engine/scene/Clock.h"
#include "events/common/frame/Utils.h"
#include "events/common/missions/GeneralGameMissionModel.h"
#include "events/sevendays/BiUtils.h"
#include "events/sevendays/Missions.h"
#include "events/sevendays/views/Popups.h"
#include "events/sevendays/views/UIEntrance.h"
#include "level/ClientMgr.h"
#include "meta/home/entrances/UIEntrance.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "player/HotelUtils.h"
#include "player/progress/ControlCenterModel.h"
#include "save/Save.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"

namespace SevenDaysCarnival {

using ConstDefine::MissionGroupTag;
using GeneralGameMission::GeneralGameMissionModel;
using GeneralGameMission::MissionPtr;
using GeneralGameMission::RuntimeMissionState;
using enum SevenDaysCarnivalType;

static const Registered<StartStep> NAMELESS{{SevenDaysCarnivalModel::TypeName, [] { Carnival().Init(); }}};

static const Rows<Table::RoteNodeInfos>& Route() { return SevenDaysCarnivalModel::Tables().RoteNodeInfosList; }

// Ids must rise by one in table order: 1, 2, 3 passes, 1, 2, 4 doesn't, and neither does an empty
// route.
static bool IsRouteWhole() {
    auto hasGap = [](const auto& node, const auto& next) { return next->Id != node->Id + 1; };
    return !Route().empty() && std::ranges::adjacent_find(Route(), hasGap) == Route().end();
}

static Rewards::Items BoxOf(const Table::RoteNodeInfos& node) {
    // BoxName decides: a node without one gives nothing, even if its row lists rewards.
    return node.BoxName.empty() ? Rewards::Items() : Rewards::Of(node.RewardIds, node.RewardCounts);
}

void SevenDaysCarnivalModel::Init() {
    TaskSystem::Model::Instance().RegiterTaskNode(*this);
    Tables().InitConfig();
    _ttl = Core() ? uint64_t(Core()->Ttl) : 0;
    GeneralGameMissionModel::Instance().RegisterMissionDependentModule(
        {this, &SevenDaysCarnivalModel::OnGeneralGameMissionStorageReloaded});
    // Init may run again; the exchange keeps the listener from being added twice. From here on
    // StateType reads the save instead of answering TypeUnInit.
    if (!std::exchange(_isBound, true)) {
        EventDispatcher::Instance().AddEventListener(EventEnum::SomeGeneralMissionCompleted,
                                                     {this, &SevenDaysCarnivalModel::OnSomeGeneralMissionComplete});
    }
    ControlCenterModel::LogoutEntrance(MissionGroupTag, _entranceUid);
    _entranceUid = ControlCenterModel::RegisterEntrance(MissionGroupTag, &UIEntrance::IsShow, &UIEntrance::Create);
    RefreshMission();
}

void SevenDaysCarnivalModel::OnGeneralGameMissionStorageReloaded() {
    if (IsLaunched()) return RefreshMission();
    TryLaunch();
}

Row<Table::Core> SevenDaysCarnivalModel::Core() { return Tables().CoreList.empty() ? nullptr : Tables().CoreList[0]; }
StorageSevenDaysCarnival& SevenDaysCarnivalModel::Data() { return Save::Hotel().SevenDaysCarnival; }

// --- Its life -------------------------------------------------------------------------------------------------------

SevenDaysCarnivalType SevenDaysCarnivalModel::StateType() const {
    return _isBound ? SevenDaysCarnivalType(Data().State.Get()) : TypeUnInit;
}

void SevenDaysCarnivalModel::SetState(SevenDaysCarnivalType state) {
    Data().State = int(state);
    RefreshRedPoint();
    UIEntranceUpdate{{MissionGroupTag}}.Dispatch();
}

void SevenDaysCarnivalModel::TryLaunch() {
    if (!MayLaunch || StateType() != TypeNotLaunch || !Core()) return;
    if (!HotelUtils::IsArrivedLevel(Core()->UnlockLevel)) return;
    // It wraps when the device's clock stands before the installation, and that launches too.
    uint64_t sinceInstall = uint64_t(Clock::Instance().UtcSeconds()) - Save::Common().InstalledAt.Get() / 1000;
    // Both sides are seconds, and the wait must be exceeded: an offset of 3600 still holds at 3600
    // and opens at 3601.
    if (sinceInstall <= uint64_t(Core()->UnlockTimeOffset)) return;
    if (!IsRouteWhole()) return Ferrunkit::DebugUtil::LogWarning("the carnival stays closed: its route has a gap");
    Launch();
}

// Sets the stamp before the state because SetState's red point works out unlock moments from it,
// and the state before RefreshMission because that returns at once unless launched.
void SevenDaysCarnivalModel::Launch() {
    Data().ArrivedRouteNodeId = -1;
    Data().LaunchTimeSecStamp = NowStamp();
    SetState(TypeLaunched);
    RefreshMission();
}

bool SevenDaysCarnivalModel::TryOver() {
    if (StateType() == TypeComplete || StateType() == TypeDismissed) return true;
    if (!IsLaunched() || !Core()) return false;
    // With a launch at 1000 and a life of 600 it still runs at 1600 and settles from 1601.
    // Reaching the last node ends it sooner.
    if (NowStamp() <= LaunchTimeSecStamp() + _ttl && !IsArriveLastNode()) return false;
    Settle();
    return true;
}

// Fuel that nobody has fetched counts too, one point a mission.
void SevenDaysCarnivalModel::Settle() {
    auto& missions = GeneralGameMissionModel::Instance();
    for (const MissionPtr& mission : Missions()) {
        // Each mission is finished if it can be and failed otherwise, so the score must be counted
        // after this loop.
        if (!missions.TryFinishMission(*mission)) missions.TryFailMission(*mission);
    }
    int score = FinishedMissionCount();
    std::vector<int> itemIds, counts;
    for (const auto& node : Route()) {
        // Nodes above the stored place with enough score are reached in turn: from node 2 with
        // score 5, a node 3 that asks 4 is taken and a node 4 that asks 6 isn't. ArriveRouteNode
        // grants the boxes; the lists only feed the window below.
        if (node->Id <= ArrivedRouteNodeId() || node->Score > score) continue;
        ArriveRouteNode(node->Id);
        for (const ItemData& item : BoxOf(*node)) {
            itemIds.push_back(item.Id);
            counts.push_back(item.Count);
        }
    }
    missions.DisActivateMissionGroup(MissionGroupTag);
    SetState(TypeComplete);
    if (itemIds.empty()) return;
    GiftBagOpenController::Open(ChestType::Green, itemIds, counts, nullptr, Localized("UI_carnival_desc_20"));
}

void SevenDaysCarnivalModel::TryDismissed(bool force) {
    if (force || StateType() == TypeComplete) SetState(TypeDismissed);
}

uint64_t SevenDaysCarnivalModel::NowStamp() { return Activity::Utils::GetServerTime() / Activity::Utils::Second; }
uint64_t SevenDaysCarnivalModel::LaunchTimeSecStamp() const { return _isBound ? Data().LaunchTimeSecStamp.Get() : 0; }

uint64_t SevenDaysCarnivalModel::ResidueTtl() const {
    // Neither subtraction can wrap: a server time before the launch counts as no time passed, and
    // one past the end leaves 0. Launch 1000, life 600, now 1450 leaves 150.
    uint64_t elapsed = std::max(NowStamp(), LaunchTimeSecStamp()) - LaunchTimeSecStamp();
    return _ttl - std::min(_ttl, elapsed);
}

// --- At home --------------------------------------------------------------------------------------------------------

std::vector<TaskSystem::TaskEntity> SevenDaysCarnivalModel::FillTasks() {
    return {{CheckSevenDaysCarnivalModel, {this, &SevenDaysCarnivalModel::CheckAtHome}, &TaskSystem::AlreadyShown}};
}

// True only when the welcome opened. The red point is refreshed here because buildings open with
// time alone, without any event. An expired carnival shows no welcome and so gets to TryOver.
bool SevenDaysCarnivalModel::CheckAtHome() {
    TryLaunch();
    if (!IsLaunched() || ClientMgr::Instance().IsInTheGame) return false;
    RefreshRedPoint();
    if (TryPopWelcome()) return true;
    TryOver();
    return false;
}

bool SevenDaysCarnivalModel::TryPopWelcome() {
    auto hasOpenedUnseen = [this](const MissionPtr& mission) {
        bool isAhead = mission->IsRunning() || mission->State() == RuntimeMissionState::StateCompete;
        // Unseen means opened after the last stamp and by now. With that stamp at 1200, a building
        // due at 1000 stays quiet and one due at 1500 brings the tip from 1500 on. This check
        // doesn't move the stamp; RefreshLastNewUnlockBuildingTime does.
        return isAhead && LastNewUnlockBuildingTime() < UnlockMoment(*mission) && NowStamp() >= UnlockMoment(*mission);
    };
    if (ResidueTtl() == 0 || std::ranges::none_of(Missions(), hasOpenedUnseen)) return false;
    UIWelcomeEnterTip::OpenUI();
    return true;
}

void SevenDaysCarnivalModel::RefreshRedPoint() {
    auto hasFuel = [this](const MissionPtr& mission) {
        // Completed but not yet fetched, and only once its building is open, since all missions
        // are created at the launch.
        return mission->State() == RuntimeMissionState::StateCompete && NowStamp() >= UnlockMoment(*mission);
    };
    bool isLit = IsLaunched() && std::ranges::any_of(Missions(), hasFuel);
    Tamberlo::RedPointCenter::Instance().Set(Tamberlo::RedPointKeys::SevenDaysCarnival, isLit);
}

// --- Missions and their buildings -----------------------------------------------------------------------------------

std::vector<MissionPtr> SevenDaysCarnivalModel::Missions() {
    std::vector<MissionPtr> missions = GeneralGameMissionModel::Instance().AllRuntimeMissions();
    std::erase_if(missions, [](const MissionPtr& mission) { return mission->GroupTag() != MissionGroupTag; });
    return missions;
}

int SevenDaysCarnivalModel::FinishedMissionCount() {
    auto isFinished = [](const MissionPtr& mission) { return mission->State() == RuntimeMissionState::StateFinish; };
    return int(std::ranges::count_if(Missions(), isFinished));
}

void SevenDaysCarnivalModel::RefreshMission() {
    if (!IsLaunched()) return;
    auto& missions = GeneralGameMissionModel::Instance();
    if (!missions.HasActivatedGroup(MissionGroupTag)) missions.ActivateMissionGroup(RuntimeMissionGroup::Instance());
    for (const auto& row : Tables().GameMissionList) {
        // Existing missions are skipped, so a repeated call only fills gaps, such as rows new to
        // the table.
        if (missions.FindMission(MissionGroupTag, row->Id)) continue;
        missions.CreateRuntimeMission(MissionGroupTag, Format("SevenDaysMission{0}", row->Id), row->Id, true);
    }
    missions.HandleActiveInherentEvent();  // an account that is bound already counts at once
}

uint64_t SevenDaysCarnivalModel::UnlockMoment(const GeneralGameMission::RuntimeMission& mission) const {
    const SevenDaysCarnivalMissionAddition* addition = AdditionOf(mission);
    return LaunchTimeSecStamp() + uint64_t(addition ? addition->UnlockTimeOffset : 0);
}

bool SevenDaysCarnivalModel::IsMissionViewed(int missionCfgId) const {
    return Data().ViewedMissionCfgIds.Contains(missionCfgId);
}

void SevenDaysCarnivalModel::SetMissionViewed(int missionCfgId) {
    // The check keeps the saved list free of duplicates.
    if (!IsMissionViewed(missionCfgId)) Data().ViewedMissionCfgIds.Add(missionCfgId);
}

uint64_t SevenDaysCarnivalModel::LastNewUnlockBuildingTime() const {
    return _isBound ? Data().LastNewUnlockBuidingTime.Get() : 0;
}

void SevenDaysCarnivalModel::RefreshLastNewUnlockBuildingTime() { Data().LastNewUnlockBuidingTime = NowStamp(); }

// --- The route ------------------------------------------------------------------------------------------------------

int SevenDaysCarnivalModel::ArrivedRouteNodeId() const { return _isBound ? Data().ArrivedRouteNodeId.Get() : 0; }

void SevenDaysCarnivalModel::ArriveRouteNode(int id) {
    // Read before the place is overwritten, or the range below would be empty. The -1 of a fresh
    // launch counts as 0, so going from there to 3 grants nodes 1, 2 and 3; an id at or below the
    // stored one grants nothing.
    int from = std::max(ArrivedRouteNodeId(), 0);
    Data().ArrivedRouteNodeId = id;
    for (const auto& node : Route()) {
        if (node->Id <= from || node->Id > id) continue;
        for (const ItemData& item : BoxOf(*node)) {
            Rewards::Grant({item}, BiUtils::GetItemChangeReason(node->Id, item.Id, item.Count), false);
        }
    }
}

bool SevenDaysCarnivalModel::IsArriveLastNode() const {
    // Also true for an empty route, where no node lies ahead.
    return std::ranges::none_of(Route(), [this](const auto& node) { return node->Id > ArrivedRouteNodeId(); });
}

}  // namespace SevenDaysCarnival
