#include "app/core/Registered.h"
#include "config/ContentCheck.h"
#include "config/features/HomeConfigs.h"
#include "config/features/HotelConfigs.h"
#include "config/features/RewardConfigs.h"
#include "config/features/ScheduleConfigs.h"
#include "config/hub/ConfigManagerBase.h"

using namespace Tamberlo;

// What must hold in the tables of all modules and features.

// Where columns of these names lead to, in whatever table they stand.
static constexpr struct {
    std::string_view Kind, Columns;
} s_links[] = {
    {"product", " ShopItemId IapId ShopId ShopID VIPShopId ShopIdMonthly ShopIdPermanent ShopIdWeekly "},
    {"item",
     " Items ItemID ItemId ItemIds StageItemIds RewardItemList RewardItem RewardId RewardID RewardIds RewardList Bonus "
     "DailyReward ItemIdMonthly ItemIdDailyMonthly ItemIdPermanent ItemIdDailyPermanent CurrencyId DecoCoinId "
     "PriceItemID CustomGuestMaterialId StageFashionId "},
    {"text",
     " Title RoomName RoomDesc ActivityDesc ShareTitle ShareDesc UnlockMsg HotelDescription CommentMain CommentName "
     "ModleName DialogueText DefaultNameKey Hint Tips StageTips RewardDesc "},
    {"room", " RoomId "},
    {"map", " MapId HotelNotIn "},
    {"level", " UnlockLevel LevelID LevelNovice OpenCondition UpgradePopUpLevel Show "},
    {"picture", " RewardImage HeadIcon "},
};

// Lists that are read side by side.
static constexpr std::pair<std::string_view, std::string_view> s_pairs[] = {
    {"Items", "ItemsCount"},
    {"ItemID", "ItemNum"},
    {"ItemId", "ItemCount"},
    {"ItemIds", "ItemNums"},
    {"ItemIds", "ItemCounts"},
    {"StageItemIds", "StageItemNums"},
    {"RewardItemList", "RewardItemCountList"},
    {"RewardIds", "RewardCounts"},
    {"RewardIds", "RewardNums"},
    {"RewardIds", "Weight"},
    {"RewardList", "CountList"},
    {"Bonus", "BonusNum"},
    {"DailyReward", "RewardNum"},
    {"DailyReward", "RewardImage"},
    {"ItemIdMonthly", "ItemCountMonthly"},
    {"ItemIdDailyMonthly", "ItemCountDailyMonthly"},
    {"ItemIdPermanent", "ItemCountPermanent"},
    {"ItemIdDailyPermanent", "ItemCountDailyPermanent"},
    {"OpenType", "OpenTypeParam"},
    {"OpenTypeCustom", "OpenTypeParamCustom"},
    {"UnlockType", "UnlockParam"},
    {"ActionParam", "ParamWeight"},
    {"GroupIds", "MaxTriggerCounts"},
    {"UpgradePopUpLevel", "UpgradePopUpCD"},
};

static void CheckColumns(ContentCheck::File file, const ConfigTables& tables) {
    for (const ConfigTable& table : tables) {
        auto column = [&](std::string_view name) { return table.Name + '.' + std::string(name); };
        for (const FieldInfo& field : table.Record().Fields) {
            for (auto& [kind, columns] : s_links) {
                if (columns.find(' ' + std::string(field.Name) + ' ') != columns.npos)
                    file.Lead(kind, column(field.Name));
            }
        }
        for (auto& [first, second] : s_pairs) {
            if (table.Record().Find(first) && table.Record().Find(second)) {
                file.Paired(column(first) + ' ' + column(second));
            }
        }
    }
}

