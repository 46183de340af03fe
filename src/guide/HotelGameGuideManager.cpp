/*
 * Runs the guides inside a level, one group of steps at a time. Events of the game come in through
 * OnGameEvent: they wait in a queue while something else has paused the level, go to the running
 * step's executor if there is one, and may otherwise begin a group from the table. Tick empties
 * the queue and moves on from a finished step; after the last step OnGuideEnded frees the level
 * and runs the action that came with the first event. Ids of begun guides gather in
 * _lstSaveGuideId and become saved marks when the level is won.
 */
#include "guide/HotelGameGuideManager.h"

#include "app/core/BackKeyGuard.h"
#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"
#include "guide/level/HotelGameGuideStepExecutor.h"
#include "guide/overlay/GuideOverlays.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "player/progress/HotelMapModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

using Ferrunkit::DebugUtil;

static const Registered<BackKeyGuard> NAMELESS{
    {"正在引导中，不响应返回键的点击！", [] { return HotelGameGuideManager::Instance().IsRunning(); }, true}};

static const Registered<LevelTeacher::Offer> NAMELESS{
    {[]() -> LevelTeacher& { return HotelGameGuideManager::Instance(); }}};

static const Registered<MapKeeper> NAMELESS{
    {.ForgetGuides = [](int mapId) { HotelGameGuideManager::Instance().ForgetGuidesOfMap(mapId); }}};

// What was taught in a level that isn't won comes again.
static void OnLevelEnd(int, bool won) {
    if (won) HotelGameGuideManager::Instance().SaveGameGuide();
}

// RollBack zeroes the id it takes, so after OnFinish this finds nothing to unmark unless another
// guide has begun since.
static void OnLevelClean() {
    HotelGameGuideManager::Instance().RollBack(true);
    HotelGameGuideManager::Instance().OnLevelStart();
}

static const Registered<LevelListener> NAMELESS{
    {.OnFinish = [](bool won) { HotelGameGuideManager::Instance().RollBack(!won); },
     .OnEnd = &OnLevelEnd,
     .OnClean = &OnLevelClean}};

// Tells whether the event's number fits the group. With TriggerValue1 "12", a type of the default
// case fits number 12 alone, while an empty value there fits any number.
static bool IsTriggeredBy(const HotelGGGroup& group, int paramId) {
    using enum HotelGGEventTypeEnum;
    bool isNamed = ToNumber<int>(group.TriggerValue1) == paramId;
    switch (group.TriggerType) {
        case None:
        case DropItem:
        case DropLeft:
        case DropRight:
        case WaiterArrival:
        case CallRoomService:
        case GuestArriveFountain:
        case GuestArrivePark:
        case FinishPark:
        case GuestArrival:
        case ThanksgivingOrder:
        case GhostArrival:
        // These kinds begin no guide, yet Handle still passes them to a running step.
        case RoomDirty: return false;
        case LevelStart:
        // For these an empty TriggerValue1 is no wildcard: the group has to name the number.
        case GoldOrder: return isNamed;
        case VIPGusetArrivedCheckin:
        case MoreCoinOrderShow: return true;
        default: return isNamed || group.TriggerValue1.empty();
    }
}

HotelGameGuideManager::HotelGameGuideManager() = default;
// Defined here because the header only declares HotelGameGuideStepExecutor, and the unique_ptr
// needs the whole type to delete it.
HotelGameGuideManager::~HotelGameGuideManager() = default;

void HotelGameGuideManager::OnCreate() {
    EventDispatcher::Instance().AddEventListener(EventEnum::GUIDE_GAME_EVENT,
                                                 {this, &HotelGameGuideManager::OnGameEvent});
}

void HotelGameGuideManager::InitGameGuideManager(HotelLevelCollection& level) { LevelCollection = level; }

// --- What happens in the level --------------------------------------------------------------------------------------

void HotelGameGuideManager::OnGameEvent(const BaseEvent& raised) {
    eMapMode mode = ClientMgr::Instance().CurMapMode;
    if (mode == eMapMode::Extreme || mode == eMapMode::ChallengeCup) return;
    HotelGuideGameEvent event{raised.Get<HotelGGEventTypeEnum>(0), raised.Get<int>(1), raised.Get<Action>(2)};
    if (IsPausedByOthers()) return _lstCache.push_back(std::move(event));
    Handle(event);
}

bool HotelGameGuideManager::IsPausedByOthers() const {
    // MakePause marks a pause as the guide's own. Events must get through it, or a step that has
    // paused the level could never hear what ends it.
    return LevelCollection && LevelCollection->IsPause && !MakePause;
}

// One tap may raise what two steps in a row wait for: a step that is over makes way first.
void HotelGameGuideManager::Handle(const HotelGuideGameEvent& event) {
    if (_executor && _executor->IsStepFinished) GoOnIfFinished();
    // Asked again, since the line above may have put the next step in place or ended the guide; in
    // the latter case the same event may begin another one.
    if (_executor) return _executor->OnGameEvent(event.GuideEventType, event.ParamId);
    BeginGuideOf(event);
}

