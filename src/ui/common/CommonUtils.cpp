/*
 * Carries out the small jobs that windows share: opening and closing bounces, touch feedback,
 * masks over the screen, layout tests, animations and delayed actions. What must outlast a call is
 * kept in CommonState, where later calls find it: TweenOpen stops a close that TweenClose has
 * noted there, and DoScale finds bounces that are still under way. The delays are routines that do
 * nothing until they are started, as BubbleCloseButton does with EndOfFrameWork.
 */
#include "ui/common/CommonUtils.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Animator.h"
#include "save/Save.h"
#include "ui/common/GameCommonConst.h"
#include "ui/notices/NoticeController.h"
#include "ui/window/BubbleCloseButtonController.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

static constexpr int MaskOrder = 9999;

namespace {
// A bounce under way, with the size to go back to if another touch interrupts it.
struct Pulse {
    Ref<Node> Pressed;
    Vec3 Scale;  // before
    Tween Running;
};
// Finished tweens stay in the two lists until the next TweenClose or DoScale sweeps them out. The
// global mask is destroyed on closing, whereas the bubble's mask is kept and used again.
struct CommonState : Singleton<CommonState> {
    std::vector<std::pair<Ref<Node>, Tween>> Closing;
    std::vector<Pulse> Pulses;
    Ref<Node> GlobalMask;
    Ref<BubbleCloseButtonController> BubbleClose;
};
}  // namespace

// --- Windows that appear and go -------------------------------------------------------------------------------------

Tween CommonUtils::TweenOpen(Ref<Node> panel, Action onDone) {
    if (!panel) {
        DebugUtil::LogError("[CommonUtils] TweenOpen 参数 transform 不能为空！");
        return {};
    }
    for (auto& [closing, tween] : CommonState::Instance().Closing) {
        // A close that ran on would fight over the scale and then call its onDone, which may close
        // the window that has just been opened again.
        if (closing == panel) tween.Kill();
    }
    panel->SetLocalScale(0);
    // Grows past the full size in 0.16 seconds and settles in 0.08, so onDone comes after 0.24
    // seconds.
    Tween opening = Tween::Sequence().Append(Tween::Scale(*panel, 1.1f, 0.16f)).Append(Tween::Scale(*panel, 1, 0.08f));
    return opening.SetOwner(panel).OnComplete(std::move(onDone));
}

Tween CommonUtils::TweenClose(Ref<Node> panel, Action onDone, bool fade) {
    if (!panel) {
        DebugUtil::LogError("[CommonUtils] TweenClose 参数 transform 不能为空！");
        return {};
    }
    panel->SetLocalScale(1);
    Tween closing = Tween::Sequence();
    // The fade is put on the parent, so that whatever lies around the panel goes with it. It
    // starts at 0 together with the bounce, and both take 0.16 seconds. Without a parent there is
    // only the bounce.
    if (fade && panel->Parent()) closing.Insert(0, TweenAlpha(*panel->Parent(), 0, 0.16f));
    closing.Insert(0, Tween::Scale(*panel, 1.1f, 0.08f)).Insert(0.08f, Tween::Scale(*panel, 1, 0.08f));
    auto& all = CommonState::Instance().Closing;
    std::erase_if(all, [](auto& one) { return !one.second.Running(); });
    all.emplace_back(panel, closing);
    return closing.SetOwner(panel).OnComplete(std::move(onDone));
}

Tween CommonUtils::TweenAlpha(Node& node, float to, float seconds) {
    // Has to be asked before GetOrAdd, which would make the answer the same for each node. A group
    // added just for the fade is taken away when the fade completes or is killed, while one that
    // was there before stays. A node that must keep its new alpha therefore needs a CanvasGroup of
    // its own.
    bool isForThis = !node.Get<CanvasGroup>();
    CanvasGroup& group = node.GetOrAdd<CanvasGroup>();
    Tween fade = Tween::Fade(group, to, seconds).SetEase(Ease::Linear);
    if (!isForThis) return fade;
    Action remove{&group, [&group] { group.Destroy(); }};
    return fade.OnComplete(remove).OnKill(remove);
}

void CommonUtils::OpenCommonConfirmWindow(const NoticeUIData& data) {
    OpenCommonConfirmWindow(data, UIWindowType::PopupTip);
}

