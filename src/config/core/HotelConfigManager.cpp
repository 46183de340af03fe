/*
 * Loads the word list, the tables of the whole game and those of one map into the manager. The
 * game's and the map's tables go through LoadConfig, which hands a text to a reader lambda; the
 * lambda fills a local set, checks it and moves it over the manager's matching base part as its
 * last step, so a refused text changes nothing there. The start step runs the first two loads,
 * while a map's tables wait for InitMapConfigs, which also rebuilds the level list that the
 * look-ups use.
 */
#include "config/core/HotelConfigManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/MaskWord.h"
#include "config/ConfigText.h"
#include "config/Tables.h"
#include "config/world/WorldConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Content.h"
#include "engine/data/Text.h"
#include "net/remoteconfig/ChangeableConfig.h"

using Ferrunkit::DebugUtil;
using enum TableNeed;

static const Registered<StartStep> NAMELESS{{HotelConfigManager::TypeName, [] {
                                                 HotelConfigManager::Instance().InitMaskWord();
                                                 HotelConfigManager::Instance().InitGameConfigs();
                                             }}};

// Gives the text to `read`: the one that the remote service puts in its place, and when that can't be used, the shipped
// one with its path.
static bool LoadConfig(const std::string& path, const std::string& key, const auto& read) {
    NullableText shipped = LoadText(path);
    if (shipped.empty()) {
        const char* why = shipped.IsNull() ? "ta=null" : "ta.text IsNullOrEmpty";
        DebugUtil::LogError("Load config error: {0} configPath={1},key={2}", why, path, key);
        return false;
    }
    std::string error;
    std::string text = Ferrunkit::Asset::ChangeableConfig::Instance().AddChangeableConfig(key, shipped);
    // An answer equal to the shipped text skips this branch, so the same text isn't parsed twice
    // and is read along with its path.
    if (!text.empty() && text != shipped) {
        if (read(text, "", error)) return true;
        DebugUtil::LogError("the remote {0} can't be used: {1}", key, error);
    }
    if (read(shipped, path, error)) return true;
    DebugUtil::LogError("Load {0} error! {1}", path, error);
    return false;
}

HotelConfigManager::HotelConfigManager() = default;
HotelConfigManager::~HotelConfigManager() = default;

// Splits the text by growing the last element, which starts out empty. A line break opens a new
// element only when the last one has characters, so blank lines and the second half of a \r\n pair
// add no empty word.
void HotelConfigManager::InitMaskWord() {
    std::vector<std::string> words(1);
    for (char c : LoadText("Configs/CommonConfig/blacklistword")) {
        if (c != '\r' && c != '\n') {
            words.back() += c;
        } else if (!words.back().empty()) {
            words.emplace_back();
        }
    }
    // A text that ends in a line break leaves an empty element at the end, which must not become a
    // word to mask.
    if (words.back().empty()) words.pop_back();
    // Without words the call is left out, so a list that was set before isn't replaced by an empty
    // one.
    if (!words.empty()) Ferrunkit::MaskWord::SetWords(words);
}

// The rows by what makes them known.
template <class K, class T>
static OrderedMap<K, Row<T>> Index(const Rows<T>& rows, K T::* key) {
    OrderedMap<K, Row<T>> index;
    for (const Row<T>& row : rows) {
        // The first row with a key wins and later ones are left out. InitGameConfigs finds
        // duplicates by this: rows with the ids 1, 2, 2 give an index of size 2, less than the 3
        // rows.
        if (!index.Has((*row).*key)) index.Set((*row).*key, row);
    }
    return index;
}

