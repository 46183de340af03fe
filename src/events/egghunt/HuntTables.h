#pragma once
#include <map>
#include <vector>

#include "config/events/TrackConfigs.h"
#include "meta/present/Rewards.h"

namespace Easter2022 {

namespace Config = Tamberlo::Config::Easter2022;
using Config::Base;
using Config::EasterBundle;
using Config::Levels;
using Config::RewardPool;
using Config::Tickets;

enum class TicketType { Egg = 1, Revive = 2 };
enum class PoolType { Normal = 1, Gold = 2 };

inline constexpr int RewardsInRound = 3;          // a fourth egg is empty
inline constexpr int TicketItems[] = {165, 164};  // of which each run begins without any

inline bool HasChest(const Levels& level) { return !level.ItemId.empty() && !level.ItemCount.empty(); }
inline Rewards::Items ItemsOf(const auto& row) { return Rewards::Of(row.ItemId, row.ItemCount); }
inline bool IsFree(const EasterBundle& bundle) { return bundle.Type == 2; }

// The tables of one run, looked up by what the hunt asks for. Of rows that repeat an id the first one holds.
class HuntTables {
public:
    // Throws when a player could get stuck with them.
    static HuntTables Read(const std::string& configJson);

    int ProgressCount() const { return _levels.empty() ? 0 : _levels.rbegin()->first; }  // the track's last level
    const Base& GetConfigBase() const { return *_base; }
    const Tickets& GetTicketsByType(TicketType type) const { return *_tickets.at(int(type)); }
    const Levels& GetConfigByProgress(int level) const;                 // beyond the track: its nearest end
    const std::vector<Row<Levels>>& Chests() const { return _chests; }  // from the start of the track on
    Row<RewardPool> GetPoolById(int id) const;
    const std::vector<Row<EasterBundle>>& Bundles() const { return _bundles; }  // in the order they are sold
    Row<EasterBundle> GetEasterBundleById(int bundleId) const;

    // The ids of so many different rewards, each as likely as its weight says.
    std::vector<int> GetRandomPoolRewards(int level, PoolType type, int count) const;

private:
    void CheckTrack() const;
    void CheckBundles() const;
    std::vector<Row<RewardPool>> Pool(const Levels& level, PoolType type) const;  // those that can be drawn

    Row<Base> _base;
    std::map<int, Row<Tickets>> _tickets;
    std::map<int, Row<Levels>> _levels;
    std::vector<Row<Levels>> _chests;
    std::vector<Row<RewardPool>> _rewards;
    std::vector<Row<EasterBundle>> _bundles;
};

}  // namespace Easter2022
