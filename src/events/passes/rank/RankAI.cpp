/*
 * Moves a board forward by one step and ranks everyone on it. Update loads the entries, enters the
 * player's level, then either introduces the rivals or plays the ticks that have come due, and at
 * last sorts and numbers the places from 1. The entries are shared with the stored record, so
 * scores and ranks written here are kept without a separate save.
 */
#include "events/passes/rank/RankAI.h"

#include <algorithm>
#include <tuple>

#include "app/core/DebugUtil.h"
#include "player/HotelUtils.h"
#include "services/profile/UserProfileModel.h"

namespace Passes {

void RankAI::Update(const TinyGame::Agent&, int64_t deltaMs, const TinyGame& game, TinyGame::Command command) {
    _entries = _board.Entries();
    _time = game.RunningTime();
    for (const auto& entry : _entries) {
        // The player goes in before the ticks, since their score shifts the places by which the
        // rivals draw.
        if (IsUser(*entry)) EnterUser(*entry);
    }
    if (command == TinyGame::Command::StandardInit) {
        Introduce();
    } else {
        CatchUp(deltaMs);
    }
    Sort();
    int rank = 0;
    for (const auto& entry : _entries) entry->PlayerRank = ++rank;
}

void RankAI::EnterUser(Entry& user) const {
    const UserProfileModel& profile = UserProfileModel::Instance();
    user.PlayerName = profile.GetNickName();
    user.PlayerPortrait = profile.GetCurPortraitId();
    int level = _board.Pass.BP.GetCurrentLevel();
    // The time settles ties, so it is stamped only on a change. With a maximum of 30, level 32 is
    // stored as 30; without the second test it would differ from 32 at each update and be stamped
    // anew.
    if (user.PlayerScore != level && user.PlayerScore < _board.RankMaxScore()) SetScore(user, level);
}

// Gives the rivals their names, faces and first scores.
void RankAI::Introduce() {
    std::vector<std::string> names;
    for (const auto& rival : _entries) {
        if (IsUser(*rival)) continue;
        // The number of names given so far serves as the position, so the first rival draws as
        // place 0.
        SetScore(*rival, Draw(TacticType::Start, int(names.size())));
        names.push_back(Tamberlo::Config::BP::DrawName(_board.Pass.ConfigMgr().RankPlsyerRandomNamesList, names));
        rival->PlayerName = names.back();
        rival->PlayerPortrait = _board.GetRankFakePortraitId();
    }
    _board.GetData().RobotUpdateCD = _board.TickMs();
}

// A clock that has gone back only puts the next tick off.
void RankAI::CatchUp(int64_t deltaMs) {
    // With 20 s left, 150 s passed and ticks of 60 s, it starts at -130 and ticks at -130, -70 and
    // -10, which leaves 50 s.
    int64_t untilTick = _board.GetData().RobotUpdateCD - deltaMs;
    for (; untilTick <= 0; untilTick += _board.TickMs()) Tick();
    _board.GetData().RobotUpdateCD = untilTick;
}

void RankAI::Tick() {
    // Sorted once per tick: a gain moves a rival to another tactic only at the next tick. The
    // player's place is counted though skipped.
    Sort();
    for (size_t position = 0; position < _entries.size(); ++position) {
        Entry& rival = *_entries[position];
        if (IsUser(rival) || rival.PlayerScore >= _board.RankMaxScore()) continue;
        int gain = Draw(TacticType::Gain, int(position));
        if (gain > 0) SetScore(rival, AddCapped(rival.PlayerScore, gain));
    }
}

void RankAI::SetScore(Entry& entry, int score) const {
    entry.PlayerScore = std::min(score, _board.RankMaxScore());
    entry.LastUpdateScoreTime = _time;
}

// From the tactic of the lowest order that covers this position, which counts from 0.
int RankAI::Draw(TacticType type, int position) const {
    const Tactic* first = nullptr;
    for (const auto& tactic : _board.Pass.ConfigMgr().RankTacticsList) {
        bool covers = tactic->Type == int(type) && position < tactic->CoverCount;
        // At equal order the row listed first wins.
        if (covers && (!first || tactic->Order < first->Order)) first = tactic.get();
    }
    if (first) return first->ScoreAdditions[size_t(HotelUtils::RandomOneIndexByWeight(first->ScoreAdditionWeight))];
    Ferrunkit::DebugUtil::LogError("Null tactics processIndex : {0}", position);
    return 0;
}

// The higher score first; then who reached it earlier; then who joined earlier.
void RankAI::Sort() {
    std::ranges::sort(_entries, {}, [](const Shared<Entry>& entry) {
        // The score is negated so that ascending order puts the highest first. Ids differ, so no
        // two entries tie.
        return std::tuple(-entry->PlayerScore, entry->LastUpdateScoreTime.Get(), entry->AgentRuntimeId.Get());
    });
}

}  // namespace Passes
