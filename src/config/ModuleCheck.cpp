#include "app/core/Registered.h"
#include "config/ColumnCheck.h"
#include "config/features/HomeConfigs.h"
#include "config/features/HotelConfigs.h"
#include "config/features/RewardConfigs.h"
#include "config/features/ScheduleConfigs.h"
#include "config/hub/ConfigManagerBase.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Content.h"
#include "engine/data/Format.h"

using namespace Tamberlo;

// What must hold in the tables of all modules and features.

static void CheckModules(ContentCheck& check) {
    for (auto& instance : Registered<ConfigHub::OfferedModule::Getter>::All()) {
        ConfigHub::ConfigManagerBase& module = instance();
        module.InitConfig();
        if (!module.HasGroup(0)) check.Say(module.Path, "rules: no group 0");
        for (const ConfigTable& table : module.Tables()) {
            if (table.Name == "mapsusergroupb") continue;  // must be there, though nobody reads it
            if (table.HasUserGroups() && table.Any->empty()) check.Say(module.Path, table.Name + ": no row of group 0");
        }
        CheckColumns(check.In(module.Path), module.Tables());
    }
    check.In("Configs/UserGroup/store")
        .Ids("kind of wares", "storeitemtype.Id")
        .Ids("wares", "storeitem.Id")
        .Lead("kind of wares", "storeitem.ItemType")
        .Lead("text", "storeitem.Name")
        .Drawn("UIStore", "storeitem.Icon");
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
    check.In("Configs/UserGroup/diamondgift")
        .Ids("diamond gift", "diamondgiftreward.Id")
        .Lead("diamond gift", "diamondgiftcontrol.BundleID");
}

template <class... Managers>
static void CheckFeatures(ContentCheck& check) {
    auto load = [&](auto& manager) {
        manager.InitConfig();
        CheckColumns(check.In(manager.Path), manager.Tables());
    };
    (load(Managers::Instance()), ...);
}

// A chapter greets the player in each hotel but the first, which the intro opens, and another ends each room.
static void CheckStory(ContentCheck& check) {
    constexpr int entersHotel = 8, completesRoom = 2;  // of DialogueTriggerType
    auto& lines = Config::Dialogue::DialogueConfigManager::Instance().DialogueList;
    auto expect = [&](int moment, const char* what, int id) {
        auto begins = [&](auto& line) {
            return line.TriggerType == moment && line.TriggerTypeNum == Format("{0}", id);
        };
        if (lines.First(begins)) return;
        check.Say("Configs/Module/dialogue",
                  Format("no chapter for {0} {1} (TriggerType {2}, TriggerTypeNum \"{1}\")", what, id, moment));
    };
    for (auto& map : WorldConfigModel::GetConfigMaps(true)) {
        if (!map->IsInGame) continue;  // it is only announced
        if (map->MapId != WorldConfigModel::FirstMapId) expect(entersHotel, "the first visit to hotel", map->MapId);
        for (auto& room : WorldConfigModel::GetConfigMapExtend(map->MapId)->HomeRoomList) {
            expect(completesRoom, "the end of room", room->id);
        }
    }
}

static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    using namespace Config;
    CheckModules(check);
    CheckFeatures<Activity::ActivityConfigManager, ControlCenter::ControlCenterConfigManager,
                  ActiveMission::ActiveMissionConfigManager, DailyBonus::DailyBonusConfigManager,
                  Growth::GrowthConfigManager, SevenDaysCarnival::SevenDaysCarnivalConfigManager,
                  Debts::DebtsConfigManager, Reputation::ReputationConfigManager, Fashion::FashionConfigManager,
                  CustomGuest::CustomGuestConfigManager, Pet::PetConfigManager, Dialogue::DialogueConfigManager,
                  Exhibition::ExhibitionConfigManager, PostCard::PostCardConfigManager, Fish::FishConfigManager,
                  SaveDog::SaveDogConfigManager>(check);
    CheckStory(check);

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
        .Lead("item", "ammain.RewardID amreward.RewardId")
        .Lead("text", "amtarget.Desc ammain.RewardDesc");
    check.In("Configs/Module/sevendayscarnival")
        .Ids("carnival mission", "gamemission.Id")
        .Lead("carnival mission", "buildinginfos.MissionId")
        .Lead("text", "gamemission.Desc buildinginfos.Desc core.StageTips")
        .Lead("item", "core.StageFashionId rotenodeinfos.RewardIds")
        .Drawn("UISevenDaysAtlas", "buildinginfos.Icon");
    check.In("Configs/Module/reputation")
        .Ids("comment", "comment.Id")
        .Lead("comment", "reputation.CommentIdList")
        .Lead("map", "reputation.MapId reputationmapparam.MapId")
        .Lead("item", "reputation.RewardIds")
        .Drawn("JournalImage", "comment.CommentImage");
    for (auto& level : Reputation::ReputationConfigManager::Instance().ReputationList) {
        auto map = WorldConfigModel::GetConfigMap(level->MapId);
        if (!map || !map->IsInGame) continue;  // one that is only announced isn't in the journal
        for (auto picture : {"JournalIcon/" + level->HotelImage, "JournalImage/" + level->HotelBackImage}) {
            if (!Content::Instance().FindSprite(picture))
                check.Say("Configs/Module/reputation", "there is no " + picture);
        }
    }
    check.Exists("picture of an outfit", [](const std::string& name) {
        auto& content = Content::Instance();
        return content.FindSprite("TarvikCommonAtlas/" + name + "_have") &&
               content.FindSprite("TarvikCommonAtlas/" + name + "_noHave");
    });
    check.In("Configs/Module/fashion")
        .Ids("outfit", "fashionconfig.Id")
        .Lead("text", "fashionconfig.Name")
        .Lead("picture of an outfit", "fashionconfig.Icon")
        .Lead("character", "fashionconfig.Ossa");
    check.In("Configs/Module/customguest")
        .Drawn("CustomGuestPlot", "guestcfg.VerticalDrawing")
        .Lead("character", "guestcfg.Avatar")
        .Lead("voice", "guestcfg.Avatar");
    check.In("Configs/Module/postcard").Drawn("Postcard", "postcard.TabImage postcard.TitleImage");
    check.In("Configs/UserGroup/challengecupusergroup").Drawn("Postcard", "cupshow.TabImage cupshow.TitleImage");
    check.In("Configs/Module/pet")
        .Ids("pet effect", "peteffect.Status")
        .Lead("pet effect", "petconfig.EffectIdle petconfig.EffectLying petconfig.EffectTouch")
        .Lead("pet effect", "petconfig.EffectFinishOrder");
    check.In("Configs/Module/fish")
        .Ids("pool", "fishpool.Id")
        .Lead("item", "item.Id")
        .Lead("pool", "item.Pool")
        .Lead("item", "fishpoolreward.RewardList")
        .Lead("text", "fishpool.Name item.DefaultNameKey")
        .Paired("fishpoolreward.RewardList fishpoolreward.CountList")
        .Paired("fishaction.ActionParam fishaction.ParamWeight")
        .Drawn("FishPoolIcon", "fishpool.ChoiceIcon");
    check.In("Configs/Module/savedog")
        .Ids("dog map", "map.Id")
        .Ids("dog level", "level.Id")
        .Lead("dog map", "level.Map")
        .Lead("dog level", "level.Pre")
        .Lead("item", "level.ItemIds")
        .Lead("item", "level.StageItemIds")
        .Lead("text", "map.Tips")
        .Lead("text", "map.Name")
        .Drawn("SaveDogUI", "map.Icon");
}};
