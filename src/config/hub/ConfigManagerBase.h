#pragma once
#include <functional>
#include <optional>
#include <tuple>

#include "config/Tables.h"
#include "engine/core/Singleton.h"

struct StorageConfigHub;

// Tables that differ between groups of players. A feature has a module of its own for them, with a default text that
// holds the rows of all groups. The server decides which group the player is in, and may send the group another text.
namespace Tamberlo::ConfigHub {

// Which text of a module it is. Each platform counts versions on its own.
struct MetaData {
    int VersionIOS = 0;
    int VersionAndroid = 0;
    int GroupId = 0;
    FIELDS(MetaData, VersionIOS, VersionAndroid, GroupId)

    int Version() const;  // for the platform that the game runs on
    std::string ToString() const;
};

// Whom a group of players is for. The server alone decides by it.
struct Rules {
    std::string GroupName;
    int GroupId = 0;
    std::string DataKey;
    std::string Operator;
    std::string DataType;
    std::string DataValue;
    std::string Desc;
    FIELDS(Rules, GroupName, GroupId, DataKey, Operator, DataType, DataValue, Desc)
};

// What reading a table does to the player's pin, which keeps a module to one group whatever the server says later.
enum class CacheOperate {
    None,
    UseCache,    // pins the module to the group that it has now, unless it is pinned
    UpdateCache  // pins the module to the group that the server says now
};

struct ModuleInfo {
    std::string_view Name;  // "Store", of the module config_store
    int VersionMinIOS, VersionMinAndroid;
};

class ConfigManagerBase {
public:
    explicit ConfigManagerBase(const ModuleInfo& info);
    ConfigManagerBase(const ConfigManagerBase&) = delete;
    virtual ~ConfigManagerBase() = default;

    void Init();     // makes it known to the hub, which loads it
    void Release();  // the hub forgets it; its tables and its pin stay

    // Takes the server's text, or the default for the player's group when there is none or it can't be used. Without
    // either, all stays as it was.
    void InitConfig(const MetaData* metaData = nullptr, std::string_view text = {});
    bool IsRemote() const { return _isRemote; }
    const std::optional<MetaData>& Loaded() const { return _loaded; }  // none before the first load

    bool HasGroup(int groupId);  // whether the default has rows for it

    int GetCacheGroupId();                        // the pinned group, or -1
    int64_t GetCacheCreateTime();                 // when it was pinned, in milliseconds, or -1
    std::optional<MetaData> GetMetaDataCached();  // of the text that it was pinned to
    bool IsGroupIdChanged();                      // the server would no longer put the player into the pinned group

    std::string GetModuleString();
    std::string GetCacheString();
    std::string DebugCacheClear() { return ClearCache("from debug"); }

    virtual ConfigTables Tables() = 0;
    const std::string Guid;
    const std::string Path;  // of the default text
    const MetaData Default;  // the least versions that the game can read, and the group of those without one

protected:
    void ProcessCache(CacheOperate operate, int64_t duration);

private:
    StorageConfigHub* GetCache();                       // the pin, while it holds
    std::string ClearCache(const std::string& reason);  // gives what it has to say of it
    std::string Describe(const MetaData& metaData, int cached, const std::string& timeLeft) const;

    std::optional<MetaData> _loaded;
    bool _isRemote = false;
    Rows<Rules> _rules;
};

// A module with one table for each class of rows.
template <class... Records>
class ModuleTables : public ConfigManagerBase {
public:
    using ConfigManagerBase::ConfigManagerBase;

    // The list is replaced when the module is loaded again. A new pin lasts for so many milliseconds; -1: for ever, 0:
    // there is none.
    template <class T>
    Rows<T> GetConfig(CacheOperate operate = CacheOperate::None, int64_t duration = -1) {
        ProcessCache(operate, duration);
        return std::get<Rows<T>>(_rows);
    }

    ConfigTables Tables() override {
        return std::apply([](auto&... rows) { return ConfigTables{rows...}; }, _rows);
    }

private:
    std::tuple<Rows<Records>...> _rows;
};

// The module of a feature:
//   struct StoreConfigManager : SegmentedModule<StoreConfigManager, StoreItemType, StoreItem, DailyGift> {
//       static constexpr ModuleInfo Info{"Store", 36, 33};
//   };
template <class Self, class... Records>
class SegmentedModule : public ModuleTables<Records...>, public Singleton<Self> {
protected:
    SegmentedModule() : ModuleTables<Records...>(Self::Info) {}
};

// Has a module start with the game, and its default looked through by the content check.
struct OfferedModule {
    using Getter = std::function<ConfigManagerBase&()>;
    OfferedModule(std::string_view name, Getter instance);
};
template <class Module>
struct Offered : OfferedModule {
    Offered() : OfferedModule(Module::Info.Name, &Module::Instance) {}
};

}  // namespace Tamberlo::ConfigHub