static void CheckModules(ContentCheck& check) {
    for (auto& instance : Registered<ConfigHub::OfferedModule::Getter>::All()) {
        ConfigHub::ConfigManagerBase& module = instance();
        module.InitConfig();
        if (!module.HasGroup(0)) check.Say(module.Path, "rules: no group 0");
        for (const ConfigTable& table : module.Tables()) {
            if (table.HasUserGroups() && table.Any->empty()) check.Say(module.Path, table.Name + ": no row of group 0");
        }
        CheckColumns(check.In(module.Path), module.Tables());
    }
    check.In("Configs/UserGroup/store")
        .Ids("kind of wares", "storeitemtype.Id")
        .Ids("wares", "storeitem.Id")
        .Lead("kind of wares", "storeitem.ItemType")
        .Lead("text", "storeitem.Name")
        .Lead("picture", "storeitem.Icon");
    for (auto* bundles : {"Configs/UserGroup/bundlestore", "Configs/UserGroup/bundlethanksgiving"}) {
        check.In(bundles).Lead("wares", "bundle.StoreId");
    }
    check.In("Configs/UserGroup/specialoffer")
        .Ids("kind of offer", "bundletype.Id")
        .Ids("offer", "bundle.Id")
        .Lead("kind of offer", "bundlechain.OfferType")
        .Lead("offer", "bundlechain.Bundle bundlechain.BundleCoin")
        .Lead("text", "bundle.Desc");
    check.In("Configs/UserGroup/stagegift").Ids("stage gift", "reward.Id").Lead("stage gift", "control.Id");
}

template <class... Managers>
static void CheckFeatures(ContentCheck& check) {
    auto load = [&](auto& manager) {
        manager.InitConfig();
        CheckColumns(check.In(manager.Path), manager.Tables());
    };
    (load(Managers::Instance()), ...);
}

static const Registered<ContentCheck::Feature> s_check{[](ContentCheck& check) {
    using namespace Config;
    CheckModules(check);
    CheckFeatures<Activity::ActivityConfigManager, ControlCenter::ControlCenterConfigManager,
                  ActiveMission::ActiveMissionConfigManager, DailyBonus::DailyBonusConfigManager,
                  Growth::GrowthConfigManager, SevenDaysCarnival::SevenDaysCarnivalConfigManager,
                  Debts::DebtsConfigManager, Reputation::ReputationConfigManager, Fashion::FashionConfigManager,
                  CustomGuest::CustomGuestConfigManager, Pet::PetConfigManager, Dialogue::DialogueConfigManager,
                  Exhibition::ExhibitionConfigManager, PostCard::PostCardConfigManager, Fish::FishConfigManager,
                  SaveDog::SaveDogConfigManager>(check);

    check.In("Configs/Module/activity")
        .Ids("kind of event", "define.Id")
        .Ids("group of events", "group.Id")
        .Ids("event", "entity.Id")
        .Lead("kind of event", "entity.ActivityType")
        .Lead("group of events", "entity.GroupId");
    check.In("Configs/Module/controlcenter")
        .Ids("feature", "maincontrol.Id")
        .Ids("part of the screen", "mainui.Id")
        .Ids("entrance", "mainuientrance.Id")
        .Ids("schedule", "schedule.Id")
        .Ids("task", "maintasknode.TaskName");
    check.In("Configs/Module/activemission")
        .Ids("mission", "amsub.Id")
        .Ids("target", "amtarget.Id")
        .Lead("mission", "ammain.SubMissionIds ammain.LastSubMissionIds")
        .Lead("target", "amsub.MissionType")
        .Lead("text", "amtarget.Desc");
    check.In("Configs/Module/sevendayscarnival")
        .Ids("carnival mission", "gamemission.Id")
        .Lead("carnival mission", "buildinginfos.MissionId")
        .Lead("text", "gamemission.Desc buildinginfos.Desc")
        .Lead("picture", "buildinginfos.Icon");
    check.In("Configs/Module/reputation").Ids("comment", "comment.Id").Lead("comment", "reputation.CommentIdList");
    check.In("Configs/Module/fashion").Ids("outfit", "fashionconfig.Id").Lead("text", "fashionconfig.Name");
    check.In("Configs/Module/pet")
        .Ids("pet effect", "peteffect.Status")
        .Lead("pet effect", "petconfig.EffectIdle petconfig.EffectLying petconfig.EffectTouch")
        .Lead("pet effect", "petconfig.EffectFinishOrder");
    check.In("Configs/Module/fish")
        .Ids("pool", "fishpool.Id")
        .Lead("item", "item.Id")
        .Lead("pool", "item.Pool")
        .Lead("text", "fishpool.Name");
    check.In("Configs/Module/savedog")
        .Ids("dog map", "map.Id")
        .Ids("dog level", "level.Id")
        .Lead("dog map", "level.Map")
        .Lead("dog level", "level.Pre")
        .Lead("text", "map.Name");
}};
