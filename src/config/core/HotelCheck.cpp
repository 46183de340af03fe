#include <algorithm>
#include <array>
#include <set>

#include "app/core/Registered.h"
#include "config/ConfigText.h"
#include "config/ContentCheck.h"
#include "config/Tables.h"
#include "config/core/HotelConfigManager.h"
#include "config/features/HotelConfigs.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Content.h"
#include "engine/data/Format.h"
#include "engine/data/Text.h"

// What must hold in the tables of the game, of its worlds and of each hotel.

static constexpr const char* WorldPath = "Configs/UserGroup/world";

static bool HasSprite(std::string_view atlas, const std::string& name) {
    return Content::Instance().FindSprite(std::string(atlas) + '/' + name) != nullptr;
}

static void CheckTexts(ContentCheck& check) {
    check.Exists("text", [all = std::string(LoadText("Configs/LocaleConfig/locale_en"))](const std::string& key) {
        return all.find("\"Key\":\"" + key + '"') != all.npos;
    });
}

static void CheckGame(ContentCheck& check) {
    check.Exists("character",
                 [](const std::string& name) { return Content::Instance().Has("Character/" + name + ".xml"); });
    check.In("Configs/CommonConfig/game")
        .Ids("item", "items.Id")
        .Ids("product", "shop.Id")
        .Ids("tip", "tutorial.Id")
        .Ids("portrait", "userportrait.Id")
        .Ids("portrait frame", "userportraitframe.Id")
        .Ids("voice", "charactersound.Character")
        .Lead("item", "userportrait.ItemId userportraitframe.ItemId items.ExchangeItemIds")
        .Lead("item", "newversionreward.BundleItemList shopdailygift.ItemID invitechest.InviteChestGift")
        .Paired("items.ExchangeItemIds items.ExchangeItemCounts")
        .Paired("newversionreward.BundleItemList newversionreward.BundleItemCountList")
        .Paired("shopdailygift.ItemID shopdailygift.ItemNum")
        .Paired("invitechest.InviteChestGift invitechest.InviteChestNum")
        .Lead("level", "global.LockLike global.LockSmile global.LockRoomType global.LockVip items.UnlockLevel")
        .Lead("level", "global.OpenUpgradeButton global.OpenMapButton global.OpenFashionButton")
        .Lead("text", "items.Name items.Desc tutorial.Tips pushnotification.Text global.HotelStarRatingDescription")
        .Lead("text", "userportrait.UnlockTip userportraitframe.UnlockTip")
        .Lead("picture", "items.Image items.ImageSmall");
    check.Exists("picture", [](const std::string& name) { return HasSprite("TarvikCommonAtlas", name); });

    auto& shop = HotelConfigManager::Instance().HotelShopConfigs;
    for (size_t i = 0; i < shop.size(); ++i) {
        if (shop[i]->Id != int(i) + 1)
            check.Say("Configs/CommonConfig/game", Format("shop[{0}].Id: not {1}", i, i + 1));
    }
}

static void CheckWorlds(ContentCheck& check) {
    check.In(WorldPath)
        .Ids("world", "worlds.WorldId")
        .Ids("map", "maps.MapId")
        .Ids("theme", "mapthemes.ThemeKey")
        .Lead("world", "maps.WorldId")
        .Lead("map", "maps.OpenMap mapsusergroup.MapId mapsusergroupb.MapId")
        .Lead("theme", "maps.MapTheme")
        .Lead("music", "maps.HomeMusic")
        .Lead("hotel music with bells", "maps.MapMusic")
        .Lead("item", "worlds.CoinId maps.MapReward maps.IdleItem")
        .Lead("level", "maps.IdleUnlockLevel maps.SpeedupPopUpLevel maps.DownloadUnlockLevel")
        .Lead("picture", "worlds.LevelWinCoinImage worlds.LevelTopCoinImage worlds.UpgradeCoinIconImage")
        .Lead("picture", "worlds.CheckoutCoin worlds.GameCoin worlds.GameCoinDouble worlds.DailyBonusCoin")
        .Lead("picture", "worlds.LevelVectoryCoin worlds.LevelVectoryCoinDouble")
        .Lead("text", "worlds.WorldName worlds.LockTip maps.MapName maps.FinishDesc maps.UnlockMapDesc");
    auto isHeard = [](const std::string& name) { return bool(Content::Instance().FindSound("Audios/BGM/" + name)); };
    check.Exists("music", isHeard);
    check.Exists("hotel music with bells", [isHeard](const std::string& name) {
        std::string folder = name.substr(0, name.rfind('/') + 1);
        auto isBeside = [&](const char* sound) { return isHeard(folder + sound); };
        return isHeard(name) && std::ranges::all_of(std::array{"wish1", "wish2", "wish3", "bill"}, isBeside);
    });
    check.Exists("level", [](const std::string& id) {
        int level = ToNumber<int>(id).value_or(0);
        auto map = WorldConfigModel::GetConfigMap(level / 1000);
        return map && level % 1000 > 0 && level % 1000 <= map->LevelLimit;
    });
}