void HotelGameGuideManager::BeginGuideOf(const HotelGuideGameEvent& event) {
    const auto& groups = HotelGGConfigManager::Instance().GuideGroups;
    auto waitsForIt = [&](const Row<HotelGGGroup>& group) { return group->TriggerType == event.GuideEventType; };
    if (std::ranges::none_of(groups, waitsForIt)) return;
    if (!ClientMgr::Instance().IsInTheGame) return DebugUtil::Log("局外不触发局内引导 pass");
    if (!LevelCollection || !LevelCollection->IsStart) return DebugUtil::Log("游戏未开始不触发局内引导");

    for (const auto& group : groups) {
        if (!waitsForIt(group) || !MayBegin(*group) || !IsTriggeredBy(*group, event.ParamId)) continue;
        // Kept before the guide starts: one without steps ends inside InitNewGuide, and
        // OnGuideEnded needs the action by then.
        _endAction = event.EndAction;
        InitNewGuide(group->Id);
        return;
    }
    // No waiting group may begin, so there is no guide to wait for and the action runs at once.
    event.EndAction();
}

bool HotelGameGuideManager::MayBegin(const HotelGGGroup& group) const {
    if (!OpenGuide || GameGuideActionType == HotelGameGuideActionType::Ignore) return false;
    if (GameGuideActionType == HotelGameGuideActionType::Unlimit) return true;
    // The marks of this level are saved when it is won, so until then the list of begun ids is
    // what stops a guide from beginning twice.
    return !GetGameGuideState(group.Id) && std::ranges::count(_lstSaveGuideId, group.Id) == 0;
}

void HotelGameGuideManager::Tick() {
    if (IsPausedByOthers()) return;
    if (!_lstCache.empty()) {
        DebugUtil::Log("处理引导缓存{0}", _lstCache.size());
        // Takes one event a tick, the oldest. It is moved out before Handle because the end of a
        // guide runs Reset, which clears the queue and would destroy an event still in it.
        HotelGuideGameEvent event = std::move(_lstCache.front());
        _lstCache.pop_front();
        Handle(event);
    }
    if (_executor) _executor->FollowTarget();
    GoOnIfFinished();
}

void HotelGameGuideManager::OnTouchMaskEvent(HotelGGTouchMaskEnum result, Vec2 screen) {
    Row<HotelGGStep> step = CurrentStep();
    if (!step) return DebugUtil::LogError("引导出错 {0} step > {1}", CurrentGuideId(), _stepIndex);
    _executor->OnTouchMaskEvent(result);
    // Only a tap inside the hole, with a known point and a step that shows the arrow, is handed on
    // to the map; a zero point counts as unknown.
    if (result != HotelGGTouchMaskEnum::Within || screen == Vec2() || !step->HasArrow) return;

    HotelMapBaseController& map = *LevelCollection->MapBaseController;
    Vec2 point = CommonUtils::ScreenToCanvasPos(*map.ResponseRoot, screen);
    // The round hole shows a bit of the neighbours: a tap there is meant for the area that the hand points at.
    if (step->HoleBindType == HotelGGHoleBindTypeEnum::Area) {
        if (auto middle = FindStepTarget(*step, *LevelCollection)) point = map.ResponseRoot->ToLocal(*middle).Flat();
    }
    map.CheckClickEvent(point, true);
    PressStepButton(*step);
}

// --- The running guide ----------------------------------------------------------------------------------------------

bool HotelGameGuideManager::InitNewGuide(int guideId) {
    _lstSaveGuideId.push_back(guideId);
    const auto& config = HotelGGConfigManager::Instance();
    auto group = std::ranges::find(config.GuideGroups, guideId, [](const Row<HotelGGGroup>& one) { return one->Id; });
    if (guideId < 1 || group == config.GuideGroups.end()) return false;

    _group = *group;
    _steps = config.StepsOf(guideId);
    _stepIndex = 0;
    // Outlives the guide: Reset leaves it, so that RollBack can still unmark a guide that has
    // ended.
    _rollBackGroupId = guideId;
    MakePause = false;
    Overlays().Tip->Show();
    CommonEvent::DispatchEvent(EventEnum::HOTEL_GAMEGUIDE_START, guideId);
    ActionStep();
    return true;
}

void HotelGameGuideManager::ActionStep() {
    if (_stepIndex >= _steps.size()) return OnGuideEnded();
    _executor = std::make_unique<HotelGameGuideStepExecutor>(_steps[_stepIndex], *this);
    // Called once _executor is set, because CurrentStep reads the step from there.
    _executor->OnStepBegan();
}

void HotelGameGuideManager::GoOnIfFinished() {
    if (!_executor || !_executor->IsFinished()) return;
    _executor->OnStepEnded();
    ++_stepIndex;
    ActionStep();
}

