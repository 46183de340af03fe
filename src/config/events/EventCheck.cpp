/*
 * Loads the tables of passes and events as they are shipped and tells the ContentCheck about
 * entries that break a rule. Take is the step they share: it fills the tables from a path and
 * checks their columns by name. The functions for one pass or event then give names to kinds of
 * Ids and say which columns must lead to them, often across the event's own tables and its config
 * module. Loading comes first, since the later steps read the rows it leaves in the managers. The
 * object at the end runs passes, events and offers in that order.
 */
#include "app/core/Registered.h"
#include "config/ColumnCheck.h"
#include "config/ConfigText.h"
#include "config/events/CarnivalConfigs.h"
#include "config/events/CountConfigs.h"
#include "config/events/CraftConfigs.h"
#include "config/events/GiftConfigs.h"
#include "config/events/LevelRushConfig.h"
#include "config/events/PassConfigs.h"
#include "config/events/TrackConfigs.h"
#include "config/features/ScheduleConfigs.h"
#include "config/hub/EventModules.h"
#include "config/hub/OfferModules.h"
#include "config/hub/PassModules.h"
#include "config/hub/StoreModules.h"
#include "engine/content/Content.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"

using namespace Tamberlo;
using namespace Tamberlo::Config;

// What must hold in the tables of live events.

static void Take(ContentCheck& check, const std::string& path, ConfigTables tables, std::string_view special = {}) {
    LoadTables(LoadText(path), tables, {.ShippedAs = path});
    // Erased only after loading and only from this list, so a special table still has its rows.
    // Its columns can still be named one by one, as CheckCooking does with cookbook.
    std::erase_if(tables, [&](auto& table) { return table.Name == special; });
    CheckColumns(check.In(path), tables);
}

// A special table is one whose columns aren't what their names say elsewhere.
template <class Manager>
static Manager& Load(ContentCheck& check, std::string_view special = {}) {
    // The shared instance is filled in place, so callers can go on to read its rows and its Path.
    Manager& manager = Manager::Instance();
    Take(check, manager.Path, manager.Tables(), special);
    return manager;
}

// Of a config module, as its default has it.
static ContentCheck::File Module(ContentCheck& check, ConfigHub::ConfigManagerBase& module) {
    module.InitConfig();
    return check.In(module.Path);
}

// --- Passes ----------------------------------------------------------------------------------------------------------

static void CheckRoute(ContentCheck& check, const std::string& path, const BP::BPConfigManager& config) {
    int level = 0;
    for (size_t i = 0; i < config.BPRouteList.size(); ++i) {
        const BP::BPRoute& route = *config.BPRouteList[i];
        auto say = [&](std::string_view problem) { check.Say(path, Format("bproute[{0}]: {1}", i, problem)); };
        // Ids count from 0 without gaps: the row at index 4 must have Id 4.
        if (route.Id != int(i)) say("its Id isn't its place");
        // Only rows of Type 2 move the counter, and they move it even when they are wrong, so one
        // bad level isn't blamed on those after it. With levels 0, 2, 2 the second row is
        // reported, for 1 was due, and the third fits again.
        if (route.Type == 2 && route.Level != level++) say("its level doesn't follow the one before");
        if (route.Type == 2 && route.Exp < 1) say("a level must cost something");
        for (int item : {route.ItemFree, route.ItemGolden}) {
            // A negative item stands for a chest: -3 needs a bpchest row with Id 3. Zero and
            // positive values pass here.
            if (item < 0 && !config.BPChestList.First(&BP::BPChest::Id, -item)) say("there is no such chest");
        }
    }
}

static void CheckBoard(ContentCheck& check, const BP::PassConfigManager& pass) {
    // Only the first row counts, and no row at all means 0 players. Even then each type needs a
    // row with a CoverCount of at least 1, and there must be a name.
    int players = pass.RankCoreList.empty() ? 0 : pass.RankCoreList[0]->FakePlayerCount;
    for (int type : {0, 1}) {
        // One row of the type has to reach beyond the count by itself; rows aren't added up. With
        // 99 players a CoverCount of 99 is too small and 100 is enough.
        bool isCovered =
            !!pass.RankTacticsList.First([&](auto& row) { return row.Type == type && row.CoverCount > players; });
        if (!isCovered) check.Say(pass.Path, Format("ranktactics: not all players are covered by type {0}", type));
    }
    // An equal number is too few as well: 99 players need 100 names.
    if (int(pass.RankPlsyerRandomNamesList.size()) <= players) {
        check.Say(pass.Path, "rankplsyerrandomnames: there are more players than names");
    }
}

