/*
 * Carries what staff have in common on top of Character: making and replacing the figure, placing
 * and sorting it, the walking hooks, the bubble and the acceleration effect. A kind calls SetUp
 * first, then Init, which find the nodes that the other methods test for null, and ReSetGameInfo
 * brings a used employee back to a start state. During a walk FindPath, OnWalkBegin, BeforeHop,
 * OnStopShort and AfterWalk adjust the steps of the base class.
 */
#include "level/staff/Employee.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/MapOrder.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/staff/WorkContainer.h"
#include "player/HotelUtils.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

const char* ToString(EmployeeType type) {
    static const char* const names[] = {"NONE",         "WAITER",     "RECEPTIONIST", "MUSICIAN",
                                        "CLEANERROBOT", "MAGICBROOM", "WITCH",        "CYBERROBOT"};
    // Shifts by one so that -1 lands on "NONE" and 0 on "WAITER". A lower value wraps to a huge
    // index and 7 or more runs past the eight names; both give "NONE".
    size_t index = size_t(int(type) + 1);
    return names[index < std::size(names) ? index : 0];
}

// --- Coming and going -----------------------------------------------------------------------------------------------

Ref<Node> Employee::MakeFigure(const std::string& path, const char* name, Node& parent) {
    auto templet = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    if (!templet) {
        Ferrunkit::DebugUtil::LogError("加载角色资源：{0} 失败！", path);
        return nullptr;
    }
    Node& figure = templet->MakeIn(parent);
    figure.Name = name;
    return figure;
}

void Employee::Dismiss() {
    if (WorkContainer) WorkContainer->IsActive = false;
    Host().SetActive(false);
    Host().Destroy();
}

void Employee::SetUp(EmployeeType type, bool answersTaps) {
    EType = type;
    CRoot = Host().Find("Root");
    if (CRoot) {
        ossaController = CRoot->GetOrAdd<OssaController>();
        ossaController->SetSkin("default");
    }
    if (!answersTaps) return;
    // The member hides the class of the same name here, hence the leading colons.
    WorkContainer = Host().GetOrAdd<::WorkContainer>();
    WorkContainer->Init(*this);
}

void Employee::Init() {
    CType = CharacterType::EMPLOYEE;
    ChangeAnimation(GetIdleAniName());
    InitThink();
    SetEffectObjects();
}

void Employee::ReSetGameInfo(bool resetLocalPosition) {
    CancelWalk();
    // With IsUseFlyBooster gone a waiter is no longer a flying one: his next path goes point by
    // point again, and SetPoint stops lifting him to the top layer.
    IsInService = IsUseFlyBooster = false;
    IsOnEscalator = IsInSpacePipeline = IsInSeaPipline = false;
    Character::ReSetGameInfo(resetLocalPosition);
    HideThink();
    HideEffect(EffectType::Accelerate);
    if (CarDriveNow) CarDriveNow->Parked();
    if (WorkContainer) WorkContainer->Reset();
    StopAllAsynAction();
}

// --- Place ----------------------------------------------------------------------------------------------------------

void Employee::SetPoint(int point, bool resetLocalPosition) {
    // Has to come first: the +1 below builds on the order it gives. For a point of order 10 that
    // makes 11.
    Character::SetPoint(point, resetLocalPosition);
    auto map = MapBaseController();
    if (map && IsFlyingWaiter()) {
        SetSortingOrder(map->MaxLayerInPath);
    } else if (map && AdjustSortingOrder && map->GetPointNodeById(point)) {
        SetSortingOrder(SortingOrder() + 1);
    }
    OnSetPoint();  // again: a car that it drives follows the new order
}

void Employee::Turn(bool needTurnRight) {
    Character::Turn(needTurnRight);
    if (_accelerate) _accelerate->SetLocalScale({needTurnRight ? 1.f : -1.f, 1, 1});
}

void Employee::SetVisiable(bool isVisiable) {
    if (CRoot) CRoot->SetActive(isVisiable);
}

// --- Walking --------------------------------------------------------------------------------------------------------

std::vector<int> Employee::FindPath(const Walk& walk) {
    std::vector<int> path = Character::FindPath(walk);
    // front and back need a path with points, so an empty one goes back as it is.
    if (path.empty() || !FliesStraight()) return path;
    SetSortingOrder(MapBaseController()->MaxLayerInPath);
    // A path 4, 9, 12, 7 becomes 4, 7: one straight flight on the top layer.
    return {path.front(), path.back()};
}

