/*
 * Shows the guides outside of levels, one step on the screen at a time. CheckGuide offers a step
 * to its guide once nothing lies in the way; TryShowGuide takes a step's data and waits until its
 * target is uncovered, and Show then sets _data, speaks the line and points at the target. OnFrame
 * watches that target and takes the step down when it is lost, while OnTouchMaskEvent runs the
 * step's action and frees the screen. _data is set just while a step is shown; finished steps are
 * kept in the save, and a step found there isn't shown again.
 */
#include "guide/HotelWorldGuideManager.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/BackKeyGuard.h"
#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Pointer.h"
#include "guide/overlay/GuideOverlays.h"
#include "guide/world/WorldGuide.h"
#include "meta/levelend/ChestWindow.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"
#include "ui/common/BlockInput.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIRoot.h"

using Ferrunkit::DebugUtil;

namespace {

using enum HotelWorldGuideStepEnum;

// SaveStep refuses these, so they don't become finished that way and can be shown again.
constexpr HotelWorldGuideStepEnum NeverSaved[] = {UseBooster602, UseBooster603, WorldUnlockGuide};

// What analytics hears of a step.
struct StepReport {
    HotelWorldGuideStepEnum Step;
    int SubStep;
    const char* Event;
};
constexpr StepReport ToldWhenShown[] = {
    {FirstEnterGame, 1, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_1"},
    {Upgrade1, 1, "GAME_EVENT_FTE_STORY_UPGRADE"},
    {Upgrade2, 3, "GAME_EVENT_FTE_STORY_BEVERAGE"},
    {Shop1, 1, "GAME_EVENT_FTE_STORY_SHOP"},
    {DropFoodCondition, 2, "GAME_EVENT_FTE_STORY_NO_THROW"},
    {ChallengeLevel, 1, "GAME_EVENT_FTE_STORY_CHALLENGE"},
    {ChallengeLevel, 3, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_15"},
    {OfflineReward, 3, "GAME_EVENT_FTE_MAP_STORY"},
    {MissGuestCondition, 1, "GAME_EVENT_FTE_STORY_NO_LOSE_GUESTS"},
    {MissOrderCondition, 1, "GAME_EVENT_FTE_STORY_NO_LOSE_ORDER"},
    {Booster601, 4, "GAME_EVENT_FTE_STORY_SPEED_UP"},
    {Booster601, 5, "GAME_EVENT_FTE_USE_SPEED_UP"},
    {Booster605, 1, "GAME_EVENT_FTE_STORY_MAGIC"},
};
constexpr StepReport ToldWhenTouched[] = {
    {FirstEnterGame, 1, "GAME_EVENT_FTE_STORY_DIALOGUE"},
    {OfflineReward, 5, "GAME_EVENT_FTE_ACT_GET_MAP1_GOLD"},
};

void Report(std::span<const StepReport> reports, const HotelWorldGuideData& data) {
    for (const StepReport& report : reports) {
        // Both numbers have to match: ChallengeLevel reports its substeps 1 and 3 when shown, and
        // nothing for 2.
        if (report.Step == data.step && report.SubStep == data.subStep) ZovuzAD::SendGameEvent(report.Event);
    }
}

// Another window lies over its middle.
bool IsCovered(const Node& node) {
    Ref<UIWindow> own = node.GetAbove<UIWindow>();
    Ref<Canvas> canvas = node.GetAbove<Canvas>();
    if (!own || !canvas) return false;
    Vec2 middle = canvas->RootCanvas().LocalToScreen(node, node.Area().Center());
    for (const Ref<Node>& hit : Input::Instance().HitTest(middle)) {
        Ref<UIWindow> window = hit->GetAbove<UIWindow>();
        if (!window || hit->GetAbove<UIMask>()) continue;  // a guide's own veil, or what holds the screen for a moment
        // The first window under the point decides. With its own canvas at order 10, another at 20
        // covers the node and one at 5 doesn't; meeting its own window first means uncovered.
        return window != own && window->Host().Get<Canvas>()->Order() > own->Host().Get<Canvas>()->Order();
    }
    return false;
}

// Chests are told by type, notices by the end of their name: "UINotice" counts, "NoticeBoard"
// doesn't.
bool IsChestOrNotice(const UIWindow& window) {
    return dynamic_cast<const GiftBagOpenController*>(&window) || dynamic_cast<const ChestWindow*>(&window) ||
           window.WindowName.ends_with("Notice");
}

// The player closes these before anybody explains anything, unless it is what lies in them.
bool IsBehindChestOrNotice(Ref<Node> ownWindow) {
    return std::ranges::any_of(UIRoot::Instance().mRoot->Children(), [&](const Ref<Node>& child) {
        // The guide's own window is skipped, or a guide for a chest would wait for that chest to
        // close. With no own window, no child is exempt.
        Ref<UIWindow> window = child->IsOn() && child != ownWindow ? child->Get<UIWindow>() : nullptr;
        return window && IsChestOrNotice(*window);
    });
}

bool HasToWait(const HotelWorldGuideData& data) { return !data.isAtOnce && data.Target() && IsCovered(*data.Target()); }

Row<HotelTutorialConfig> LineOf(const HotelWorldGuideData& data) {
    for (const auto& row : HotelConfigManager::Instance().HotelTutorialConfigs) {
        if (row->Id == data.tutorialId) return row;
    }
    return nullptr;
}

const Registered<BackKeyGuard> NAMELESS{
    {"正在引导中，不响应返回键的点击！", [] { return HotelWorldGuideManager::Instance().IsRunning(); }, true}};

}  // namespace

HotelWorldGuideManager::HotelWorldGuideManager() {
    for (const WorldGuide& row : Registered<WorldGuide>::All())
        _guides.push_back(std::make_unique<BaseHotelWorldGuide>(row));
    // Registration order across source files isn't fixed, and SetGuide finds its place by a binary
    // search that needs this order.
    std::ranges::sort(_guides, {}, &BaseHotelWorldGuide::GuideStep);
}

HotelWorldGuideManager::~HotelWorldGuideManager() = default;

// No guide lies over a level, or waits through it for a window that has long been left.
void HotelWorldGuideManager::OnCreate() {
    EventDispatcher::Instance().AddEventListener(EventEnum::GAME_START, {this, &HotelWorldGuideManager::Dispose});
}

BaseHotelWorldGuide* HotelWorldGuideManager::Find(Step step) const {
    auto found = std::ranges::find(_guides, step, &BaseHotelWorldGuide::GuideStep);
    return found == _guides.end() ? nullptr : found->get();
}

// --- Beginning and going on -----------------------------------------------------------------------------------------

bool HotelWorldGuideManager::CanDoGuide(Step step, int value) const {
    const BaseHotelWorldGuide* guide = Find(step);
    return OpenGuide && guide && !IsFinished(step) && guide->CanWork(value);
}

void HotelWorldGuideManager::CheckGuide(Step step, int value, Ref<Node> window) {
    // Offer uses Find(step) without a test after its waits. That holds because a missing guide is
    // turned away here and SetGuide puts another in place of the one it removes.
    if (OpenGuide && Find(step) && !IsFinished(step)) StartRoutine(Offer(step, value, window));
}

Routine HotelWorldGuideManager::Offer(Step step, int value, Ref<Node> window) {
    // Remembered now, because an empty window later on means that it has gone, which must not look
    // like an offer made without one.
    const bool isForWindow = bool(window);
    auto isWanted = [&] { return !isForWindow || window; };
    auto hasToWait = [&] { return IsBehindChestOrNotice(window) || (window && IsCovered(*window)); };
    // Input is held for the first frame and, if nothing is in the way, until the guide has been
    // asked. It has to be let go before a longer wait, or the player couldn't close the window
    // that is waited for.
    Hold blocker = BlockInput();
    co_await EndOfFrame();
    if (hasToWait()) blocker.Release();
    while (isWanted() && hasToWait()) co_await EndOfFrame();
    if (isWanted()) Find(step)->CheckGuide(value);
}

void HotelWorldGuideManager::CheckContinue() {
    if (AnyMarked()) StartRoutine(Continue());
}

Routine HotelWorldGuideManager::Continue() {
    co_await EndOfFrame();
    for (const auto& guide : _guides) guide->CheckContinue();
}

void HotelWorldGuideManager::DebugDoGuide(Step step) {
    BaseHotelWorldGuide* guide = Find(step);
    if (!guide) return;
    // A finished step would be turned down by ShowWhenReady, so its saved mark goes first.
    ClearStep(step);
    AddMark(step);
    guide->DoGuide();
}

void HotelWorldGuideManager::Dispose() {
    // Routines stop first, or an offer still waiting could show a step after everything has been
    // put away.
    StopRoutines();
    for (const auto& guide : _guides) guide->Dispose();
    _marks.clear();
    HideGuide();
}

bool HotelWorldGuideManager::HasMark(Step step) const { return std::ranges::count(_marks, step) > 0; }

void HotelWorldGuideManager::AddMark(Step step) {
    if (!HasMark(step)) _marks.push_back(step);
}

// --- What is done ---------------------------------------------------------------------------------------------------

bool HotelWorldGuideManager::IsFinished(Step step) const { return Save::Hotel().GuiderStepArray.Contains(int(step)); }

void HotelWorldGuideManager::SaveStep(Step step) {
    if (std::ranges::count(NeverSaved, step) > 0) return DebugUtil::LogWarning("这个引导不保存{0}", int(step));
    if (IsFinished(step)) return;
    Save::Hotel().GuiderStepArray.Add(int(step));
    DebugUtil::Log("保存局外引导{0}", int(step));
}

void HotelWorldGuideManager::ClearStep(Step step) {
    if (IsFinished(step)) Save::Hotel().GuiderStepArray.Remove(int(step));
}

// --- The step on the screen -----------------------------------------------------------------------------------------

HotelWorldGuideStepEnum HotelWorldGuideManager::CurrentStep() const { return _data ? _data->step : Step::None; }

GuideOverlays& HotelWorldGuideManager::Overlays() {
    if (!_overlays) _overlays = GuideOverlays::MakeIn(Host(), {this, &HotelWorldGuideManager::OnTouchMaskEvent});
    return *_overlays;
}

RoutineHandle HotelWorldGuideManager::TryShowGuide(HotelWorldGuideData data) {
    return StartRoutine(ShowWhenReady(std::move(data)));
}

Routine HotelWorldGuideManager::ShowWhenReady(HotelWorldGuideData data) {
    while (HasToWait(data)) co_await EndOfFrame();
    // PreGuide may take time, and a window may have come over the target meanwhile, so the wait is
    // repeated after it.
    if (data.PreGuide) co_await data.PreGuide();
    while (HasToWait(data)) co_await EndOfFrame();

    bool takesAnyTouch = data.canTouchAnywhere2FinishCurrentSubStep;
    if (takesAnyTouch && !data.Target()) {
        // Without a target the TouchAnywhere overlay becomes it; the getter is dropped so that
        // Target() gives this node.
        data.TargetGetter = nullptr;
        data.target = Overlays().TouchAnywhere->Target();
    }
    if (takesAnyTouch && !data.callbackInside) {
        // A touch with nothing to do still needs an action, because a step without one is refused
        // below.
        data.callbackInside = [step = int(data.step)] { DebugUtil::Log("TryShowGuide GuideTouchAnywhere: {0}", step); };
    }
    bool canBeTouched = data.Target() && data.callbackInside;
    if (OpenGuide && canBeTouched && !IsFinished(data.step) && !IsRunning()) {
        Show(std::move(data));
    } else if (CurrentStep() != data.step) {
        BreakOff(data.step);  // else it would go on some other time, without this step
    }
}

void HotelWorldGuideManager::Show(HotelWorldGuideData data) {
    DebugUtil::Log("Start guide step : {0}", int(data.step));
    GuideOverlays& overlays = Overlays();
    // Shared, so that OnTouchMaskEvent can hold on to it while the action replaces or clears
    // _data.
    _data = std::make_shared<HotelWorldGuideData>(std::move(data));
    _secondsWithoutTarget = 0;
    overlays.TouchAnywhere->SetActive(_data->canTouchAnywhere2FinishCurrentSubStep);
    Speak();
    _pointing = StartRoutine(PointAfter(_data->DelaySetTarget));
    Report(ToldWhenShown, *_data);
}

void HotelWorldGuideManager::Speak() {
    Row<HotelTutorialConfig> line = LineOf(*_data);
    if (!line) return;
    bool asksForTarget = _data->showArrow || !_data->canTouchAnywhere2FinishCurrentSubStep;
    Vec2 position = line->Pos.size() >= 2 ? Vec2(float(line->Pos[0]), float(line->Pos[1])) : Vec2();
    _overlays->NpcSay->NpcSayNew({line->Tips, position, line->Character, line->LeftOrRight,
                                  GuideOverlays::NpcScale() * _data->npcScale, line->AnimaName, asksForTarget});
    if (!line->Voice.empty()) AudioManager::PlaySound(line->Voice);
}

// A target that is still missing after the delay is waited for, and OnFrame puts an end to that if
// it takes too long.
Routine HotelWorldGuideManager::PointAfter(float seconds) {
    // During the delay the veil, if the step has one, is closed: no hole or circle yet.
    if (seconds > 0) {
        if (_data->showMask) _overlays->Mask->Show();
        _overlays->Mask->SetCircleVisible(false);
        _overlays->Mask->HideMaskHole();
        co_await Seconds(seconds);
    }
    while (!_data->Target()) co_await NextFrame();
    Point(true);
}

void HotelWorldGuideManager::Point(bool isFirst) {
    const HotelWorldGuideData& data = *_data;
    const Node& target = *data.Target();
    _pointedIn = Screen::Instance().Size();
    if (HotelGuideMask& mask = *_overlays->Mask; data.showMask) {
        GuideHole hole{data.radiusScale, data.radiusOffset, data.HoleMarginPos,
                       data.rectMask,    data.rectSize,     data.isTransparent};
        mask.ChangeTarget(target, hole, isFirst);
        if (isFirst) {
            mask.SetGradient(float(data.gradient));
            mask.SetCircleVisible(data.hasCircle);
            mask.OffsetCircle({data.offsetX, data.offsetY});
        }
    }
    if (data.showArrow) PointHand(target, isFirst);
    KeepSpeechClear();
}

void HotelWorldGuideManager::PointHand(const Node& target, bool isFirst) {
    const HotelWorldGuideData& data = *_data;
    Row<HotelTutorialConfig> line = LineOf(data);
    Vec3 point = target.ToWorld(target.Area().Center()) + Vec3(data.arrowOffsetX, data.arrowOffsetY, 0);
    // Half of the longer side: a target of 200 by 80 gives 100.
    float radius = std::max(target.Size().X, target.Size().Y) / 2;
    _overlays->Arrow->WorldPointTo(point, radius, data.arrowPointFromLeft2Right, isFirst, line ? line->ArrowType : 0);
}

void HotelWorldGuideManager::KeepSpeechClear() {
    std::vector<Rect> taken;
    if (_data->showMask) taken.push_back(_overlays->Mask->HoleArea());
    if (_data->showArrow) taken.push_back(_overlays->Arrow->Reach());
    for (const auto& topic : _data->SpokenOf) {
        // An area without width is nothing to avoid. The others are in screen coordinates and are
        // converted to the overlay's.
        if (Rect area = topic(); area.Width > 0) taken.push_back(_overlays->FromScreen(area));
    }
    _overlays->NpcSay->KeepClearOf(taken);
}

// The player would be left before a veil without a way on. A slow frame counts little: the target may be late by it.
void HotelWorldGuideManager::OnFrame() {
    constexpr float SecondsForTargetToCome = 3, SecondsUnderWindow = 1.5f, LongestFrame = 0.1f;
    if (!_data) return;
    Ref<Node> target = _data->Target();
    // The time starts again from 0 whenever the target is back in reach. A frame of two seconds
    // adds 0.1.
    _secondsWithoutTarget = target && IsInReach(*target)
                                ? 0
                                : _secondsWithoutTarget + std::min(Clock::Instance().RealDelta(), LongestFrame);
    // A covered target gives way after 1.5 seconds, before the limit of 3 that drops the guide, so
    // a prize window postpones the step and doesn't break it off.
    if (_secondsWithoutTarget > SecondsUnderWindow && target && IsCovered(*target)) return StepAside();
    if (_secondsWithoutTarget > SecondsForTargetToCome) {
        DebugUtil::LogWarning("the target of guide {0} has gone", int(_data->step));
        return BreakOff(_data->step);
    }
    if (!target || !target->IsActive()) return;
    // The first pointing isn't overtaken while it still waits. After it, a tracing step is pointed
    // again on each call and others when the screen size has changed.
    if (!_pointing.Running() && (_data->autoTrace || _pointedIn != Screen::Instance().Size())) Point(false);
}

bool HotelWorldGuideManager::IsInReach(const Node& target) const {
    const Node& canvas = _overlays->Host();
    // The centre of the hole counts, so the margin is added: a target at the edge may be out of
    // reach by its margin alone.
    Vec2 middle = canvas.ToLocal(target.ToWorld(target.Area().Center())).Flat() + _data->HoleMarginPos;
    return target.IsActive() && canvas.Area().Contains(middle) && !IsCovered(target);
}

// What has come over its target, such as a prize, is first. The step comes once more when that has been closed.
void HotelWorldGuideManager::StepAside() {
    HotelWorldGuideData data = *_data;
    BaseHotelWorldGuide* guide = Find(data.step);
    HideGuide();
    // With isAtOnce set, HasToWait would be false and the step would come back under the window at
    // once.
    data.isAtOnce = false;
    if (guide) guide->ShowAgain(std::move(data));
}

void HotelWorldGuideManager::SetGuide(WorldGuide row) {
    // The old guide must be disposed and its step hidden before the next line destroys it.
    BreakOff(row.GuideStep);
    std::erase_if(_guides, [&](const auto& guide) { return guide->GuideStep() == row.GuideStep; });
    // Found while row is whole, as the line after moves it away; upper_bound keeps the list
    // sorted.
    auto place = std::ranges::upper_bound(_guides, row.GuideStep, {}, &BaseHotelWorldGuide::GuideStep);
    _guides.insert(place, std::make_unique<BaseHotelWorldGuide>(std::move(row)));
}

void HotelWorldGuideManager::BreakOff(Step step) {
    if (CurrentStep() == step) HideGuide();
    if (BaseHotelWorldGuide* guide = Find(step)) guide->Dispose();
}

// Whatever the step's action does, the screen is free afterwards.
void HotelWorldGuideManager::OnTouchMaskEvent(HotelGGTouchMaskEnum result, Vec2) {
    // Holds the data through the callbacks, which may hide the guide or show another step.
    std::shared_ptr<HotelWorldGuideData> data = _data;
    if (!data) return;
    if (result == HotelGGTouchMaskEnum::Outside) {
        Guarded("a guide's step", data->callbackOutside);
        if (!data->forceGuide) HideGuide();
        return;
    }
    // Saved before the action, so the step counts as done even if the action fails or leads on to
    // another guide.
    if (data->isSave) SaveStep(data->step);
    bool hasWorked = Guarded("a guide's step", data->callbackInside);
    Report(ToldWhenTouched, *data);
    if (_data != data) return;  // the action has ended the guide
    if (!hasWorked) return BreakOff(data->step);
    HideGuide();
    // Comes after HideGuide, so that it can show the next step: ShowWhenReady refuses while
    // another is running.
    data->postCallback();
}

void HotelWorldGuideManager::HideGuide() {
    // The pointing routine reads _data between its waits, so it has to stop before that is
    // cleared.
    _pointing.Stop();
    _data = nullptr;
    if (_overlays) _overlays->HideStep();
}