static void CheckLevels(ContentCheck& check, const std::string& path, const std::string& table, int mapId) {
    auto& levels = HotelConfigManager::Instance().HotelConfigsLevel;
    for (size_t i = 0; i < levels.size(); ++i) {
        const HotelLevelConfig& level = *levels[i];
        size_t guests = level.GuestCount;
        auto expect = [&](bool holds, std::string_view column, std::string_view what) {
            if (!holds) check.Say(path, Format("{0}[{1}].{2}: {3}", table, i, column, what));
        };
        auto weighed = [&](const List<int>& values, const List<int>& weights, std::string_view column) {
            bool isFair = values.empty() || std::ranges::any_of(weights, [](int weight) { return weight > 0; });
            expect(isFair && values.size() == weights.size(), column, "not a weight for each value");
        };
        expect(level.LevelId == mapId * 1000 + int(i) + 1, "LevelId", "not the next level of this map");
        expect(level.LevelNumber == int(i) + 1, "LevelNumber", "not the next number");
        expect(level.GuestTimeline.size() == guests, "GuestTimeline", "not a time for each guest");
        expect(level.RoomOrderCount.size() == guests, "RoomOrderCount", "not a number for each guest");
        expect(level.RoomStayTime.size() == 2, "RoomStayTime", "not a least and a most");
        weighed(level.RoomType, level.RoomTypeWeight, "RoomTypeWeight");
        weighed(level.RoomServiceItems, level.RoomServiceWeight, "RoomServiceWeight");
        weighed(level.GuestTypeGroup, level.GuestTypeGroupWeight, "GuestTypeGroupWeight");
        weighed(level.SpecialServiceArea, level.SpecialServiceWeight, "SpecialServiceWeight");
        weighed(level.PetOrderIDArr, level.PetOrderWeightArr, "PetOrderWeightArr");
        weighed(level.PandaOrderIDArr, level.PandaOrderWeightArr, "PandaOrderWeightArr");
        weighed(level.PetTypeGroup, level.PetTypeGroupWeight, "PetTypeGroupWeight");
    }
}

// A loop level repeats a regular one with that one's lists, which are as long as it has guests.
static void CheckLoopLevels(ContentCheck& check, const std::string& path, const std::string& table, int mapId) {
    auto& hotel = HotelConfigManager::Instance();
    for (size_t i = 0; i < hotel.HotelConfigsLevelLoop.size(); ++i) {
        const HotelLoopLevelConfig& loop = *hotel.HotelConfigsLevelLoop[i];
        auto expect = [&](bool holds, std::string_view column, std::string_view what) {
            if (!holds) check.Say(path, Format("{0}[{1}].{2}: {3}", table, i, column, what));
        };
        expect(loop.Id == int(i) + 1, "Id", Format("not {0}", i + 1));
        expect(loop.RoomStayTime.size() == 2, "RoomStayTime", "not a least and a most");
        expect(loop.GuestCount == 0, "GuestCount", "the levels that it repeats have no lists for other guests");
    }

    auto map = WorldConfigModel::GetConfigMap(mapId);
    for (int levelId = mapId * 1000 + 1; levelId <= mapId * 1000 + map->LevelLimit; ++levelId) {
        if (hotel.GetAnyHotelLevelConfigById(levelId)) continue;
        return check.Say(path, Format("no row makes level {0}, which lies within the map's LevelLimit", levelId));
    }
}

