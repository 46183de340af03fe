#pragma once
#include "engine/scene/Component.h"

namespace Leaderboard {

// The leaderboards' button on the home screen.
class UIEntrance : public Component {
public:
    static Ref<UIEntrance> Instance();  // while it is shown
    static void OnClick();

private:
    void OnEnable() override;
};

}  // namespace Leaderboard
