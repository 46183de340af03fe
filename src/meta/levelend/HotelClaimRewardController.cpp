/*
 * Gathers the rewards of all levels that can be claimed into one chest and claims them when it is
 * closed. OnOpenWindow fills _cells with summed items before it calls DropChest, Spill later gives
 * each cell its node, and Collect uses those nodes as the starting points of the flights. The
 * order matters, since each step reads what the one before has put into _cells.
 */
#include "assets/resources/ResourcesManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "level/ClientMgr.h"
#include "meta/levelend/ChestWindow.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/CurrencyUtils.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "player/wallet/DebtsModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"

// Shows all that the chapter's levels have earned, and claims it at the tap that closes it.
class HotelClaimRewardController : public ChestWindow {
    void OnOpenWindow(const Args& args) override;
    void Spill(Node& group) override;
    void Collect() override;
    void Add(ItemData item);
    static void ShowInWallet(int itemId);
};

WINDOW_CLASS_AT(HotelClaimRewardController, "HotelUI/ClaimReward")

static bool IsAtFirstWorldsLevel(int number) {
    return ClientMgr::Instance().CurWorldId() == 1 && ClientMgr::Instance().CurLevel() == number;
}

// Diamonds from levels outside the loop go through the debts model first, so the chest shows the
// amount that it settles on. Other items, and diamonds of loop levels, keep the configured count.
static ItemData AsItWillBePaid(ItemData item, const HotelLevelConfig& level) {
    bool isDiamond = HotelItemModel::GetItemTypeById(item.Id) == eBoosterType::Diamond;
    if (!isDiamond || WorldConfigModel::IsLoopLevel(level.LevelId)) return item;
    return {item.Id, Debts::Model::Instance().FixDiamondCount(item.Count, false)};
}

void HotelClaimRewardController::OnOpenWindow(const Args&) {
    if (IsAtFirstWorldsLevel(7)) ZovuzAD::SendGameEvent("GAME_EVENT_FTE_LEVEL_REWARD_2");
    if (IsAtFirstWorldsLevel(10)) ZovuzAD::SendGameEvent("GAME_EVENT_FTE_LEVEL_REWARD_3");
    auto rewards = ClientMgr::Instance().LevelRewardModel;
    Rows<HotelLevelConfig> levels;
    if (rewards) levels = rewards->GetAllCanGet();
    // Without a reward model the list stays empty too, so this one exit covers both cases and
    // makes levels[0] below valid.
    if (levels.empty()) return CloseWindowWithinUIMgr(true);

    _cells.clear();
    for (auto& level : levels) {
        for (ItemData item : ItemData::ParseList(level->Reward)) Add(AsItWillBePaid(item, *level));
    }
    // The first level in the list alone decides the colour.
    DropChest(rewards->IsLastReward(levels[0]->LevelNumber) ? ChestType::Purple : ChestType::Blue);
}

void HotelClaimRewardController::Add(ItemData item) {
    if (item.Id == 0) return;  // after a last semicolon
    auto same = std::ranges::find(_cells, item.Id, [](const Cell& cell) { return cell.Item.Id; });
    if (same == _cells.end()) return _cells.push_back({item});
    // An item earned in several levels gets one cell: counts of 5 and 3 show as 8.
    same->Item.Count += item.Count;
}

void HotelClaimRewardController::Spill(Node& group) {
    auto cell = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/HotelUI/ClaimRewardItem");
    // The binding is by reference, so the new node is stored in the cell, where Collect and
    // GetRectByItemID look for it.
    for (auto& [item, shown] : _cells) {
        shown = cell->MakeIn(group);
        HotelItemModel::GetItemSprite(item.Id, false, shown->Get<Image>("Root/ItemImage").Get());
        shown->Get<Label>("Root/CountText")->SetText(CommonUtils::GetItemText(item.Id, item.Count));
    }
    // Taps count from here on, when each cell has the node that Collect needs.
    _canClose = true;
}

void HotelClaimRewardController::Collect() {
    constexpr float flightSeconds = 1.2f;
    if (IsAtFirstWorldsLevel(7)) ZovuzAD::SendGameEvent("GAME_EVENT_FTE_GET_LEVEL_REWARD_2");
    // Claimed before the flights set off, since the counters are updated from the balance when
    // they land.
    ClientMgr::Instance().LevelRewardModel->GetReward();
    for (auto& [item, shown] : _cells) {
        // The window closes right after this loop, long before the 1.2 seconds are over. The
        // callback therefore holds just the id and calls a static method.
        EffectManager::Instance().FlyRewards(item.Id, item.Count, shown->Position().Flat(), {}, flightSeconds,
                                             [id = item.Id] { ShowInWallet(id); });
    }
    CloseWindowWithinUIMgr(true);
}

void HotelClaimRewardController::ShowInWallet(int itemId) {
    constexpr float countSeconds = 0.5f;
    switch (HotelItemModel::GetItemTypeById(itemId)) {
        case eBoosterType::Diamond: return CurrencyUtils::AnimateUpdate(TopCurrencyType::Diamond, countSeconds);
        case eBoosterType::Coin: return CurrencyUtils::AnimateUpdate(TopCurrencyType::Coin, countSeconds);
        default: return AnnounceItem(itemId);
    }
}