static void CheckGuestGroups(ContentCheck& check, const std::string& path) {
    auto& groups = HotelConfigManager::Instance().GuestGroupConfigs;
    for (size_t i = 0; i < groups.size(); ++i) {
        auto expect = [&](bool holds, std::string_view column, std::string_view what) {
            if (!holds) check.Say(path, Format("guestgroup[{0}].{1}: {2}", i, column, what));
        };
        expect(groups[i]->Patience.size() == 3, "Patience", "not a time for each of the three moods");
        expect(groups[i]->MoveSpeed > 0, "MoveSpeed", "not above 0");
        expect(!groups[i]->AvatarGroup.empty(), "AvatarGroup", "nobody is in it");
    }
}

// Some groups are known by their looks: a bride, who has luggage, who skis. No invited guest may come in their place.
static void CheckInvitedGuests(ContentCheck& check, int mapId) {
    constexpr int gamblers = 502, skiers = 600;
    auto& hotel = HotelConfigManager::Instance();
    std::set<int> known;
    for (auto& group : hotel.GuestGroupConfigs) {
        if (group->Id == gamblers || group->Id == skiers) known.insert(group->Id);
    }
    for (auto& level : hotel.HotelConfigsLevel) known.insert(level->LuggageGuestGroup);
    for (auto& resident : hotel.HotelConfigsSpecialGuest) known.insert(resident->GuestGroup);
    known.erase(0);
    auto& tables = Tamberlo::Config::CustomGuest::CustomGuestConfigManager::Instance();
    tables.InitConfig();
    for (auto& guest : tables.GuestCfgList) {
        for (int group : known) {
            auto bars = [&](auto& rule) {
                using std::ranges::count;
                return count(rule->MapId, mapId) && count(rule->GroupId, group) && count(rule->GuestId, guest->Id);
            };
            if (std::ranges::any_of(tables.GuestAclList, bars)) continue;
            check.Say("Configs/Module/customguest",
                      Format("guestacl: no row keeps guest {0} from the place of group {1} in hotel {2}", guest->Id,
                             group, mapId));
        }
    }
}

// A product that looks like what it is made of has a picture for each look of that.
static void CheckCombinedPictures(ContentCheck& check, const std::string& path, const std::string& atlas) {
    auto& hotel = HotelConfigManager::Instance();
    for (auto& row : hotel.HotelConfigsUpgrade) {
        if (!row->IsCombine) continue;
        auto maker = hotel.ToolsAreaConfigs.First([&](const ToolsAreaConfig& tool) {
            return !tool.ItemNeed.empty() && std::ranges::count(tool.Output, row->ItemId) > 0;
        });
        if (!maker) {
            check.Say(path, Format("upgrade {0}: made of nothing, but IsCombine", row->Id));
            continue;
        }
        for (auto& input : hotel.HotelConfigsUpgrade) {
            if (input->ItemId != maker->ItemNeed.front()) continue;
            std::string prefix = Format("{0}#", input->Level);
            for (auto* pictures : {&row->CombineImage, &row->CombineImageUI}) {
                bool isDrawn = std::ranges::any_of(*pictures, [&](const std::string& entry) {
                    return entry.starts_with(prefix) && HasSprite(atlas, entry.substr(prefix.size()));
                });
                if (!isDrawn)
                    check.Say(path,
                              Format("upgrade {0}: no picture with level {1} of its input", row->Id, input->Level));
            }
        }
    }
}

