/*
 * Picks the upgrade to point the player to, and decides when to do so. The choice walks
 * _candidates, which the constructor has sorted by priority, and skips the rows struck off in the
 * save. It is made again when a level changes something or the recommended upgrade is begun.
 * CheckUpgradeRecommendUpgradeID then tells whether that choice can be bought now, while
 * UpgradeCDOver spaces out the window by levels. The red point on the button goes by prices alone,
 * not by the recommendation.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "config/core/HotelConst.h"
#include "player/Whereabouts.h"
#include "player/progress/ControlCenterModel.h"
#include "player/progress/HotelMapModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "save/Save.h"

using Ferrunkit::DebugUtil;

// Which upgrade the player is pointed to, and when.

void HotelUpgradeModel::ChooseFirstRecommend() {
    // Once rows have been struck off, the stricter choice applies. Until then the first candidate
    // whose facility is unlocked, idle and below its maximum is taken, without comparing the row's
    // level.
    if (!_map->FilterRecommendUpgradeID.empty()) return UpdateRecommend();
    _recommended = _candidates.First([&](const HotelUpgradeConfig& row) {
        auto item = GetUpgradeItemByID(row.ItemId);
        return item && !item->IsMax() && !item->IsUpgrading();
    });
    DebugUtil::LogWarning("初始化推荐{0}", _recommended ? _recommended->Id : -1);
}

// The first candidate that is some facility's next step. Those that a facility has left behind are struck off for good.
void HotelUpgradeModel::UpdateRecommend() {
    auto current = [this] { return _recommended ? _recommended->Id : -1; };
    int before = current();
    // The test also strikes off outdated rows, but only those ahead of the one it settles on, as
    // the search ends there.
    _recommended = _candidates.First([this](const HotelUpgradeConfig& row) { return IsNextStep(row); });
    if (current() != before) DebugUtil::LogWarning("更新推荐 {0} to {1}", before, current());
}

bool HotelUpgradeModel::IsNextStep(const HotelUpgradeConfig& row) {
    auto item = GetUpgradeItemByID(row.ItemId);
    if (!item || _map->FilterRecommendUpgradeID.Contains(row.Id)) return false;
    // It is passed over but not struck off, so the row can be chosen after the delivery.
    if (item->IsUpgrading()) {
        DebugUtil::LogWarning("升级推荐：ID={0},正在升级，暂时忽略推荐。", row.ItemId);
        return false;
    }
    // A row stands for the step up from its own level. With the facility at 2, row 1 is done and
    // struck off, row 2 fits, and row 3 waits.
    if (row.Level < item->Level()) {
        DebugUtil::LogWarning("升级推荐：ID={0},过滤小于当前等级的推荐。", row.ItemId);
        AddFilter(row.Id);
        return false;
    }
    if (item->IsMax()) DebugUtil::LogWarning("升级推荐：ID={0},已经满级，忽略推荐。", row.ItemId);
    // The row of the highest level matches too, but no step leads on from it.
    return row.Level == item->Level() && !item->IsMax();
}

void HotelUpgradeModel::AddFilter(int rowId) {
    auto& struckOff = _map->FilterRecommendUpgradeID;
    // The list belongs to the save, so each row should go in once. A repeat is logged and changes
    // nothing.
    if (struckOff.Contains(rowId)) return DebugUtil::LogError("重复过滤推荐{0}", rowId);
    DebugUtil::Log("过滤推荐{0}", rowId);
    struckOff.Add(rowId);
}

void HotelUpgradeModel::CheckUpgradeRecommendUpgradeID() {
    const List<int>& quietLevels = HotelConfigManager::Instance().HotelGlobalConfig->HideUpgradeLevel;
    // Without a recommendation the id is -1, which finds no facility, and NeedRecommend becomes
    // false.
    auto item = GetUpgradeItemByID(GetRecommendID());
    NeedRecommend =
        item && item->CanUpgrade() && !std::ranges::count(quietLevels, Whereabouts::Instance().CurLevelId());
}

// How many levels must lie between two recommendations: it goes by the highest threshold below this level.
static int RecommendationGap(int levelId) {
    int threshold = 0, gap = 0;
    for (auto& row : ControlCenterModel::OtherConfigs()) {
        for (size_t i = 0; i < row->UpgradePopUpLevel.size(); ++i) {
            int from = row->UpgradePopUpLevel[i];
            // With thresholds 5, 10, 20 and gaps 1, 2, 3, level 12 gets a gap of 2. Level 10 gets
            // 1, as a threshold counts only above its own level. Below all of them the gap is 0,
            // so there is no wait.
            if (from >= levelId || from <= threshold) continue;
            threshold = from;
            if (i < row->UpgradePopUpCD.size()) gap = row->UpgradePopUpCD[i];
        }
    }
    return gap;
}

bool HotelUpgradeModel::UpgradeCDOver() {
    constexpr int never = 9999;
    const Whereabouts& client = Whereabouts::Instance();
    int levelId = client.CurMapId() * HotelConst::MapGrade + client.CurLevel(), gap = RecommendationGap(levelId);
    // With a gap of 2 and the last one at level 100, levels 101 and 102 are refused and 103
    // passes. Success is recorded at once, so with a gap above 0 a second call in the same level
    // returns false.
    if (gap == never || (gap > 0 && gap >= int64_t(levelId) - Save::Hotel().LastUpgradeLevel)) return false;
    Save::Hotel().LastUpgradeLevel = levelId;
    return true;
}

// The player could buy those three at once that cost the fewest coins.
bool HotelUpgradeModel::ShowUpgradeBtnRedPoint() const {
    constexpr size_t enough = 3;
    // A level id divided by MapGrade gives its map, so this holds only in the newest hotel.
    if (Whereabouts::Instance().CurMapId() != HotelMapModel::Instance().GetLatestLevelId() / HotelConst::MapGrade)
        return false;
    Items items = GetAllCanUgradItems();
    if (items.size() < enough) return false;
    // Only coins decide the order; the diamonds of the chosen three are added up as they come.
    // Coin prices of 50, 10, 30 and 20 ask for 60 coins.
    std::ranges::stable_sort(items, {}, [](auto& item) { return item->Config()->Coins; });
    int coins = 0, diamonds = 0;
    for (size_t i = 0; i < enough; ++i) {
        coins += items[i]->Config()->Coins;
        diamonds += items[i]->Config()->Diamond;
    }
    return HotelCoinModel::Instance().CoinNumber() >= coins &&
           HotelDiamondModel::Instance().DiamondNumber() >= diamonds;
}