bool HotelConfigManager::InitGameConfigs() {
    return LoadConfig("Configs/CommonConfig/game", "game", [&](auto& text, std::string_view path, std::string& error) {
        GameConfigSet set;
        // These three tables are local to the read. What outlasts it is the first global row, and
        // the notification and sound rows that the maps hold.
        Rows<::HotelGlobalConfig> global;
        Rows<NotificationConfig> notifications;
        Rows<CharacterSoundConfig> sounds;
        ConfigTables tables{{"global", global},
                            {"items", set.HotelItemConfigs},
                            {"shop", set.HotelShopConfigs},
                            {"tutorial", set.HotelTutorialConfigs, Optional},
                            {"newversionreward", set.NewVersionRewardConfigs, Optional},
                            {"pushnotification", notifications, Optional},
                            {"shopdailygift", set.ShopDailyGiftConfigs, Optional},
                            {"invitechest", set.InviteChestsConfigs, Optional},
                            {"charactersound", sounds},
                            {"userportrait", set.PortaitConfigList},
                            {"userportraitframe", set.PortraitFrameConfigList}};
        if (!LoadTables(text, tables, {.ShippedAs = path, .Error = &error})) return false;

        set.ShopConfigsDic = Index(set.HotelShopConfigs, &HotelShopConfig::Id);
        set.NotificationConfigs = Index(notifications, &NotificationConfig::Id);
        set.PortraitConfigMap = Index(set.PortaitConfigList, &UserPortrait::Id);
        set.PortraitFrameConfigMap = Index(set.PortraitFrameConfigList, &UserPortraitFrame::Id);
        // The keys are lower-cased here, so a look-up has to lower-case the character's name too.
        for (auto& sound : sounds) set.CharacterSoundConfigMap.Set(LowerCase(sound->Character), sound);
        // Each check overwrites the message of the one before, so the last problem is the one
        // reported. Repeated portrait ids aren't refused: their maps hold the first row.
        if (global.empty()) error = "global: no row";
        if (set.ShopConfigsDic.size() < set.HotelShopConfigs.size()) error = "shop: an id comes twice";
        if (set.NotificationConfigs.size() < notifications.size()) error = "pushnotification: an id comes twice";
        if (!error.empty()) return false;
        set.HotelGlobalConfig = global[0];
        // The cast picks one base part, so the tables of the map stay as they are.
        static_cast<GameConfigSet&>(*this) = std::move(set);
        return true;
    });
}

// How the map is balanced for players who are in no trial.
static Row<WorldConfigModel::MapsUserGroup> UsualGroupOf(int mapId) {
    // Parses the table on each call and takes the map's row for user group 0; without such a row
    // the result is none.
    Rows<WorldConfigModel::MapsUserGroup> groups;
    LoadTables(LoadText(Tamberlo::ConfigHub::World::WorldConfigManager::Instance().Path), {groups});
    return groups.First([=](auto& row) { return row.MapId == mapId && row.UserGroup == 0; });
}

bool HotelConfigManager::InitMapConfigs(int mapId) {
    auto group = WorldConfigModel::GetConfigMapUserGroup(mapId);
    if (group && InitMapConfigs(*group)) return true;
    auto usual = UsualGroupOf(mapId);
    // When both look-ups gave the same row, its load has just failed, so it isn't tried again.
    if (usual && !(group && group->Id == usual->Id)) return InitMapConfigs(*usual);
    // A group that was found but couldn't be loaded has been logged by LoadConfig already; this
    // covers a map for which neither look-up gave a row.
    if (!group) DebugUtil::LogError("map {0} has no row that names its tables", mapId);
    return false;
}

