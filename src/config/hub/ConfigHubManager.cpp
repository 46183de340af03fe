/*
 * Chooses which text each registered module is loaded with, and keeps the server's texts in memory
 * and in the local preferences. At the start every module is loaded from what is kept, or from its
 * default, before the server is asked. An answer is checked, stored for its group and followed by
 * a reload of that module. The answer about the player's present groups then sets off a second
 * request, for the groups that modules are pinned to. Lookups can also delete: a kept text that no
 * longer suits the game takes its whole module's record with it.
 */
#include "config/hub/ConfigHubManager.h"

#include "app/buses/SdkEvents.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/platform/RijndaelManager.h"
#include "config/ConfigText.h"
#include "engine/data/Codec.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "net/UserGroupConfigManager.h"
#include "net/account/AccountManager.h"
#include "remote_config.pb.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Account::LoginStatus;
using Ferrunkit::Network::RemoteConfig::UserGroupConfigManager;

namespace Tamberlo::ConfigHub {

static const Registered<StartStep> NAMELESS{
    {"ConfigHub.ConfigHubManager", [] { ConfigHubManager::Instance().Init(); }}};
static const Registered<Ferrunkit::Account::LoginFollower> NAMELESS{
    {[] { ConfigHubManager::Instance().OnLoginSuccess(); }}};

void ConfigHubManager::Register(ConfigManagerBase& module) {
    if (IsRegistered(module)) {
        return DebugUtil::LogError("ConfigHub -> register {0} to config hub repeated.", module.Guid);
    }
    // Only the pointer is held, so a module has to be unregistered before it is destroyed.
    _modules.Set(module.Guid, &module);
}

void ConfigHubManager::Unregister(const ConfigManagerBase& module) {
    if (_modules.Remove(module.Guid)) return;
    DebugUtil::LogError("ConfigHub -> unregister {0} from config hub cannot be found.", module.Guid);
}

void ConfigHubManager::Init() {
    // Loading comes first so that modules have values without waiting for the answer, which loads
    // them again if it brings a text that is kept.
    for (auto& [guid, module] : _modules) Load(*module);
    // A new player gets groups with the second start: the first one loads before there is a login to ask with.
    if (AccountManager::Instance().Status() != LoginStatus::LOGOUT) GetRemoteConfig();
}

void ConfigHubManager::LoadConfig(const std::string& guid) {
    if (ConfigManagerBase* module = _modules.Get(guid)) Load(*module);
}

void ConfigHubManager::OnLoginSuccess() {
    if (AutoSync) GetRemoteConfig();
}

void ConfigHubManager::Load(ConfigManagerBase& module) {
    // A pin wins over the server's choice. Without one the id is -1, which FindGroup takes as the
    // group that the server specified.
    const CacheGroup* group = FindGroup(module, module.GetCacheGroupId());
    if (group) {
        DebugUtil::Log("ConfigHub -> load cacheL1:[{0}] - {1}", module.Guid, group->MetaData.ToString());
        module.InitConfig(&group->MetaData, group->JsonData);
    } else {
        // With no usable text kept, the module falls back to its default one.
        module.InitConfig();
    }
}

bool ConfigHubManager::CacheExist(const std::string& guid, int groupId) {
    const ConfigManagerBase* module = _modules.Get(guid);
    // The lookup can clear the module's record when the text is out of date. A negative groupId
    // asks about the group that the server specified.
    return module && FindGroup(*module, groupId);
}

int ConfigHubManager::GetGroupIdSpecified(const std::string& guid) {
    const CacheModule* kept = FindModule(guid);
    return kept ? kept->GroupIdSpecified : -1;
}

std::optional<MetaData> ConfigHubManager::GetMetaDataCached(const std::string& guid) {
    CacheModule* kept = _modules.Has(guid) ? FindModule(guid) : nullptr;
    const CacheGroup* group = kept ? kept->Groups.Find(kept->GroupIdSpecified) : nullptr;
    return group ? std::optional(group->MetaData) : std::nullopt;
}

OrderedMap<std::string, std::string> ConfigHubManager::GetStatusInfo() const {
    OrderedMap<std::string, std::string> groups;
    for (auto& [guid, module] : _modules) {
        // Modules that have not been loaded are left out.
        if (module->Loaded()) groups.Set(guid, std::to_string(module->Loaded()->GroupId));
    }
    return groups;
}

// --- The texts on this machine ---------------------------------------------------------------------------------------

static std::string KeyOf(const std::string& guid) { return "ConfigHub_" + guid; }

// Reads a record from the preferences when it is first wanted and holds it in memory from then on.
// A missing or unreadable one is not remembered, so the next call tries again. The pointer stays
// valid while other modules are added, as map nodes do not move, but ends with ClearModule.
ConfigHubManager::CacheModule* ConfigHubManager::FindModule(const std::string& guid) {
    auto known = _kept.find(guid);
    if (known != _kept.end()) return &known->second;
    std::string text = Ferrunkit::Utils::ReadFromLocal(KeyOf(guid));
    CacheModule module;
    if (text.empty() || !ReadFields(text, module)) return nullptr;
    return &_kept.emplace(guid, std::move(module)).first->second;
}

// Serves as a fingerprint of the default text: when that text changes, the checksum stored with a
// kept group no longer matches.
static std::string ChecksumOfDefault(const ConfigManagerBase& module) {
    return Codec::Hex(Codec::Md5(LoadText(module.Path)));
}

// A text from before an update knows nothing of what is new in the game, and may want what is gone.
ConfigHubManager::CacheGroup* ConfigHubManager::FindGroup(const ConfigManagerBase& module, int groupId) {
    CacheModule* kept = FindModule(module.Guid);
    CacheGroup* group = kept ? kept->Groups.Find(groupId < 0 ? kept->GroupIdSpecified : groupId) : nullptr;
    if (!group) return nullptr;
    // Both are versions for the platform that the game runs on. With a least version of 53, a text
    // of 52 is dropped and one of 53 goes on to the checksum.
    int version = group->MetaData.Version(), least = module.Default.Version();
    if (version < least) {
        // This removes all groups of the module, not just the one asked for, and leaves group
        // dangling, so nothing may use it afterwards.
        ClearModule(module.Guid, Format("version out of date.(v{0} < v{1})", version, least));
    } else if (group->CameWith != ChecksumOfDefault(module)) {
        ClearModule(module.Guid, "it came with other content");
    } else {
        return group;
    }
    return nullptr;
}

void ConfigHubManager::ClearModule(const std::string& guid, const std::string& reason) {
    // Memory and preferences have to go together, or FindModule would bring the record back from
    // the one that remained. The guid is used after the erase, so it must not be a reference into
    // the erased entry.
    _kept.erase(guid);
    Preferences::Instance().Delete(KeyOf(guid));
    DebugUtil::Log("ConfigHub -> remove cacheL1:[{0}] - {1}", guid, reason);
}

// False for a text that is older than that of its group, or than the game can read.
bool ConfigHubManager::Keep(const ConfigManagerBase& module, const CacheGroup& group, bool isSpecified) {
    int version = group.MetaData.Version();
    if (group.JsonData.empty() || version < module.Default.Version()) return false;
    // Texts are compared within their own group only. If version 60 is known, 59 is refused, while
    // another 60 replaces it. This lookup may also clear an outdated record, in which case the new
    // text starts a fresh one below.
    const CacheGroup* known = FindGroup(module, group.MetaData.GroupId);
    if (known && version < known->MetaData.Version()) return false;

    CacheModule& kept = _kept[module.Guid];
    kept.Guid = module.Guid;
    kept.Groups.Set(group.MetaData.GroupId, group);
    // Texts fetched for a pin leave the server's choice for the player as it was.
    if (isSpecified) kept.GroupIdSpecified = group.MetaData.GroupId;
    // The record is written whole, with the groups kept earlier, so a player who returns to one of
    // them still has its text.
    Ferrunkit::Utils::SaveToLocal(KeyOf(module.Guid), WriteFields(kept));
    DebugUtil::Log("ConfigHub -> save cacheL1:[{0}] - groupIdSpecified:{1}, group:{2}", module.Guid,
                   kept.GroupIdSpecified, group.MetaData.ToString());
    return true;
}

// --- The server ------------------------------------------------------------------------------------------------------

void ConfigHubManager::GetRemoteConfig() {
    std::vector<std::string> guids;
    for (auto& [guid, module] : _modules) guids.push_back(guid);
    UserGroupConfigManager::Request(guids, {this, [this](const Reply* reply) { OnRemoteResponse(reply, true); }});
}

// The server tells of the player's present groups alone; the texts of those that modules are pinned to are asked for.
void ConfigHubManager::CheckRemoteConfig() {
    OrderedMap<std::string, uint32_t> groups;
    for (auto& [guid, module] : _modules) {
        int pinned = module->GetCacheGroupId();
        // Modules without a pin give -1 and are passed over.
        if (pinned >= 0 && !CacheExist(guid, pinned)) groups.Set(guid, uint32_t(pinned));
    }
    UserGroupConfigManager::Request(groups, {this, [this](const Reply* reply) { OnRemoteResponse(reply, false); }});
}

void ConfigHubManager::OnRemoteResponse(const Reply* reply, bool isSpecified) {
    // Without a reply nothing changes: no event is sent and no second request follows.
    if (!reply) return;
    for (auto& [guid, groupId] : reply->group_id_data()) {
        auto version = reply->version_code().find(guid);
        if (version == reply->version_code().end()) continue;
        ConfigManagerBase* module = _modules.Get(guid);
        if (!module) {
            DebugUtil::LogError("ConfigHub -> the {0} is unregister when initial from server.", guid);
            continue;
        }
        auto text = reply->config_data().find(guid);
        // A group that comes without a text gets an empty one, which Keep refuses, so the module
        // stays as it is loaded.
        CacheGroup group{{int(version->second.ios_version()), int(version->second.android_version()), int(groupId)},
                         text == reply->config_data().end() ? "" : text->second,
                         ChecksumOfDefault(*module)};
        // Load looks up the pin again, so a module pinned to group 3 still gets group 3 when a
        // text for group 5 has just been stored.
        if (Keep(*module, group, isSpecified)) Load(*module);
    }
    // The event is sent after all modules are done, and even when no text was kept.
    Ferrunkit::EventManager::Instance().Trigger<Ferrunkit::SDKEvents::ConfigHubUpdatedEvent>().Trigger();
    // The second answer arrives with isSpecified false, which ends the chain after two requests.
    if (isSpecified) CheckRemoteConfig();
}

// --- For developers --------------------------------------------------------------------------------------------------

std::string ConfigHubManager::CacheModule::GetString() const {
    std::string text = "[" + Guid + "]\n";
    for (auto& [id, group] : Groups) text += group.MetaData.ToString() + " json:\n" + group.JsonData + "\n";
    return text;
}

static ConfigManagerBase* At(const OrderedMap<std::string, ConfigManagerBase*>& modules, int index) {
    // Callers take null as a sign to list or clear all modules.
    if (index < 0 || index >= int(modules.size())) return nullptr;
    return std::next(modules.begin(), index)->second;
}

// A line for each module.
static std::string ListOf(const OrderedMap<std::string, ConfigManagerBase*>& modules, const auto& describe) {
    std::string text = "Modules:\n";
    int index = 0;
    for (auto& [guid, module] : modules) text += Format("{0} - [{1}]", index++, guid) + describe(*module) + "\n";
    return text;
}

std::string ConfigHubManager::DebugCacheGetRemote() {
    GetRemoteConfig();
    return "ok";
}

std::string ConfigHubManager::DebugGroupList() {
    return ListOf(_modules, [](auto& module) { return ":" + (module.Loaded() ? module.Loaded()->ToString() : ""); });
}

std::string ConfigHubManager::DebugCacheL1List(bool cacheStatus) {
    return ListOf(_modules, [&](auto& module) -> std::string {
        // This tells only that a record can be read; its version and checksum are not looked at.
        return !cacheStatus ? "" : FindModule(module.Guid) ? ":cached" : ":null";
    });
}

std::string ConfigHubManager::DebugCacheL1Get(int index) {
    ConfigManagerBase* module = At(_modules, index);
    if (!module) return DebugCacheL1List(true);
    const CacheModule* kept = FindModule(module->Guid);
    std::string text = kept ? kept->GetString() : "[" + module->Guid + "] - null";
    DebugUtil::Log("ConfigHub -> {0}", text);
    // The log above has the whole text; the caller gets at most 200 characters and the dots.
    return text.size() <= 200 ? text : text.substr(0, 200) + "...";
}

std::string ConfigHubManager::DebugCacheL1Clear(int index) {
    ConfigManagerBase* module = At(_modules, index);
    if (!module) return DebugCacheL1ClearAll();
    // Only the kept texts go: the module goes on with the values it has loaded until it is next
    // loaded.
    ClearModule(module->Guid, Format("debug clear {0}", index));
    return "[" + module->Guid + "] cleared!";
}

std::string ConfigHubManager::DebugCacheL1ClearAll() {
    // Records of modules that are not registered at the moment stay in the preferences.
    for (auto& [guid, module] : _modules) ClearModule(guid, "debug clear all");
    return "L1 all cleared";
}

std::string ConfigHubManager::DebugCacheL2Get(int index) {
    ConfigManagerBase* module = At(_modules, index);
    return module ? module->GetCacheString() : DebugCacheL1List(false);
}

std::string ConfigHubManager::DebugCacheL2Clear(int index) {
    if (ConfigManagerBase* module = At(_modules, index)) return module->DebugCacheClear();
    std::string text;
    for (auto& [guid, module] : _modules) text += module->DebugCacheClear() + "\n";
    return text;
}

}  // namespace Tamberlo::ConfigHub
