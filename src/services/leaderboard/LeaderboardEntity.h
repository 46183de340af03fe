#pragma once
#include <optional>
#include <string>

#include "app/buses/EventDispatcher.h"
#include "config/features/LeaderboardConfigs.h"
#include "save/records/StorageLeaderboards.h"
#include "services/leaderboard/Category.h"
#include "services/leaderboard/Entries.h"

namespace Ferrunkit::Network::API::Protocol {
class LeaderboardListItem;
}

namespace Leaderboard {

namespace Tables = Tamberlo::Config::Leaderboard;

enum class ShowType { Main, NewPlayer, Season };
enum class RewardType { NoReward, SingleInRewardTime, MultipleInTime };
enum class AvailableType { Always, InstallTime };

// One board: its row of the table, what the server has last said of it, and its record in the save. It runs until
// RewardTime, pays until EndTime, and is then left for the next one. Times are the server's, in milliseconds.
class LeaderboardEntity : public Object {
public:
    LeaderboardEntity(Row<Tables::Leaderboard> config, const ScoreCategory& category);

    const Row<Tables::Leaderboard> Config;
    const ScoreCategory& Category;
    const std::string Type;
    std::string Id = ConstDefine::ERROR_LEADERBORD_ID;  // of the round that the player is in

    // Unknown, and 0, until the first answer of this run.
    List<SData> Entries;  // a new list with each answer: whoever shows the one before keeps it
    std::optional<SData> ServerData;
    uint64_t ServerDataTime = 0, EndTime = 0, RewardTime = 0;

    ShowType Tab() const { return ShowType(Config->ShowType); }
    bool IsSeason() const { return Tab() == ShowType::Season; }
    bool IsInvalid() const { return Id.empty() || Id == ConstDefine::ERROR_LEADERBORD_ID; }
    bool IsServerDataValid() const { return ServerData && ServerData->Rank != 0; }
    bool IsInRewardTime() const;
    bool IsOutOfDate() const;
    bool IsActive() const;     // the player takes part
    bool IsAvailable() const;  // may take part
    bool IsRewardDue() const { return IsInRewardTime() && OwesReward(); }
    bool IsToBeLeft() const { return IsOutOfDate() && !OwesReward(); }

    Shared<StorageLeaderboard> GetStorage() const;
    void LoadStorage();
    std::optional<int> SeasonMapId() const;
    std::optional<CData> GetLocalData() const;
    SData GetLocalServerData() const;

    void OnServerData(const Ferrunkit::Network::API::Protocol::LeaderboardListItem& item);
    void RegisterEvent();
    void UnregisterEvent() { _listening.Clear(); }

private:
    struct Ages {
        uint64_t Least = 0, Greatest = 0;
    };
    bool OwesReward() const { return IsActive() && !GetStorage()->RewardTag; }
    bool IsForNewPlayers() const { return AvailableType(Config->PlayerAvailableType) == AvailableType::InstallTime; }
    Ages InstallAges() const;
    void SaveServerData(const Ferrunkit::Network::API::Protocol::LeaderboardListItem& item);
    bool UpdateData(const BaseEvent& event) const;
    void OnEvent(const BaseEvent& event);

    Listening _listening;
};

}  // namespace Leaderboard