Employee::Course Employee::OnWalkBegin(Walk& walk) {
    // When KeepSpace holds, no hop is made: the employee only turns to the target and counts as
    // arrived.
    if (!KeepSpace(walk)) return Character::OnWalkBegin(walk);
    TurnTowards(walk.Target);
    return Course::Arrive;
}

Employee::Course Employee::BeforeHop(Walk& walk) {
    EnterSegment(walk.NextPoint(), {.Escalator = 1.5f, .SeaPipeline = 2.5f});
    return Course::GoOn;
}

// Who flies has passed no other point: his next way begins here.
void Employee::OnStopShort(const Walk& walk) {
    if (IsFlyingWaiter()) SetPoint(walk.Target, false);
}

void Employee::AfterWalk(const Walk& walk) {
    if (walk.Facility) TellGuideOfArrival(*walk.Facility);
}

void Employee::TellGuideOfArrival(const HotelBaseComponent& facility) const {
    // Kinds that aren't listed, such as the witch or the brooms, send nothing.
    static constexpr std::pair<EmployeeType, HotelGGEventTypeEnum> arrivals[] = {
        {EmployeeType::WAITER, HotelGGEventTypeEnum::WaiterArrival},
        {EmployeeType::RECEPTIONIST, HotelGGEventTypeEnum::ManagerArrival},
        {EmployeeType::CLEANERROBOT, HotelGGEventTypeEnum::CleanerRobotArrival},
    };
    for (auto [who, arrival] : arrivals) {
        if (who == EType) HotelGuideGameEvent::Send(arrival, facility.BaseAreaId);
    }
}

// --- The bubble -----------------------------------------------------------------------------------------------------

void Employee::InitThink() {
    _think = Host().Find("Think");
    if (!_think) return;
    _thinkImage = _think->Get<Image>("Image");
    Canvas& canvas = _think->GetOrAdd<Canvas>();
    // Sorted on its own, the bubble keeps its order above the marks whatever order SetPoint gives
    // the figure.
    canvas.OwnSorting = true;
    canvas.SetOrder(MapOrder::Marks + 1);
    HideThink();
}

static SpritePtr ThinkIcon(ThinkType type, const Row<HotelItemData>& item, const Row<HotelServiceData>& tool) {
    switch (type) {
        case ThinkType::Busy: return HotelUtils::GetCommonSprite("icon_hands");
        case ThinkType::InAutoProduction: return HotelUtils::GetCommonSprite("icon_default");
        case ThinkType::NeedGoods: return item ? item->GetSprite(!item->IsLaundry()) : nullptr;
        case ThinkType::NeedService: return tool ? tool->GetSprite() : nullptr;
        case ThinkType::NeedCharge: return HotelUtils::GetCommonSprite("icon_battery");
        case ThinkType::NeedMagicService: return HotelUtils::GetCommonSprite("icon_hat");
        case ThinkType::NeedFullWaterVat: return HotelUtils::GetCommonSprite("icon_bucket");
    }
    return nullptr;
}

void Employee::ShowThink(ThinkType type, Row<HotelItemData> item, Action callback, Row<HotelServiceData> tool) {
    constexpr float ThinkSeconds = 1;
    // Without an icon, as for NeedGoods with no item, the bubble opens with the sprite it had
    // before.
    if (SpritePtr icon = ThinkIcon(type, item, tool); icon && _thinkImage) _thinkImage->SetSprite(icon);
    if (_think) _think->SetActive(true);
    AudioManager::PlaySound("sfx_Level_NoItem");
    ShowDoubt();

    Action end{this, [this, callback] {
                   HideThink();
                   callback();
               }};
    // end is also the kill handler, so a bubble that is cut short still hides and calls back, and
    // if the delay doesn't run at all, end is called here at once. Without this the caller could
    // wait for ever on its callback.
    if (!DelayedCall(ThinkSeconds, end, true).OnKill(end).Running()) end();
}

void Employee::HideThink() {
    if (_think) _think->SetActive(false);
}

// --- Effects --------------------------------------------------------------------------------------------------------

void Employee::SetEffectObjects() { _accelerate = Host().Find("Accelerate_TX"); }

bool Employee::SwitchEffect(EffectType type, bool on) {
    // Answers true only for a real change: showing the effect twice gives true, then false. Other
    // effect types and a figure without the node give false.
    if (type != EffectType::Accelerate || !_accelerate || _accelerate->IsOn() == on) return false;
    _accelerate->SetActive(on);
    return true;
}
