/*
 * Turns an opened hotel window into a working map. Init drives it in a fixed order: tap areas,
 * paths, facilities, parts, scenery, staff and, if asked, the pool, with later steps reading
 * members that earlier ones filled. Facilities look for their tap areas in _responseAreas, and
 * placing the staff needs the key points, the musician's platform and the parts. Much of what a
 * map lacks is logged or skipped, so a hotel can come up incomplete.
 */
#include <algorithm>
#include <set>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "level/map/MapTransformsController.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/run/HotelLevelAdjuster.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Musician.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/themes/figures/KnightOrPortrait.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "player/progress/HotelMapTimeRewardModel.h"
#include "player/progress/HotelMapUtils.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/figures/OssaController.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

void HotelMapBaseController::Init(Row<Maps> config, bool preCreate) {
    auto& client = ClientMgr::Instance();
    client.DisposeModel();
    client.MapBaseController = this;
    client.LevelCollection = LevelCollection = Host().Add<HotelLevelCollection>(*this);
    SetAllowClickAndDoubleClickMap(true);
    CurMapConfig = config;
    HotelLevelAdjuster::SetCurMapConfig(config);
    RoleScale = config->RoleScale;
    _oldBg = config->ChangeBgPath.empty() ? nullptr : Host().Find(config->ChangeBgPath);
    // Must exist before InitHotelComponents, which reads a tool's upgrade and unlock state from it
    // without a check.
    client.UpgradeModel = std::make_shared<HotelUpgradeModel>(client.CurMapId());

    InitResponseAreas();
    InitPath();
    InitHotelComponents();
    InitParts();
    InitMapRes();
    ReSetEmployees(true);
    // Comes after the facilities, parts and staff are set up, so a facility can look up others
    // that stand later in the list.
    for (auto& facility : HotelComponents) facility->OnMapComponentsInited();
    if (preCreate) ConstructCache();

    client.LevelRewardModel = std::make_shared<HotelLevelRewardModel>(client.CurMapId());
    client.MapTimeRewardModel = std::make_shared<HotelMapTimeRewardModel>(client.CurWorldId());
}

// --- Tap areas and paths --------------------------------------------------------------------------------------------

void HotelMapBaseController::InitResponseAreas() {
    for (auto& child : ResponseRoot->Children()) {
        // Flattens one level of groups: a childless node is an area itself, while a group gives
        // its members, which move up to the root. Leaf A beside group G with B and C yields A, B
        // and C; G is no area.
        if (child->ChildCount() == 0) _responseAreas.push_back(child);
        for (auto& member : child->Children()) {
            member->SetParent(*ResponseRoot);
            _responseAreas.push_back(member);
        }
    }
    ResponseRoot->SetActive(false);
}

Ref<Node> HotelMapBaseController::FindResponseArea(std::string_view name) const {
    auto area = std::ranges::find_if(_responseAreas, [=](const Ref<Node>& one) { return one->Name == name; });
    return area == _responseAreas.end() ? nullptr : *area;
}

// Tries the area made for the level, then the common one: "Pool" at level 2 looks for PoolLevel2,
// then Pool. The component is entered under the name that was found, replacing an earlier entry
// there; entries under other names stay in _responseMap. A negative level or no match gives null.
Ref<Node> HotelMapBaseController::BindResponseArea(const std::string& areaName, Ref<BaseComponent> component,
                                                   int level) {
    if (level < 0) return nullptr;
    for (const std::string& name : {Format("{0}Level{1}", areaName, level), areaName}) {
        Ref<Node> area = FindResponseArea(name);
        if (!area) continue;
        _responseMap[name] = component;
        return area;
    }
    return nullptr;
}

void HotelMapBaseController::InitPath() {
    auto path = Host().Find("Path");
    // Without this node PointPath stays null, there are no key points and the elevator points keep
    // their -1.
    if (!path) return DebugUtil::LogError("没有寻径点");
    PointPath = path->Add<PointNodeParent>();
    PointPath->Init(Host().Find("Hotel"), CurMapConfig->PathMethod, MapResController->ChangeablePath);
    for (auto& fault : PointPath->Faults()) DebugUtil::LogError("{0}", fault);

    _keyPoints = PointPath->Keys();
    if (_keyPoints.empty()) DebugUtil::LogError("没有关键点");
    HotelQueuePointManager::Instance().Init(CurMapConfig->MapId, _keyPoints);
    MaxLayerInPath = PointPath->GetMaxLayer();
    ElevatorUpEnterPoint = GetKeyPoint(eScenePointType::ElevatorUpEnter);
    ElevatorUpExitPoint = GetKeyPoint(eScenePointType::ElevatorUpExit);
    ElevatorDownEnterPoint = GetKeyPoint(eScenePointType::ElevatorDownEnter);
    ElevatorDownExitPoint = GetKeyPoint(eScenePointType::ElevatorDownExit);
}

// --- Facilities, and what only some hotels have ---------------------------------------------------------------------

void HotelMapBaseController::InitHotelComponents() {
    // An area that fails a check leaves no gap in HotelComponents, so an index there need not
    // match the table's row.
    for (auto& area : HotelConfigManager::Instance().ResponseAreaConfigs) {
        Guarded("building a facility", [&] { InitHotelComponent(area); });
    }
}

