/*
 * Watches presses through the hit test itself rather than through pointer events. Create lays an
 * invisible area over the interface; TakesHit then looks at what lies under the finger, tells the
 * caller whether the block takes the hit, and on a press starts Dismiss, which may close the
 * target and the block.
 */
#include "ui/unused/UIBlockTarget.h"

#include "ui/window/PointerListeners.h"
#include "ui/window/UIRoot.h"

Ref<UIBlockTarget> UIBlockTarget::Create(Ref<Node> target, Delegate<void(Ref<Node>)> onDestroy, Asked onRayCast,
                                         Asked onBlockClick) {
    constexpr int Above = 10;
    if (!UIRoot::HasInstance() || !UIRoot::Instance().mRoot) return nullptr;
    UIRoot& root = UIRoot::Instance();
    auto canvas = target ? target->Get<Canvas>() : nullptr;
    Node& block = root.mRoot->AddChild("Block");
    block.Fill();
    block.Add<QZEmptyRaycast>();
    auto& own = block.Add<Canvas>();
    own.OwnSorting = true;
    own.SortingLayer = canvas ? canvas->SortingLayer : root.mRootCanvas->SortingLayer;
    // Ten above the higher of the two orders: with 100 for the normal canvases and 250 for the
    // target's, the block gets 260.
    own.SetOrder(std::max(root.NormalCanvasOrder(), canvas ? int(canvas->Order()) : 0) + Above);
    auto& blocker = block.Add<UIBlockTarget>();
    blocker._target = target;
    blocker._onDestroy = std::move(onDestroy);
    blocker._onRayCast = std::move(onRayCast);
    blocker._onBlockClick = std::move(onBlockClick);
    return blocker;
}

void UIBlockTarget::OnFrame() {
    // When the target is destroyed by others, the block goes too, without a call of _onDestroy.
    if (!_target) Host().Destroy();
}

bool UIBlockTarget::TakesHit(Vec2 screen) {
    if (!_target || _asks) return false;
    // The hit test below asks this filter again. The flag makes it answer false then, which ends
    // the recursion and keeps the block out of its own result.
    _asks = true;
    auto hits = Input::Instance().HitTest(screen);
    _asks = false;
    std::erase_if(hits,
                  [](auto& hit) { return bool(hit->template Get<UIEventDispatcher>()); });  // it takes what is left
    if (!Input::Instance().PrimaryDown()) return hits.empty();
    bool isOnTarget = !hits.empty() && hits.front()->IsBelow(*_target);
    // The hit test may run several times in a frame; _answers lets just one Dismiss wait at a
    // time.
    if (!std::exchange(_answers, true)) StartRoutine(Dismiss(isOnTarget, hits.empty() ? nullptr : hits.front()));
    if (!isOnTarget) return hits.empty();
    return !_onRayCast || _onRayCast(*hits.front());
}

// After a press: on a part of the target, only when its owner agrees.
Routine UIBlockTarget::Dismiss(bool isOnTarget, Ref<Node> pressed) {
    // Waiting lets the press reach the button under it before the target is dismissed. By then the
    // pressed node may be gone, in which case a press on the target dismisses nothing.
    co_await EndOfFrame();
    _answers = false;
    if (isOnTarget && !(pressed && _onBlockClick(*pressed))) co_return;
    _onDestroy(_target);
    Host().Destroy();
}
