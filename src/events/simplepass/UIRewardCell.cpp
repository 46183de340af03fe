/*
 * Stands a reward chest beside the bar and keeps its look in step with the claim status in the
 * model. Create makes the node from its template, places it and calls Init, which has to store the
 * row and the chest before UpdateStatus reads them. A tap lists the contents in a tip and claims
 * nothing.
 */
#include "events/simplepass/UIRewardCell.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "meta/present/Rewards.h"
#include "meta/present/tips/TipBox.h"
#include "ui/common/CommonUtils.h"

namespace SimplePass {

Ref<UIRewardCell> UIRewardCell::Create(const Row<Box>& box, Node& parent) {
    auto source =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/EventSimplePass/UIRewardCell");
    Node& node = source->MakeIn(parent);
    node.Name = Format("Box{0}", box->Id);
    // The height is the box's share of the highest progress: 5 wins out of 20 on a parent 800 high
    // put the chest at 200.
    node.SetAnchoredPosition({0, parent.Size().Y * float(box->WinTimes) / float(Model::Instance().MaxProgress())});
    auto& cell = node.Add<UIRewardCell>();
    cell.Init(box);
    return cell;
}

void UIRewardCell::Init(const Row<Box>& box) {
    _box = box;
    Host().Get<Label>("Point1/LevelText")->SetText(std::to_string(box->WinTimes));
    CommonUtils::AddClickListener(Host().Get<Button>("Bonus"), {this, &UIRewardCell::OnClickReward});
    _chest = Host().Find("Bonus/Box")->Add<Activity::ChestBox>();
    _chest->SetLook(box->ChestShow);
    UpdateStatus();
}

void UIRewardCell::UpdateStatus() {
    // Any status other than Claimed leaves the chest shut and the mark hidden, so this has to run
    // again after a claim.
    bool isClaimed = Model::Instance().GetRewardStatus(_box->Id) == RewardBoxState::Claimed;
    _chest->ShowOpen(isClaimed);
    Host().Find("Point1/Pass")->SetActive(isClaimed);
}

void UIRewardCell::OnClickReward() {
    constexpr Vec2 besideChest{-245, -97};
    std::vector<TipBoxItemInfo> tips;
    for (const ItemData& item : Rewards::Of(_box->ItemId, _box->ItemCount)) {
        tips.push_back({.ItemId = item.Id, .ItemCount = item.Count});
    }
    TipBoxItemsController::ShowTip("", tips, Host().Find("Bonus"), TipBoxItemsController::TipBoxItemDir::Right,
                                   besideChest);
}

}  // namespace SimplePass
