/*
 * Keeps one board in step between the server's answers, the save and the player's own progress.
 * LoadStorage takes up the round last saved as Current; OnServerData then replaces what is in
 * memory and, if the answer describes the round, writes it to the record. GetStorage looks records
 * up by Type and Id, so Id has to be set before anything is saved. Game events go through OnEvent,
 * which passes the board to the Model when its score has to be sent.
 */
#include "services/leaderboard/LeaderboardEntity.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"
#include "leaderboard_common.pb.h"
#include "save/KeepLast.h"
#include "save/Save.h"
#include "services/leaderboard/Model.h"
#include "services/leaderboard/Utils.h"

namespace Leaderboard {

using Ferrunkit::Network::API::Protocol::LeaderboardListItem;

LeaderboardEntity::LeaderboardEntity(Row<Tables::Leaderboard> config, const ScoreCategory& category)
    : Config(config), Category(category), Type(config->Type) {}

// --- Where it stands ------------------------------------------------------------------------------------------------

bool LeaderboardEntity::IsInRewardTime() const { return RewardTime != 0 && Utils::GetServerTime() >= RewardTime; }
// Until the first answer of this run EndTime is 0, which means unknown and not long past.
bool LeaderboardEntity::IsOutOfDate() const { return EndTime != 0 && Utils::GetServerTime() >= EndTime; }
bool LeaderboardEntity::IsActive() const { return !IsInvalid() && (!IsSeason() || Model::IsSeasonUnlocked()); }

bool LeaderboardEntity::IsAvailable() const {
    if (!Category.Supported()) return false;
    // Boards that don't go by install time are open to all or, for an unknown type, to nobody.
    if (!IsForNewPlayers()) return AvailableType(Config->PlayerAvailableType) == AvailableType::Always;
    uint64_t now = Utils::GetServerTime(), installed = Save::Common().InstalledAt;
    Ages ages = InstallAges();
    // The first test guards the unsigned subtraction: with a clock behind the install time it
    // would wrap round to a huge age. Both limits are included.
    bool isNewPlayer = now > installed && now - installed >= ages.Least && now - installed <= ages.Greatest;
    // Who has come to a prize gets it whenever they come back.
    return isNewPlayer || (OwesReward() && Utils::GetRewardConfig(*this, GetStorage()->Rank.Rank));
}

LeaderboardEntity::Ages LeaderboardEntity::InstallAges() const {
    // The parameters are the least and greatest age in milliseconds. Without a second one both are
    // equal; with none both are 0, and as an age has to be above 0, nobody is new.
    uint64_t least = Utils::ValueAt(Config->PlayerAvailableTypePara, 0).value_or(0);
    return {least, Utils::ValueAt(Config->PlayerAvailableTypePara, 1).value_or(least)};
}

// --- The save -------------------------------------------------------------------------------------------------------

Shared<StorageLeaderboard> LeaderboardEntity::GetStorage() const {
    // Looking a record up creates it if it is absent, so even this const method can add to the
    // save, also under the id of an unjoined board.
    return Save::Hotel().LeaderboardInfo.GetOrAdd(Type)->Leaderboards.GetOrAdd(Id);
}

// Run again after the login, since a save that comes with it may name another round.
void LeaderboardEntity::LoadStorage() {
    auto group = Save::Hotel().LeaderboardInfo.GetOrAdd(Type);
    Id = group->Current->empty() ? ConstDefine::ERROR_LEADERBORD_ID : group->Current.Get();
    group->Leaderboards.GetOrAdd(Id);
}

// SaveServerData copies the map id here from the server's extra as text; what isn't a number gives
// no map.
std::optional<int> LeaderboardEntity::SeasonMapId() const { return ToNumber<int>(GetStorage()->Extra.Get()); }

std::optional<CData> LeaderboardEntity::GetLocalData() const {
    if (!Category.Supported()) return std::nullopt;
    // With update false nothing is counted, so this can be called at any time without adding a
    // season point.
    return CData::Of(Category.CalcLocalScore(*this, false));
}

SData LeaderboardEntity::GetLocalServerData() const { return GetLocalData().value_or(CData::Of(0)).Unranked(); }

// --- What the server says -------------------------------------------------------------------------------------------

void LeaderboardEntity::OnServerData(const LeaderboardListItem& item) {
    std::vector<SData> entries;
    entries.reserve(size_t(item.leaderboard_entries_size()));
    for (const auto& entry : item.leaderboard_entries()) entries.push_back(SData::Parse(entry));
    Entries = List<SData>(std::move(entries));
    ServerData = item.has_me() ? std::optional(SData::Parse(item.me())) : std::nullopt;
    ServerDataTime = Utils::GetServerTime();
    // An answer without info renews only the rows; the id, the times and the save stay as they
    // were.
    if (!item.has_info()) return;

    const auto& info = item.info();
    Id = info.leaderboard_id();
    if (Id.empty()) {
        Ferrunkit::DebugUtil::LogError("Try to Get Leaderboard storage with error Leaderboard Id[null]");
        Id = ConstDefine::ERROR_LEADERBORD_ID;
    }
    // The same limit as in IsAvailable, counted from the install: a new player's board ends at the
    // player's own time, whatever end the server gives.
    EndTime = IsForNewPlayers() ? Save::Common().InstalledAt + InstallAges().Greatest : info.end_time();
    // Without a separate end of scoring, rewards fall due at the server's end time. With 100 and
    // 200, scores freeze at 100 and the board is out of date from 200.
    RewardTime = info.update_end_time() != 0 ? info.update_end_time() : info.end_time();
    SaveServerData(item);
}

void LeaderboardEntity::SaveServerData(const LeaderboardListItem& item) {
    const auto& info = item.info();
    auto record = GetStorage();
    record->LeaderboardType = Type;
    record->BoardSubId = info.leaderboard_id();
    record->EndTime = info.end_time();
    record->RewardTime = info.update_end_time();
    record->Extra = info.extra();
    // A player without a rank is saved as zeros, so that a rank from an earlier answer doesn't
    // linger and earn a prize.
    const SData own = IsServerDataValid() ? *ServerData : SData();
    own.ToStorage(record->Rank);
    StorageLeaderboardGroup& boards = *Save::Hotel().LeaderboardInfo[Type];
    boards.Current = info.leaderboard_id();
    KeepLastRounds(boards.Leaderboards, {Id});
}

// --- What the player does -------------------------------------------------------------------------------------------

void LeaderboardEntity::RegisterEvent() {
    for (const char* key : Category.EventKeys) _listening.Add(key, {this, &LeaderboardEntity::OnEvent});
}

bool LeaderboardEntity::UpdateData(const BaseEvent& event) const {
    // Scores freeze once rewards are due, so that the local score no longer moves after the
    // ranking is settled. With both times still unknown, events count for the round in the save.
    if (IsInvalid() || !IsAvailable() || IsOutOfDate() || IsInRewardTime()) return false;
    return Category.UpdateScore(*this, event);
}

void LeaderboardEntity::OnEvent(const BaseEvent& event) {
    if (UpdateData(event)) Model::Instance().UpdateData({this});
}

}  // namespace Leaderboard
