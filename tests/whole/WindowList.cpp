#include "whole/WindowList.h"

#include <doctest/doctest.h>

#include "events/passes/PassDescriptor.h"
#include "ui/window/UIWindow.h"

namespace {

// Those with a class of their own list themselves. A star stands for any one of the passes.
// clang-format off
constexpr const char* WindowsWithoutClass[] = {
    "EventBP*/BPWinBundleLevel", "EventBP*/BPWinBuyLevel", "EventBP*/BPWinLevelUp", "EventBP*/BPWinPurchase",
    "EventBP*/BTWinRefresh", "EventBP*/UIHelp", "EventBP*/UIMainHome", "EventBP*/UINotice", "EventBP*/UIRank",
    "EventBP*/UIRankHelp", "EventBP*/UIWarning", "EventBP*/UIWatchAd",
    "CustomGuest/UIPurchaseGuest",
    "EventAmbassador/UINotice",
    "EventCollectFish/UIFishGetRewardPanel", "EventCollectFish/UIFishPoolNotice", "EventCollectFish/UIFishPoolOpenBox",
    "EventCollectFish/UIFishPoolResurgence", "EventCollectFish/UIHelp",
    "EventColor/UIWarning",
    "EventConsumeBooster/UIHelp", "EventConsumeCurrency/UIHelp",
    "EventEaster2022/UIHelp",
    "EventGarden/UIHelp", "EventGarden/UINotice",
    "EventHalloween2022/UIBuyTicket", "EventHalloween2022/UIEnterTip", "EventHalloween2022/UIHelp",
    "EventHalloween2022/UINotice", "EventHalloween2022/UIPurchase", "EventHalloween2022/UIWarning",
    "EventLevelRace/EventRaceLogin",
    "EventLevelRush/LevelRushFailed",
    "EventMarchCooking2022/UIHelp", "EventMarchCooking2022/UINotice",
    "EventRecall/UIRecallBundle", "EventRecall/UIRecallLogin", "EventRecall/UIRecallTask",
    "EventSimplePass/UISimplePassHelp",
    "EventThanksGiving/ThanksGivingMainHelp", "EventThanksGiving/ThanksGivingWarning",
    "EventWinStreakPlus/UIHelp", "EventWinStreakPlus/UINotice", "EventWinStreakPlus/UIWarning",
    "EventXmas2022/UIHelp", "EventXmas2022/UINotice", "EventXmas2022/UITips", "EventXmas2022/UIXmasCarnivalHelp",
    "EventXmas2022/UIXmasCarnivalWarning",
    "HotelUI/UIMask", "PiggyBank/PiggyBankHelp",
    "TarvikUI/Level/LevelChance", "TarvikUI/Level/LevelChanceVideo", "TarvikUI/Level/LevelFailed", "TarvikUI/Level/LevelObjectiveShort",
    "TarvikUI/Level/LevelQuit", "TarvikUI/Level/LevelResult", "TarvikUI/PauseUI/Pause",
    "TarvikUI/ChallengeCup/ChallengeCupNotice", "TarvikUI/ChallengeCup/UIDownload",
    "WinStreak2/UIWinStreakHelp", "WinStreak2/UIWinStreakWarning",
};
// clang-format on

struct Excuse {
    const char* Why;
    std::vector<const char*> Windows;
};

const Excuse Excuses[] = {
    {"for developers",
     {"AssetCheckController", "DebugUiController", "UICameraDebugController", "UIDebugPanelController",
      "TarvikUI/AdTaskV2/WatchVideoUI"}},
    {"no flow opens it",
     {"EventBP*/BPWinBuyLevel",
      "EventCollectFish/UIFishPoolResurgence",
      "EventEaster2022/UIStoreBuy",
      "EventMarchCooking2022/UINotice",
      "GiftGroupController",
      "HotelUI/ClaimReward",
      "KeepWinController",
      "QzRestaurantDownloadController",
      "TarvikUI/MapFinished/MapFinished",
      "TarvikUI/PersonalInformation/PersonalInformationUnlockAnim",
      "TarvikUI/Postcards/UIPostcardsHelp",
      "TarvikUI/TipBox/TipBoxRight",
      "TarvikUI/UpgradeUp/HotelUpgradeAndLevel",
      "UIDecorationExpBarController",
      "UIDecorationNodeUnlockController",
      "UIDeliveryPanelController",
      "UIFragmentCollectBubbleController",
      "UIGuidePortraitController",
      "UIInDevelopingController",
      "UILikeUsController",
      "UIMsgBoxController",
      "UIPublicTextFlyController",
      "UITransitionController",
      "UIUnlockPanelController",
      "UnlockController"}},
    {"only on a telephone", {"AppleLoginController", "TarvikUI/Common/PushNews"}},
    {"the files of events come with the game", {"EventColor/UIDownload", "TarvikUI/Common/UINoticeDownload"}},
    {"it takes a newest hotel that couldn't be fetched in advance: see WorldMapTest", {"HotelUI/UIDownload"}},
    {"it takes a second device: see TwoDevicesTest", {"ChooseProgressController"}},
};

}  // namespace

std::string WindowList::NameOf(const std::string& path) {
    constexpr std::string_view haunted = "_haunted";  // the same window, as some hotels have it
    if (path.ends_with(haunted)) return NameOf(path.substr(0, path.size() - haunted.size()));
    const std::string leaf = path.substr(path.rfind('/') + 1);
    if (Registered<WindowClass>::Find(path)) return path;
    if (Registered<WindowClass>::Find(leaf + "Controller")) return leaf + "Controller";
    return path.starts_with("EventBP") && leaf != "UIMain" ? "EventBP*/" + leaf : path;
}

std::set<std::string> WindowList::All() {
    std::set<std::string> names(std::begin(WindowsWithoutClass), std::end(WindowsWithoutClass));
    for (const WindowClass& window : Registered<WindowClass>::All()) names.emplace(window.Name);
    names.erase("TwoController");  // that of another test
    for (const Passes::PassDescriptor& pass : Passes::PassDescriptor::All()) names.insert(pass.Path("UIMain"));
    return names;
}

std::set<std::string> WindowList::InReach() {
    std::set<std::string> names = All();
    for (const Excuse& excuse : Excuses) {
        for (const char* window : excuse.Windows) {
            if (names.erase(window) == 0) FAIL_CHECK("there is no window " << std::string(window));
        }
    }
    return names;
}
