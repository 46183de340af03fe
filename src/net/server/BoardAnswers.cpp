// The leaderboards of the built-in server, by content/Server/Leaderboards.json. The player stays in a round until it is
// left, so that its last ranks can be seen. tools/server/boards.js keeps the same rules.
#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/data/Codec.h"
#include "engine/data/Text.h"
#include "error_code.pb.h"
#include "leaderboard_api.pb.h"
#include "net/server/LocalServer.h"

using namespace Ferrunkit::Network::API::Protocol;

namespace Ferrunkit::Network {

namespace {

// With a FirstDay the rounds of a board follow each other from that day on; else there is one, from the player's
// joining. Without Days it never ends.
struct BoardRound {
    uint64_t Number = 1, Start = 0, ScoringEnd = 0, End = 0;

    BoardRound(const Json& board, uint64_t joined) : Start(joined) {
        uint64_t scoring = board["Days"].UInt64() * Day, length = scoring + board["RewardDays"].UInt64() * Day;
        if (length == 0) return;
        if (board.Has("FirstDay")) {
            uint64_t first = board["FirstDay"].UInt64() * Day;
            Number = (std::max(joined, first) - first) / length + 1;
            Start = first + (Number - 1) * length;
        }
        ScoringEnd = Start + scoring;
        End = Start + length;
    }

    bool IsScoring() const { return End == 0 || LocalServer::Time() < ScoringEnd; }
    uint64_t LatestScoring() const { return IsScoring() ? std::max(LocalServer::Time(), Start) : ScoringEnd; }
    double Age() const {  // 0 to 1
        constexpr uint64_t GrowthWithoutEnd = 90 * Day;
        return std::min(1.0, double(LatestScoring() - Start) / double(End ? ScoringEnd - Start : GrowthWithoutEnd));
    }
};

Json& JoinedBoards() { return LocalServer::Instance().Memory("leaderboards"); }

BoardRound RoundOf(const Json& content, const std::string& type) {
    uint64_t now = LocalServer::Time();  // which may have been set back
    return {content["Boards"][type], std::min(std::as_const(JoinedBoards())[type]["joined"].UInt64(now), now)};
}

void KeepScore(const Json& content, const LeaderboardData& data) {
    const std::string& type = data.leaderboard_type();
    if (!RoundOf(content, type).IsScoring()) return;
    Json* mine = JoinedBoards().Find(type);
    if (!mine) {
        mine = &JoinedBoards().Set(type, Json::Object({{"joined", LocalServer::Time()}, {"map", data.global_extra()}}));
    }
    mine->Set("score", ToNumber<uint64_t>(data.score()).value_or(0));
    mine->Set("extra", data.extra());
    mine->Set("updated", LocalServer::Time() / 1000);
}

// The id of the level that is the so-manyth of the game.
uint64_t NthLevel(const Json& hotels, uint64_t count) {
    uint64_t id = 0;
    for (const Json& hotel : hotels) {
        uint64_t here = std::min(count, hotel[1].UInt64());
        if (here > 0) id = hotel[0].UInt64() * 1000 + here;
        count -= here;
    }
    return id;
}

// The other players have a head start, and gain the rest as the round goes on, each at a pace of their own.
std::vector<LeaderboardEntry> Rivals(const Json& content, const std::string& type, const BoardRound& round) {
    constexpr uint64_t FirstRivalId = 900'001;
    const Json& board = content["Boards"][type];
    double top = board["TopScore"].Double(100) * std::lerp(board["Head"].Double(), 1.0, round.Age());
    std::vector<LeaderboardEntry> entries;
    for (const Json& player : content["Players"]) {
        auto dice = Codec::Md5(player["Name"].Text() + type + std::to_string(round.Number));
        double luck = uint8_t(dice[0]) / 255.0;
        uint64_t score = uint64_t(top * luck * luck) + 1, idle = Day * uint8_t(dice[1]) / 128;
        LeaderboardEntry& entry = entries.emplace_back();
        entry.set_leaderboard_entry_id(std::to_string(FirstRivalId + entries.size()));
        entry.set_score(board["CountsLevels"].Bool() ? NthLevel(content["LevelsOfHotels"], score) : score);
        entry.set_extra(player.Write());
        entry.set_updated_at(std::max(round.LatestScoring() - idle, round.Start) / 1000);
    }
    return entries;
}

void ListBoard(const Json& content, const LeaderboardQueryItem& query, LeaderboardListItem& item) {
    const std::string& type = query.leaderboard_type();
    const std::string me = LocalServer::Instance().Memory("account")["playerId"].Write();
    const Json& mine = std::as_const(JoinedBoards())[type];
    const BoardRound round = RoundOf(content, type);
    std::vector<LeaderboardEntry> entries = Rivals(content, type, round);
    if (mine.IsObject()) {
        LeaderboardEntry& entry = entries.emplace_back();
        entry.set_leaderboard_entry_id(me);
        entry.set_score(mine["score"].UInt64());
        entry.set_extra(mine["extra"].Text());
        entry.set_updated_at(mine["updated"].UInt64());
    }
    std::ranges::stable_sort(entries, [](auto& a, auto& b) { return a.score() > b.score(); });

    uint64_t rank = 0;
    for (LeaderboardEntry& entry : entries) {
        entry.set_rank(++rank);
        if (entry.leaderboard_entry_id() == me) *item.mutable_me() = entry;
        if (query.count() == 0 || rank <= query.count()) *item.add_leaderboard_entries() = entry;
    }
    LeaderboardInfo& info = *item.mutable_info();
    info.set_leaderboard_id(std::to_string(round.Number));
    info.set_update_end_time(round.ScoringEnd);
    info.set_end_time(round.End);
    info.set_extra(mine["map"].Text(query.update_data().global_extra()));
}

ErrorCode ListBoards(const CListMultipleLeaderboards& request, SListMultipleLeaderboards& reply) {
    const Json content = LocalServer::Content("Leaderboards");
    for (const auto& query : request.query_list()) {
        if (query.has_update_data()) KeepScore(content, query.update_data());
        ListBoard(content, query, (*reply.mutable_leaderboards())[query.leaderboard_type()]);
    }
    return SUCCESS;
}

ErrorCode UpdateBoards(const CUpdateMultipleLeaderboards& request, SUpdateMultipleLeaderboards&) {
    const Json content = LocalServer::Content("Leaderboards");
    for (const auto& data : request.data_list()) {
        if (JoinedBoards().Has(data.leaderboard_type())) KeepScore(content, data);
    }
    return SUCCESS;
}

// A request that comes late doesn't take the player out of the next round.
ErrorCode QuitBoards(const CQuitMultipleLeaderboards& request, SQuitMultipleLeaderboards&) {
    const Json content = LocalServer::Content("Leaderboards");
    for (const auto& [type, id] : request.assign_leaderboard_ids()) {
        if (id == std::to_string(RoundOf(content, type).Number)) JoinedBoards().Remove(type);
    }
    return SUCCESS;
}

const ServerAnswer<CListMultipleLeaderboards, SListMultipleLeaderboards> NAMELESS{&ListBoards};
const ServerAnswer<CUpdateMultipleLeaderboards, SUpdateMultipleLeaderboards> NAMELESS{&UpdateBoards};
const ServerAnswer<CQuitMultipleLeaderboards, SQuitMultipleLeaderboards> NAMELESS{&QuitBoards};

}  // namespace

}  // namespace Ferrunkit::Network
