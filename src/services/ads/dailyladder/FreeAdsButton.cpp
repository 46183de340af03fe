// The ways to the daily ladder: its button, and the cheat panel.
#include "services/ads/dailyladder/FreeAdsButton.h"

#include "meta/home/entrances/UIEntrance.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/ControlCenterModel.h"
#include "save/Save.h"
#include "services/ads/dailyladder/AdTaskManager.h"
#include "services/ads/dailyladder/WatchVedioUIController.h"
#include "services/ads/ladder/UIFreeAdsButtonController.h"
#include "ui/cheats/Cheat.h"
#include "ui/redpoints/RedPointCenter.h"

namespace AdTaskV2 {

// The tap is reported with the ladder's config id, which is 0 as long as the ladder isn't
// initialised.
static void OpenByButton() {
    WatchVedioUIController::Open();
    ZovuzAD::SendGameEvent("GAME_EVENT_ADTASK_ICON_TAP", std::to_string(AdTaskManager::Instance().ConfigID()));
}

// The lambdas capture nothing, so they fit the plain function pointers of Ladder. The manager is
// asked on each call and not when this constant is made.
static constexpr UIFreeAdsButtonController::Ladder DailyLadder{
    Tamberlo::RedPointKeys::RedPointType_AdTaskV2, [] { return AdTaskManager::Instance().IsInit(); },
    [] { return AdTaskManager::Instance().ConfigID(); }, &OpenByButton};

Ref<Node> FreeAdsButton::Create(Node& parent) { return UIFreeAdsButtonController::Create(parent, DailyLadder); }

static const Registered<BuiltInEntrance> NAMELESS{{"AdTaskV2", &FreeAdsButton::IsShow, &FreeAdsButton::Create}};
// IsFinishALL is false while there is no ladder, so this condition holds then as well.
static const Registered<EntranceBadge> NAMELESS{
    {DailyLadder.RedPoint, "AdTaskV2", [] { return !AdTaskManager::Instance().IsFinishALL(); }}};

// These work on the real record. Clearing the wait sets its end to 0, which lies in the past, so
// InCD turns false. The advert goes through all the checks of Watch and pays its step. A reset
// also looks at the player's group, so it can start the three days' wait for a new ladder or end
// it.
static std::vector<DebugCfg> GetDebugCfg() {
    return {
        {"Print info", "", [](auto&) { AdTaskManager::Instance().DEBUG_Print(); }},
        {"Clear the wait", "", [](auto&) { AdTaskManager::Storage().AdsTaskCDFinishTime = 0; }},
        {"Watch an advert", "", [](auto&) { AdTaskManager::Instance().Watch(); }},
        {"Reset", "", [](auto&) { AdTaskManager::Instance().Reset(); }},
    };
}

static const Registered<CheatTab> NAMELESS{{40, "广告任务V2", "Daily ladder", &GetDebugCfg}};

}  // namespace AdTaskV2