void HotelGameGuideManager::OnGuideEnded() {
    // Copies are taken first, since Reset clears the group, the action and MakePause.
    int guideId = CurrentGuideId();
    Action endAction = _endAction;
    bool hasPaused = MakePause;
    Reset();
    // A pause that the guide didn't make is left for its owner to lift.
    if (LevelCollection && hasPaused) LevelCollection->Resume();
    if (LevelCollection) LevelCollection->ResumeTime();
    // Sent after Reset, when no step is running to take the event, so guides can be chained: a
    // group of type GuideFinished with TriggerValue1 "7" begins after guide 7, if it may still
    // begin.
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::GuideFinished, guideId);
    CommonEvent::DispatchEvent(EventEnum::HOTEL_GAMEGUIDE_END, guideId);
    endAction();
}

void HotelGameGuideManager::Reset() {
    if (LevelCollection && LevelCollection->IsStart && LevelCollection->MapBaseController) {
        LevelCollection->MapBaseController->SetAllowClickAndDoubleClickMap(true);
    }
    _group = nullptr;
    _executor = nullptr;
    _endAction = nullptr;
    _lstCache.clear();
    MakePause = false;
    if (!_overlays) return;
    _overlays->HideStep();
    _overlays->Tip->Hide();
}

void HotelGameGuideManager::RollBack(bool need) {
    Reset();
    // Taken and zeroed, so that a second call has nothing left to unmark.
    int latest = std::exchange(_rollBackGroupId, 0);
    if (need && latest != 0) ClearGameGuide(latest);
}

int HotelGameGuideManager::CurrentGuideId() const { return _group ? _group->Id : 0; }

Row<HotelGGStep> HotelGameGuideManager::CurrentStep() const { return _executor ? _executor->StepInfo : nullptr; }

bool HotelGameGuideManager::IsAreaIdInBlackList(int areaId) const {
    return _group && std::ranges::count(_group->BlackAreaList, areaId) > 0;
}

bool HotelGameGuideManager::CheckIfCanProvideFood(int areaId, int foodId) const {
    if (!_group) return true;
    // The two lists pair up by index. With AreaList {3, 5} and FoodList {11}, area 3 takes food 11
    // alone; area 5 has no food beside it and area 9 isn't listed, so both take any.
    auto index = size_t(std::ranges::find(_group->AreaList, areaId) - _group->AreaList.begin());
    return index >= _group->AreaList.size() || index >= _group->FoodList.size() || _group->FoodList[index] == foodId;
}

// --- What it shows --------------------------------------------------------------------------------------------------

GuideOverlays& HotelGameGuideManager::Overlays() {
    if (!_overlays) _overlays = GuideOverlays::MakeIn(Host(), {this, &HotelGameGuideManager::OnTouchMaskEvent});
    return *_overlays;
}

bool HotelGameGuideManager::HasMask() const { return _overlays && _overlays->Mask->IsShown(); }

void HotelGameGuideManager::InitMask(const HotelStepData& data) {
    const HotelGGStep& step = *data.step;
    HotelGuideMask& mask = *Overlays().Mask;
    if (!step.HasMask) return mask.Hide();
    mask.ChangeTarget(data.uiCenterPos, step.HoleRadius, step.HoleGradient, step.IsTransparentMask);
    mask.SetCircleVisible(step.HasCircle);
    Overlays().Tip->KeepClearOf(mask.HoleArea());
}

void HotelGameGuideManager::InitArrow(const HotelStepData& data) {
    const HotelGGStep& step = *data.step;
    HotelGuideArrow& arrow = *Overlays().Arrow;
    if (!step.HasArrow) return arrow.Hide();
    arrow.PointTo(data.uiCenterPos, step.HoleRadius, false, step.ArrowType);
    // The arrow shows its circle only without a veil, which has a circle of its own.
    arrow.SetCircleVisible(!step.HasMask);
}

// --- What is done ---------------------------------------------------------------------------------------------------

bool HotelGameGuideManager::HasDoneGuide(int levelId) const {
    Row<HotelGGGroup> group = HotelGGConfigManager::Instance().OpeningGuide(levelId);
    return !group || GetGameGuideState(group->Id);
}

bool HotelGameGuideManager::GetGameGuideState(int guideGroupId) const {
    auto& done = Save::Hotel().GameGuideData;
    std::string key = std::to_string(guideGroupId);
    // Reading writes: an id not seen before gets a false entry in the save, although the method is
    // const.
    if (!done.Has(key)) done.Set(key, false);
    return done.Get(key);
}

void HotelGameGuideManager::SaveGameGuide() {
    for (int id : std::exchange(_lstSaveGuideId, {})) SaveGameGuide(id);
}

void HotelGameGuideManager::SaveGameGuide(int guideGroupId) {
    // InitNewGuide lists an id before it checks it, so ids below 1 are sorted out here.
    if (guideGroupId >= 1) Save::Hotel().GameGuideData.Set(std::to_string(guideGroupId), true);
}

void HotelGameGuideManager::ClearGameGuide(int guideGroupId) {
    Save::Hotel().GameGuideData.Remove(std::to_string(guideGroupId));
}

void HotelGameGuideManager::ForgetGuidesOfMap(int mapId) {
    for (const auto& group : HotelGGConfigManager::Instance().GuideGroups) {
        if (group->TriggerValue1.starts_with(std::to_string(mapId))) ClearGameGuide(group->Id);
    }
}
