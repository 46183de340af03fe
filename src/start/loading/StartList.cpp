/*
 * Runs the features' start steps, which are found by name in a registry, in the order of the fixed
 * lists below. Run is the one place where steps are looked up, started and guarded against
 * failure; the public methods only choose the list. LoadTablesAndModels goes through five groups
 * and reports progress between them, while the others run a single list without progress. A name
 * here must match the registered one exactly, and a new step needs an entry in a list as well as
 * its registration.
 */
#include "start/loading/StartList.h"

#include <string>
#include <vector>

#include <algorithm>
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "net/BIManager.h"

using Names = std::vector<const char*>;

// Between two of these the bar moves on.
static const std::vector<Names> s_tablesAndModels = {
    {"Ferrunkit.Asset.RevletManager", "Tamberlo.Config.LocaleConfigManager", "Tamberlo.Config.HotelConfigManager",
     "FishAndDeco.FishConfigManager"},
    {"RedPointCenter", "FishAndDeco.FishPoolManager"},
    {"Tamberlo.HotelGGConfigManager"},
    // Tables that differ by groups of players.
    {"ConfigHub.Ad",
     "ConfigHub.AdBox",
     "ConfigHub.AdTask",
     "ConfigHub.AdTaskV2",
     "ConfigHub.BundleStore",
     "ConfigHub.BundleBPValentine2022",
     "ConfigHub.BundleBPMarch2022",
     "ConfigHub.BundleBPEaster2022",
     "ConfigHub.BundleBPMayParty2022",
     "ConfigHub.BundleBPFarm2022",
     "ConfigHub.BundleBPCamp2022",
     "ConfigHub.BundleEaster2022",
     "ConfigHub.BundleBPForest2022",
     "ConfigHub.BundleBPParis2022",
     "ConfigHub.BundleBPCircus2022",
     "ConfigHub.BundleBPHalloween2022",
     "ConfigHub.BundleMagicGift",
     "ConfigHub.UpgradeSpeedUp",
     "ConfigHub.BundleThanksGiving",
     "ConfigHub.BundleChristmasCarnival",
     "ConfigHub.Debts",
     "ConfigHub.Recall",
     "ConfigHub.SpecialOffer",
     "ConfigHub.World",
     "ConfigHub.Store",
     "ConfigHub.ChallengeCupUserGroup",
     "ConfigHub.PrivilegeCard",
     "ConfigHub.StageGift",
     "ConfigHub.BundleIndependenceDay",
     "ConfigHub.RvShop",
     "ConfigHub.CorsairGift",
     "ConfigHub.DiamondGift",
     "ConfigHub.CustomGuestAcceptApply",
     "ConfigHub.BundleHalloween2022",
     "ConfigHub.BundleBPAnimal2022",
     "ConfigHub.BundleBPChristmas2022",
     "ConfigHub.BundleBPFashionprom2023",
     "ConfigHub.BundleFashionGift",
     "ConfigHub.BundleBPSuperBowl2023",
     "ConfigHub.BundleBPSpringStage2023",
     "ConfigHub.ConfigHubManager",
     "Tamberlo.UserGroupModel"},
    {
        "Common.GeneralGameMission.Model.GeneralGameMissionModel",
        "ClientMgr",
        "Store.Model",
        "HotelEnergyModel",
        "HotelPlayerModel",
        "ControlCenterModel",
        "TaskSystem.Model",
        "Tamberlo.Config.WorldConfigModel",
        "RecallModel",
        "DailyBonusModel",
        "PrivilegeCardModel",
        "SpecialOffer.Model",
        "DiamondGiftModel",
        "WatchVideoTaskModel",
        "AdTaskV2.AdTaskManager",
        "DialogueModel",
        "HotelAudioModel",
        "HotelReputationModel",
        "PostCardModel",
        "UserProfileModel",
        "Tamberlo.AdLogicManager",
        "Tamberlo.Config.Pet.PetConfigManager",
        "HotelFashionModel",
        "Debts.Model",
        "Growth.Model",
        "UpgradeSpeedUp.Model",
        "Exhibition.Model",
        "RewardSendCenter.Model",
        "Module.SevenDaysCarnival.SevenDaysCarnivalModel",
        "Module.RVShop.RvShopModel",
        "ActiveMission.Model",
        "Module.CustomGuest.Model",
        "SaveDog.Model",
        "UpgradeWindow",
        "Activity.Model",  // with all live events
        "Tamberlo.Leaderboard.Model",
    },
};
// The names are whole keys, not paths: Gameplay.RoomManager and
// Gameplay.RoomManager.PreloadRoomCfg are two separate steps, and the first runs before the
// second.
static const Names s_home = {"Gameplay.RoomManager", "ChallengeCup.Model", "ActivityBGMDownLoad.Model",
                             "Store.Model.RequestActivityInfosFromServer", "Gameplay.RoomManager.PreloadRoomCfg"};
static const Names s_anyScene = {"Dialogues"};
static const Names s_news = {"NewEventModel"};

// The try block is inside the loop, so an exception ends only the step that threw it and the next
// name still gets its turn. This holds for exceptions derived from std::exception; any other type
// would leave Run and end the whole list.
static void Run(const Names& names) {
    for (const char* name : names) {
        try {
            const StartStep* step = Registered<StartStep>::Find(name);
            // Thrown into the catch below, so that a missing registration is reported under the
            // step's name just like a step that failed.
            if (!step) throw std::logic_error("no feature has this step");
            step->Run();
        } catch (const std::exception& error) {
            Ferrunkit::Network::BI::BIManager::Instance().SendException(error, name);
        }
    }
}

// The callback comes after each group, even when steps in it have failed, so a full run calls it
// five times. Whoever turns these calls into a bar's progress depends on the number of groups.
void StartList::LoadTablesAndModels(const Action& onProgress) {
    for (const Names& names : s_tablesAndModels) {
        Run(names);
        onProgress();
    }
}

void StartList::PrepareHome() { Run(s_home); }
void StartList::PrepareAnyScene() { Run(s_anyScene); }
void StartList::AskForNews() { Run(s_news); }

// Compares text, not pointers, as the step is a string_view. Only the full name matches:
// "Store.Model" is found, "Store" is not. Whether the step is registered plays no part.
bool StartList::Has(std::string_view step) {
    auto has = [=](const Names& names) { return std::ranges::find(names, step) != names.end(); };
    return std::ranges::any_of(s_tablesAndModels, has) || has(s_home) || has(s_anyScene) || has(s_news);
}