static void CheckPass(ContentCheck& check, BP::PassConfigManager& pass) {
    Take(check, pass.Path, pass.Tables());
    // The same path is read a second time, now for the tables that BPConfig holds. The task groups
    // and the route below are taken from these rows.
    Take(check, pass.Path, pass.BPConfig.Tables());
    // The pass is part of each kind's name, so that a reference in one pass isn't met by an Id
    // that only another pass has.
    auto own = [&](std::string_view kind) { return Format("{0} of {1}", kind, pass.Pass); };
    // A group has no row of its own: it exists as soon as one task carries its GroupId. The list
    // is captured by value, so this has to come after the tables are loaded. Ids arrive as text,
    // hence the conversion.
    check.Exists(own("group of tasks"), [tasks = pass.BPConfig.BTTaskList](const std::string& id) {
        return !!tasks.First([&](auto& task) { return std::to_string(task.GroupId) == id; });
    });
    check.In(pass.Path)
        .Ids(own("look"), "bpitempreset.Id")
        .Ids(own("bundle"), "bpbundle.Id")
        .Ids(own("kind of task"), "bttype.Id")
        .Ids(own("target"), "bttarget.Id")
        .Ids(own("task"), "bttask.Id")
        .Lead(own("look"), "bproute.ItemFreePreset bproute.ItemGoldenPreset")
        .Lead(own("kind of task"), "bttask.Type")
        .Lead(own("target"), "bttask.TargetId")
        .Lead(own("group of tasks"), "btgenerate.Group")
        .Lead("text", "bpbundle.Name bpbundle.Desc bttarget.Desc");
    // The module's bundles point back to the bpbundle rows named above.
    Module(check, ConfigHub::BundleBP::BundleBPConfigManager::Of(pass.Pass)).Lead(own("bundle"), "bundle.GroupId");
    CheckRoute(check, pass.Path, pass.BPConfig);
    if (pass.Kind == BP::PassKind::Rank) CheckBoard(check, pass);
}

// --- All events ------------------------------------------------------------------------------------------------------

template <class... Managers>
static void LoadAll(ContentCheck& check) {
    (Load<Managers>(check), ...);
}

static void CheckCarnival(ContentCheck& check) {
    using ConfigHub::BundleChristmasCarnival::BundleChristmasCarnivalConfigManager;
    // Here the config module owns the bundles and the event's bundleconfig refers to them. With
    // the eggs it's the other way round.
    Module(check, BundleChristmasCarnivalConfigManager::Instance()).Ids("carnival bundle", "bundle.Id");
    check.In(Load<ChristmasCarnival::ChristmasCarnivalConfigManager>(check).Path)
        .Ids("carnival gift", "giftdata.Id")
        .Lead("carnival gift", "base.GiftList")
        .Lead("item", "treelevel.UnlockCostItem exchangedata.ItemsFrom exchangedata.ItemsTo")
        .Paired("exchangedata.ItemsFrom exchangedata.CountsFrom")
        .Lead("carnival bundle", "bundleconfig.Id bundleconfig.Bundle");
}

static void CheckEggs(ContentCheck& check) {
    auto& eggs = Load<Easter2022::Easter2022ConfigManager>(check);
    // Many rewards can share a PoolId, and one is enough for the pool to exist.
    check.Exists("pool of eggs", [pool = eggs.RewardPoolList](const std::string& id) {
        return !!pool.First([&](auto& reward) { return std::to_string(reward.PoolId) == id; });
    });
    check.In(eggs.Path).Ids("egg bundle", "easterbundle.Id").Lead("pool of eggs", "levels.IdNormal levels.IdGold");
    // The event's easterbundle rows are the ones that count, and each BundleId of the module must
    // be among them.
    Module(check, ConfigHub::BundleEaster2022::BundleEaster2022ConfigManager::Instance())
        .Lead("egg bundle", "bundle.BundleId");
}

static void CheckCooking(ContentCheck& check) {
    auto& cooking = Load<MarchCooking2022::MarchCooking2022ConfigManager>(check, "cookbook");  // has levels of its own
    // The rank tables lie in the same text as the event's own, which is also where TookTables
    // reads them from. That is why aidata and aiput can be named under the cooking path below.
    Take(check, cooking.Path, cooking.RankConfig.Tables());
    check.In(cooking.Path)
        .Ids("food", "foodmaterial.Id")
        .Ids("kind of cook", "aidata.Id")
        .Lead("food", "cookbook.FoodMaterialIds")
        .Lead("kind of cook", "aiput.AiType")
        .Lead("text", "cookbook.Name cookbook.LockTip")
        .Drawn("UIEventMarchCooking2022Atlas", "base.LevelIcon cookbook.Icon foodmaterial.Icon")
        .Paired("cookbook.FoodMaterialIds cookbook.FoodMaterialCount");
}

