#pragma once
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

// Shows on the piggy's button at home how full it is, and counts up what has gone in since it last did.
class PiggyBankButtonController : public Component {
public:
    void ReloadFromData();

private:
    void OnCreate() override;
    void ShowAmount(int diamonds, int capacity);

    Tween _counting;
};
