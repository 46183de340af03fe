#include "events/consume/ConsumeCell.h"

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace EventConsume {

constexpr float TweenScaleFrom = 0.6f, TweenTime = 0.3f, ProgressChangeTime = 0.5f;
constexpr const char *PlayButtonPath = "Root/BtmGroup/PlayButton", *GetButtonPath = "Root/BtmGroup/GetButton";
constexpr const char* ProgressPath = "Root/MidGroup/Progress";

// Any coins count: the task shows those that the player would spend now.
static int PicturedAs(int itemId) {
    if (HotelItemModel::GetItemTypeById(itemId) != eBoosterType::AutoConvertCoin) return itemId;
    int worldId = ClientMgr::Instance().CurWorldId();
    if (auto world = WorldConfigModel::GetConfigWorld(worldId)) return world->CoinId;
    Ferrunkit::DebugUtil::LogError("WorldCfg null {0}", worldId);
    return itemId;
}

void ConsumeCell::OnCreate() {
    Node& progress = *Host().Find(ProgressPath);
    _progress.emplace(progress, "Progressbar", "Text");
    progress.Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(PicturedAs(_itemId), true));
    if (!HotelItemModel::GetItemConfigByID(_itemId)) {
        Ferrunkit::DebugUtil::LogError("Error Config on Init Consume Item[{0}]", _itemId);
    }
    CommonUtils::AddClickListener(Host().Get<Button>(PlayButtonPath), _onGo);
    CommonUtils::AddClickListener(Host().Get<Button>(GetButtonPath), {this, &ConsumeCell::Claim});
}

void ConsumeCell::Refresh() {
    auto task = _model.GetData().Info.Get(_itemId);
    bool isUpToDate = _stage && task && task->ViewedConsumeCount.Get() == task->ConsumeCount.Get();
    if (!isUpToDate) Show(_model.GetCurrentConfig(_itemId), true);
}

void ConsumeCell::Show(Row<Reward> stage, bool animate) {
    if (!stage || !_model.GetData().Info.Has(_itemId)) return;
    if (!_stage || _stage->Id != stage->Id) Enter(stage);

    StorageEventConsumeEntry& task = *_model.GetData().Info[_itemId];
    int spent = task.ConsumeCount, goal = stage->Count;
    int shown = animate ? std::min(task.ViewedConsumeCount.Get(), spent) : spent;
    bool isOpen = task.RewardStage < stage->Stage;
    Host().Find("Root/BtmGroup/Finish")->SetActive(!isOpen);
    Host().Find(PlayButtonPath)->SetActive(isOpen && shown < goal);
    Host().Find(GetButtonPath)->SetActive(isOpen && shown >= goal);
    Host().Find(ProgressPath)->SetActive(isOpen);
    if (!isOpen) return;

    task.ViewedConsumeCount = spent;
    _progress->Destroy();
    _progress->SetData(std::min(shown, goal), goal, "{0}/{1}");
    if (shown < goal && shown < spent) {
        _progress->AnimateTo(std::min(goal, spent), ProgressChangeTime, {this, [this] { Show(_stage, false); }});
    }
}

void ConsumeCell::Enter(const Row<Reward>& stage) {
    _stage = stage;
    int stages = int(_model.GetRewardConfigsByItem(_itemId).size());
    Host().Get<Label>("Root/Stage/Text")->SetText(Localized("UI_consume_stage", stage->Stage, stages));
    Host().Get<Label>("Root/MidGroup/Text")->SetText(Localized(stage->Desc));
    ShowRewards();
    Tween::KillAll(Host());
    Host().SetLocalScale(TweenScaleFrom);
    Tween::Scale(Host(), 1, TweenTime);
}

void ConsumeCell::ShowRewards() {
    constexpr float slotsThatFit = 2;
    Node& slots = *Host().Find("Root/TopGroup");
    const List<int>& items = _stage->RewardIds;
    while (slots.ChildCount() < items.size()) slots.Child(0).CopyTo(slots);
    slots.SetLocalScale(slotsThatFit / std::max(float(items.size()), slotsThatFit));
    for (size_t i = 0; i < slots.ChildCount(); ++i) {
        Node& slot = slots.Child(i);
        slot.SetActive(i < items.size());
        if (i >= items.size()) continue;
        slot.Get<Image>()->SetSprite(HotelItemModel::GetItemSprite(items[i]));
        slot.Get<Label>("Count")->SetText(CommonUtils::GetItemText(items[i], _stage->RewardCounts[i]));
    }
}

void ConsumeCell::Claim() {
    PlayClickSound();
    _model.SendBI("GAME_EVENT_ACTIVITY_POP_CLICK", std::to_string(_stage->Id));
    if (!_model.ClaimReward(_stage)) return;
    Show(_stage, false);
    const List<int>& items = _stage->RewardIds;
    const List<int>& counts = _stage->RewardCounts;
    GiftBagOpenController::Open(ChestType::Blue, {items.begin(), items.end()}, {counts.begin(), counts.end()},
                                {this, [this] { Show(_model.GetCurrentConfig(_itemId), false); }});
}

}  // namespace EventConsume
