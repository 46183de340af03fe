/*
 * Answers questions about a board from its entity, the config tables and the server clock, and
 * keeps no state of its own. Whether to fetch a board, and whether its data is final, both hang on
 * ServerDataTime, where 0 means that nothing has been fetched. A reward is found in two steps:
 * first the board's reward group, then the row of that group whose range holds the rank. Times are
 * in milliseconds, while the durations in the config are in seconds. The analytics calls share one
 * name for the kind of board.
 */
#include "services/leaderboard/Utils.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Text.h"
#include "net/APIManager.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

namespace Leaderboard::Utils {

uint64_t GetPlayerId() { return Save::Common().PlayerId; }
uint64_t GetServerTime() { return Ferrunkit::Network::API::APIManager::Instance().GetServerTime(); }

int GetMapNumber(int mapId) {
    int number = 0;
    for (const auto& map : WorldConfigModel::GetConfigMaps(true)) {
        ++number;
        if (map->MapId == mapId) return number;
    }
    return 0;
}

// Each step cuts off one entry and asks the rest for the place before. For "5, 7,9" and place 1,
// "5," goes and " 7" is trimmed to 7; place 3 runs out of commas and gives nullopt. A text without
// a comma is one entry.
std::optional<uint64_t> ValueAt(std::string_view commaSeparated, size_t place) {
    size_t comma = commaSeparated.find(',');
    if (place == 0) return ToNumber<uint64_t>(Trim(commaSeparated.substr(0, comma)));
    if (comma == commaSeparated.npos) return std::nullopt;
    return ValueAt(commaSeparated.substr(comma + 1), place - 1);
}

std::string GetTimeStrUntil(uint64_t time) {
    // The times are unsigned, so a moment that has passed must not be subtracted directly. With a
    // time of 5000 and a clock at 8000, min gives 5000 and the difference is 0.
    return CommonUtils::FormatLongToTimeStr(int64_t(time - std::min(time, GetServerTime())));
}

std::string GetLeftTimeStr(const LeaderboardEntity& board) {
    return board.EndTime == 0 ? "" : GetTimeStrUntil(board.EndTime);
}

// --- Decisions ------------------------------------------------------------------------------------------------------

bool IsLeaderboardNeedPull(const LeaderboardEntity& board) {
    // The order of the tests matters: data that is already final must be ruled out before a
    // differing score or its age can call for another fetch.
    uint64_t now = GetServerTime(), fetched = board.ServerDataTime;
    if (fetched == 0) return true;
    // This also keeps now - fetched below from wrapping when the clock is behind the last fetch.
    if (now <= fetched) return false;
    if (board.EndTime != 0 && fetched >= board.EndTime) return false;
    if (board.RewardTime != 0 && fetched > board.RewardTime) return false;
    // The reward time has come since the last fetch, so the final ranks are wanted at once,
    // whatever the age of the data.
    if (board.RewardTime != 0 && now > board.RewardTime) return true;
    if (board.IsServerDataValid() && board.GetStorage()->LocalScore.GetValue() != int(board.ServerData->Score)) {
        return true;
    }
    const auto& base = Tables::LeaderboardConfigManager::Instance().BaseList;
    // With a Duration of 60, data fetched at 1,000,000 is due from 1,060,001 on. Without a base
    // row it is due as soon as the clock has moved.
    return base.empty() || now - fetched > uint64_t(base[0]->Duration) * 1000;
}

bool IsLeaderboardShouldCheckRewardAndQuit(const LeaderboardEntity& board) {
    // The age of the data counts, not the present time. With a reward time of 8000 and an end at
    // 9000, data from 8000 is final and data from 7999 is not, however late it is now.
    return board.ServerDataTime != 0 && board.EndTime != 0 &&
           board.ServerDataTime >= std::min(board.EndTime, board.RewardTime);
}

static std::optional<int> RewardGroupOf(const LeaderboardEntity& board) {
    // Even a season needs a number here, though its own table then replaces it; without one the
    // board has no rewards.
    std::optional<uint64_t> group = ValueAt(board.Config->RewardTypePara, 0);
    if (!group || RewardType(board.Config->RewardType) != RewardType::SingleInRewardTime) return std::nullopt;
    const auto& seasons = Tables::LeaderboardConfigManager::Instance().SeasonRewardList;
    if (!board.IsSeason() || seasons.empty()) return int(*group);
    auto isOwn = [&](auto& row) { return std::to_string(row->SeasonId) == board.Id; };
    auto own = std::ranges::find_if(seasons, isOwn);
    // A season that has no row of its own takes the last one: with rows for 1, 2 and 3, board "5"
    // gets the group of 3. The list is known to be filled by now.
    int seasonGroup = (own == seasons.end() ? seasons[seasons.size() - 1] : *own)->RewardGroupId;
    Ferrunkit::DebugUtil::Log("[GetRewardConfig] 重算赛季奖励 赛季[{0}] 奖励分组[{1}]", board.Id, seasonGroup);
    return seasonGroup;
}

Row<Tables::Reward> GetRewardConfig(const LeaderboardEntity& board, int rank) {
    std::optional<int> group = RewardGroupOf(board);
    if (!group || rank == 0) return nullptr;
    for (const auto& reward : Tables::LeaderboardConfigManager::Instance().RewardList) {
        // The upper bound is excluded: {4, 11} covers ranks 4 to 10. The first row that fits wins,
        // and a range with fewer than two numbers is skipped.
        const List<int>& range = reward->RankRange;
        if (reward->RewardGroup == *group && range.size() >= 2 && range[0] <= rank && rank < range[1]) return reward;
    }
    return nullptr;
}

// --- Analytics ------------------------------------------------------------------------------------------------------

static constexpr const char* BIFunctionKey = "rank0112";

static const char* BILeaderboardType(const LeaderboardEntity& board) {
    // Seasons are asked for first, so the tab matters only for the other boards.
    if (board.IsSeason()) return "season";
    return board.Tab() == ShowType::NewPlayer ? "novice" : "total";
}

void SendIconClickBI() { ZovuzAD::SendGameEvent("GAME_EVENT_ICON_CLICK", BIFunctionKey); }

void SendLeaderboardShowBI(const LeaderboardEntity& board) {
    ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_SHOW", BIFunctionKey, BILeaderboardType(board),
                           board.IsSeason() ? board.Id : "");
}

void SendRankChangeBI(const LeaderboardEntity& board, const SData& mine) {
    // The outer braces stay outside Format, which uses braces for its placeholders. Rank 3 with
    // score 120 gives {'rank':3,'integral':120}.
    ZovuzAD::SendGameEvent("GAME_EVENT_GRADE", BIFunctionKey, BILeaderboardType(board),
                           "{" + Format("'rank':{0},'integral':{1}", mine.Rank, mine.Score) + "}");
}

ItemChangeReasonArgs GetRewardItemChangeReasonArgs(const LeaderboardEntity& board) {
    // This is the rank in the board's record, which LeaderboardCom stores when its rows are
    // accepted, not the one last fetched.
    return {ItemChangeReason::Rank0112Reward, BILeaderboardType(board),
            std::to_string(board.GetStorage()->ViewedRank.Rank), board.Id};
}

}  // namespace Leaderboard::Utils
