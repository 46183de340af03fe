// What the model says to the server.
#include "app/core/DebugUtil.h"
#include "engine/core/AnyOf.h"
#include "error_code.pb.h"
#include "leaderboard_api.pb.h"
#include "net/APIManager.h"
#include "services/leaderboard/Model.h"
#include "services/leaderboard/Utils.h"

namespace Leaderboard {

using Ferrunkit::Network::API::APIManager;
using namespace Ferrunkit::Network::API::Protocol;

// Both ways of sending a score, with a fetch or on its own, go through here, so the server gets
// the same form from each: the score as decimal text, and the extra that came with the local data.
static void WriteScore(LeaderboardData& data, const LeaderboardEntity& board, const CData& local) {
    data.set_leaderboard_type(board.Type);
    data.set_score(std::to_string(local.Score));
    data.set_extra(local.Extra);
}

// The server takes it when a season begins with this player.
static void ProposeSeasonMap(LeaderboardData& data) {
    // Only the first row of the season rules counts. Without a row or without maps nothing is
    // proposed, so AnyOf is not asked to choose from an empty list. The choice is made anew for
    // each request.
    const auto& rules = Tables::LeaderboardConfigManager::Instance().SeasonBaseList;
    if (rules.empty() || rules[0]->RandomMaps.empty()) return;
    data.set_global_extra(std::to_string(AnyOf(rules[0]->RandomMaps)));
}

// A board without local data is still queried, but carries no score.
static void AttachScore(LeaderboardQueryItem& query, const LeaderboardEntity& board) {
    std::optional<CData> local = board.GetLocalData();
    if (!local) return;
    if (!board.IsInvalid()) {
        auto record = board.GetStorage();
        // The record is written even if the upload is then skipped: IsLeaderboardNeedPull compares
        // this value with the server's score, also as an int.
        record->LocalScore.SetValue(int(local->Score));
        // With 120 here and 120 on the server, the query goes without a score. A record marked
        // ManualEnd sends the equal score all the same, and so does an invalid board, which does
        // not come through this block.
        if (!record->ManualEnd && board.IsServerDataValid() && board.ServerData->Score == local->Score) return;
    }
    WriteScore(*query.mutable_update_data(), board, *local);
    if (board.IsSeason()) ProposeSeasonMap(*query.mutable_update_data());
}

// The walk goes over the boards that were asked for, not over the reply. One that the reply leaves
// out keeps the data it had, and an entry that nobody asked for is ignored.
static void TakeBoards(const Model::Boards& asked, const SListMultipleLeaderboards& reply) {
    for (const Model::Board& board : asked) {
        // The boards were captured when the request went out, so a reference may be empty by the
        // time the reply arrives.
        if (!board) continue;
        auto item = reply.leaderboards().find(board->Type);
        if (item != reply.leaderboards().end()) board->OnServerData(item->second);
    }
}

// Each path ends in the callback. With no available board, or with a test error, it runs before
// this method returns; otherwise it waits for the reply or the error.
void Model::RequestData(const Boards& boards, bool uploadData, Delegate<void(ErrorCode)> callback) {
    CListMultipleLeaderboards request;
    Boards asked;
    for (const Board& board : boards) {
        if (!board->IsAvailable()) continue;
        asked.push_back(board);
        LeaderboardQueryItem& query = *request.add_query_list();
        query.set_leaderboard_type(board->Type);
        // A RangeTypePara of "100,5" asks for 100 rows; one without a first number asks for 0.
        query.set_count(uint32_t(Utils::ValueAt(board->Config->RangeTypePara, 0).value_or(0)));
        if (uploadData) AttachScore(query, *board);
    }
    if (asked.empty()) return callback(UNKNOWN_ERROR);
    // By now AttachScore has run, so a simulated failure still leaves the local scores in the
    // records.
    if (TestRequestError != SUCCESS) return callback(TestRequestError);

    // The boards take their new data before the callback runs, so the caller can read them there.
    auto onReply = [asked, callback](const SListMultipleLeaderboards& reply) {
        TakeBoards(asked, reply);
        callback(SUCCESS);
    };
    auto onError = [callback](ErrorCode code, const std::string& text, const SListMultipleLeaderboards*) {
        Ferrunkit::DebugUtil::Log("CListMultipleLeaderboards error with code:[{0}] msg:[{1}]", int(code), text);
        callback(code);
    };
    APIManager::Instance().Send<CListMultipleLeaderboards, SListMultipleLeaderboards>(request, onReply, onError);
}

// A score that is lost on the way goes with the next fetch.
void Model::UpdateData(const Boards& boards) {
    // Unlike the fetch, this neither asks whether a board is available nor compares its score with
    // the server's. If no board has local data, nothing is sent.
    CUpdateMultipleLeaderboards request;
    for (const Board& board : boards) {
        if (auto local = board->GetLocalData()) WriteScore(*request.add_data_list(), *board, *local);
    }
    if (request.data_list().empty()) return;
    APIManager::Instance().Send<CUpdateMultipleLeaderboards, SUpdateMultipleLeaderboards>(request);
}

// A record without a usable board id is passed over. On the others, ManualEnd makes AttachScore
// send the score again even when it equals the server's.
static void MarkAsLeft(const std::vector<Shared<StorageLeaderboard>>& records) {
    for (const auto& record : records) {
        const std::string& id = record->BoardSubId;
        if (!id.empty() && id != ConstDefine::ERROR_LEADERBORD_ID) record->ManualEnd = true;
    }
}

void Model::Quit(const std::vector<std::string>& types, Delegate<void(bool)> callback) {
    if (types.empty()) return callback(false);
    CQuitMultipleLeaderboards request;
    std::vector<Shared<StorageLeaderboard>> records;
    for (const std::string& type : types) {
        request.add_leaderboard_type_list(type);
        // A type with no registered board is still sent to be left, but without a board id and
        // with no record to mark.
        Board board = GetLeaderboard(type);
        if (!board) continue;
        records.push_back(board->GetStorage());
        (*request.mutable_assign_leaderboard_ids())[type] = board->Id;
    }
    // The reply works on the records and not on the boards, and marks them only once the server
    // has agreed. After an error ManualEnd stays as it was.
    auto onReply = [records, callback](const SQuitMultipleLeaderboards&) {
        MarkAsLeft(records);
        callback(true);
    };
    auto onError = [callback](ErrorCode, const std::string&, const SQuitMultipleLeaderboards*) { callback(false); };
    APIManager::Instance().Send<CQuitMultipleLeaderboards, SQuitMultipleLeaderboards>(request, onReply, onError);
}

}  // namespace Leaderboard