static void CheckColouring(ContentCheck& check) {
    check.Exists("picture to paint", [](const std::string& name) {
        // The name is both the folder and the file: a LevelName "cat" needs
        // Color/ColorRes/cat/cat.data.
        return Content::Instance().Has(Format("Color/ColorRes/{0}/{0}.data", name));
    });
    check.In(Load<EventColor::EventColorConfigManager>(check).Path)
        .Ids("group of pictures", "group.GroupId")
        .Lead("group of pictures", "level.GroupId")
        .Lead("picture to paint", "level.LevelName");
}

static void CheckMagicGift(ContentCheck& check) {
    auto& gift = Load<MagicGift::MagicGiftConfigManager>(check);
    // As with the pools of eggs, a group exists through any reward that carries its RewardGroupId.
    // The event has the groups, and the module's bundles ask for them.
    check.Exists("magic gift", [rewards = gift.RewardsList](const std::string& id) {
        return !!rewards.First([&](auto& reward) { return std::to_string(reward.RewardGroupId) == id; });
    });
    Module(check, ConfigHub::BundleMagicGift::BundleMagicGiftConfigManager::Instance())
        .Lead("magic gift", "bundle.RewardGroup");
}

static void CheckLevelRush(ContentCheck& check) {
    const std::string path = "Server/Events/LevelRush";
    // This event has no shared manager here: its data is built from the text, checked and dropped
    // when the function ends.
    LevelRushConfigData rush(LoadText(path));
    Take(check, path, rush.Tables());
    check.In(path)
        .Drawn("UIEventLevelRushAtlas", "levelrushtask.MaterialIcon")
        .Lead("text", "levelrushtask.FlowerName");
}

static void CheckEvents(ContentCheck& check) {
    // These get the checks by column name and nothing more. The events after them also have
    // columns whose meaning must be spelled out, such as links from one table to another.
    LoadAll<EventHalloween2022::EventHalloween2022ConfigManager, EventGarden::EventGardenConfigManager,
            WinStreak2::WinStreak2ConfigManager, WinStreakPlus::WinStreakPlusConfigManager,
            Thanksgiving::ThanksgivingConfigManager, EventCorsairGift::EventCorsairGiftConfigManager,
            EventFashionGift::EventFashionGiftConfigManager, EventIndependenceDay::EventIndependenceDayConfigManager,
            SimplePass::SimplePassConfigManager>(check);
    check.In(Load<EventConsumeCurrency::EventConsumeCurrencyConfigManager>(check).Path).Lead("text", "reward.Desc");
    check.In(Load<EventConsumeBooster::EventConsumeBoosterConfigManager>(check).Path).Lead("text", "reward.Desc");
    check.In(Load<EventCollectFish::EventCollectFishConfigManager>(check).Path)
        .Ids("box of fish", "box.BoxId")
        .Lead("box of fish", "rewards.BoxId")
        .Paired("box.Items box.ItemsRate");
    CheckCarnival(check);
    CheckEggs(check);
    CheckCooking(check);
    CheckColouring(check);
    CheckMagicGift(check);
    CheckLevelRush(check);
}

// What the built-in server offers must be known, and its text there.
static void CheckOffers(ContentCheck& check) {
    auto& kinds = Activity::ActivityConfigManager::Instance();
    // The kinds must be loaded before the loop looks them up.
    kinds.InitConfig();
    const Json events = Json::Parse(Content::Instance().Text("Server/Activities.json"));
    for (const Json& event : events) {
        std::string kind = event["ActivityType"].Text(), text = event["Config"].Text();
        // An unknown kind doesn't end the look at this event, so its text is checked too and one
        // event can be reported twice.
        if (!kinds.DefineList.First(&Activity::Define::Id, kind)) check.Say("Server/Activities", "no event is " + kind);
        // An event may come without a text, so an empty Config isn't reported. Otherwise the
        // ending is added here: "a/b" needs a/b.json.
        if (!text.empty() && !Content::Instance().Has(text + ".json")) {
            check.Say("Server/Activities", "there is no " + text);
        }
    }
}

// The functions above are static, so this object is the only way to them; a new check has to be
// called from here or from one of the three it runs.
static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    for (BP::PassConfigManager* pass : BP::PassConfigManager::All()) CheckPass(check, *pass);
    CheckEvents(check);
    CheckOffers(check);
}};
