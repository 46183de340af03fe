#pragma once
#include "engine/scene/Component.h"

namespace Growth {

// The fund's button at home, with its time and its red point. Its first showing starts the fund.
class UIOpenButtonController : public Component {
public:
    static bool IsShow();
    static Ref<Node> Create(Node& parent);
    static Ref<Node> Get();  // none while it isn't there
    static void Refresh();   // it goes when the fund is over

private:
    void OnCreate() override;
    void OnFrame() override;

    float _untilRedCheck = 0;
};

}  // namespace Growth
