#pragma once
#include "engine/scene/Component.h"

// Bobs beside a target and points at it.
class Arrow : public Component {
public:
    enum class Side { None, Right, Left, Below, Above };  // of the target; None: it rests on it

    void SetTarget(Ref<Node> target, Side side, float scale = 1);

private:
    void OnLateFrame() override;

    Ref<Node> _arrow, _target;
    Vec2 _away;
    float _distance = 0, _since = 0;
};
