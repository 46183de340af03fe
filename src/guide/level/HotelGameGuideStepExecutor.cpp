/*
 * Carries out one step of a level guide. OnStepBegan sets the clock, then the desk's clicks, mask,
 * arrow, actions and speech; FollowTarget keeps the hole and arrow on a target that moves. Touches
 * and game events set IsStepFinished, while IsFinished also weighs elapsed time and the state of
 * the level, so it has to be asked repeatedly. The mask, arrow and speech belong to the manager's
 * overlays; the executor itself keeps only the step's progress.
 */
#include "guide/level/HotelGameGuideStepExecutor.h"

#include <ranges>

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"
#include "engine/scene/Clock.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/overlay/GuideOverlays.h"
#include "level/facilities/HotelComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "player/analytics/ZovuzAD.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

namespace {

// Steps whose beginning is reported to analytics; a step that isn't listed sends nothing. Step 215
// is reported here and once more at its end, under another name.
constexpr std::pair<int, const char*> ToldAtBegin[] = {
    {202, "GAME_EVENT_FTE_STORYE_TARGET"},
    {203, "GAME_EVENT_FTE_STORYE_GUEST"},
    {206, "GAME_EVENT_FTE_STORY_RECEPTION"},
    {211, "GAME_EVENT_FTE_ACT_WAITER_1"},
    {215, "GAME_EVENT_FTE_STORY_WAITER_2"},
    {401, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_2"},
    {408, "GAME_EVENT_FTE_STORY_GOLD"},
    {603, "GAME_EVENT_FTE_STORY_THROW"},
    {607, "GAME_EVENT_FTE_STORY_DRINK_MACHINEDRINK_MACHINE"},
    {806, "GAME_EVENT_FTE_STORY_LIKES"},
    {1101, "GAME_EVENT_FTE_STORY_KITCHEN"},
    {1104, "GAME_EVENT_FTE_STORY_FOOD"},
    {1502, "GAME_EVENT_FTE_STORY_MAGIC"},
    {2203, "GAME_EVENT_FTE_STORY_PHONOGRAP"},
    {2303, "GAME_EVENT_FTE_HIGHLIGHT_START_1_22"},
};
constexpr int FirstGuestServedStep = 215;

// The types that OnGameEvent lets end a step. CanEverFinish relies on the same list, so a type
// that is missing here is also reported by the content check, unless the step can end in another
// way.
bool EndsSteps(HotelGGEventTypeEnum type) {
    using enum HotelGGEventTypeEnum;
    constexpr HotelGGEventTypeEnum Ending[] = {
        WorkDone,     TouchArea,       HadSome,        ArrivedCheckin,       Checkin,
        ChooseRoom,   ArrivedCheckout, Checkout,       WaitForSecondsEnd,    DropItem,
        DropLeft,     DropRight,       WaiterArrival,  GuestArriveFountain,  GuestArrivePark,
        FinishPark,   CallSlotService, ManagerArrival, CallVendorService,    GuestArrival,
        WaterVatFull, GhostArrival,    RoomDirty,      HasOutItemOrWorkDone,
    };
    return std::ranges::count(Ending, type) > 0;
}

// Missing numbers count as 0: a list with only 40 gives (40, 0).
Vec2 PointOf(const List<int>& numbers) {
    return {numbers.size() > 0 ? float(numbers[0]) : 0, numbers.size() > 1 ? float(numbers[1]) : 0};
}

// Only the first number counts: for "7,8" it is area 7 that must hold a facility that works by
// itself and has at least one item.
bool HasMadeSomething(const HotelLevelCollection& level, std::string_view areas) {
    auto numbers = ReadStepNumbers(areas);
    if (numbers.empty() || !numbers[0]) return false;
    auto facility = level.MapBaseController->GetComponentByAreaID(int(*numbers[0]));
    return facility && facility->As<HotelComponent>() && facility->IsAutoWork() && facility->Count() > 0;
}

}  // namespace

// A part that can't be read keeps its place as an empty value: "3, x,5" gives 3, nothing, 5. An
// empty text gives an empty list, which OnGameEvent takes as any number.
std::vector<std::optional<float>> ReadStepNumbers(std::string_view text) {
    std::vector<std::optional<float>> numbers;
    for (auto part : std::views::split(text, ',')) {
        numbers.push_back(ToNumber<float>(Trim(std::string_view(part.begin(), part.end()))));
    }
    return numbers;
}

HotelGameGuideStepExecutor::HotelGameGuideStepExecutor(Row<HotelGGStep> step, HotelGameGuideManager& manager)
    : StepInfo(std::move(step)), _manager(manager) {
    // The parameter has been moved from by now, so the id is read from StepInfo.
    DebugUtil::Log("开始新手引导:{0}", StepInfo->StepId);
}

// Works on the table row alone, so the content check can use it without a level.
bool HotelGameGuideStepExecutor::CanEverFinish(const HotelGGStep& step) {
    using enum HotelGGEventTypeEnum;
    // A delay ends the step whatever its FinishType is.
    if (step.DelayEndTime > 0 || step.FinishType == Immediately) return true;
    // Touches are reported by the mask, so without one a step that waits for a touch would go on
    // without end.
    if (step.FinishType == TouchAny) return step.HasMask;
    if (step.FinishType == TouchHole) return step.HasMask && step.HoleRadius > 0;
    return EndsSteps(step.FinishType);
}

// --- Its beginning --------------------------------------------------------------------------------------------------

void HotelGameGuideStepExecutor::OnStepBegan() {
    const HotelGGStep& step = *StepInfo;
    for (auto [stepId, event] : ToldAtBegin) {
        if (stepId == step.StepId) ZovuzAD::SendGameEvent(event);
    }
    // Set before the check of the level, so Elapsed is right even when the rest is left out.
    _startTimestamp = Clock::Instance().Time();
    // Hidden first, so that an earlier step's arrow doesn't stay when this returns early.
    _manager.Overlays().Arrow->Hide();
    auto level = _manager.LevelCollection;
    if (!level || !level->MapBaseController)
        return DebugUtil::LogError("OnStepBegan Exception, GuideMgr something Null");

    level->MapBaseController->SetAllowClickDesk(step.FreeClick);
    level->MapBaseController->SetAllowDoubleClickDesk(step.AllowDoubleClick);
    if (!step.Voice.empty()) AudioManager::PlaySound(step.Voice);
    // HoleCenter dereferences LevelCollection, so it may only be called after the check above.
    HotelStepData data{StepInfo, HoleCenter()};
    _manager.InitMask(data);
    _manager.InitArrow(data);
    RunAction(step.ActionType1, step.ActionParm1);
    RunAction(step.ActionType2, step.ActionParm2);
    // Comes after InitMask and InitArrow, because the speech is kept clear of the hole and arrow
    // they have set.
    Speak();
}

Vec2 HotelGameGuideStepExecutor::HoleCenter() const {
    // The margin is added to the target's place on the canvas: a target at (300, 100) with a
    // margin of (50, -20) gives (350, 80). Without a target the margin alone is the place.
    std::optional<Vec3> target = FindStepTarget(*StepInfo, *_manager.LevelCollection);
    return PointOf(StepInfo->HoleMarginPos) + (target ? _manager.Overlays().Host().ToLocal(*target).Flat() : Vec2());
}

// Nothing else leads on from such a step.
bool HotelGameGuideStepExecutor::AsksForTap() const {
    return StepInfo->HasMask && StepInfo->FinishType != HotelGGEventTypeEnum::TouchAny && StepInfo->DelayEndTime <= 0;
}

// Guests walk, and the player may change the window's size. A step that asks for a tap on what isn't there, or on what
// doesn't answer it, would hold the level for ever: it ends after a while.
void HotelGameGuideStepExecutor::FollowTarget() {
    constexpr float Patience = 6, LongestFrame = 0.1f;  // seconds
    if (!_manager.LevelCollection) return;
    GuideOverlays& overlays = _manager.Overlays();
    bool isThere = bool(FindStepTarget(*StepInfo, *_manager.LevelCollection));
    // When the target is gone, the hole and arrow stay where they last were.
    if (isThere) {
        Vec2 center = HoleCenter();
        overlays.Mask->MoveHole(center);
        if (StepInfo->HasArrow) overlays.Arrow->MoveTo(center);
    }
    if (!AsksForTap()) return;
    // A step bound to nothing has no target to lose, so for it only the place of the hole counts,
    // which must lie on the screen.
    bool isInReach = (isThere || StepInfo->HoleBindType == HotelGGHoleBindTypeEnum::None) &&
                     overlays.Host().Area().Contains(overlays.Mask->Center());
    // Back in reach, the count starts again at 0, but once the hole was tapped it runs on, as the
    // tap should have led somewhere. A frame adds at most 0.1 s, so one long hitch can't use up
    // the patience; it takes at least some 60 frames.
    _secondsInVain =
        isInReach && !_wasTapped ? 0 : _secondsInVain + std::min(Clock::Instance().RealDelta(), LongestFrame);
    if (_secondsInVain < Patience) return;
    DebugUtil::LogWarning("the player can't do what step {0} asks for", StepInfo->StepId);
    IsStepFinished = true;
}

void HotelGameGuideStepExecutor::Speak() const {
    const HotelGGStep& step = *StepInfo;
    HotelGuideNpcSay& speech = *_manager.Overlays().NpcSay;
    if (step.DialogKey.empty()) return speech.HideAnim();
    // Only a warning: PointOf fills in what is missing and ignores what is too much.
    if (!step.DialogPos.empty() && step.DialogPos.size() != 2) DebugUtil::LogWarning("没有配置对话坐标");
    speech.NpcSayNew({step.DialogKey, PointOf(step.DialogPos), step.Character, step.LeftOrRight,
                      GuideOverlays::NpcScale(), step.AnimaName, step.HasArrow});
    std::vector<Rect> taken;
    if (step.HasMask && step.HoleRadius > 0) taken.push_back(_manager.Overlays().Mask->HoleArea());
    if (step.HasArrow) taken.push_back(_manager.Overlays().Arrow->Reach());
    // The speech is placed first and then moved, since its own size and place must be known to
    // keep it clear.
    speech.KeepClearOf(taken);
}

// --- Its end --------------------------------------------------------------------------------------------------------

float HotelGameGuideStepExecutor::Elapsed() const { return Clock::Instance().Time() - _startTimestamp; }

void HotelGameGuideStepExecutor::OnTouchMaskEvent(HotelGGTouchMaskEnum result) {
    using enum HotelGGEventTypeEnum;
    // Earlier touches are dropped entirely and don't count as a tap for FollowTarget either. With
    // a FixedDuration of 2, a tap at 1.5 s does nothing, one at 2 s counts.
    if (Elapsed() < StepInfo->FixedDuration) return;
    // Noted for steps that wait for a game event too: if the tap doesn't bring it, FollowTarget
    // ends those that ask for a tap.
    _wasTapped |= result == HotelGGTouchMaskEnum::Within;
    bool hitsHole = StepInfo->FinishType == TouchHole && result == HotelGGTouchMaskEnum::Within;
    if (hitsHole || StepInfo->FinishType == TouchAny) IsStepFinished = true;
}

void HotelGameGuideStepExecutor::OnGameEvent(HotelGGEventTypeEnum type, int paramId) {
    if (type != StepInfo->FinishType || !EndsSteps(type)) return;
    auto wanted = ReadStepNumbers(StepInfo->FinishParm1);
    // With "3,5" the number 5 ends the step and 4 doesn't. A part that couldn't be read matches no
    // number, since an empty optional differs from one with a value.
    if (!wanted.empty() && std::ranges::count(wanted, std::optional(float(paramId))) == 0) return;
    DebugUtil::Log("OnGameEvent-->finished:{0}", paramId);
    IsStepFinished = true;
}

bool HotelGameGuideStepExecutor::IsFinished() const {
    const HotelGGStep& step = *StepInfo;
    if (IsStepFinished || step.FinishType == HotelGGEventTypeEnum::Immediately) return true;
    // FixedDuration holds back touches only; this delay and game events may end the step sooner.
    if (step.DelayEndTime > 0 && Elapsed() >= step.DelayEndTime) return true;
    // This type can be met by an event or by the state of the level, so an item that lay ready
    // before the step began ends it at once.
    return step.FinishType == HotelGGEventTypeEnum::HasOutItemOrWorkDone && _manager.LevelCollection &&
           HasMadeSomething(*_manager.LevelCollection, step.FinishParm1);
}

void HotelGameGuideStepExecutor::OnStepEnded() const {
    if (StepInfo->StepId == FirstGuestServedStep) ZovuzAD::SendGameEvent("GAME_EVENT_FTE_FIRST_TREAT_GUEST");
    DebugUtil::Log("Guide Step-->finished:{0}-{1}", StepInfo->GroupId, StepInfo->StepId);
}
