#include "events/common/views/RewardChest.h"

#include "engine/ui/Controls.h"
#include "meta/present/tips/TipBox.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

namespace Activity {

using TipArrow = TipBoxItemsController::TipBoxItemDir;

static void ShowItemsTip(const Rewards::Items& items, Node& node, TipArrow arrow, Vec2 offset) {
    std::vector<TipBoxItemInfo> tips;
    for (const ItemData& item : items) tips.push_back({.ItemId = item.Id, .ItemCount = item.Count});
    TipBoxItemsController::ShowTip("", tips, node, arrow, offset);
}

void ShowChestTip(const Rewards::Items& items, Node& chest) { ShowItemsTip(items, chest, TipArrow::Down, {0, 50}); }

void ShowChestTipBeside(const Rewards::Items& items, Node& widget) {
    ShowItemsTip(items, widget, TipArrow::Right, {-310, -36});
}

Wait ChestWindowClosed() {
    return Until([] { return !UIManager::Instance().GetOpenedWindowByPath(UINameConst::GiftBagWindow); });
}

void RewardChest::Init(int chestType, Rewards::Items items) {
    _items = std::move(items);
    _box = Host().Find("Box")->GetOrAdd<ChestBox>();
    _box->SetLook(chestType);
    CommonUtils::AddClickListener(GetComponent<Button>(), {this, &RewardChest::OnClickReward});
}

void RewardChest::Show(RewardBoxState state) {
    _isClaimed = state == RewardBoxState::Claimed;
    _box->ShowOpen(_isClaimed);
}

void RewardChest::OnClickReward() {
    if (!_isClaimed) ShowChestTip(_items, Host());
}

}  // namespace Activity
