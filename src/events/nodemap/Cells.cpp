/*
 * Builds the cells of the trail from templates and turns clicks on them into claims on Model. A
 * node's cell is filled once when it is made, with number, reward icons and portrait; after that
 * UpdateStatus redraws it from the saved record and has to be called again when that record
 * changes. A click asks Model::GetReward, which hands what it granted to ShowGranted before it
 * returns, and the cell then redraws itself or shows a tip. An advert box claims in two steps,
 * since its reward is asked for in OnVideoEnd and not in the click.
 */
#include "events/nodemap/Cells.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "events/nodemap/UIMain.h"
#include "meta/customguests/UIGuestReward.h"
#include "meta/present/tips/TipBox.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"
#include "services/profile/UserProfileModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace EventHalloween2022 {

using Ferrunkit::Asset::ResourcesManager;

static Node& MakeCell(const std::string& name, Node& parent) {
    return ResourcesManager::Instance().LoadResource<Template>("UI/EventHalloween2022/" + name)->MakeIn(parent);
}

// The chosen index must be that of an existing child, as it is fetched again after the loop;
// callers check or draw it against ChildCount first.
static Node& ShowOnlyChild(Node& parent, int chosen) {
    for (int i = 0; i < int(parent.ChildCount()); ++i) parent.Child(i).SetActive(i == chosen);
    return parent.Child(chosen);
}

// --- A node ---------------------------------------------------------------------------------------------------------

Ref<UINodeCell> UINodeCell::Create(Row<Config::Node> config, Node& parent) {
    Node& node = MakeCell("NodeCell", parent);
    node.Name = std::to_string(config->Id);
    return node.Add<UINodeCell>(config);
}

void UINodeCell::OnCreate() {
    for (const char* state : {"Finished", "UnFinished", "Challenging"}) {
        // All three state labels get the number now, because UpdateStatus only switches which of
        // them is visible.
        Host().Find("Root/State")->Find(state)->Get<Label>("Text")->SetText(std::to_string(_config->Index));
    }
    for (const char* button : {"Root/Rewards/Button", "Root/Rewards/ButtonReward/Button"}) {
        CommonUtils::AddClickListener(Host().Get<Button>(button), {this, &UINodeCell::OnClick});
    }
    SetRewardIcon();
    SetPortrait();
    // Has to come after SetPortrait, since UpdateStatus switches _portrait on or off. False shows
    // the lock as it stands, without playing it.
    UpdateStatus(false);
}

static void ShowItem(Node& award, int itemId, int count) {
    award.SetActive(true);
    award.Get<Image>()->SetSprite(HotelItemModel::GetItemSprite(itemId));
    // The count is optional: an award without a "Count" child shows its picture alone.
    if (auto text = award.Find("Count")) text->Get<Label>()->SetText(Format("x{0}", count));
}

void UINodeCell::SetRewardIcon() {
    ShowItem(*Host().Find("Root/Rewards/NormalReward/Award"), _config->ItemFree, _config->ItemCountFree);
    Node& golden = *Host().Find("Root/Rewards/GoldenReward");
    // An icon named in the config wins over the item's own sprite and is shown without a count.
    // Just one award child is switched on here; the others stay as the template has them.
    if (!_config->SpecifiedIconGolden.empty()) {
        const std::string& atlas = Model::Instance().ConfigBase().Atlas;
        Node& award = *golden.Find("AwardSpecified");
        award.SetActive(true);
        return award.Get<Image>()->SetSprite(
            ResourcesManager::Instance().GetSprite(atlas, _config->SpecifiedIconGolden));
    }
    eBoosterType type = HotelItemModel::GetItemTypeById(_config->ItemGolden);
    const char* award = type == eBoosterType::Portrait        ? "AwardPortrait"
                        : type == eBoosterType::PortraitFrame ? "AwardFrame"
                                                              : "Award";
    ShowItem(*golden.Find(award), _config->ItemGolden, _config->ItemCountGolden);
}

void UINodeCell::SetPortrait() {
    Node& sides = *Host().Find("Root/Portrait");
    int side = _config->PortraiDirection;
    // A direction outside the children falls back to the first one: with two sides, 0 and 1 are
    // taken as they are, while 2 or -1 gives 0.
    _portrait = ShowOnlyChild(sides, side >= 0 && side < int(sides.ChildCount()) ? side : 0);
    _portrait->Get<Image>("Portrait")->SetSprite(UserProfileModel::Instance().GetCurPortraitSprite());
    _portrait->Get<Image>("Frame")->SetSprite(UserProfileModel::Instance().GetCurFrameSprite());
}

