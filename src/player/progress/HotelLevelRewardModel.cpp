/*
 * Keeps track of the current chapter of one map's level rewards, works out which rewards can be
 * claimed, and pays them. The map's saved record is the shared state: its level tells how far the
 * player is, LevelRewardsGot what has been claimed, and CurrentChapter is written back whenever a
 * chapter is loaded. GetReward collects the claimable levels, then marks, pays and moves on level
 * by level. The progress methods read the loaded chapter and change nothing.
 */
#include "player/progress/HotelLevelRewardModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/DebtsModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

static constexpr int MostChapters = 100'000;  // more than anybody can play

// The record is used at once, so the map must have one already or be in the tables, from which
// GetStorageByMapID can make it.
HotelLevelRewardModel::HotelLevelRewardModel(int mapId) : _storage(HotelMapModel::Instance().GetStorageByMapID(mapId)) {
    int chapter = _storage->CurrentChapter;
    const auto& got = _storage->LevelRewardsGot;
    // Claimed rewards without a saved chapter: the last claimed level tells the chapter. If its
    // row is gone too, chapter stays 0 and the clamp below makes it 1.
    if (chapter == 0 && !got.empty()) {
        auto last = HotelConfigManager::Instance().GetHotelLevelConfigById(got[got.size() - 1]);
        if (last) chapter = last->Chapter;
    }
    LoadChapter(std::clamp(chapter, 1, MostChapters));
    LeaveCompleteChapter();
}

// Writes the chapter to the record too, so constructing the model already changes the save.
void HotelLevelRewardModel::LoadChapter(int chapter) {
    _chapter = chapter;
    _levels = HotelConfigManager::Instance().GetLevelChapterLevelCfgs(chapter);
    _storage->CurrentChapter = chapter;
}

// A map whose tables are missing has no levels: that must not use up its chapters.
void HotelLevelRewardModel::LeaveCompleteChapter() {
    // Also true for a chapter that has levels but no rewards: it is passed over. One call moves on
    // by one chapter at most.
    bool isComplete = std::ranges::all_of(RewardedLevels(), [&](auto& level) { return IsGot(level->LevelId); });
    if (isComplete && !_levels.empty() && _chapter < MostChapters) LoadChapter(_chapter + 1);
}

Rows<HotelLevelConfig> HotelLevelRewardModel::RewardedLevels() const {
    return _levels.Where([](const HotelLevelConfig& level) { return !level.Reward.empty(); });
}

int HotelLevelRewardModel::GetCurPassLevel() const {
    // LevelId names the level to be played next, so its number less one is passed: MapId *
    // MapGrade + 8 gives 7. With IsCleanLevel set and an OverLevelCount of 3 it gives 10.
    return _storage->LevelId % HotelConst::MapGrade - 1 + (_storage->IsCleanLevel ? int(_storage->OverLevelCount) : 0);
}

// --- Claiming -------------------------------------------------------------------------------------------------------

bool HotelLevelRewardModel::IsGot(int levelId) const { return _storage->LevelRewardsGot.Contains(levelId); }

// Takes the number within the map, where IsGot takes the full id. With 7 levels passed, 7 is Can
// and 8 is Cant unless claimed. Whether the level carries a reward isn't checked here.
eLevelRewardStatus HotelLevelRewardModel::GetStatus(int levelNumber) const {
    if (IsGot(_storage->MapId * HotelConst::MapGrade + levelNumber)) return eLevelRewardStatus::Got;
    return GetCurPassLevel() < levelNumber ? eLevelRewardStatus::Cant : eLevelRewardStatus::Can;
}

// The last level with a reward need not be the chapter's last level.
bool HotelLevelRewardModel::IsLastReward(int levelNumber) const {
    Rows<HotelLevelConfig> rewarded = RewardedLevels();
    return !rewarded.empty() && rewarded.back()->LevelNumber == levelNumber;
}

Rows<HotelLevelConfig> HotelLevelRewardModel::GetAllCanGet() const {
    Rows<HotelLevelConfig> claimable;
    for (int chapter = _chapter; chapter < MostChapters; ++chapter) {
        Rows<HotelLevelConfig> levels = HotelConfigManager::Instance().GetLevelChapterLevelCfgs(chapter);
        // Chapters are searched until one begins beyond the passed levels or has no levels.
        if (levels.empty() || levels.front()->LevelNumber > GetCurPassLevel()) break;
        for (auto& level : levels) {
            if (level->Reward.empty() || GetStatus(level->LevelNumber) != eLevelRewardStatus::Can) continue;
            // A level that turns up in more than one chapter is taken once; its status can't tell,
            // as nothing is marked until GetReward.
            if (claimable.First(&HotelLevelConfig::LevelId, level->LevelId)) continue;
            claimable.push_back(level);
            DebugUtil::Log("[ugmap] GetAllCanGet, map:{0},  level({1}):{2}", _storage->MapId, level->LevelId,
                           level->Reward);
        }
    }
    return claimable;
}