void CommonUtils::OpenCommonConfirmWindow(const NoticeUIData& data, UIWindowType type) {
    auto window = UIManager::Instance().OpenWindow<NoticeController>(NoticeController::Path, type);
    // When no window comes back, the data is dropped and its callbacks aren't called from here.
    if (window) window->SetData(data);
}

// --- Answers to a touch ---------------------------------------------------------------------------------------------

Tween CommonUtils::TweenBuyBoost(Node& node) {
    return Tween::Sequence().Append(Tween::Scale(node, 1.2f, 0.1f)).Append(Tween::Scale(node, 1, 0.05f));
}

void CommonUtils::DoScale(Ref<Node> node, bool onlyTagged) {
    if (!node) return;
    auto& pulses = CommonState::Instance().Pulses;
    for (auto& target : onlyTagged ? FindDoScaleChildren(*node) : std::vector{node}) {
        // One that is still growing starts from its own size again.
        auto pulse = std::ranges::find(pulses, target, &Pulse::Pressed);
        if (pulse != pulses.end() && pulse->Running.Running()) {
            // Without the way back, a node of size 1 touched at 1.06 would grow to 1.166 and then
            // stay at 1.06, a little larger with each quick touch.
            pulse->Running.Kill();
            target->SetLocalScale(pulse->Scale);
        }
        // Must come after the last use of pulse, since erasing invalidates that iterator.
        std::erase_if(pulses, [](const Pulse& one) { return !one.Running.Running(); });
        Vec3 scale = target->LocalScale();
        Tween running = Tween::Sequence()
                            .Append(Tween::Scale(*target, scale * 1.1f, 0.08f))
                            .Append(Tween::Scale(*target, scale, 0.08f));
        pulses.push_back({target, scale, running});
    }
}

std::vector<Ref<Node>> CommonUtils::FindDoScaleChildren(Node& root) {
    std::vector<Ref<Node>> found;
    root.Visit([&](Node& node) {
        if (node.IsOn() && node.Tag == GameCommonConst::C_DoScaleTag) found.push_back(node);
        return node.IsOn();
    });
    return found;
}

// The parameters are taken by value because the routine lives on after its caller returns;
// references could dangle by the time it resumes.
static Routine ClickBehindShield(Ref<Button> button, Action action) {
    Ref<Node> shield = UIRoot::Instance().Shield->Host();
    shield->SetActive(true);
    // Hold lowers the shield when the routine ends, also if it is stopped halfway. Otherwise the
    // screen could stay blocked.
    Hold raised([=] {
        if (shield) shield->SetActive(false);
    });
    co_await EndOfFrame();
    // The button may have been destroyed while the routine waited, and then the action is left
    // out.
    if (button) Guarded("a click", action);
    // Keeps the shield up beyond the action, so a second click in the same frame can't get
    // through.
    co_await NextFrame();
}

void CommonUtils::AddClickListener(Ref<Button> button, Action action) {
    if (!button) return DebugUtil::LogError("there is no button to click");
    button->Clicked.Add([=] { Routines::Start(ClickBehindShield(button, action)); });
}

// Null when the template isn't found. OpenGlobalMask then tries again at its next call, and
// OpenBubbleClose gives up without calling onClose.
static Ref<Node> MakeMask() {
    auto mask = Content::Instance().FindTemplate(UINameConst::BubbleClose);
    if (!mask) return nullptr;
    Node& made = mask->MakeIn(*UIRoot::Instance().mRoot);
    made.Get<Canvas>()->SetOrder(MaskOrder);
    return made;
}

void CommonUtils::OpenGlobalMask() {
    // Openings aren't counted: a second one changes nothing, and a single CloseGlobalMask ends
    // them all.
    if (!CommonState::Instance().GlobalMask) CommonState::Instance().GlobalMask = MakeMask();
}

void CommonUtils::CloseGlobalMask() {
    if (auto mask = std::exchange(CommonState::Instance().GlobalMask, nullptr)) mask->Destroy();
}

static void OpenBubbleClose(const Action& onClose, float seconds, bool canClick) {
    auto& bubbleClose = CommonState::Instance().BubbleClose;
    // The bubble is built at its first use; later calls go straight to Open with their new action
    // and time.
    if (!bubbleClose) {
        auto mask = MakeMask();
        if (!mask) return;
        mask->SetActive(false);
        bubbleClose = mask->Add<BubbleCloseButtonController>();
    }
    bubbleClose->Open(onClose, seconds, canClick);
}