void UINodeCell::UpdateStatus(bool updateLock) {
    const StorageEventHalloween2022& record = Model::Instance().GetData();
    // The trail is drawn from LevelViewed, while Model::GetReward goes by Level. With LevelViewed
    // at 3, nodes 1 to 3 are finished, node 4 is the challenge and carries the portrait, and nodes
    // from 5 on are unfinished.
    int index = _config->Index, current = record.LevelViewed + 1;
    Host().Find("Root/State/Finished")->SetActive(index < current);
    Host().Find("Root/State/Challenging")->SetActive(index == current);
    Host().Find("Root/State/UnFinished")->SetActive(index > current);
    _portrait->SetActive(index == current);

    Node& rewards = *Host().Find("Root/Rewards");
    bool hasFree = record.ClaimedNormal.Has(_config->Id), hasGolden = record.ClaimedGolden.Has(_config->Id);
    rewards.Find("NormalReward/Check")->SetActive(hasFree);
    rewards.Find("GoldenReward/Check")->SetActive(hasGolden);
    // The button stays while something can still be taken: the free reward, or the golden one once
    // StatusViewed says that the pass has been seen. Without the pass a claimed free reward is
    // enough to hide it.
    rewards.Find("ButtonReward")->SetActive(index < current && (!hasFree || (!hasGolden && record.StatusViewed > 0)));
    // The lock follows Status itself. Starting at 0 plays the chosen animation from its beginning,
    // starting at 1 goes straight to its end.
    rewards.Get<Animator>("GoldenReward")->Play(record.Status != 0 ? "unlock" : "normal", nullptr, updateLock ? 0 : 1);
}

void UINodeCell::OnClick() {
    constexpr int aboveRewards = 50, tipSeconds = 5;
    // One click claims both tracks at once, as far as they are open. ShowGranted has already run
    // by the time the code comes back, so what is left here is the redraw.
    RewardCode code = Model::Instance().GetReward(*_config, {this, &UINodeCell::ShowGranted});
    if (code == RewardCode::Ok) return UpdateStatus(false);
    TipBoxController::ShowTip(Localized(TipFor(code)), Host().Find("Root/Rewards"), 0, aboveRewards, tipSeconds);
}

std::string UINodeCell::TipFor(RewardCode refusal) const {
    // A node may bring its own text for a refusal; an empty one gives way to the event's usual
    // key. Codes other than NotReach and NotPay share the last tip.
    auto ownOr = [](const std::string& own, const char* usual) { return own.empty() ? usual : own; };
    if (refusal == RewardCode::NotReach) return ownOr(_config->NotReachTip, "UI_Halloween_Award2");
    if (refusal == RewardCode::NotPay) return ownOr(_config->NotPayTip, "UI_Halloween_Award3");
    return "UI_Halloween_Award1";
}

void UINodeCell::ShowGranted(const Rewards::Items& items) {
    for (const ItemData& item : items) {
        eBoosterType type = HotelItemModel::GetItemTypeById(item.Id);
        // Needs the UIMain window, which knows where each type of item flies to. Items fly one by
        // one, as their targets can differ.
        Vec2 to = UIMain::Get()->GetFlyPos(type);
        Rewards::Fly({item}, {.From = Host().Position().Flat(), .To = to, .Seconds = 1});
        // A custom guest gets a reward window besides the flight, found by the SubId of its item.
        if (type != eBoosterType::CustomGuest) continue;
        Module::CustomGuest::UIGuestReward::ShowGuestReward(HotelItemModel::GetItemConfigByID(item.Id)->SubId);
    }
}

// --- An advert box --------------------------------------------------------------------------------------------------

Ref<UIAdCell> UIAdCell::Create(Node& parent, Model::OnGranted show) {
    return MakeCell("ADCell", parent).Add<UIAdCell>(std::move(show));
}

void UIAdCell::OnCreate() {
    Node& variant = ShowOnlyChild(Host(), Random::Instance().Range(0, int(Host().ChildCount())));
    CommonUtils::AddClickListener(variant.Get<Button>("Box"), {this, &UIAdCell::OnClickReward});
}

void UIAdCell::OnClickReward() {
    // The box is not marked as claimed here: a video that can't be shown or is broken off leaves
    // it ready for another try.
    if (_claimed) return;
    if (!AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::EventHalloween2022,
                                                         {this, &UIAdCell::OnVideoEnd})) {
        Ferrunkit::DebugUtil::Log("UIAdCell GetAdReward failed , reason: ad cannot show");
        TipBoxController::ShowTip(Localized("UI_pleaseWait"), Host());
    }
}

void UIAdCell::OnVideoEnd(bool watched, const std::string&) {
    // _claimed is asked again because time has passed since the click, and a second report for the
    // same box must not grant twice.
    if (!watched || _claimed) return;
    RewardCode code = Model::Instance().GetAdReward(_show);
    if (code != RewardCode::Ok) {
        const char* reason = code == RewardCode::InCd ? "InCd" : "UnknownError";
        return Ferrunkit::DebugUtil::Log("UIAdCell GetAdReward failed , reason: [{0}]", reason);
    }
    // Set after an Ok alone, so that a box that was refused stays visible and can be clicked
    // again.
    _claimed = true;
    Host().SetActive(false);
}

}  // namespace EventHalloween2022
