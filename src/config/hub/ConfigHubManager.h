#pragma once
#include <map>

#include "config/hub/ConfigManagerBase.h"

namespace Ferrunkit::Network::API::Protocol {
class SGetSegmentationConfig;
}

namespace Tamberlo::ConfigHub {

// Knows the modules, asks the server for their texts, and keeps these on this machine, one for each group that the
// player has been in. Modules are always loaded from there.
class ConfigHubManager : public Singleton<ConfigHubManager> {
public:
    // Modules are known by their guids. To add one twice, or to take away one that isn't there, is an error in the log.
    void Register(ConfigManagerBase& module);
    void Unregister(const ConfigManagerBase& module);
    bool IsRegistered(const ConfigManagerBase& module) const { return _modules.Has(module.Guid); }

    void Init();  // loads all modules and asks the server
    void LoadConfig(const std::string& guid);
    void CheckRemoteConfig();  // asks for the texts of pinned groups that this machine lacks
    void OnLoginSuccess();
    bool AutoSync = false;  // asks the server after each login too

    bool CacheExist(const std::string& guid, int groupId);  // of a module that is registered
    int GetGroupIdSpecified(const std::string& guid);       // which the server has put the player into; -1: it hasn't
    std::optional<MetaData> GetMetaDataCached(const std::string& guid);  // of that group's text
    OrderedMap<std::string, std::string> GetStatusInfo() const;          // the group of each module, for analytics

    // For developers, who name a module by its place in the lists. Another place stands for all modules.
    std::string DebugCacheGetRemote();
    std::string DebugGroupList();
    std::string DebugCacheL1List(bool cacheStatus);  // the texts kept here
    std::string DebugCacheL1Get(int index);
    std::string DebugCacheL1Clear(int index);
    std::string DebugCacheL1ClearAll();
    std::string DebugCacheL2Get(int index);  // the player's pins
    std::string DebugCacheL2Clear(int index);

private:
    struct CacheGroup {
        ConfigHub::MetaData MetaData;
        std::string JsonData;
        std::string CameWith;  // the checksum of the default text of that day
        FIELDS(CacheGroup, MetaData, JsonData, CameWith)
    };
    struct CacheModule {
        std::string Guid;
        int GroupIdSpecified = 0;
        OrderedMap<int, CacheGroup> Groups;
        FIELDS(CacheModule, Guid, GroupIdSpecified, Groups)
        std::string GetString() const;
    };
    using Reply = Ferrunkit::Network::API::Protocol::SGetSegmentationConfig;

    CacheModule* FindModule(const std::string& guid);
    CacheGroup* FindGroup(const ConfigManagerBase& module, int groupId);  // -1: that which the server says
    void ClearModule(const std::string& guid, const std::string& reason);
    bool Keep(const ConfigManagerBase& module, const CacheGroup& group, bool isSpecified);
    void Load(ConfigManagerBase& module);
    void GetRemoteConfig();
    void OnRemoteResponse(const Reply* reply, bool isSpecified);

    OrderedMap<std::string, ConfigManagerBase*> _modules;
    std::map<std::string, CacheModule> _kept;
};

}  // namespace Tamberlo::ConfigHub
