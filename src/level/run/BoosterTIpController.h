#pragma once
#include <memory>

#include "app/buses/EventDispatcher.h"
#include "engine/data/List.h"
#include "engine/scene/Node.h"

// How a booster's button asks for attention.
struct BoosterTipSeq {
    static void Play(const Ref<Node>& button);
    static void DoAction(Node& node, int count, float delay);  // a pulse
};

// Points at each of the two boosters of a level once, the first time that it would help and the player has one. It
// listens for as long as it is kept.
class BoosterTIpController : public Object {
public:
    static std::unique_ptr<BoosterTIpController> Load(Ref<Node> boost1, Ref<Node> boost2);

private:
    struct Tip {
        List<int> Rule;  // booster, kind, threshold, seconds
        Ref<Node> Button;
    };
    void OnRoomsChanged();
    void OnPatienceChanged(const BaseEvent& event);
    static void Check(Tip& tip, const BaseEvent* patience);

    Tip _first, _second;
};
