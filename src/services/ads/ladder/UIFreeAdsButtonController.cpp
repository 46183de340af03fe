/*
 * Makes the home button for a ladder of videos and registers the one of the first ladder. What
 * differs between ladders is passed in as a Ladder: a red point and three functions that are asked
 * anew on each use. Create puts the button into its parent, OnCreate connects it, and UpdateActive
 * shows it once its ladder is known.
 */
#include "services/ads/ladder/UIFreeAdsButtonController.h"

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "meta/home/entrances/UIEntrance.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/ControlCenterModel.h"
#include "services/ads/ladder/WatchVideoTaskModel.h"
#include "services/ads/ladder/WatchVideoUIController.h"
#include "services/groups/UserGroupModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/redpoints/RedPointController.h"

Ref<Node> UIFreeAdsButtonController::Create(Node& parent, const Ladder& ladder) {
    constexpr const char* path = "UI/HotelUI/FreeAdsButton";
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    // Without the template there is no button, so whoever calls Create has to reckon with null.
    if (!source) {
        Ferrunkit::DebugUtil::LogError("找不到资源 {0}", path);
        return nullptr;
    }
    Node& button = source->MakeIn(parent);
    button.Add<UIFreeAdsButtonController>(ladder);
    return button;
}

void UIFreeAdsButtonController::OnCreate() {
    CommonUtils::AddClickListener(Host().Get<Button>(), {this, &UIFreeAdsButtonController::OnClickBtn});
    // The reminder is optional; a button without that node works but has no red point.
    if (auto reminder = Host().Find("Reminder"))
        reminder->Add<Tamberlo::RedPointController>().SetData(_ladder.RedPoint);
    EventDispatcher::Instance().AddEventListener(EventEnum::HOTEL_ADSTASK_INIT_DONE,
                                                 {this, &UIFreeAdsButtonController::UpdateActive});
    // The ladder may have been ready before the button was made, and then no event would come to
    // show it.
    UpdateActive();
}

void UIFreeAdsButtonController::UpdateActive() {
    // The event doesn't say whose ladder is ready, so the button asks its own. A show is reported
    // only when the ladder is known.
    Host().SetActive(_ladder.IsInit());
    if (_ladder.IsInit()) ZovuzAD::SendGameEvent("GAME_EVENT_ADTASK_ICON_SHOW", std::to_string(_ladder.ConfigID()));
}

void UIFreeAdsButtonController::OnClickBtn() {
    PlayClickSound();
    _ladder.Open();
}

// --- That of the first ladder ---------------------------------------------------------------------------------------

static void OpenFirstLadder() {
    // Reports the player's predicted advert group, where the daily ladder's button reports its
    // config id.
    ZovuzAD::SendGameEvent("GAME_EVENT_ADTASK_ICON_TAP", std::to_string(UserGroupModel::GetAdsPredictUserGroup()));
    WatchVideoUIController::Open();
    // "click" tells this way in from the window's own pop-up, which reports "pop".
    ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_SHOW", "adtask", "click");
}

static constexpr UIFreeAdsButtonController::Ladder FirstLadder{
    Tamberlo::RedPointKeys::RedPointType_AdTask, [] { return WatchVideoTaskModel::Instance().IsInit(); },
    [] { return WatchVideoTaskModel::Instance().ConfigID(); }, &OpenFirstLadder};

// The entrance is there from the start, and the button inside hides itself until the ladder is
// initialised.
static const Registered<BuiltInEntrance> NAMELESS{
    {"AdTask", [] { return true; },
     [](Node& parent) { return UIFreeAdsButtonController::Create(parent, FirstLadder); }}};
static const Registered<EntranceBadge> NAMELESS{
    {FirstLadder.RedPoint, "AdTask", [] { return !WatchVideoTaskModel::Instance().IsFinishALL(); }}};
