/*
 * Shows the reward that the current map gathers over time, and collects it on a click. Refresh
 * chooses between the clock and the amount, and OnClick between a tip and Collect. Both ask
 * Takings anew instead of keeping the pointer, so a change of map or a lock is seen at once.
 */
#include "meta/home/parts/TakingsButton.h"

#include "engine/ui/Controls.h"
#include "level/ClientMgr.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/tips/TipBox.h"
#include "player/HotelUtils.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelMapTimeRewardModel.h"
#include "player/scene/SceneFsm.h"
#include "ui/texts/LocalizationManager.h"

// None while they are locked.
static HotelMapTimeReward* Takings() {
    const ClientMgr& client = ClientMgr::Instance();
    // There is no reward either before the model exists or when the client is not on a main map.
    if (!client.MapTimeRewardModel || !client.IsMapMain()) return nullptr;
    HotelMapTimeReward* takings = client.MapTimeRewardModel->GetMapTimeRewardByMapID(client.CurMapId());
    return takings && !takings->IsLock() ? takings : nullptr;
}

void TakingsButton::OnCreate() { Host().GetOrAdd<Button>().Clicked.Add({this, &TakingsButton::OnClick}); }

void TakingsButton::Refresh() {
    const HotelMapTimeReward* takings = Takings();
    Host().SetActive(takings && SceneFsm::Instance().GetCurrSceneType() == SceneType::Home);
    // Also keeps the lines below from a null pointer, since without takings the button has just
    // been turned off.
    if (!Host().IsOn()) return;
    Host().Find("Ready")->SetActive(takings->IsTimeOn());
    Host().Find("Timer")->SetActive(!takings->IsTimeOn());
    Host().Get<Label>("Ready/Amount/Text")->SetText(Format("+{0}", takings->RewardCount()));
    Host().Get<Label>("Timer/Time")->SetText(takings->TimeRemainingFormat());
}

// Static, so that another node can be the start of the flight. The caller makes sure that the time
// is up, as it isn't checked here.
void TakingsButton::Collect(HotelMapTimeReward& takings, const Node& from) {
    constexpr float flightSeconds = 0.7f;
    takings.GetReward();
    int itemId = takings.RewardID();
    // The reward is taken before the flight starts, but the change of the item is announced only
    // when it lands.
    EffectManager::Instance().FlyRewards(itemId, takings.RewardCount(), from.Position().Flat(), {}, flightSeconds,
                                         [itemId] { HotelUtils::SendItemChangeEventOnFlyEnd(itemId); });
}

void TakingsButton::OnClick() {
    constexpr int aboveClock = 84;
    HotelMapTimeReward* takings = Takings();
    if (!takings) return;
    PlayClickSound();
    // Too early: the tip names the amount to come, and nothing is collected.
    if (!takings->IsTimeOn()) {
        return TipBoxController::ShowTip(Localized("UI_home_takings_tip", takings->RewardCount()), Host(), 0,
                                         aboveClock);
    }
    Collect(*takings, Host());
    // Brings the button in line with the state after the collecting.
    Refresh();
}
