/*
 * Turns the player's progress into scores, by a table with one row for each kind of board. An
 * entity listens for its row's EventKeys and passes the event to UpdateScore, which filters it,
 * works out the whole score afresh, keeps it in the board's record and tells whether the server's
 * last known score differs. The season's score is the exception: its only source is that record,
 * so it grows by one with each event that gets through.
 */
#include "services/leaderboard/Category.h"

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "config/home_tables/DataVisiter.h"
#include "level/ClientMgr.h"
#include "meta/aquarium/FishPoolRewardManager.h"
#include "player/fashion/HotelFashionModel.h"
#include "save/Save.h"
#include "services/leaderboard/LeaderboardEntity.h"
#include "services/leaderboard/Utils.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace Leaderboard {

namespace {

uint64_t HighestLevel(const LeaderboardEntity&, bool) { return uint64_t(ClientMgr::Instance().MaxLevel()); }
uint64_t FishAndDecorations(const LeaderboardEntity&, bool) {
    return uint64_t(FishPoolRewardManager::Instance().GetCurrentProgress());
}
uint64_t Outfits(const LeaderboardEntity&, bool) { return uint64_t(HotelFashionModel::Instance().OwnFashionsCount()); }

// A style that has been received, or the free one that comes with a place.
bool IsOwned(const StorageNode& node, const StorageItem& item) {
    constexpr int PlaceLocked = 0, PlaceOwned = 2, StyleReceived = 2;
    if (node.Status == PlaceLocked) return false;
    // A received style counts even while the place is at status 1, between locked and owned; the
    // free style needs the place at 2.
    if (item.Status >= StyleReceived) return true;
    if (node.Status < PlaceOwned) return false;
    auto row = DataVisiter::Instance().GetItemConfig(item.Id.Get());
    // Free means neither a video to watch nor a price; an id without a row counts as not owned.
    return row && !row->Watch_Vedio && row->Item_Price.empty();
}

uint64_t CalcItemCount(const LeaderboardEntity&, bool) {
    uint64_t count = 0;
    for (auto [roomId, room] : Save::Home().Rooms) {
        if (!room->Unlocked) continue;
        for (auto [nodeId, node] : room->Nodes) {
            for (auto item : node->Items) count += IsOwned(*node, *item);
        }
    }
    return count;
}

// The points of a season that has been left don't open the next one.
uint64_t SeasonPoints(const LeaderboardEntity& board, bool update) {
    auto record = board.GetStorage();
    // With 7 points saved, a win gives 7 + true = 8, while a mere reading, with update false,
    // gives 7. Once ManualEnd is set the result is 0 in both cases.
    return record->ManualEnd ? 0 : uint64_t(record->LocalScore.GetValue()) + update;
}

bool IsWinOnSeasonMap(const LeaderboardEntity& board, const BaseEvent& levelEnd) {
    // The event carries the level id at 0 and whether it was won at 1; a lost level adds no point.
    if (!levelEnd.Get<bool>(1)) return false;
    std::optional<int> mapId = board.SeasonMapId();
    if (!mapId) Ferrunkit::DebugUtil::LogError("error season config map!");
    return CommonUtils::GetMapIdByLevelId(levelEnd.Get<int>(0)) == mapId.value_or(0);
}

// In the order of CategoryType.
const ScoreCategory Categories[] = {
    {.Type = CategoryType::Level,
     .Name = "Level",
     .EventKeys = {EventEnum::HotelLevelEnd},
     .CalcLocalScore = &HighestLevel,
     .LocaleScoreLabel = "UI_leaderboard_level_integral1",
     .ScoreText = "UI_leaderboard_level_integral2",
     .EntryRes = "UI/EventLeaderboard/UILeaderboardItem_Level"},
    {.Type = CategoryType::Pet, .Name = "Pet", .ScoreText = "UI_leaderboard_pet_integral"},
    {.Type = CategoryType::FishPool,
     .Name = "FishPool",
     .EventKeys = {EventEnum::FISH_POOL_PROGRESS_CHANGE},
     .CalcLocalScore = &FishAndDecorations,
     .ScoreText = "UI_leaderboard_aquarium_integral",
     .EntryRes = "UI/EventLeaderboard/UILeaderboardItem_Aquarium"},
    {.Type = CategoryType::Fashion,
     .Name = "Fashion",
     .EventKeys = {EventEnum::FashionGain},
     .CalcLocalScore = &Outfits,
     .ScoreText = "UI_leaderboard_fashion_integral",
     .EntryRes = "UI/EventLeaderboard/UILeaderboardItem_Fashion"},
    {.Type = CategoryType::Decoration,
     .Name = "Decoration",
     .EventKeys = {EventEnum::BuyDecoItemSuccess, EventEnum::ONBuyNodeSuccess},
     .CalcLocalScore = &CalcItemCount,
     .ScoreText = "UI_leaderboard_furnish_integral",
     .EntryRes = "UI/EventLeaderboard/UILeaderboardItem_Decoration"},
    {.Type = CategoryType::LimitTimeLevel,
     .Name = "LimitTimeLevel",
     .EventKeys = {EventEnum::HotelLevelEnd},
     .CalcLocalScore = &SeasonPoints,
     .FilterEvent = &IsWinOnSeasonMap,
     .ScoreText = "UI_leaderboard_lseason_points",
     .EntryRes = "UI/EventLeaderboard/UILeaderboardItem"},
};

}  // namespace

// Indexes by the enum's value without a check, so a new CategoryType needs its row at the same
// position: FishPool is 2 and has to be the third row.
const ScoreCategory& ScoreCategory::Of(CategoryType type) { return Categories[int(type)]; }

const ScoreCategory* ScoreCategory::Find(std::string_view name) {
    auto found = std::ranges::find(Categories, name, &ScoreCategory::Name);
    return found == std::end(Categories) ? nullptr : found;
}

std::string ScoreCategory::GetLocaleScore(uint64_t score) const {
    if (Type != CategoryType::Level) return Localized(ScoreText, score);
    // For this kind the score is a level id, shown as the map's number and the level's place
    // within that map.
    int levelId = int(score);
    return Localized(ScoreText, Utils::GetMapNumber(CommonUtils::GetMapIdByLevelId(levelId)),
                     CommonUtils::GetLevelIndex(levelId));
}

bool ScoreCategory::UpdateScore(const LeaderboardEntity& board, const BaseEvent& event) const {
    if (board.IsInvalid() || (FilterEvent && !FilterEvent(board, event))) return false;
    // The pointer isn't checked for null here: LeaderboardEntity::UpdateData has already turned
    // away unsupported kinds through IsAvailable.
    uint64_t score = CalcLocalScore(board, true);
    auto record = board.GetStorage();
    record->LocalScore.SetValue(int(score));
    // Compared with the server's score, not with the previous local one: if the server has 12 and
    // a 13 never reached it, the next event returns true again.
    return score != record->Rank.Score;
}

}  // namespace Leaderboard
