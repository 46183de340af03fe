#pragma once
#include <string>

#include "engine/core/Singleton.h"
#include "engine/data/Fields.h"

namespace Ferrunkit::Asset {

// What a day's adverts have to bring in, in dollars, for the events that tell marketing of it.
struct TaichiAC25Config {
    NullableText app_name, platform, country;
    List<float> thresholds;
    FIELDS(TaichiAC25Config, app_name, platform, country, thresholds)
};

// Values that the remote service may put in place of those that came with the game, and the group in which the player
// takes part in trials. Only what the game server says of the group is remembered.
class ChangeableConfig : public Singleton<ChangeableConfig> {
public:
    // The remote text of that key, or the shipped one, which is remembered for the function below.
    std::string AddChangeableConfig(const std::string& key, const std::string& shipped);
    std::string GetRemoteStringValue(const std::string& key) const;

    // New values hold as soon as they have come. The service may answer from what it has fetched within 12 hours.
    void FetchDataAsync(bool fetchImmediately = false);
    bool HasNewRemoteData = false;  // since the game was started

    std::string GetGroups() const;                                          // the player's group; "": none
    const std::string& GetServerAdjustedGroup() const { return _groupId; }  // without asking the remote service
    bool IsTargetPlayer() const;  // the game server has put the player into one
    void SetGroupId(const std::string& group);
    std::string GetGroupsAll() const;  // all that the player has ever been in: "A,B"

    const TaichiAC25Config& GetTaichiAC25Config() const;  // for the player's country

private:
    void OnFetched(const std::string& failure);
    void AskForTestGroups() const;
    static void UpdateGroupsAll(const std::string& group);

    OrderedMap<std::string, std::string> _defaults;
    std::string _groupId;
    bool _isTarget = false;
    OrderedMap<std::string, OrderedMap<std::string, TaichiAC25Config>> _taichiAC25Configs;  // by country and platform
};

}  // namespace Ferrunkit::Asset
