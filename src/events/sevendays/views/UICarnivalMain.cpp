/*
 * Runs the carnival's main window: it builds the parts from the scene, keeps the state and the
 * car's score, and answers what is in view and what is near. PrivateAwake wires up the parts, then
 * OnOpenWindow fills them, places the car and starts the opening sequence. The score is the sum of
 * what the buildings have got; together with the arrived point's id from the model it tells where
 * the car stands and how far it may go. The state gates scrolling, leaving and help, so it should
 * change through SetState. Each tick updates the arrows.
 */
#include "events/sevendays/views/UICarnivalMain.h"

#include <algorithm>

#include "app/core/BackKeyGuard.h"
#include "app/core/DebugUtil.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "events/sevendays/BiUtils.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "events/sevendays/views/BuildingItem.h"
#include "events/sevendays/views/CarActorItem.h"
#include "events/sevendays/views/Popups.h"
#include "events/sevendays/views/RouteNodeItem.h"
#include "events/sevendays/views/SubUICharacterStage.h"
#include "events/sevendays/views/TopLayer.h"
#include "meta/home/UIMainGroupController.h"
#include "player/flights/CurrencyUtils.h"
#include "player/scene/SceneFsm.h"
#include "ui/common/BlockInput.h"
#include "ui/lists/ScrollHelpers.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/UIRoot.h"

