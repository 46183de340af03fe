#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct StorageLeaderboardEntry;
namespace Ferrunkit::Network::API::Protocol {
class LeaderboardEntry;
}

namespace Leaderboard {

namespace ConstDefine {
inline constexpr const char* ERROR_LEADERBORD_ID = "-1";  // of a board that the player hasn't joined
inline constexpr uint64_t ERROR_RANK = 9999;              // of a player whom the server hasn't ranked
inline constexpr char FILTER_SPLIT_KEY = '_';             // in a board's type, before the filter of its tab
inline constexpr const char *FILTER_NONE = "", *FILTER_NEW_PLAYER = "NewPlayer", *FILTER_SEASON = "Season";
}  // namespace ConstDefine

// A player's place on a board.
struct SData {
    std::string Id;
    uint64_t Score = 0;
    uint64_t Rank = 0;        // from 1; 0: none
    std::string Extra;        // an ExtraInfoBase
    uint64_t UpdateTime = 0;  // seconds since 1970

    static SData Parse(const Ferrunkit::Network::API::Protocol::LeaderboardEntry& entry);
    void ToStorage(StorageLeaderboardEntry& saved) const;
};

// The player's score as the save has it.
struct CData {
    std::string Id;
    uint64_t Score = 0;
    std::string Extra;

    static CData Of(uint64_t score);
    SData Unranked() const;
};

// What a player looks like to others; it travels with each entry.
struct ExtraInfoBase {
    int Portrait = 0, Frame = 0;
    std::optional<std::string> Name;

    static ExtraInfoBase GetCurrent();
    static ExtraInfoBase Parse(std::string_view serverExtra);  // an empty one for what can't be read
    std::string Serialize() const;
};

}  // namespace Leaderboard
