#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Pointer.h"

// Says what an entrance is while the pointer rests on it: many show only how long they are there.
class EntranceName : public Component, public TakesHover {
public:
    std::string Key;  // of its text
    int Area = 0;     // the name stands beside a column, and below the strip

    void OnEnter(PointerEvent& event) override;
    void OnExit(PointerEvent& event) override;

private:
    void OnDisable() override;
    Routine ShowWhenResting();
    void Hide();

    RoutineHandle _resting;
    Ref<Node> _sign;
};