void HotelMapBaseController::InitHotelComponent(const Row<ResponseAreaConfig>& area) {
    auto node = Host().Find("Hotel/" + area->HungNode);
    if (!node) return DebugUtil::LogError("初始化区域失败，找不到{0}", area->HungNode);
    auto tool = HotelConfigManager::Instance().GetToolsAreaConfigById(area->ToolID);
    if (!tool) return DebugUtil::LogError("初始化区域失败，找不到工具{0}", area->ToolID);
    HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    auto upgrade = upgrades.GetConfigByID(area->ToolID);
    if (!upgrade) return DebugUtil::LogError("初始化区域失败，升级表读取出错{0}", area->ToolID);
    auto facility = HotelBaseComponent::Create(eHotelComponentType(tool->Type), *node);
    // An area for which Create gives nothing is passed over without a log, unlike the failures
    // above.
    if (!facility) return;

    // The node's name decides as well as the type, so a facility of the reception type on another
    // node doesn't take this place.
    if (facility->CType == eHotelComponentType::Reception && area->HungNode == "Reception") Reception = facility;
    facility->SetLayers(Host().Find("Hotel/BackgroundLayer/LayerBack/" + area->HungNode),
                        MapUILayer->Find(area->HungNode));
    facility->Init(HotelComponentData(area, tool, upgrade, upgrades.IsUnlock(area->ToolID)));
    facility->BaseAreaId = area->Id;
    facility->SetResponseArea(BindResponseArea(node->Name, facility, 0));
    // Entered last, so an exception in an earlier step keeps a half-built facility out of the
    // list.
    HotelComponents.push_back(facility);
}

void HotelMapBaseController::InitParts() {
    auto kinds = Registered<MapPart::Kind>::All();
    // Sorted by When, then Name, so the order of _parts doesn't hang on the order of registration:
    // (1, B), (0, C), (1, A) become C, A, B. Ticks and the other loops over the parts follow it.
    std::ranges::sort(kinds, {}, [](const MapPart::Kind& kind) { return std::pair(kind.When, kind.Name); });
    for (auto& kind : kinds) {
        if (auto part = kind.Make(*this)) _parts.push_back(std::move(part));
    }
}

void HotelMapBaseController::InitMapRes() {
    for (auto& ladder : MapResController->MagicLadders) {
        if (!ladder) continue;
        OssaController& figure = ladder->GetOrAdd<OssaController>();
        figure.ResetData();
        figure.SetSkin("default");
    }
    for (auto& figure : MapResController->SkeletalFiguresInPath) {
        if (figure) figure->Add<KnightOrPortrait>().Init();
    }
    if (!MapResController->MapTransforms.empty()) {
        Host().GetOrAdd<MapTransformsController>().Init(MapResController->MapTransforms);
    }
}

void HotelMapBaseController::ReSetEmployees(bool resetPoint) {
    using enum eScenePointType;
    auto platform = GetComponentByType(eHotelComponentType::Musician);
    Waiter::ReSetEmployee(Host(), RoleScale, GetKeyPoint(SpawnWaiter), resetPoint);
    Receptionist::ReSetEmployee(Host(), RoleScale, GetKeyPoint(SpawnReceptionist), resetPoint);
    // Without a platform the musician gets point 0, not the -1 that a missing key point gives the
    // two above.
    Musician::ReSetEmployee(Host(), RoleScale, platform ? platform->PointNodeID() : 0, resetPoint);
    for (auto& part : _parts) part->PlaceStaff(resetPoint);
}

// --- The pool -------------------------------------------------------------------------------------------------------

static void ParkInMap(Node& object, Node& parent) {
    object.SetParent(parent, false);
    object.SetActive(false);
}

void HotelMapBaseController::ConstructCache() {
    constexpr int BodiesOfEach = 3;
    constexpr float BubblesOfEach = 1.5f;
    // The flag is set before the work, so a second call does nothing, even if the first one was
    // cut short.
    if (std::exchange(_isCacheFilled, true)) return;

    auto park = [this](Node& object) { ParkInMap(object, Host()); };
    auto parkGuest = [this](Node& body) {
        if (auto root = body.Find("Root")) root->GetOrAdd<OssaController>();
        ParkInMap(body, *GuestRoot);
    };
    auto parkFlight = [this](Node& effect) {
        effect.GetOrAdd<EffectFlyCache>();
        ParkInMap(effect, Host());
    };

    // A set, because groups may share an avatar, and its bodies are to be cached once.
    std::set<std::string> avatars;
    for (auto& group : HotelConfigManager::Instance().GuestGroupConfigs) {
        avatars.insert(group->AvatarGroup.begin(), group->AvatarGroup.end());
    }
    SimpleScenodePool& pool = *curScenodePool;
    for (auto& avatar : avatars) pool.CreateCache("Character/" + avatar, parkGuest, BodiesOfEach);
    // The cast cuts off the fraction: 7 avatars ask for 3 bodies each, 21 together, but for 10
    // indicators, from 10.5.
    pool.CreateCache("UI/HotelUI/NeedsIndicator", park, int(float(avatars.size()) * BubblesOfEach));
    pool.CreateCache("UI/HotelUI/CommonText", park, 8);
    pool.CreateCache("UI/HotelEffects/vfx_patience", park, 2);
    pool.CreateCache("UI/HotelEffects/vfx_Feedback_001", park, 2);
    pool.CreateCache("UI/HotelEffects/SpriteFly", parkFlight, 8);
    pool.CreateCache("UI/HotelEffects/vfx_Trail_Coins_0", parkFlight, 2);

    const std::string resultPath = HotelMapUtils::ThemedPath(UINameConst::LevelResult);
    // The screen made isn't kept here, and a template that can't be loaded is passed over.
    if (auto result = UIRoot::LoadTemplet(resultPath)) result->Make();  // loads what it shows
}
