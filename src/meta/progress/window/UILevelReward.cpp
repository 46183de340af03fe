/*
 * Draws one chest of the track from its Cfg, which the track must set before Refresh. A tap on a
 * chest out of reach goes through the track, which answers by calling DoClickReward on all chests.
 * Opening plays the animation, lets the caller finish, and then claims all claimable levels
 * together, not just this chest's, and shows the sum in one gift window.
 */
#include "meta/progress/window/UILevelReward.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "level/facts/GameBIManager.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "player/wallet/DebtsModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/growth/GrowthModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

static HotelLevelRewardModel& LevelRewards() { return *ClientMgr::Instance().LevelRewardModel; }

void UILevelReward::OnCreate() { Host().GetOrAdd<Button>().Clicked.Add({this, &UILevelReward::OnClick}); }

void UILevelReward::Refresh() {
    bool isTaken = LevelRewards().GetStatus(Cfg->LevelNumber) == eLevelRewardStatus::Got;
    Host().Find("CheckMark")->SetActive(isTaken);
    Host().Find("Closed")->SetActive(!isTaken);
    Host().Find("Open")->SetActive(isTaken);
    RefreshTips();
}

// --- The tip --------------------------------------------------------------------------------------------------------

void UILevelReward::RefreshTips() {
    constexpr size_t slotCount = 4;
    std::vector<ItemData> items = ItemData::ParseList(Cfg->Reward);
    // Entries without a count go before slots are given out, so no gap appears: counts of 5, 0 and
    // 2 fill slots 0 and 1.
    std::erase_if(items, [](const ItemData& item) { return item.Count < 1; });
    Node& bubble = *Host().Find("TipBox/Input/Image");
    // Items beyond the fourth aren't shown in the tip, and slots without an item are switched off.
    for (size_t i = 0; i < slotCount; ++i) {
        Node& slot = *bubble.Find(Format("Content/ItemIcon_{0}", i));
        slot.SetActive(i < items.size());
        if (i >= items.size()) continue;
        slot.Get<Image>("Image")->SetSprite(HotelItemModel::GetItemSprite(items[i].Id));
        slot.Get<Label>("Text")->SetText(CommonUtils::GetItemText(items[i].Id, items[i].Count));
    }
    bubble.Get<Label>("Text")->SetText(Localized("UI_common_progress_hint", Cfg->LevelNumber));
}

void UILevelReward::OnClick() {
    if (!Cfg) return Ferrunkit::DebugUtil::LogError("礼包数据异常");
    PlayClickSound();
    auto status = LevelRewards().GetStatus(Cfg->LevelNumber);
    if (status == eLevelRewardStatus::Got) Ferrunkit::DebugUtil::Log("已经领取过");
    // A chest that can be claimed ignores the tap too, since it is opened by the track and not by
    // hand.
    if (status != eLevelRewardStatus::Cant) return;
    ClickOnRewardAction(Host());
    Ferrunkit::DebugUtil::Log("不可领取");
}

void UILevelReward::DoClickReward(Ref<Node> chest) {
    // Stopping comes first in either case: it ends the tip of a chest that wasn't tapped, and
    // gives the tapped one its full time again.
    _tip.Stop();
    if (chest == &Host()) _tip = StartRoutine(ShowTip());
}

Routine UILevelReward::ShowTip() {
    Ref<Node> tip = Host().Find("TipBox");
    tip->SetActive(true);
    // The tip is hidden by the guard and not after the wait, so that it also goes when the routine
    // is stopped early. The node itself may be gone by then.
    Hold shown([tip] {
        if (tip) tip->SetActive(false);
    });
    co_await Seconds(5);
}

// --- Opening --------------------------------------------------------------------------------------------------------

static void ReportFirstChests() {
    GameBIManager& analytics = GameBIManager::Instance();
    for (const char* event : {"GAME_EVENT_FTE_LEVEL_REWARD_1", "GAME_EVENT_FTE_LEVEL_REWARD_2",
                              "GAME_EVENT_FTE_LEVEL_REWARD_3", "GAME_EVENT_FTE_LEVEL_REWARD_4"}) {
        // One opening sends one event, the first that hasn't been sent: the second opening reports
        // number 2, and after the fourth nothing is sent.
        if (!analytics.IsAlreadySendBI(event)) return analytics.SendOneTimeBI(event);
    }
}

// The diamonds of these levels that debts may eat into, and how many of them they will.
static std::pair<int, int> DiamondsAndDebts(const Rows<HotelLevelConfig>& levels) {
    int diamonds = 0, withheld = 0;
    for (auto& level : levels) {
        // Levels that repeat are left out of both sums.
        if (WorldConfigModel::IsLoopLevel(level->LevelId)) continue;
        for (ItemData item : ItemData::ParseList(level->Reward)) {
            if (HotelItemModel::GetItemTypeById(item.Id) != eBoosterType::Diamond) continue;
            diamonds += item.Count;
            // What FixDiamondCount takes off is the withheld part: if 100 diamonds come back as
            // 70, it grows by 30.
            withheld += item.Count - Debts::Model::Instance().FixDiamondCount(item.Count, false);
        }
    }
    return {diamonds, withheld};
}

static void ClaimLevelRewards() {
    Rows<HotelLevelConfig> levels = LevelRewards().GetAllCanGet();
    if (levels.empty()) return;
    // The first claimable level alone decides the colour, even when several are claimed together.
    ChestType chest = LevelRewards().IsLastReward(levels.front()->LevelNumber) ? ChestType::Purple : ChestType::Blue;
    // Counted before GetReward below, as claiming can change both the claimable levels and the
    // debts.
    auto [diamonds, withheld] = DiamondsAndDebts(levels);

    GiftBagOpenController::Items paid;
    // Equal items from several levels become one entry, so 50 and 30 of the same id are shown as
    // 80.
    for (ItemData item : LevelRewards().GetReward()) paid[item.Id] += item.Count;
    std::vector<UIChestItemDetail> shown;
    for (auto& [id, count] : paid) shown.push_back({id, count});
    for (auto& level : levels) Growth::Model::Instance().AddStamp(level->LevelId, shown);
    // The name is the one that LevelRewardController lists as its task. The action travels with
    // the gift window, so the task isn't completed here.
    Action goOn = [] { TaskSystem::Model::Instance().CompleteTaskNode("LevelRewardCheck"); };
    auto window = UIManager::Instance().OpenWindow<GiftBagOpenController>(UINameConst::GiftBagWindow,
                                                                          UIWindowType::PopupTip, {shown, chest, goOn});
    // The rewards have been claimed by now, so without a window only their display is lost.
    if (window) window->SetIsLevelProgress(true, diamonds, withheld);
}

void UILevelReward::PlayAppear(Action onAppearEnd) { StartRoutine(Open(std::move(onAppearEnd))); }

Routine UILevelReward::Open(Action onAppearEnd) {
    // Held until the routine ends, so it spans the wait, the closing of the track and the opening
    // of the gift window.
    Hold queue = TaskSystem::Model::Instance().ChangeChokeTaskEvent(true);
    AudioManager::PlaySound("sfx_ui_Common_Star_down");
    GetComponent<Animator>()->Play("reached");
    co_await Seconds(1);
    ReportFirstChests();
    // The action may close the window that this chest belongs to. No wait may come between it and
    // the claim, or the routine could end with the rewards unclaimed.
    onAppearEnd();
    ClaimLevelRewards();
}
