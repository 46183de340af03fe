/*
 * Lays out a board's rows twice: as they are now, and with the player at the place last viewed, so
 * that the window can show the move between them. Load or Update has to come before any row is
 * read, and again after a new answer, because the rows are held from the moment of the update.
 * OnViewed makes both layouts the same again.
 */
#include "services/leaderboard/LeaderboardProxy.h"

namespace Leaderboard {

void LeaderboardProxy::Load(LeaderboardEntity& board) {
    Board = board;
    Update();
}

void LeaderboardProxy::Update() {
    bool isRanked = Board->IsServerDataValid();
    _entries = Board->Entries;
    MyData = isRanked ? *Board->ServerData : Board->GetLocalServerData();
    // With 50 rows, rank 50 is found among them at index 49, while rank 51 or no rank adds a row
    // for the player at index 50.
    _isAppended = !isRanked || _entries.size() < MyData.Rank;
    MyRankIdx = _isAppended ? Count() - 1 : GetRankIndex(MyData.Rank);
    UpdateViewedData();
}

void LeaderboardProxy::UpdateViewedData() {
    // Starts from equal layouts, so the indexes are right even if the next steps return early or
    // find the rank unchanged.
    OnViewed();
    auto record = Board->GetStorage();
    StorageLeaderboardEntry& viewed = record->ViewedRank;
    // Nothing has been viewed on this round yet: the present place becomes the one to compare
    // with, and no move is shown.
    if (viewed.Rank == 0) return MyData.ToStorage(viewed);
    _isViewed = false;
    ViewedMyData.Rank = uint64_t(viewed.Rank.Get());
    ViewedMyData.Score = viewed.Score;
    if (ViewedMyData.Rank != MyData.Rank) ViewedMyRankIdx = GetRankIndex(ViewedMyData.Rank);
}

void LeaderboardProxy::OnViewed() {
    _isViewed = true;
    ViewedMyData = MyData;
    ViewedMyRankIdx = MyRankIdx;
}

// Ranks beyond the rows land on the last one: 9999 among 51 gives index 50.
int LeaderboardProxy::GetRankIndex(uint64_t rank) const { return int(std::min(rank, uint64_t(Count()))) - 1; }

const SData& LeaderboardProxy::At(int index) const {
    return size_t(index) < _entries.size() ? _entries[size_t(index)] : MyData;
}

SData LeaderboardProxy::ViewedAt(int index) const {
    if (_isViewed) return At(index);
    if (index == ViewedMyRankIdx) return ViewedMyData;
    // Takes the player out of both layouts. If the player was at index 3 and is now at 1, viewed
    // index 2 is the third of the others; since 2 >= 1 it skips the player's present row and reads
    // At(3), shown with rank 3. Viewed index 4 becomes 3 among the others and reads At(4).
    int amongOthers = index - (index > ViewedMyRankIdx);
    SData other = At(amongOthers + (amongOthers >= MyRankIdx));
    other.Rank = uint64_t(index) + 1;
    return other;
}

}  // namespace Leaderboard
