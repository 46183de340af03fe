/*
 * Puts the leaderboards' button on the home screen and opens their window when it is clicked. The
 * registration below gives home the condition, the click handler and the setup that adds this
 * component to the button.
 */
#include "services/leaderboard/window/UIEntrance.h"

#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelui/LevelDialog.h"
#include "services/leaderboard/Model.h"
#include "services/leaderboard/Utils.h"
#include "services/leaderboard/window/UIMain.h"
#include "ui/common/CommonUtils.h"

namespace Leaderboard {

static const Registered<HomeButton> NAMELESS{{HomeSlot::Leaderboard, &Model::IsFunctionOpen, &UIEntrance::OnClick,
                                              [](Node& button) { button.GetOrAdd<UIEntrance>(); }}};

Ref<UIEntrance> UIEntrance::Instance() {
    auto home = UIMainGroupController::Instance();
    // Null when home isn't there, or when the button lacks the component or isn't active.
    auto entrance = home ? home->ButtonOf(HomeSlot::Leaderboard)->Get<UIEntrance>() : nullptr;
    return entrance && entrance->IsActive() ? entrance : nullptr;
}

void UIEntrance::OnClick() {
    PlayClickSound();
    UIMain::Open();
}

void UIEntrance::OnEnable() {
    constexpr float SecondsUntilSeen = 0.3f;
    // Sent 0.3 seconds after the button is enabled, not from OnClick.
    StartRoutine(CommonUtils::DelayWork(SecondsUntilSeen, &Utils::SendIconClickBI));
}

}  // namespace Leaderboard
