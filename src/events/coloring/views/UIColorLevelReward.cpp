#include "events/coloring/views/UIColorLevelReward.h"

#include "engine/ui/Graphic.h"
#include "events/coloring/Model.h"
#include "events/common/views/ChestBox.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "meta/present/tips/TipBox.h"
#include "ui/common/CommonUtils.h"

namespace EventColor {

void UIColorLevelReward::OnCreate() {
    auto onClick = [this] {
        PlayClickSound();
        ShowTip();
    };
    CommonUtils::AddClickListener(GetComponent<Button>(), {this, onClick});
}

void UIColorLevelReward::Init(Row<Level> level) {
    _level = std::move(level);
    Host().Find("BonusBox")->GetOrAdd<Activity::ChestBox>().SetLook(_level->BoxType);
    UpdateProgressInfo();
}

void UIColorLevelReward::UpdateProgressInfo() {
    Model& model = Model::Instance();
    bool isClaimed = model.IsClaimed(_level->Id);
    int regions = model.GetRegionCount(_level->Id);
    int painted = std::min(int(model.GetStorageLevelData(_level->Id).size()), regions);
    float part = regions > 0 ? float(painted) / float(regions) : 0;
    Host().Get<Activity::ChestBox>("BonusBox")->ShowOpen(isClaimed);
    Host().Get<Slider>("Slider")->SetValue(isClaimed ? 1 : part);
    Host().Get<Label>("Slider/Progress")->SetText(isClaimed ? "100%" : Format("{0:0.0}%", part * 100));
}

void UIColorLevelReward::ShowTip() {
    constexpr Vec2 offset{-290, -76};
    std::vector<TipBoxItemInfo> items;
    for (const ItemData& item : Rewards::Of(_level->RewardIds, _level->RewardCounts)) {
        items.push_back({.ItemId = item.Id, .ItemCount = item.Count});
    }
    TipBoxItemsController::ShowTip("", items, Host().Find("BonusBox"), TipBoxItemsController::TipBoxItemDir::Right,
                                   offset);
}

void UIColorLevelReward::ShowRewards(Action onShown) {
    UpdateProgressInfo();
    std::vector<int> ids, counts;
    for (const ItemData& item : Rewards::Of(_level->RewardIds, _level->RewardCounts)) {
        ids.push_back(item.Id);
        counts.push_back(item.Count);
    }
    GiftBagOpenController::Open(ChestType(_level->BoxType), ids, counts, std::move(onShown));
}

}  // namespace EventColor
