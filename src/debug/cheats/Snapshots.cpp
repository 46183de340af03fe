/*
 * Puts copies of the whole save into the preferences and brings them back. Each copy is a JSON
 * record under a key of its own, and one list of names, joined by semicolons, tells which records
 * there are and in what order. Keep and DeleteStorageSnapshot change the two together, and
 * GetStorageSnapshots walks the list. ResetStorage wipes all preferences, so it carries the valid
 * snapshots over in memory.
 */
#include "debug/cheats/Snapshots.h"

#include <algorithm>
#include <ranges>
#include <sstream>

#include "app/buses/EventDispatcher.h"
#include "app/platform/RijndaelManager.h"
#include "debug/cheats/DebugModel.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "net/account/ProfileSync.h"
#include "player/scene/SceneFsm.h"
#include "save/StorageManager.h"
#include "ui/common/CommonUtils.h"

namespace Snapshots {

static constexpr const char* CACHE_SAVE_LIST = "cache_save_list";  // each name with a ";" before it
static constexpr const char* CACHE_SAVE_SNAPSHOT = "cache_save_snapshot_";

static std::vector<std::string> Names() {
    std::vector<std::string> names;
    std::istringstream list(Preferences::Instance().GetText(CACHE_SAVE_LIST));
    for (std::string name; std::getline(list, name, ';');) {
        // The list starts with a separator, so ";a;b" splits into "", "a" and "b"; the empty piece
        // is dropped, as are repeated names.
        if (!name.empty() && std::ranges::count(names, name) == 0) names.push_back(name);
    }
    return names;
}

static void KeepNames(const std::vector<std::string>& names) {
    if (names.empty()) return Preferences::Instance().Delete(CACHE_SAVE_LIST);
    std::string list;
    for (const std::string& name : names) list += ";" + name;
    Preferences::Instance().SetText(CACHE_SAVE_LIST, list);
}

static void Keep(const StorageSnapshot& snapshot) {
    Json record = Json::Object({{"name", snapshot.name},
                                {"createTime", snapshot.createTime},
                                {"data", RijndaelManager::Instance().ToBase64(snapshot.data)},
                                {"valid", snapshot.valid()}});
    Preferences::Instance().SetText(CACHE_SAVE_SNAPSHOT + snapshot.name, record.Write());
    auto names = Names();
    // A name already known keeps its place in the list, and its old record has just been
    // overwritten.
    if (std::ranges::count(names, snapshot.name) == 0) names.push_back(snapshot.name);
    KeepNames(names);
}

static void TellOfChange() {
    Preferences::Instance().FlushInBackground();
    CommonEvent::DispatchEvent(DebugModel::REFRESH_UI, DebugModel::StorageTab);
}

StorageSnapshot GetStorageSnapshot(const std::string& name) {
    Json record = Json::Parse(Preferences::Instance().GetText(CACHE_SAVE_SNAPSHOT + name));
    std::string data = record["data"].Text();
    // Base64 has no brace among its characters, so a leading one can only mean plain JSON.
    bool isPlain = data.starts_with('{');  // as those of older builds are
    if (!isPlain) data = RijndaelManager::Instance().FromBase64(data).value_or("");
    return {record["name"].Text(), record["createTime"].Text(), data};
}

std::vector<StorageSnapshot> GetStorageSnapshots() {
    std::vector<StorageSnapshot> snapshots;
    for (const std::string& name : Names()) {
        if (auto snapshot = GetStorageSnapshot(name); snapshot.valid()) snapshots.push_back(std::move(snapshot));
    }
    return snapshots;
}

void CreateStorageSnapshot(std::string name) {
    std::string now = Format("{0:MM/dd hh:mm:ss}", Date{Clock::Instance().LocalMilliseconds()});
    // A semicolon would split the name in two when the list is read: "a;b" is kept as "a,b".
    std::ranges::replace(name, ';', ',');
    Keep({name.empty() ? now : name, now, StorageManager::Instance().ToJson()});
    TellOfChange();
}

void DeleteStorageSnapshot(const std::string& name) {
    std::vector<std::string> left;
    for (const std::string& known : Names()) {
        // An empty name matches every entry, which leaves the list empty and its key deleted.
        if (name.empty() || known == name) {
            Preferences::Instance().Delete(CACHE_SAVE_SNAPSHOT + known);
        } else {
            left.push_back(known);
        }
    }
    KeepNames(left);
    TellOfChange();
}

void ResetStorage(const std::string& name) {
    if (!StorageManager::HasInstance()) return;
    StorageManager& storage = StorageManager::Instance();
    // Read before the save is cleared or replaced, as the new save is numbered one above it: 41
    // becomes 42.
    uint64_t version = storage.LocalVersion();
    if (name.empty()) {
        storage.Clear();
    } else if (auto wanted = GetStorageSnapshot(name);
               !wanted.valid() || !storage.Replace(wanted.data, storage.RemoteVersionACK())) {
        // Thrown before the preferences are touched, so a refusal leaves the snapshots as they
        // were.
        throw CheatRefused(Format("The snapshot \"{0}\" can't be read.", name));
    }

    // The snapshots lie in the preferences too, so they must be in memory before DeleteAll and are
    // written back in the same order. Only valid ones come back, and the console's pins go as
    // well.
    auto snapshots = GetStorageSnapshots();
    Preferences::Instance().DeleteAll();
    for (const StorageSnapshot& snapshot : snapshots) Keep(snapshot);
    storage.SetLocalVersion(version + 1);
    if (!name.empty()) storage.RunOnce([] {});  // it has had what a new player gets
    storage.SaveToLocal();
    ProfileSync::Instance().UploadNow();  // or the login would bring the old save back

    ClientMgr::Instance().DisposeModel();
    SceneFsm::Instance().LoadAnew();
}

static void AskToDeleteAll() {
    CommonUtils::OpenCommonConfirmWindow(
        {.DescString = "Clear All Snapshots ?", .OKCallback = [] { DeleteStorageSnapshot(""); }, .OKButtonText = "OK"});
}

static std::vector<DebugCfg> GetStorageCfg() {
    std::vector<DebugCfg> entries = {
        {"删除存档", "Delete the save", [](auto&) { ResetStorage(); }},
        {"创建快照\n参数 1 为名称", "Take a snapshot (1: name)", [](auto& in) { CreateStorageSnapshot(in.Text()); }},
        {"清除所有快照", "Delete all snapshots", [](auto&) { AskToDeleteAll(); }},
    };
    auto snapshots = GetStorageSnapshots();
    for (const StorageSnapshot& snapshot : snapshots | std::views::reverse) {
        const std::string& name = snapshot.name;
        // The lambdas copy the name, since the list of snapshots is gone by the time a button is
        // pressed.
        entries.push_back({name + "\n" + snapshot.createTime, "Back to " + name, [name](auto&) { ResetStorage(name); },
                           CheatPanel::Stays, [name] { DeleteStorageSnapshot(name); }});
    }
    return entries;
}

static const Registered<CheatTab> NAMELESS{{DebugModel::StorageTab, "Storage", "Save", &GetStorageCfg}};

}  // namespace Snapshots
