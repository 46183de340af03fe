/*
 * Shows the chest for a rank and, on a click, a tip with the rewards in it. Bind finds the tip and
 * must run before Init, which sets the reward and its state and closes a tip left from an earlier
 * use. ShowTip moves the tip into the window, fills and places it, then scales it up; HideTip
 * scales it down and ends in ResetState. _isTipOpen and _tipTween are shared by these steps, so
 * each of them kills the running tween first.
 */
#include "services/leaderboard/window/UIEntryRewardCell.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "meta/levelui/LevelDialog.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIWindow.h"

namespace Leaderboard {

static constexpr float TipSeconds = 0.1f;

void UIEntryRewardCell::Bind() {
    _tip = Host().Find("Tips");
    _tip->SetActive(false);
    // Kept as the designed place, because PlaceTip overwrites the position each time.
    _contentPlace = _tip->Find("TipsContent")->AnchoredPosition();
    GetComponent<Button>()->Clicked.Add({this, &UIEntryRewardCell::OnClickShowTip});
}

void UIEntryRewardCell::Init(Row<RankChest> reward, RankRewardState state) {
    _config = std::move(reward);
    _state = state;
    ResetState();
    if (auto point = Host().Get<Label>("Point")) point->SetText(std::to_string(_config ? _config->FirstRank : 0));
    ShowChest();
}

void UIEntryRewardCell::ShowChest() {
    constexpr const char* ChestNames[] = {"Green", "Blue", "Red", "Purple"};  // by ChestType
    Node& box = *Host().Find("BonusBox");
    // Without a reward or with state None the whole box is hidden.
    box.SetActive(_config && _state != RankRewardState::None);
    if (!_config) return;
    for (int type = 0; type < int(std::size(ChestNames)); ++type) {
        Node& chest = *box.Find(ChestNames[type]);
        chest.SetActive(type == _config->BoxType);
        if (chest.IsActive())
            chest.Get<Animator>()->Play(_state == RankRewardState::Claimed ? "open_normal" : "normal");
    }
}

// --- The tip --------------------------------------------------------------------------------------------------------

void UIEntryRewardCell::OnClickShowTip() {
    PlayClickSound();
    if (_isTipOpen) return HideTip();
    ShowTip();
}

void UIEntryRewardCell::ShowTip() {
    if (!_config) return;
    _isTipOpen = true;
    // The tip needs the window as its parent before it is placed: PlaceTip reads its height
    // relative to that parent.
    _tip->SetParent(Host().GetAbove<UIWindow>()->Host(), false);
    _tip->SetLast();
    _tip->SetPosition(Host().ToWorld(Host().Area().Center()));
    _tip->SetActive(true);

    Node& content = *_tip->Find("TipsContent");
    bool isClaimed = _state == RankRewardState::Claimed;
    content.Find("Tips1")->SetActive(!isClaimed);
    content.Find("Tips2")->SetActive(isClaimed);
    if (!isClaimed) ShowItems(*content.Find("Tips1"));
    PlaceTip(content);

    // A closing tween may still be running, with ResetState waiting at its end.
    _tipTween.Kill();
    _tip->SetLocalScale(0);
    _tipTween = Tween::Scale(*_tip, 1, TipSeconds).SetEase(Ease::Linear);
    if (!isClaimed) OnPreview();
}

void UIEntryRewardCell::ShowItems(Node& slots) const {
    // There are five slots, rewardIcon_0 to rewardIcon_4. Three items fill the first three and
    // switch off the rest; a sixth item isn't shown.
    constexpr size_t Slots = 5;
    auto items = HotelItemModel::Instance().PreviewItemsWithExchangeable(_config->RewardIds, _config->RewardCounts);
    for (size_t i = 0; i < Slots; ++i) {
        Node& slot = *slots.Find(Format("rewardIcon_{0}", i));
        slot.SetActive(i < items.size());
        if (!slot.IsOn()) continue;
        auto [itemId, count] = items[i];
        slot.Get<Image>()->SetSprite(HotelItemModel::GetItemSprite(itemId));
        slot.Get<Label>("Num")->SetText(CountText(itemId, count));
    }
}

// It opens towards the middle of the screen.
void UIEntryRewardCell::PlaceTip(Node& content) const {
    constexpr float TipContentLimitAnchoredY = 150;
    float height = _tip->LocalPosition().Y, side = 0;
    // At height 200 side is 1, so the pivot is 1 and the content hangs down from its place. At
    // -200 side is -1, the pivot is 0 and the offset is mirrored, so it grows upwards. Between
    // -150 and 150 it is centred with no offset.
    if (std::abs(height) > TipContentLimitAnchoredY) side = height > 0 ? 1 : -1;
    content.SetPivot({0, (1 + side) / 2});
    content.SetAnchoredPosition({_contentPlace.X, _contentPlace.Y * side});
}

void UIEntryRewardCell::HideTip() {
    _isTipOpen = false;
    _tipTween.Kill();
    _tipTween = Tween::Scale(*_tip, 0, TipSeconds).SetEase(Ease::Linear);
    _tipTween.OnComplete({this, &UIEntryRewardCell::ResetState});
}

void UIEntryRewardCell::ResetState() {
    _isTipOpen = false;
    _tipTween.Kill();
    if (_tip) _tip->SetActive(false);
}

void UIEntryRewardCell::OnFrame() {
    const Input& input = Input::Instance();
    // A press on the cell itself is left to OnClickShowTip; hiding here as well would let that
    // click open the tip again.
    if (_isTipOpen && input.PrimaryDown() && input.Selected() != Host()) HideTip();
}

void UIEntryRewardCell::OnDestroy() {
    // Once shown, the tip is a child of the window and wouldn't go with the cell.
    if (_tip) _tip->Destroy();
}

}  // namespace Leaderboard
