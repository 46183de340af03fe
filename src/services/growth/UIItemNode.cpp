/*
 * Shows one reward of the growth fund, pays it out or tells why it isn't due. SetConfig must come
 * first: it stores the reward that the other methods read and fills in what doesn't change.
 * SetNode then asks the Model for the status and switches the faces, on opening, after a purchase
 * and after a claim. The claim button leads to Claim, the button of a locked or unbought row to
 * Explain.
 */
#include "services/growth/UIItemNode.h"

#include "config/world/WorldConfigModel.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/Rewards.h"
#include "player/HotelUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace Growth {

using Status = Model::ItemStatus;

// A level whose map has no config gets an empty name, so the texts that use it can still be built.
static std::string HotelOf(int levelId) {
    auto map = WorldConfigModel::GetConfigMap(HotelUtils::GetMapIdByLevelId(levelId));
    return map ? Localized(map->MapName) : "";
}

void UIItemNode::OnCreate() {
    CommonUtils::AddClickListener(Host().Get<Button>("btn"), {this, &UIItemNode::Explain});
    CommonUtils::AddClickListener(Host().Get<Button>("can/GetButton"), {this, &UIItemNode::Claim});
}

void UIItemNode::SetConfig(Row<Reward> reward) {
    _reward = std::move(reward);
    Host().Get<Image>("icon")->SetSprite(HotelItemModel::GetItemSprite(_reward->RewardItem));
    Host().Get<Label>("numberTxt")->SetText(Format("x{0}", _reward->RewardItemCount));
    Host().Get<Label>("lock/Hotel")->SetText(HotelOf(_reward->LevelID));
    Host()
        .Get<Label>("lock/Level")
        ->SetText(Localized("UI_level_level", HotelUtils::GetLevelCntByLevelId(_reward->LevelID)));
    // Every open type other than NeedBuy counts as free, even a number that the enum doesn't name.
    Host().Find("Free")->SetActive(Model::OpenType(_reward->OpenType) != Model::OpenType::NeedBuy);
}

void UIItemNode::SetNode() {
    // The faces stand in the order of ItemStatus, as the loop below turns the index into a status.
    // A change to the enum must be made here as well.
    static constexpr const char* faces[] = {"lock", "can", "cant", "got"};
    const Model& fund = Model::Instance();
    Status status = fund.GetStatus(*_reward, Model::CurrentLevel());
    // A row that was locked at the saved level 18 and is claimable at 21 sparkles. So does one
    // that a purchase takes from cantGet to canGet while the window is open. Once the window has
    // saved the new level, a further call doesn't sparkle for the same row.
    bool wasLocked = fund.GetStatus(*_reward, Model::GetData().ShowLevel) == Status::locked;
    if (status == Status::canGet && (wasLocked || _shownStatus == Status::cantGet)) StartRoutine(Sparkle());
    _shownStatus = status;
    Host().Find("btn")->SetActive(status == Status::locked || status == Status::cantGet);
    for (size_t i = 0; i < std::size(faces); ++i) Host().Find(faces[i])->SetActive(Status(i) == status);
}

Routine UIItemNode::Sparkle() {
    Host().Find("vfx_Click_003")->SetActive(true);
    co_await Seconds(1);
    Host().Find("vfx_Click_003")->SetActive(false);
}

void UIItemNode::Claim() {
    // The Model decides whether the reward is due. When it refuses, nothing is played or changed
    // here, so the window's GetReward can call this on a row in any status.
    if (!Model::Instance().Claim(*_reward)) return;
    PlayClickSound();
    SetNode();
    Host().Get<Animator>()->Play("get");
    Rewards::Fly({{_reward->RewardItem, _reward->RewardItemCount}},
                 {.From = Host().Find("can/GetButton")->Position().Flat(), .Seconds = 0.8f});
}

void UIItemNode::Explain() {
    PlayClickSound();
    int level = _reward->LevelID;
    Status status = Model::Instance().GetStatus(*_reward, Model::CurrentLevel());
    if (status == Status::cantGet) {
        // For a reached row the confirm button carries the price and starts the purchase itself. A
        // locked row only gets a text with the hotel and the level it waits for.
        CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_growth_tips_not_purchased"),
                                              .OKCallback = [] { Model::Instance().Purchase(); },
                                              .OKButtonText = Model::Instance().GetPrice()});
    } else if (status == Status::locked) {
        std::string text = Localized("UI_growth_tips_locked", HotelOf(level), HotelUtils::GetLevelCntByLevelId(level));
        CommonUtils::OpenCommonConfirmWindow({.DescString = text, .HasCloseButton = false});
    }
}

}  // namespace Growth