// The tables of one map for one group of players.
static void CheckMap(ContentCheck& check, const WorldConfigModel::MapsUserGroup& group) {
    auto& hotel = HotelConfigManager::Instance();
    std::string path = Format("Configs/Map{0}Config/mapconfigs", group.MapId);
    if (!hotel.InitMapConfigs(group)) return check.Say(path, "can't be loaded");

    auto own = [&](std::string_view kind) { return Format("{0} of map {1}", kind, group.MapId); };
    auto columns = [](const std::string& table, std::string_view names) { return Format(names, LowerCase(table)); };
    check.In(path)
        .Ids(own("facility"), "toolsareaconfigs.Id")
        .Ids(own("order"), "itemsconfigs.Id")
        .Ids(own("guest group"), "guestgroup.Id")
        .Lead(own("facility"), "responsearea.ToolID toolsareaconfigs.RelateID hoteltimeline.RoomType")
        .Lead(own("facility"), columns(group.Level, "{0}.RoomType {0}.SpecialServiceArea {0}.VendingTools"))
        .Lead(own("order"), columns(group.Level, "{0}.RoomServiceItems {0}.PetOrderIDArr"))
        .Lead(own("order"), "toolsareaconfigs.Output toolsareaconfigs.ItemNeed hoteltimeline.RoomService")
        .Lead(own("guest group"), columns(group.Level, "{0}.GuestTypeGroup hoteltimeline.GroupId"))
        .Lead(own("upgrade"), "toolsareaconfigs.Id itemsconfigs.Id")
        .Lead(own("picture"), "upgrade.Image upgrade.ImageUI itemsconfigs.Name")
        .Lead(own("icon"), "toolsareaconfigs.ServiceIcon")
        .Lead("character", "guestgroup.AvatarGroup")
        .Lead("voice", "guestgroup.AvatarGroup")
        .Lead("item", columns(group.Level, "{0}.Reward keepwin.Reward"))
        .Lead("item", columns(group.LevelLoop, "{0}.Reward1 {0}.Reward2 {0}.Reward3"))
        .Lead("level", "upgrade.UnlockLevelId upgrade.AutoUpgradeLevelId hoteltimeline.LevelId keepwin.LevelId")
        .Lead("text", "upgrade.Name upgrade.Desc");
    check.Exists(own("upgrade"), [upgrades = hotel.HotelConfigsUpgrade](const std::string& id) {
        return upgrades.First(&HotelUpgradeConfig::ItemId, ToNumber<int>(id).value_or(0)) != nullptr;
    });
    std::string atlas = Format("HotelMap{0}Atlas", group.MapId);
    bool isDrawn = Content::Instance().FindAtlas(atlas) != nullptr;
    check.Exists(own("picture"), [atlas, isDrawn](const std::string& name) {
        return !isDrawn || HasSprite("HotelMapCommonAtlas", name) || HasSprite(atlas, name);
    });
    check.Exists(own("icon"), [atlas](const std::string& name) {
        return HasSprite("TarvikCommonAtlas", name) || HasSprite(atlas, name);
    });

    CheckLevels(check, path, LowerCase(group.Level), group.MapId);
    CheckLoopLevels(check, path, LowerCase(group.LevelLoop), group.MapId);
    CheckGuestGroups(check, path);
    CheckInvitedGuests(check, group.MapId);
    CheckCombinedPictures(check, path, atlas);
    for (size_t i = 0; i < hotel.HotelConfigsUpgrade.size(); ++i) {
        if (hotel.HotelConfigsUpgrade[i]->Id == hotel.HotelConfigsUpgradeData[i]->Id) continue;
        check.Say(path, Format("{0}[{1}].Id: not that of upgrade[{1}]", LowerCase(group.UpgradeData), i));
    }
}

static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    CheckTexts(check);
    CheckGame(check);
    CheckWorlds(check);
    Rows<WorldConfigModel::MapsUserGroup> groups;  // all of them, not the player's alone
    LoadTables(LoadText(WorldPath), {groups});
    for (auto& map : WorldConfigModel::GetConfigMaps(false)) {
        if (!map->IsInGame) continue;  // it is only announced
        for (auto& group : groups) {
            if (group->MapId == map->MapId) CheckMap(check, *group);
        }
        if (!map->IsActivityMap && !HasSprite(Format("World{0}Atlas", map->WorldId), map->MapImage)) {
            check.Say(WorldPath, Format("maps: there is no picture {0} in its world", map->MapImage));
        }
        bool isOpened = map->MapId == WorldConfigModel::FirstMapId ||
                        WorldConfigModel::GetConfigMaps(true).First(&WorldConfigModel::Maps::OpenMap, map->MapId);
        if (map->IsInGame && !map->IsActivityMap && !isOpened)
            check.Say(WorldPath, Format("maps: no OpenMap opens map {0}", map->MapId));
        auto next = WorldConfigModel::GetNextHotelMapConfig(map->MapId);
        if (next && !next->IsInGame)
            check.Say(WorldPath, Format("maps: map {0} opens {1}, which is only announced", map->MapId, next->MapId));
        if (groups.First(&WorldConfigModel::MapsUserGroup::MapId, map->MapId)) continue;
        check.Say(WorldPath, Format("mapsusergroup: nobody can play map {0}", map->MapId));
    }
}};
