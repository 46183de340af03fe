/*
 * Loads a module's tables, either from a text that the hub hands over or from the shipped default,
 * and manages the pin that holds a player in one group. The pin lives in the save under the
 * module's guid and stores versions, group, time of creation and duration, but no text. Init
 * registers the module and drops a pin whose group can no longer be served; the hub later calls
 * InitConfig. Every reading of the pin goes through GetCache, which deletes an outdated one, so
 * even plain getters can change the save.
 */
#include "config/hub/ConfigManagerBase.h"

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/platform/DeviceHelper.h"
#include "app/util/TimeUtils.h"
#include "config/ConfigText.h"
#include "config/hub/ConfigHubManager.h"
#include "engine/data/Format.h"
#include "engine/data/Text.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using Ferrunkit::DebugUtil;

namespace Tamberlo::ConfigHub {

static constexpr int PlatformIOS = 0;  // as the servers know it

int MetaData::Version() const {
    return Ferrunkit::DeviceHelper::GetPlatform() == PlatformIOS ? VersionIOS : VersionAndroid;
}

std::string MetaData::ToString() const {
    return Format("(ios<{0}> android<{1}> group<{2}>)", VersionIOS, VersionAndroid, GroupId);
}

OfferedModule::OfferedModule(std::string_view name, Getter instance) {
    // The lambda takes its own copy of the getter, so this has to come before the move in the next
    // statement.
    Registered<StartStep>({"ConfigHub." + std::string(name), [=] { instance().Init(); }});
    Registered<Getter>{std::move(instance)};
}

// The name "AdTaskV2" gives the guid "config_adtaskv2" and the path "Configs/UserGroup/adtaskv2".
// The default belongs to group 0.
ConfigManagerBase::ConfigManagerBase(const ModuleInfo& info)
    : Guid("config_" + LowerCase(info.Name)),
      Path("Configs/UserGroup/" + LowerCase(info.Name)),
      Default{info.VersionMinIOS, info.VersionMinAndroid, 0} {}

void ConfigManagerBase::Init() {
    ConfigHubManager& hub = ConfigHubManager::Instance();
    // Registration precedes the check of the pin because CacheExist knows registered modules only.
    // The test keeps a repeated Init from logging an error.
    if (!hub.IsRegistered(*this)) hub.Register(*this);
    const StorageConfigHub* pin = GetCache();
    // A pin stays if either the hub has a text for its group or the shipped text has rules for it.
    if (!pin || hub.CacheExist(Guid, pin->UserGroup) || HasGroup(pin->UserGroup)) return;
    ClearCache(Format("the group({0}) is not available, remove it.", pin->UserGroup));
}

void ConfigManagerBase::Release() {
    ConfigHubManager& hub = ConfigHubManager::Instance();
    if (hub.IsRegistered(*this)) hub.Unregister(*this);
}

void ConfigManagerBase::InitConfig(const MetaData* metaData, std::string_view text) {
    ConfigTables tables = Tables();
    std::string error;
    _isRemote = true;
    // Metadata and text are both needed; a text that fails to parse leads to the default as well,
    // with its error logged.
    if (metaData && !text.empty() && LoadTables(text, tables, {.Error = &error})) {
        _loaded = *metaData;
    } else {
        if (!error.empty()) DebugUtil::LogError("ConfigHub -> {0}: Error when parse json:{1}", Guid, error);
        if (!LoadTables(LoadText(Path), tables, {.ShippedAs = Path})) {
            DebugUtil::LogError("Load {0} error!", Path);
            return;
        }
        _isRemote = false;
        // The shipped text holds several groups, so one has to be chosen: that of the pin, or else
        // group 0.
        _loaded = GetMetaDataCached().value_or(Default);
        for (const ConfigTable& table : tables) {
            // Rows of other groups are dropped here. A text from the hub is not filtered, as it
            // was stored for one group.
            if (table.HasUserGroups()) table.KeepUserGroup(_loaded->GroupId);
        }
    }
    DebugUtil::Log("ConfigHub -> InitConfig:{0}", GetModuleString());
}

bool ConfigManagerBase::HasGroup(int groupId) {
    // The rules are kept apart from the module's tables and loaded when first needed. While they
    // are empty, each call tries again.
    if (_rules.empty() && !LoadTables(LoadText(Path), {_rules}, {.ShippedAs = Path})) {
        DebugUtil::LogError("Load {0} error!", Path);
    }
    return bool(_rules.First(&Rules::GroupId, groupId));
}

// --- The pin ---------------------------------------------------------------------------------------------------------

static StorageCommon* Save() { return StorageManager::Instance().GetStorage<StorageCommon>(); }

StorageConfigHub* ConfigManagerBase::GetCache() {
    StorageCommon* save = Save();
    if (!save || !save->ConfigHub.Has(Guid)) return nullptr;
    auto pin = save->ConfigHub[Guid];
    int version = MetaData{pin->VersionIOS, pin->VersionAndroid}.Version();
    if (version < Default.Version()) {
        // A duration below 1 never runs out. A pin made at 1000 for 60 still holds at 1060 and is
        // removed at 1061.
        ClearCache(Format("version out of date, remove it.(v{0} < v{1})", version, Default.Version()));
    } else if (pin->Duration >= 1 && Ferrunkit::Utils::GetTimeStamp() - pin->CreateTime > pin->Duration) {
        ClearCache("version out of time, remove it.");
    } else {
        // The pin belongs to the save, so the pointer must not be used after ClearCache.
        return &*pin;
    }
    return nullptr;
}

std::string ConfigManagerBase::ClearCache(const std::string& reason) {
    StorageCommon* save = Save();
    if (!save || !save->ConfigHub.Remove(Guid)) return Format("the cacheL2 of {0} is not exist", Guid);
    std::string text = Format("remove cacheL2:[{0}] - {1}", Guid, reason);
    DebugUtil::Log("ConfigHub -> {0}", text);
    return text;
}

int ConfigManagerBase::GetCacheGroupId() {
    const StorageConfigHub* pin = GetCache();
    return pin ? int(pin->UserGroup) : -1;
}

int64_t ConfigManagerBase::GetCacheCreateTime() {
    const StorageConfigHub* pin = GetCache();
    return pin ? int64_t(pin->CreateTime) : -1;
}

std::optional<MetaData> ConfigManagerBase::GetMetaDataCached() {
    const StorageConfigHub* pin = GetCache();
    if (!pin) return std::nullopt;
    DebugUtil::Log("ConfigHub -> load cacheL2:{0}", GetCacheString());
    return MetaData{pin->VersionIOS, pin->VersionAndroid, pin->UserGroup};
}

bool ConfigManagerBase::IsGroupIdChanged() {
    int cached = GetCacheGroupId(), remote = ConfigHubManager::Instance().GetGroupIdSpecified(Guid);
    // With no pin, or no group known from the server, there is nothing to compare, and that counts
    // as unchanged.
    if (cached < 0 || remote < 0) return false;
    DebugUtil::Log("ConfigHub -> IsGroupIdChanged:groupIdCached({0})/groupIdRemote({1})", cached, remote);
    return cached != remote;
}

// UpdateCache replaces any pin with the group that the server specified, or the default one. The
// other operation pins the group that is loaded now, and only if there is no pin yet. A duration
// of 0 makes no pin, so with UpdateCache it just removes the old one.
void ConfigManagerBase::ProcessCache(CacheOperate operate, int64_t duration) {
    StorageCommon* save = operate == CacheOperate::None ? nullptr : Save();
    if (!save) return;
    MetaData group;
    if (operate == CacheOperate::UpdateCache) {
        if (GetCache()) ClearCache("remove cache when update it manually.");
        if (duration == 0) return;
        group = ConfigHubManager::Instance().GetMetaDataCached(Guid).value_or(Default);
    } else {
        if (duration == 0 || !_loaded || GetCache()) return;
        group = *_loaded;
    }
    auto pin = Shared<StorageConfigHub>::New();
    pin->Module = Guid;
    pin->VersionIOS = group.VersionIOS;
    pin->VersionAndroid = group.VersionAndroid;
    pin->UserGroup = group.GroupId;
    pin->CreateTime = Ferrunkit::Utils::GetTimeStamp();
    pin->Duration = duration;
    save->ConfigHub.Set(Guid, pin);
    DebugUtil::Log("ConfigHub -> save cacheL2:{0}", GetCacheString());
    // The pin has to be in the save by now, since loading looks it up to choose the group. The
    // other operation pinned what is already loaded and needs no reload.
    if (operate == CacheOperate::UpdateCache) ConfigHubManager::Instance().LoadConfig(Guid);
}

// --- For developers --------------------------------------------------------------------------------------------------

std::string ConfigManagerBase::Describe(const MetaData& metaData, int cached, const std::string& timeLeft) const {
    return Format("[{0} - version<i({1})/a({2})> group<current({3})/remote({4})/cache({5})>{6}]", Guid,
                  metaData.VersionIOS, metaData.VersionAndroid, _loaded ? _loaded->GroupId : -1,
                  ConfigHubManager::Instance().GetGroupIdSpecified(Guid), cached,
                  timeLeft.empty() ? "" : " left<" + timeLeft + ">");
}

std::string ConfigManagerBase::GetModuleString() { return Describe(_loaded.value_or(Default), GetCacheGroupId(), ""); }

std::string ConfigManagerBase::GetCacheString() {
    const StorageConfigHub* pin = GetCache();
    if (!pin) return "cache:[null]";
    // What is left of the duration: 1000 + 60 at a time of 1020 gives 40. It means nothing for a
    // negative duration, which is shown as permanent.
    int64_t left = pin->CreateTime + pin->Duration - Ferrunkit::Utils::GetTimeStamp();
    return "cache:" + Describe({pin->VersionIOS, pin->VersionAndroid}, pin->UserGroup,
                               pin->Duration < 0 ? "permanent" : std::to_string(left));
}

}  // namespace Tamberlo::ConfigHub