bool HotelConfigManager::InitMapConfigs(const WorldConfigModel::MapsUserGroup& group) {
    DebugUtil::Log("[ugmap] load map config:{0}, levelTable:{1}", group.MapId, group.Level);
    // Map 3 gives the path Configs/Map3Config/mapconfigs and the remote key map3configs.
    std::string path = Format("Configs/Map{0}Config/mapconfigs", group.MapId);
    std::string key = Format("map{0}configs", group.MapId);
    bool isLoaded = LoadConfig(path, key, [&](auto& text, std::string_view shippedAs, std::string& error) {
        MapConfigSet set;
        Rows<SpecialGuestConfig> specialGuests;
        // The first four names come from the group's row, so two groups of one map can read
        // different levels and upgrade numbers from the same text.
        ConfigTables tables{{LowerCase(group.Level), set.HotelConfigsLevel},
                            {LowerCase(group.LevelLoop), set.HotelConfigsLevelLoop},
                            {LowerCase(group.UpgradeData), set.HotelConfigsUpgradeData},
                            {LowerCase(group.SpecialGuest), set.HotelConfigsSpecialGuest},
                            {"specialguest", specialGuests, Optional},
                            {"specialguest_extreme", set.HotelConfigsSpecialGuestExtreme, Optional},
                            {"hoteltimeline", set.HotelTimelineConfigs},
                            {"dynamicdifficulty", set.DynamicDifficultyConfigs},
                            {"toolsareaconfigs", set.ToolsAreaConfigs},
                            {"itemsconfigs", set.ItemsConfigs},
                            {"upgrade", set.HotelConfigsUpgrade},
                            {"responsearea", set.ResponseAreaConfigs},
                            {"guestgroup", set.GuestGroupConfigs},
                            {"guestgroup_extreme", set.GuestGroupConfigsExtreme, Optional},
                            {"petgroup", set.PetGroupConfigs, Optional},
                            {"skiguestcolor", set.SkiGuestColors, Optional},
                            {"keepwin", set.KeepWinConfigs}};
        if (!LoadTables(text, tables, {.ShippedAs = shippedAs, .Error = &error})) return false;

        // GetGuestGroupConfigById reads the extreme table in extreme mode with no fallback of its
        // own, so a missing one is filled here.
        if (set.GuestGroupConfigsExtreme.IsNull()) set.GuestGroupConfigsExtreme = set.GuestGroupConfigs.Copy();
        // The replacement is the `specialguest` table, not the one that the group names. If that
        // is missing too, the extreme table stays null.
        if (set.HotelConfigsSpecialGuestExtreme.IsNull()) set.HotelConfigsSpecialGuestExtreme = specialGuests;
        // The loop below matches the two tables by position, so each upgrade row needs a data row:
        // 40 upgrades with 38 data rows are refused, while with 42 the last two go unread.
        if (set.HotelConfigsUpgradeData.size() < set.HotelConfigsUpgrade.size()) {
            error = LowerCase(group.UpgradeData) + ": fewer rows than upgrade";
        }
        if (!error.empty()) return false;
        for (size_t i = 0; i < set.HotelConfigsUpgrade.size(); ++i) {
            // No ids are compared, so both tables must list the same items in the same order.
            set.HotelConfigsUpgrade[i]->CopyFrom(*set.HotelConfigsUpgradeData[i]);
        }
        static_cast<MapConfigSet&>(*this) = std::move(set);
        return true;
    });
    if (!isLoaded) return false;
    DebugUtil::Log("ABTest: InitMapConfigs - config id:{0}, Level table:{1}", group.Id, group.Level);
    // Has to come after the move: the level list is built from the manager's own level and loop
    // tables, and would otherwise be made from the previous ones.
    CreateAllHotelLevelConfigs(group.MapId);
    return true;
}

// Takes over the numbers alone. ItemId and Level stay those of the upgrade row, as
// GetUpgradeConfigByIDAndLevel searches by them.
void HotelUpgradeConfig::CopyFrom(const HotelUpgradeDataConfig& data) {
    Patience = data.Patience;
    Cost = data.Cost;
    Cost1 = data.Cost1;
    Cost2 = data.Cost2;
    TimeCost = data.TimeCost;
    TimeClean = data.TimeClean;
    TimeLast = data.TimeLast;
    Slots = data.Slots;
    ToolCount = data.ToolCount;
    Coins = data.Coins;
    Diamond = data.Diamond;
    DeliveryTime = data.DeliveryTime;
}
