#pragma once
#include "engine/ui/Pointer.h"

// Lies unseen over everything while some rectangle is open. A press elsewhere dismisses that; it still reaches the
// button that it meets. A press on the rectangle is offered to its owner. For menus that close when one taps beside
// them.
class UIBlockTarget : public Component, public HitFilter {
public:
    using Asked = Delegate<bool(Node& pressed)>;

    // onDestroy: it is dismissed. onRayCast: whether a press on the target stops here, as it does without an answer.
    // onBlockClick: whether such a press dismisses it too. None before there is an interface.
    static Ref<UIBlockTarget> Create(Ref<Node> target, Delegate<void(Ref<Node>)> onDestroy = nullptr,
                                     Asked onRayCast = nullptr, Asked onBlockClick = nullptr);

    bool TakesHit(Vec2 screen) override;

private:
    void OnFrame() override;
    Routine Dismiss(bool isOnTarget, Ref<Node> pressed);

    Ref<Node> _target;
    Delegate<void(Ref<Node>)> _onDestroy;
    Asked _onRayCast, _onBlockClick;
    bool _asks = false, _answers = false;  // within its own hit test; at the end of this frame
};
