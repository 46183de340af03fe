/*
 * Runs a day's race between the player and opponents from the tables, and keeps the save in step
 * with it. StartRaceAI picks a line-up by the player's past results, builds the system and lays
 * the saved standing over it. After that, an opponent's attempt, a gain by the player or a buff
 * leads to Rank, which sorts, saves and tells the bus. A set _system is what makes the race run,
 * and Total reads through it, so IsRunning has to be checked first.
 */
#include "events/races/opponents/AIContorller.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "events/races/Model.h"
#include "level/run/HotelLevelCollection.h"
#include "services/profile/UserProfileModel.h"

using Ferrunkit::DebugUtil;
using Tamberlo::AI::AIManager;

namespace Race {

// A saved rank becomes a time before any of this run of the game, so that equal scores keep their order.
constexpr float TimeOfRank = 0.0001f;

// The first win of a row leaves the count at 0, so this takes three in a row: 0, 1, 2.
static bool IsOnAStreak(const History& history) { return history.RaceCombowWinCount > 1; }

// --- The tables -----------------------------------------------------------------------------------------------------

int AIContorller::CheckAIPut() const {
    // The first rule that fits decides. A last rank of 0, with no race finished yet, is below
    // lastPlace and gives usual, as do ranks 2 to 4 without a streak; 5 gives afterLastPlace.
    constexpr int afterLastPlace = 1, onAStreak = 2, afterFirstWin = 3, usual = 5, lastPlace = 5;
    History history = _race.Past();
    if (history.RaceWin1stCount == 1 && history.RacePlayerLastRank == 1) return afterFirstWin;
    if (IsOnAStreak(history)) return onAStreak;
    return history.RacePlayerLastRank < lastPlace ? usual : afterLastPlace;
}

Row<RaceAIGlobal> AIContorller::GetRaceAIGlobalData() const {
    const auto& rows = _race.Tables().RaceAIGlobalList;
    if (!rows.empty()) return rows.front();
    DebugUtil::LogError("缺少竞速AI的全局配置！");
    return nullptr;
}

// IDs run on through the race types, five keys to a type: key 3 of type 2 is 5 * (2 - 1) + 3 = 8.
// If that row is missing, the first row stands in; an empty table gives null, and the race doesn't
// start.
Row<RaceAIPut> AIContorller::GetRaceAIPutByID(int key) const {
    constexpr int keysAType = 5;
    const auto& rows = _race.Tables().RaceAIPutList;
    int type = _race.GetCurrentTwoDaySpeedRaceType(), id = keysAType * (type - 1) + key;
    if (auto row = rows.First([=](const RaceAIPut& row) { return row.RaceType == type && row.ID == id; })) return row;
    DebugUtil::LogError("找不到该ID的竞速AI投放！");
    return rows.empty() ? nullptr : rows.front();
}

Row<RaceAIData> AIContorller::GetRaceAIDataByID(int id) const {
    const auto& rows = _race.Tables().RaceAIDataList;
    if (auto row = rows.First(&RaceAIData::ID, id)) return row;
    DebugUtil::LogError("找不到该ID的竞速AI！");
    return rows.First(&RaceAIData::ID, 1);
}

template <class T>
static T AnyButTheLast(const Rows<T>& rows) {
    return rows.empty() ? T() : *rows[size_t(Random::Instance().Range(0, int(rows.size()) - 1))];
}

// --- Start and stop -------------------------------------------------------------------------------------------------

void AIContorller::StartRaceAI() {
    if (IsRunning()) return;
    // The rows are all fetched before anything is built, so a gap in the tables leaves no
    // half-made race behind.
    Row<RaceAIGlobal> rules = GetRaceAIGlobalData();
    Row<RaceAIPut> lineUp = rules ? GetRaceAIPutByID(CheckAIPut()) : nullptr;
    if (!lineUp) return;
    Rows<RaceAIData> paces;
    for (int id : lineUp->InputID) {
        paces.push_back(GetRaceAIDataByID(id));
        if (!paces.back()) return;
    }

    // CreateAIBehavior numbers the opponents after this reset, so that a resumed race gives them
    // the ids under which Rank finds their records.
    AIManager::Instance().AIGID = 0;
    AIManager::Instance().DEBUGMODE = false;
    _system = std::make_shared<RaceAISystem>(*rules, Action(&_race, [this] { Rank(); }));
    _player = std::make_shared<RaceAIRuntimeProperty>();
    _player->MyName = UserProfileModel::Instance().GetNickName();
    _player->MyHeadImage = UserProfileModel::Instance().GetCurPortraitId();
    _player->MyOssa = _race.GetOssaName(false);
    // The opponents must exist before the recovery, which writes into them and may switch on a
    // buff for those it finds.
    for (const Row<RaceAIData>& pace : paces) AddOpponent(*pace);
    RecoverStorageAIData();

    AIManager::Instance().AddAISystem(_system);
    _countdown = Tamberlo::AI::AttachTimer(_race, 1, [this] { CountDown(); }, {.IsLooped = true});
}

void AIContorller::ResetRaceAI() {
    if (!IsRunning()) return;
    Tamberlo::AI::Timer::Cancel(_countdown);
    // The exchange empties _system before the release begins, so IsRunning is already false while
    // that goes on.
    AIManager::Instance().ReleaseAISystem(std::exchange(_system, nullptr));
    _player = nullptr;
}

void AIContorller::CountDown() {
    if (_race.Entity()) CommonEvent::DispatchEvent(_race.Kind.TimerUpdate);
}

// The row comes as a copy, so the change to SingleNumber doesn't reach the table. The random name
// and portrait only last in a new race; otherwise RestoreOpponent replaces them.
void AIContorller::AddOpponent(RaceAIData pace) {
    if (!_race.Kind.IsForLikes) pace.SingleNumber = 1;
    RaceAIRuntimeProperty& racer = _system->CreateAIBehavior(pace);
    racer.MyName = AnyButTheLast(_race.Tables().AIRandomNameList).RandomName;
    racer.MyHeadImage = AnyButTheLast(HotelConfigManager::Instance().PortaitConfigList).Id;
    racer.MyOssa = _race.GetOssaName(true);
}

// --- The save -------------------------------------------------------------------------------------------------------

static void SaveStanding(const RaceAIRuntimeProperty& racer, const SavedRacer& saved) {
    saved.Record.AIRank = racer.MyRanak;
    saved.Record.AICompleteCount = racer.CompleteCount;
    saved.Record.AICompletionCount = racer.CompletionCount;
    saved.Record.AICurentCompletionTime = int(racer.CurentCompletionTime);
    // Rewritten in the order of the buff kinds, because RestoreOpponent reads the seconds back by
    // position.
    saved.BuffTimes.Clear();
    for (const auto& buff : racer.Buffs) saved.BuffTimes.Add(int(buff.SecondsLeft));
}

static void RestoreStanding(RaceAIRuntimeProperty& racer, int score, int rank) {
    racer.CompleteCount = racer.LastCompleteCount = score;
    racer.MyRanak = rank;
    racer.CompleteTime = float(rank) * TimeOfRank;
}

static void RestoreOpponent(RaceAIRuntimeProperty& racer, const SavedRacer& saved, RaceAIFGlobalProperty& global) {
    RestoreStanding(racer, saved.Record.AICompleteCount, saved.Record.AIRank);
    racer.MyName = saved.Record.AIName;
    racer.MyHeadImage = saved.Record.AIHeadID;
    racer.CompletionCount = saved.Record.AICompletionCount;
    racer.CurentCompletionTime = float(saved.Record.AICurentCompletionTime);
    // The start was set to the present when the opponent was made. Moving it back resumes the
    // wait: made at 50 s with 20 s already waited, it counts from 30.
    racer.CompletionStartTime -= racer.CurentCompletionTime;
    // Saved seconds replace those that a buff switched on during the recovery has just set.
    for (size_t kind = 0; kind < std::min(saved.BuffTimes.size(), BuffKinds); ++kind) {
        racer.Buffs[kind].SecondsLeft = float(saved.BuffTimes[kind]);
        if (saved.BuffTimes[kind] > 0) global.Buffs[kind].IsOn = true;
    }
    if (!saved.Staff) return;
    racer.MyOssa = saved.Staff->AIOssa;
    racer.Pace.SingleNumber = saved.Staff->AISingleNumber;
}

void AIContorller::SaveNewOpponents() {
    _race.SendSpeedRunStartBi(CheckAIPut());
    for (const Racer& racer : _system->AIProperties()) {
        SavedRacer saved = _race.Storage().Opponent(racer->GlobalID);
        saved.Record.AIName = racer->MyName;
        saved.Record.AIHeadID = racer->MyHeadImage;
        saved.Record.AIRank = racer->MyRanak;
        if (!saved.Staff) continue;
        saved.Staff->AIOssa = racer->MyOssa;
        saved.Staff->AISingleNumber = racer->Pace.SingleNumber;
    }
}

void AIContorller::RecoverStorageAIData() {
    RaceRecord record = _race.Storage();
    RaceAIFGlobalProperty& global = _system->Global;
    record.TotalCompletcOunt = Total();
    if (IsOnAStreak(_race.Past())) _system->SetPlayerBuffBehavior(RaceAIBuffType::COMBOWIN);
    global.FirstlyRace = _race.Past().RacePlayerLastRank == 0;

    // A new race is saved first and then restored like an old one. Records and opponents are
    // paired by position, and the smaller count bounds the loop if the two differ.
    if (record.OpponentIds().empty()) SaveNewOpponents();
    std::vector<int> ids = record.OpponentIds();
    const std::vector<Racer>& opponents = _system->AIProperties();
    for (size_t i = 0; i < std::min(ids.size(), opponents.size()); ++i) {
        RestoreOpponent(*opponents[i], record.Opponent(ids[i]), global);
    }
    RestoreStanding(*_player, record.PlayerCompeleteCount, record.PlayerRank);
    global.PlayerRank = record.PlayerRank;
    _system->SetPlayerCompeleteCount(record.PlayerCompeleteCount);
}

// --- The standings --------------------------------------------------------------------------------------------------

void AIContorller::Rank() {
    if (!_race.Entity()) return;
    _system->RankWith(*_player);

    RaceRecord record = _race.Storage();
    std::vector<int> savedIds = record.OpponentIds();
    for (const Racer& racer : _system->AIProperties()) {
        // Opponent would add a record for an unknown id, hence the check against the ids already
        // saved.
        if (std::ranges::count(savedIds, racer->GlobalID)) SaveStanding(*racer, record.Opponent(racer->GlobalID));
    }
    record.PlayerRank = _player->MyRanak;
    CommonEvent::DispatchEvent(_race.Kind.AIUpdate);
}

// Likes count in a lost level too.
void AIContorller::OnPlayerComplete(const BaseEvent& levelEnd) {
    _race.LastGain = 0;
    if (!IsRunning() || _player->CompleteCount >= Total() || !_race.CanAddScore(levelEnd.Get<int>(0))) return;
    bool isForLikes = _race.Kind.IsForLikes, isWon = levelEnd.Get<bool>(1);
    if (!isForLikes && !isWon) return;

    // Cut to what is left: at 27 of 30, five likes gain 3.
    int gain = std::min(isForLikes ? HotelLevelCollection::Instance().LikeCount : 1, Total() - _player->CompleteCount);
    // Set before SetPlayerProgress, whose ranking sends the update event, so listeners can read
    // the new gain.
    _race.LastGain = gain;
    if (isForLikes) _race.LastAddLikeCount = gain;
    SetPlayerProgress(_player->CompleteCount + gain);
    _race.SendSpeedRunProgressBi(_player->CompleteCount);
}

void AIContorller::SetPlayerProgress(int progress) {
    // Stopping at the goal also keeps NoteFinish from counting the same race twice.
    if (!IsRunning() || _player->CompleteCount >= Total()) return;
    int score = std::clamp(progress, 0, Total());
    _player->CompleteCount = score;
    _player->CompleteTime = Clock::Instance().Time();
    _system->SetPlayerCompeleteCount(score);
    _race.Storage().PlayerCompeleteCount = score;
    _race.Past().RacePlayerLastComplete = score;
    Rank();
    if (score == Total()) NoteFinish();
}

// Needs the rank that Rank has just set. The streak reads RacePlayerLastRank before it is
// overwritten; a win after a lower place starts again at 0.
void AIContorller::NoteFinish() {
    History history = _race.Past();
    bool hasWon = _player->MyRanak == 1;
    if (hasWon) ++history.RaceWin1stCount;
    history.RaceCombowWinCount = hasWon && history.RacePlayerLastRank == 1 ? history.RaceCombowWinCount + 1 : 0;
    history.RacePlayerLastRank = _player->MyRanak;
}

void AIContorller::AddAIBuff(RaceAIBuffType type) {
    if (!IsRunning()) return;
    _system->SetPlayerBuffBehavior(type);
    Rank();
}

void AIContorller::SetAIProgress(int progress, int globalId) {
    if (!IsRunning()) return;
    bool isAnySet = false;
    for (const Racer& racer : _system->AIProperties()) {
        if (globalId != 0 && racer->GlobalID != globalId) continue;
        // CompleteTime stays, so among equal scores the opponent is still placed by its last real
        // gain.
        racer->CompleteCount = std::min(progress, Total());
        isAnySet = true;
    }
    if (isAnySet) Rank();
}

}  // namespace Race