// The click that has opened the bubble comes to its end first.
void CommonUtils::BubbleCloseButton(Action onClose, float seconds, bool canClick) {
    Routines::Start(EndOfFrameWork([=] { OpenBubbleClose(onClose, seconds, canClick); }));
}

// --- Places and screens ---------------------------------------------------------------------------------------------

void CommonUtils::AddChild(Node& parent, Node& child) {
    child.SetParent(parent, false);
    child.SetLocalPosition({});
    child.SetLocalTurn({});
    child.SetLocalScale(1);
}

Vec2 CommonUtils::ScreenToCanvasPos(const Node& parent, Vec2 screen) {
    return UIRoot::Instance().mRootCanvas->ScreenToLocal(parent, screen);
}

void CommonUtils::SetUIBgTheme(const Ref<Node>& background) {
    constexpr int festive = 1;
    auto activity = background ? background->Find("Activity") : nullptr;
    // A background without an Activity child has no festive look, so its Normal child is left as
    // it is. A map without a config counts as not festive.
    if (!activity) return;
    auto map = WorldConfigModel::GetConfigMap(HotelConfigManager::Instance().CurMapId());
    bool isFestive = map && map->ActivityMapType == festive;
    activity->SetActive(isFestive);
    if (auto normal = background->Find("Normal")) normal->SetActive(!isFestive);
}

bool CommonUtils::IsLE_16_10() {
    constexpr float longest = 1.605f;
    auto [width, height] = Screen::Instance().Size();
    // Compares the long side with the short one: 2560 by 1600 passes, as 1600 * 1.605 is 2568, but
    // 1920 by 1080 doesn't.
    return std::max(width, height) <= std::min(width, height) * longest;
}

bool CommonUtils::IsWideScreenDevice() {
    auto [width, height] = Screen::Instance().Size();
    // Width and height aren't swapped here, so a screen held upright always passes. Held sideways,
    // 1024 by 768 passes (the limit is 1152) and 1920 by 1080 doesn't (1620).
    return width <= height * 1.5f;
}

// --- Animations -----------------------------------------------------------------------------------------------------

float CommonUtils::GetAnimTime(const Animator& animator, const std::string& clip) {
    return animator.Has(clip) ? animator.Length(clip) : 1;
}

Routine CommonUtils::PlayAnimation(Ref<Animator> animator, std::string state, std::string endState, Action onDone) {
    // Without an animator onDone is never called, so nothing vital should hang on it alone.
    if (!animator) co_return;
    animator->Play(state);
    // With nothing to follow there is no reason to wait out the state.
    if (endState.empty() && !onDone) co_return;
    co_await Seconds(GetAnimTime(*animator, state));
    // The animator may have gone during the wait. The end state is then skipped, but onDone is
    // still called.
    if (animator && !endState.empty()) animator->Play(endState);
    onDone();
}

Tween CommonUtils::DoProgressJump(Slider& slider, float from, float to, float seconds, Action onDone) {
    // Holds the slider by reference, so the slider must outlive the tween's last step.
    auto show = [&slider](float value) { slider.SetValue(value); };
    return Tween::Change(&slider, from, to, seconds, show).SetEase(Ease::Linear).OnComplete(std::move(onDone));
}

// --- Later ----------------------------------------------------------------------------------------------------------

Routine CommonUtils::DelayWork(float seconds, Action action) {
    if (!action) co_return;
    co_await Seconds(seconds);
    action();
}

Routine CommonUtils::EndOfFrameWork(Action action) {
    if (!action) co_return;
    co_await EndOfFrame();
    action();
}

Routine CommonUtils::DelayFrameWork(int frames, Action action) {
    if (!action) co_return;
    // With 0 or fewer frames the action runs at once, without giving up the current frame.
    if (frames > 0) co_await Frames(frames);
    action();
}

// --- Levels ---------------------------------------------------------------------------------------------------------

bool CommonUtils::IsPassedLevel(int levelId) {
    for (auto map : Save::Hotel().Maps) {
        // Ids grow with the map and then with the level, so one comparison covers earlier maps
        // too: an unlocked map at 2005 passes 1030 and 2003, but not 2006. Maps without a config
        // don't count.
        if (map->Unlock && map->LevelId >= levelId && WorldConfigModel::GetConfigMap(map->MapId, true)) return true;
    }
    // The lowest level counts as passed even when the save has no map to show for it.
    return levelId <= HotelConst::MinLevelId;
}