std::vector<ItemData> HotelLevelRewardModel::GetReward() {
    std::vector<ItemData> paid;
    Rows<HotelLevelConfig> claimable = GetAllCanGet();
    if (claimable.empty()) DebugUtil::LogWarning("没有可领取的关卡奖励");
    if (claimable.empty()) return paid;
    for (auto& level : claimable) {
        // Must come before LeaveCompleteChapter, which goes by this list. The mark stands even
        // when AddItem turns an item down.
        _storage->LevelRewardsGot.Add(level->LevelId);
        Pay(*level, paid);
        DebugUtil::Log("领取关卡奖励成功");
        // Called after each level because it moves by a single chapter: if the claims complete
        // chapters 1 and 2, the last claim of 1 loads 2 and the last claim of 2 loads 3.
        LeaveCompleteChapter();
    }
    ZovuzAD::SendGameEvent("GAME_EVENT_FTE_GET_LEVEL_REWARD_2");
    CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVELREWARD_REFRESH);
    return paid;
}

void HotelLevelRewardModel::Pay(const HotelLevelConfig& level, std::vector<ItemData>& paid) {
    const ItemChangeReasonArgs reason(ItemChangeReason::Levellpackl, std::to_string(level.LevelId));
    // Each item is a copy, so the count corrected below is both what is added and what the caller
    // is told.
    for (ItemData item : ItemData::ParseList(level.Reward)) {
        if (HotelItemModel::GetItemTypeById(item.Id) == eBoosterType::Diamond) {
            constexpr const char* text = "[ugmap] GetReward{0}, map:{1},  level({2}):{3}, diamond:{4}";
            DebugUtil::Log(text, 1, _storage->MapId, level.LevelId, level.Reward, item.Count);
            // Diamonds from loop levels are paid as the table says; others go through the debts
            // first.
            if (!WorldConfigModel::IsLoopLevel(level.LevelId))
                item.Count = Debts::Model::Instance().FixDiamondCount(item.Count, true);
            DebugUtil::Log(text, 2, _storage->MapId, level.LevelId, level.Reward, item.Count);
        }
        if (HotelItemModel::Instance().AddItem(item.Id, item.Count, reason)) paid.push_back(item);
    }
}

void HotelLevelRewardModel::PopUI() const { UIManager::Instance().OpenWindow("HotelUI/ClaimReward"); }

// --- Progress -------------------------------------------------------------------------------------------------------

// How many levels of the chapter are passed.
int HotelLevelRewardModel::GetCurIndex() const {
    int passed = GetCurPassLevel();
    return int(std::ranges::count_if(_levels, [&](auto& level) { return level->LevelNumber <= passed; }));
}

// The state one level earlier, but not below 0: with 2 of 5 levels passed, this gives 0.2 and
// GetCurProgress 0.4.
float HotelLevelRewardModel::GetPreProgress() const {
    return _levels.empty() ? 0 : float(std::max(0, GetCurIndex() - 1)) / float(_levels.size());
}

float HotelLevelRewardModel::GetCurProgress() const {
    return _levels.empty() ? 0 : float(GetCurIndex()) / float(_levels.size());
}

std::string HotelLevelRewardModel::GetLevelProgress() const {
    // Strictly less: when the chapter's last level is the last one passed, "5/5" is still shown.
    if (!_levels.empty() && _levels.back()->LevelNumber < GetCurPassLevel()) return "";
    return Format("{0}/{1}", GetCurIndex(), _levels.size());
}

HotelLevelRewardModel::NextReward HotelLevelRewardModel::GetNextRewardData(int cellCount) const {
    Rows<HotelLevelConfig> rewarded = RewardedLevels();
    // The cells are filled from the right: 3 rewards in 5 cells begin at cell 2. With rewards at
    // levels 3, 6 and 9 and 4 levels passed, the answer is cell 3 and 2 levels to go. More rewards
    // than cells begin at 0.
    int cell = std::max(0, cellCount - int(rewarded.size()));
    for (auto& level : rewarded) {
        if (level->LevelNumber > GetCurPassLevel()) return {cell, level->LevelNumber - GetCurPassLevel()};
        ++cell;
    }
    return {};
}
