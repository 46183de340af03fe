/*
 * Shows the update gift as a row of cells and plays out the claim. PrivateAwake reads the gift
 * once into _gift and builds one cell for each item; a click has NewVersionModel grant it, after
 * which the items fly from those cells and the landing closes the window.
 */
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "meta/levelui/LevelDialog.h"
#include "player/wallet/HotelItemModel.h"
#include "services/news/NewVersionModel.h"
#include "ui/common/CommonUtils.h"

namespace {

// Thanks for an update with a gift. It fades when that is claimed, and closes when the gift has landed.
class NewVersionRewardController : public UIWindow {
    void PrivateAwake() override {
        BindClick("Root/Main/ClaimButton", {this, &NewVersionRewardController::OnClickClaim}, nullptr, false);
        Node& sample = *FindObj("Root/Main/MainGroup/Rewards/Reward01");
        // The sample serves only as a pattern. It is hidden before it is copied, so each copy is
        // switched on once its icon and count are filled in.
        sample.SetActive(false);
        _gift = NewVersionModel::Gift();
        for (auto [id, count] : _gift) {
            Node& cell = sample.CopyTo(*sample.Parent());
            cell.Get<Image>("IconImage")->SetSprite(HotelItemModel::GetItemSprite(id));
            cell.Get<Label>("CountText")->SetText(CommonUtils::GetItemText(id, count));
            cell.SetActive(true);
            _cells.push_back(cell);
        }
    }

    // Without items there is nothing to claim, so the window closes as it opens.
    void OnOpenWindow(const Args&) override {
        if (_gift.empty()) Close();
    }

    std::vector<std::string> TaskCheckNameList() const override { return {NewVersionModel::TaskTriggerName}; }

    // The grant comes before the flight, which is only for show: the items are already the
    // player's if the window goes away early. When Claim refuses, the window closes with no
    // flight.
    void OnClickClaim() {
        PlayClickSound();
        EnableMask(true);
        if (!NewVersionModel::Claim()) return Close();
        RewardFlight flight{.OnLanded = {this, &NewVersionRewardController::Close}};
        // The cells were added in the order of _gift, so each start position belongs to the item
        // with the same index.
        for (const Ref<Node>& cell : _cells) flight.FromEach.push_back(cell->Position().Flat());
        Rewards::Fly(_gift, flight);
        Host().Get<Animator>()->Play("NewVersionReward_disappear");
    }

    void Close() { CloseWindowWithinUIMgr(true); }

    Rewards::Items _gift;
    // One for each entry of _gift, in the same order.
    std::vector<Ref<Node>> _cells;
};
WINDOW_CLASS(NewVersionRewardController)

}  // namespace