namespace SevenDaysCarnival {

using Ferrunkit::DebugUtil;

WINDOW_CLASS_AT(UICarnivalMain, UICarnivalMain::Path)

static bool IsCarnivalBusy() { return UICarnivalMain::Instance() && !UICarnivalMain::Instance()->IsIdle(); }
// The check is true while the window is open in a state other than StateNormal; a closed carnival
// isn't busy.
static const Registered<BackKeyGuard> NAMELESS{{"the carnival's car drives", &IsCarnivalBusy}};

void UICarnivalMain::OpenUI() {
    // The launch is tried first because IsLaunched, read next, depends on how it went. The
    // Instance check keeps a second call from opening a second window.
    Carnival().TryLaunch();
    if (Carnival().IsLaunched() && !Instance()) UIManager::Instance().OpenWindow(Path, UIWindowType::Normal);
}

Ref<UICarnivalMain> UICarnivalMain::Instance() {
    return UIManager::Instance().GetOpenedWindowByPath<UICarnivalMain>(Path);
}

// --- Its life -------------------------------------------------------------------------------------------------------

template <class Part>
static Ref<Part> AddPart(UICarnivalMain& window, std::string_view path) {
    Part& part = window.FindObj(path)->Add<Part>();
    part.Init(window);
    return &part;
}

void UICarnivalMain::PrivateAwake() {
    // The scroll view has to come first: the car, the buildings and the route are looked up in its
    // content, and a route point asks ViewPos, which measures against it, while it is set up.
    _scroll = GetItem<ScrollRect>("Root/SilderGroup");
    _topLayer = AddPart<SubUITopLayerGroup>(*this, "Root/UIGroup");
    _detail = AddPart<SubUIMissionDetailInfo>(*this, "Root/UIGroup/BuildingInfo");
    _buildingTip = AddPart<SubUIBuildingTip>(*this, "Root/UIGroup/Tip");
    _stage = AddPart<SubUICharacterStage>(*this, "Root/UIGroup/CharacterStage");
    _car = FindObj("CarActor", _scroll->Content.Get())->Add<CarActorItem>();
    _car->Init();
    MakeBuildings();
    MakeRoute();
}

void UICarnivalMain::MakeBuildings() {
    for (const Ref<Node>& place : FindObj("BuildingGroup", _scroll->Content.Get())->Children()) {
        DebugUtil::Log("Init Building Item {0}", place->Name);
        auto& building = place->Add<BuildingItem>();
        // Only buildings with a row enter the list; the others are switched off, so later loops
        // needn't check for a missing row.
        if (building.Init(*this)) {
            _buildings.push_back(building);
        } else {
            DebugUtil::LogWarning("the carnival's building {0} has no row", place->Name);
            place->SetActive(false);
        }
    }
}

void UICarnivalMain::MakeRoute() {
    for (const Ref<Node>& place : FindObj("MovingGroup", _scroll->Content.Get())->Children()) {
        DebugUtil::Log("Init Route Item {0}", place->Name);
        auto& node = place->Add<RouteNodeItem>();
        if (node.Init(*this)) {
            _route.push_back(node);
        } else {
            DebugUtil::LogWarning("无效的路径点{0}", place->Name);
            place->SetActive(false);
        }
    }
    // PlaceCar takes the first point above the score, so the route must rise by score. The id
    // settles ties: (20, 3) comes before (20, 5).
    std::ranges::sort(_route, {}, [](const auto& node) { return std::pair(node->NeedScore(), node->Id()); });
}

void UICarnivalMain::OnOpenWindow(const Args&) {
    UIMainGroupController::Close();
    // The owner is the key by which OnCloseWindow takes these counters back.
    CurrencyUtils::Push({.CurrencyType = TopCurrencyType::Coin | TopCurrencyType::Diamond,
                         .LayoutSortingOrder = GetComponent<Canvas>()->Order() + 1,
                         .CurrencyPadding = LayoutGroup::Edges{.Left = 50, .Top = 15},
                         .CurrencyChildAlignment = Vec2(0, 1),
                         .Owner = this},
                        false, true, 0);  // at once: counters that are still leaving would push these over the title
    AudioManager::PlayMusic(ConstDefine::bgmName);
    CountDownCarnival(*GetItem<Label>("Root/UIGroup/TitleBG/Timer"), {this, &UICarnivalMain::OnTimeUp});
    SetState(CarnivalState::StateNormal);
    for (const auto& building : _buildings) building->Refresh();
    // PlaceCar picks the car's next goal by this sum, so it must be counted first.
    CountScore();
    PlaceCar();
    Carnival().RefreshLastNewUnlockBuildingTime();
    _stage->BeginTips();
    StartRoutine(OpenWindowsActing());
    BiUtils::SendMainUIShow();
}

void UICarnivalMain::OnCloseWindow(bool) {
    // Stands before the early return, so the counters go back on each way out, a change of scene
    // included.
    CurrencyUtils::TakeBack(this);
    const SceneFsm& scenes = SceneFsm::Instance();
    bool isAtHome = scenes.GetCurrSceneType() == SceneType::Home || scenes.GetCurrSceneType() == SceneType::Chapter;
    if (!isAtHome || scenes.IsChanging()) return;  // the way to another scene has closed it
    Ref<UIMainGroupController> home = UIMainGroupController::Instance();
    // OnOpenWindow closed home's buttons, so they may have to be made anew. Home's music is
    // started again too, as the carnival had put on its own.
    if (!home) home = UIMainGroupController::Show();
    if (home) home->PlayCurMapBgm();
}

void UICarnivalMain::SetState(CarnivalState state) {
    _state = state;
    // Reads the state just set, so the order of these two lines matters: the player can scroll in
    // StateNormal alone.
    _scroll->SetEnabled(IsIdle());
}

void UICarnivalMain::OnTimeUp() {
    if (IsIdle()) StartRoutine(PlayCongratulations());
}

// --- The car --------------------------------------------------------------------------------------------------------

void UICarnivalMain::CountScore() {
    // Counts from zero, so that calling it again doesn't add the same score twice.
    _carActorScore = 0;
    for (const auto& building : _buildings) _carActorScore += building->GotScore();
}

void UICarnivalMain::PlaceCar() {
    Node& car = _car->Host();
    // If no point has the arrived id, the car stays where the scene has put it.
    for (const auto& node : _route) {
        if (node->Id() == Carnival().ArrivedRouteNodeId()) car.SetPosition(node->Host().Position());
    }
    // Strictly greater: with points at 10, 25 and 40 and a score of 25, the next is the one at 40.
    auto next = std::ranges::find_if(_route, [this](const auto& node) { return node->NeedScore() > _carActorScore; });
    // The direction runs from the car to that point, so the car must already be in place. Past the
    // last point it is the zero vector.
    _car->SetCarState(next == _route.end() ? Vec3() : (*next)->Host().Position() - car.Position(), false);
    _scroll->SetPosition(_scroll->PositionFor(car, {}));
}

UICarnivalMain::RouteNodes UICarnivalMain::NodesAhead() const {
    RouteNodes ahead;
    for (const auto& node : _route) {
        // With points 1 to 4 at scores 10, 20, 30 and 50, arrival at 2 and a score of 35, the
        // result is point 3 alone. The list keeps the order of the route.
        if (node->Id() > Carnival().ArrivedRouteNodeId() && node->NeedScore() <= _carActorScore) ahead.push_back(node);
    }
    return ahead;
}

// --- Tips -----------------------------------------------------------------------------------------------------------

void UICarnivalMain::ShowMissionDetail(BuildingItem& building) {
    HideAllRewardTips();
    _detail->ShowMissionDetail(building);
}

void UICarnivalMain::ShowBuildingTip(BuildingItem& building) {
    Vec2 at = ViewPos(building.Host());
    // A building at (-120, 80) gives 2, one at (-120, -80) gives 3. A coordinate of exactly 0
    // counts as left or below.
    int quadrant = at.Y > 0 ? (at.X > 0 ? 1 : 2) : (at.X > 0 ? 4 : 3);
    HideAllRewardTips();
    _buildingTip->OpenTip(building, quadrant);
}

void UICarnivalMain::HideAllRewardTips() {
    for (const auto& node : _route) {
        if (node->Box()) node->Box()->HideTips();
    }
}

bool UICarnivalMain::AnyRewardTipShow() const {
    return std::ranges::any_of(_route, [](const auto& node) { return node->Box() && node->Box()->TpsIsShow(); });
}

// The figure on the stage waits for this to turn false before it starts its next line.
bool UICarnivalMain::AnyPopup() const { return _buildingTip->IsPopup() || _detail->IsPopup() || AnyRewardTipShow(); }

// --- The view -------------------------------------------------------------------------------------------------------

Vec2 UICarnivalMain::ViewPos(const Node& node) const { return node.PlacementIn(_scroll->Host()).Origin.Flat(); }
// Tests the node's origin and not its outline, so a building may count as out of view while its
// edge still shows.
bool UICarnivalMain::InViewPort(const Node& node) const { return _scroll->Host().Area().Contains(ViewPos(node)); }

UICarnivalMain::Buildings UICarnivalMain::BuildingsFromTheLeft() const {
    // Sorts a copy, as the guide relies on the scene order of _buildings for its first one. The
    // stable sort keeps that order for equal X.
    Buildings sorted = _buildings;
    std::ranges::stable_sort(sorted, {}, [this](const auto& building) { return ViewPos(building->Host()).X; });
    return sorted;
}

Ref<BuildingItem> UICarnivalMain::NearestCompleteBuilding() const {
    auto distance = [this](const Ref<BuildingItem>& building) { return ViewPos(building->Host()).Length(); };
    Ref<BuildingItem> nearest;
    for (const auto& building : _buildings) {
        // Distance is from the middle of the view, in both directions. On a tie the earlier
        // building stays; without a complete one the result is null.
        if (building->IsCompleteBuilding() && (!nearest || distance(building) < distance(nearest))) nearest = building;
    }
    return nearest;
}

// An arrow points to fuel while none is in sight.
void UICarnivalMain::OnViewPortChanged() {
    auto showsFuel = [this](const auto& building) {
        return building->IsCompleteBuilding() && InViewPort(building->Host());
    };
    Ref<BuildingItem> nearest = NearestCompleteBuilding();
    // One complete building in view is enough to hide both arrows, even if others lie outside.
    if (!nearest || std::ranges::any_of(_buildings, showsFuel)) return _topLayer->HideOutViewArrow();
    _topLayer->SetOutViewArrow(ViewPos(nearest->Host()));
}

void UICarnivalMain::AimNearestCompleteBuilding() {
    Ref<BuildingItem> nearest = NearestCompleteBuilding();
    if (!nearest) return;
    // Stops an aim still under way, so that two routines don't pull the view to different places.
    _aiming.Stop();
    _aiming = StartRoutine(Aim(nearest->Host()));
}

Routine UICarnivalMain::Aim(Ref<Node> target, std::optional<float> seconds) {
    // A local of the routine, so the hold lasts across the wait below until the scrolling is done.
    Hold input = BlockInput();
    co_await Common::ScrollRectMemberUtils::TryAimMemberToCenter(target, seconds);
}

Routine UICarnivalMain::AimCar(std::optional<float> seconds) { return Aim(_car->Host(), seconds); }

// --- For its guide --------------------------------------------------------------------------------------------------

Ref<Node> UICarnivalMain::FirstBuild() const { return _buildings.empty() ? nullptr : &_buildings.front()->Host(); }
Ref<Node> UICarnivalMain::MissionDesc() const { return _detail->MissionDescribeTransform(); }
Ref<Node> UICarnivalMain::StageTransform() const { return _stage->Host(); }
// Needs at least one building, as front() of an empty list is undefined. FirstBuild returns null
// in that case and can be asked first.
void UICarnivalMain::GuideOpenFirstBuildingDetail() { _buildings.front()->ShowDetail(); }
void UICarnivalMain::GuideCloseBuildingDetail() { _detail->OnClickClose(); }

Ref<RewardBoxItem> UICarnivalMain::GetRewardBox(int rewardBoxIndex) const {
    Ref<RewardBoxItem> box;
    for (const auto& node : _route) {
        // Counts down on visible boxes alone, since && skips the decrement for the rest. Index 2
        // with boxes A, B and C: A is taken and 1 remains, B is taken and 0 remains, C is passed
        // over, so B is returned. Index 5 ends on C, and 0 gives none.
        if (node->IsRewardBoxShow() && rewardBoxIndex-- > 0) box = node->Box();
    }
    return box;
}

}  // namespace SevenDaysCarnival
