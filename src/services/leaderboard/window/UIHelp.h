#pragma once
#include "ui/window/UIManager.h"

namespace Leaderboard {

// Tells how the boards work, or how a season does. A touch anywhere closes it.
class UIHelp : public UIWindow {
public:
    enum class HelpType { Normal, Season };
    static constexpr const char* NormalPath = "EventLeaderboard/UIDescriptionHelp";
    static constexpr const char* SeasonPath = "EventLeaderboard/UILeaderboardHelp";

    static Ref<UIHelp> Open(HelpType type);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
};

}  // namespace Leaderboard
