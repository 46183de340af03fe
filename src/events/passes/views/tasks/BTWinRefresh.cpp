/*
 * Lets the player swap one daily task, for diamonds or for watching an advert. Open hands over the
 * model and the task id, Show keeps them and fills in the price, and both buttons lead to
 * RefreshDaily, each with its own reason.
 */
#include "events/passes/views/tasks/BTWinRefresh.h"

#include "engine/ui/Graphic.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/VideoReport.h"

namespace BattleTask {

bool OffersVideo(int placement) {
    if (!AdLogicManager::Instance().ShouldShowRV(eAdReward(placement), true)) return false;
    VideoReport::Offered(AdPlacements::Name(eAdReward(placement)));
    return true;
}

void BTWinRefresh::Open(BattleTaskModel& model, int taskId) {
    OpenFor<BTWinRefresh>(model.BP, model.ResPath() + "BTWinRefresh", &model, taskId);
}

void BTWinRefresh::Bind() {
    PassPopup::Bind();
    OnButton("Root/ButtonGroup/Button", {this, &BTWinRefresh::OnClickConfirm});
    OnClick("Root/ButtonGroup/ButtonAD", {this, &BTWinRefresh::OnClickAdvert});
}

void BTWinRefresh::Show(const Args& args) {
    // What Open passes starts at 1, the model first; a change of order there must be made here
    // too.
    _tasks = args.Get<Ref<BattleTaskModel>>(1);
    _taskId = args.Get<int>(2);
    GetItem<Label>("Root/ButtonGroup/Button/Text")->SetText(std::to_string(_tasks->GetRefreshPrice()));
    FindObj("Root/ButtonGroup/ButtonAD")->SetActive(OffersVideo(_tasks->GetRefreshAdPlaceId()));
}

void BTWinRefresh::OnClickConfirm() {
    // With too few diamonds the shop opens and this window stays, with nothing swapped.
    if (!HasOrBuys(_tasks->GetRefreshPrice())) return;
    _tasks->RefreshDaily(_taskId, TaskGenerateReason::Diamond);
    Dismiss();
}

void BTWinRefresh::OnClickAdvert() {
    auto placement = eAdReward(_tasks->GetRefreshAdPlaceId());
    if (!AdLogicManager::Instance().ShouldShowRV(placement, true)) return;
    // The window is dismissed without waiting for the advert, so the answer holds the model and
    // the id, not the window.
    auto answer = [tasks = _tasks, id = _taskId](bool watched, const std::string&) {
        if (watched && tasks) tasks->RefreshDaily(id, TaskGenerateReason::Ad);
    };
    AdLogicManager::Instance().TryShowRewardedVideo(placement, answer);
    Dismiss();
}

}  // namespace BattleTask
