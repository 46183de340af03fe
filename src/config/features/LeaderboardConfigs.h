#pragma once
#include "config/features/FeatureConfigManager.h"

// The server's leaderboards: which there are, who may join them, and what they pay.
namespace Tamberlo::Config::Leaderboard {

struct Leaderboard {
    int Id = 0;
    std::string Category;  // the name of a CategoryType
    int ShowType = 0;      // its tab
    std::string Type;      // its key everywhere: "Level", "Level_NewPlayer", "LimitTimeLevel_Season"
    std::string Res, Name;
    int TimeType = 0;
    std::string TimeTypePara;
    int RangeType = 0;
    std::string RangeTypePara;  // how many entries to ask for
    int ShowRange = 0;          // ranks beyond it read "not listed"; 0: none does
    int RewardType = 0;
    std::string RewardTypePara;  // the RewardGroup that pays it
    int PlayerAvailableType = 0;
    std::string PlayerAvailableTypePara;  // the least and the greatest age of the install, in milliseconds
    FIELDS(Leaderboard, Id, Category, ShowType, Type, Res, Name, TimeType, TimeTypePara, RangeType, RangeTypePara,
           ShowRange, RewardType, RewardTypePara, PlayerAvailableType, PlayerAvailableTypePara)
};

// For a server to read.
struct LeaderboardServer {
    int Id = 0;
    std::string Type;
    int JoinEndCDHour = 0, MemberLimit = 0, UpdateEndCDHour = 0, EndCDHour = 0, TimeType = 0;
    bool CanNewOne = false;
    std::string RemoveDataCDDays;
    FIELDS(LeaderboardServer, Id, Type, JoinEndCDHour, MemberLimit, UpdateEndCDHour, EndCDHour, TimeType, CanNewOne,
           RemoveDataCDDays)
};

struct Base {
    List<int> OpenType, OpenTypeParam;
    int Duration = 0;  // seconds for which a fetched board counts as fresh
    FIELDS(Base, OpenType, OpenTypeParam, Duration)
};

struct SeasonBase {
    int UnlockInstallTime = 0;  // seconds
    int UnlockMap = 0;          // must have been finished
    List<int> RandomMaps;       // a season is played on one of these
    FIELDS(SeasonBase, UnlockInstallTime, UnlockMap, RandomMaps)
};

// The last row stands for all seasons that have none.
struct SeasonReward {
    int SeasonId = 0, RewardGroupId = 0;
    FIELDS(SeasonReward, SeasonId, RewardGroupId)
};

struct Reward {
    int RewardGroup = 0, Id = 0;
    List<int> RankRange;  // the first rank, and the one after the last
    int BoxType = 0;      // a ChestType
    List<int> RewardIds, RewardCounts;
    FIELDS(Reward, RewardGroup, Id, RankRange, BoxType, RewardIds, RewardCounts)
};

struct LeaderboardConfigManager : FeatureTables<LeaderboardConfigManager> {
    static constexpr const char* Path = "Configs/Module/leaderboard";
    Rows<Leaderboard> LeaderboardList;
    Rows<LeaderboardServer> LeaderboardServerList;
    Rows<Base> BaseList;
    Rows<SeasonBase> SeasonBaseList;
    Rows<SeasonReward> SeasonRewardList;
    Rows<Reward> RewardList;
    ConfigTables Tables() override {
        return {LeaderboardList, LeaderboardServerList, BaseList, SeasonBaseList, SeasonRewardList, RewardList};
    }
};

}  // namespace Tamberlo::Config::Leaderboard
