#pragma once
#include "TestGame.h"
#include "leaderboard_common.pb.h"
#include "meta/TestProgress.h"
#include "services/leaderboard/Model.h"
#include "services/leaderboard/window/UIMain.h"

constexpr int64_t DaySeconds = 86'400;

inline Leaderboard::Model::Board BoardOf(const char* type) {
    return Leaderboard::Model::Instance().GetLeaderboard(type);
}

// A player who has come so far, for whom the boards are fetched and offered as in the real game.
inline TestStart AmongRivals(int levelId, std::function<void()> beforeEachStart = nullptr) {
    auto prepare = [=] {
        for (int lastOfHotel : {11030, 12016}) {
            if (lastOfHotel < levelId) StandAt(lastOfHotel);
        }
        StandAt(levelId);
        ClientMgr::Instance().SetMaxLevel(levelId);
    };
    auto wake = [=] {
        Leaderboard::Model::Instance().ActsUnasked = true;
        if (beforeEachStart) beforeEachStart();
    };
    return {.Prepare = prepare, .BeforeEachStart = wake};
}

// The board as if the server had just listed so many players, "Guest 1" and on, with the player at a rank; 0: at none.
inline void FillBoard(Leaderboard::LeaderboardEntity& board, int count, int myRank) {
    Ferrunkit::Network::API::Protocol::LeaderboardListItem item;
    auto write = [](auto& entry, int rank, uint64_t id, uint64_t score) {
        entry.set_leaderboard_entry_id(std::to_string(id));
        entry.set_rank(uint64_t(rank));
        entry.set_score(score);
        entry.set_updated_at(1'700'000'000);
        entry.set_extra(Leaderboard::ExtraInfoBase{rank % 6 + 1, 1, Format("Guest {0}", rank)}.Serialize());
    };
    uint64_t myScore = board.GetLocalData()->Score;
    if (myRank > 0) write(*item.mutable_me(), myRank, Save::Common().PlayerId, myScore);
    for (int rank = 1; rank <= count; ++rank) {
        auto& entry = *item.add_leaderboard_entries();
        write(entry, rank, uint64_t(rank), 11001);
        if (rank == myRank) entry = item.me();
    }
    item.mutable_info()->set_leaderboard_id("1");
    board.OnServerData(item);
    board.GetStorage()->LocalScore.SetValue(int(myScore));
}

inline void BoardPicture(TestGame& game, const std::string& name) { game.Picture("boards-" + name); }
