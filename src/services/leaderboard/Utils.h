#pragma once
#include "player/analytics/ItemChangeReason.h"
#include "services/leaderboard/LeaderboardEntity.h"

namespace Leaderboard::Utils {

uint64_t GetPlayerId();
uint64_t GetServerTime();
int GetMapNumber(int mapId);  // its place in the main line, from 1; 0 when it has none
std::optional<uint64_t> ValueAt(std::string_view commaSeparated, size_t place);
std::string GetTimeStrUntil(uint64_t time);
std::string GetLeftTimeStr(const LeaderboardEntity& board);  // "" for one without an end

bool IsLeaderboardNeedPull(const LeaderboardEntity& board);
bool IsLeaderboardShouldCheckRewardAndQuit(const LeaderboardEntity& board);  // what is known of it is final
Row<Tables::Reward> GetRewardConfig(const LeaderboardEntity& board, int rank);

// --- Analytics ------------------------------------------------------------------------------------------------------
void SendIconClickBI();
void SendLeaderboardShowBI(const LeaderboardEntity& board);
void SendRankChangeBI(const LeaderboardEntity& board, const SData& mine);
ItemChangeReasonArgs GetRewardItemChangeReasonArgs(const LeaderboardEntity& board);

}  // namespace Leaderboard::Utils
