/*
 * Fills the debug panel's hotel tab with entries for maps, levels, the wallet, upgrades, adverts
 * and story. They act through the game's singletons and, for the hotel now built, through
 * ClientMgr, whose level collection, upgrade model and time reward model can be null;
 * RunningLevel, Upgrades and ClearIdleTimes refuse in that case. These refusals come before the
 * first change, so they leave the game as it was. The switches for patience, level time and level
 * type sit in ClientMgr and the top-speed rates in HotelLevelAdjuster, and a change to either is
 * followed by a message with the resulting state.
 */
#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/timers/CoroutineManager.h"
#include "config/core/ItemIds.h"
#include "config/hub/AdModule.h"
#include "config/world/WorldConfigModel.h"
#include "debug/StraightToLevel.h"
#include "debug/cheats/DebugModel.h"
#include "debug/cheats/Snapshots.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/popups/RateUsModel.h"
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelAdjuster.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/decoration/windows/UIDecorationExpBarController.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/upgrades/window/ResourcesNotEnoughUIController.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelMapTimeRewardModel.h"
#include "player/progress/HotelReputationModel.h"
#include "player/scene/SceneFsm.h"
#include "player/upgrades/HotelUpgradeItem.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/ladder/WatchVideoTaskModel.h"
#include "services/mail/HotelMailModel.h"
#include "services/news/NewEventModel.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace HotelCheats {

static ClientMgr& Client() { return ClientMgr::Instance(); }
static HotelMapModel& Progress() { return HotelMapModel::Instance(); }
static HotelItemModel& Wallet() { return HotelItemModel::Instance(); }
static AdLogicManager& Adverts() { return AdLogicManager::Instance(); }

// --- Maps and levels ------------------------------------------------------------------------------------------------

static int KnownMap(int mapId) {
    if (!WorldConfigModel::IsConfigExistMap(mapId)) throw CheatRefused(Format("There is no map {0}.", mapId));
    // The id is handed back so that the check can be wrapped around an argument, as in
    // UnlockMap(KnownMap(id)).
    return mapId;
}

static void UnlockNextMap(const CheatInput&) {
    int mapId = Client().CurMapId();
    // This flag is reset even when there is no further map to unlock, because the checks come
    // after it.
    Progress().GetStorageByMapID(mapId)->GetMapFinishedReward = false;
    int next = WorldConfigModel::GetConfigMap(mapId)->OpenMap;
    // A next id of 0 counts as none. The last test keeps a map that is already open from being
    // announced again.
    if (next == 0 || !WorldConfigModel::IsConfigExistMap(next) || Progress().IsUnlock(next)) return;
    Progress().UnlockMap(next);
    // The map is unlocked before the event goes out, so listeners that ask about it find it open.
    CommonEvent::DispatchEvent(EventEnum::OnUnlockMap, next);
}

static void UnlockAndShowMap(const CheatInput& input) {
    int mapId = KnownMap(input.Number());
    Progress().UnlockMap(mapId);
    CommonEvent::DispatchEvent(EventEnum::OnDebugUnlockMap, mapId);
}

// Answers the level's id. A number beyond the map's last level counts as played on past its end.
static int AimAtLevel(const CheatInput& input) {
    // An empty field counts as level 1, and 0 or a negative number is raised to 1.
    int mapId = Client().CurMapId(), wanted = std::max(input.NumberOr(1), 1);
    // A level's id is its map's id times 1000 plus its number, so the remainder is the last
    // number. Say map 3 ends at 3040: asking for 45 marks the map as played past its end, stores 5
    // extra levels and answers 3040, while 12 clears the mark, stores 0 and answers 3012.
    int last = HotelMapModel::GetMapLimitLevelId(mapId) % 1000;
    Progress().DEBUG_SetCleanMapLevelState(mapId, wanted > last);
    Progress().DEBUG_SetOverLevelCount(mapId, std::max(wanted - last, 0));
    return mapId * 1000 + std::min(wanted, last);
}

static void SetHighestLevel(const CheatInput& input) {
    // AimAtLevel runs first, as an argument, so the mark and the extra levels are stored before
    // the highest level is.
    Client().DEBUG_SetMaxLevel(Client().CurMapId(), AimAtLevel(input));
    LocalizationManager::Instance().MatchLanguage();
    // The scene is loaded again last, after both the progress and the language have been set.
    SceneFsm::Instance().LoadAnew();
}

static void StartLevel(const CheatInput& input) {
    // This test comes before AimAtLevel, which already writes to the map's progress, so a refusal
    // changes nothing.
    if (SceneFsm::Instance().GetCurrSceneType() == SceneType::HotelGame) throw CheatRefused("Leave this level first.");
    Client().SetCurLevelId(AimAtLevel(input));
    StraightToLevel::Enter();
}

static void ClearReputation() {
    HotelReputationModel::Instance().ClearReputation();
    // The bar may be missing, in which case only the model is changed.
    if (auto bar = UIDecorationExpBarController::GetInstance()) bar->UpdateExp(true);
}

static HotelLevelCollection& RunningLevel() {
    auto level = Client().LevelCollection;
    // A collection can exist without its level having started, so both are tested. Winning and
    // losing go through here.
    if (!level || !level->IsStart) throw CheatRefused("No level is running.");
    return *level;
}

static void TellLevelStatus() {
    // Indexed by the number of DebugAllLevelType, so the words must keep the order of LevelType's
    // values, and a new type needs a word here.
    static constexpr const char* types[] = {"Normal", "Challenge", "TopSpeed", "Endless"};
    auto word = [](bool isInfinite) { return isInfinite ? "无限" : "正常"; };
    CheatMessage(Format("客人耐心：{0}\n关卡时长：{1}\n关卡类型：{2}\n", word(Client().Debug_PatienceInfinite),
                        word(Client().Debug_LevelTimeInfinite), types[int(Client().DebugAllLevelType)]),
                 "关卡局内状态");
}

// Bits that can be joined: Patience | LevelTime is 3 and selects both. A further limit would have
// to be 4.
enum Limits { Patience = 1, LevelTime = 2 };

static auto SetInfinite(int limits, bool isInfinite) {
    // The arguments are captured by value, since the action is pressed long after SetInfinite has
    // returned.
    return [=](const CheatInput&) {
        // A limit whose bit is not given keeps its setting: SetInfinite(Patience, false) leaves an
        // endless level time endless.
        if (limits & Patience) Client().Debug_PatienceInfinite = isInfinite;
        if (limits & LevelTime) Client().Debug_LevelTimeInfinite = isInfinite;
        TellLevelStatus();
    };
}

static void ForceLevelType(LevelType type) {
    Client().DebugAllLevelType = type;
    TellLevelStatus();
    auto home = UIManager::Instance().GetOpenedWindowByPath<UIMainGroupController>(UINameConst::UIMainGroup);
    // If the main window is open, its start button is reset at once, after the new type has been
    // stored.
    if (home) home->ResetStartButtonDisplay();
}

// --- The rates of a level at top speed ------------------------------------------------------------------------------

using Rate = HotelLevelAdjuster::Rate;
static constexpr const char* RatesTitle = "极速关卡参数";
// The labels follow Rate, whose values are counted from 1 here: RateLabels[rate - 1] belongs to
// Rate(rate). RateCount is taken from this list, so the loops below cover a new rate as soon as
// its label is added.
static constexpr const char* RateLabels[] = {"工作人员移速变化率：", "客人移速变化率：", "Map组件时间变化率：",
                                             "客人耐心时间变化率：", "关卡Timeline时间变化率："};
static constexpr int RateCount = std::size(RateLabels);

static Rate ChosenRate(const CheatInput& input) {
    for (int rate = 1; rate <= RateCount; ++rate) {
        // The text must be exactly one of the numbers 1 to 5; "03" and "3.0" are refused.
        if (input.Text() == std::to_string(rate)) return Rate(rate);
    }
    throw CheatRefused("请输入正确的参数类型", RatesTitle);
}

// The refusal raised by Decimal is replaced by one with the title and words of the rates. Other
// exceptions pass through unchanged.
static float ChosenValue(const CheatInput& input) try { return input.Decimal(2); } catch (const CheatRefused&) {
    throw CheatRefused("请输入正确的参数", RatesTitle);
}

static void TellRates() {
    std::string text;
    for (int rate = 1; rate <= RateCount; ++rate) {
        // A stored rate of 0 means that none is forced, and the message then says that the
        // configured value is used.
        float value = HotelLevelAdjuster::DebugRate(Rate(rate));
        text += RateLabels[rate - 1] + (value > 0 ? Format("{0}", value) : "取用配置值") + "\n";
    }
    CheatMessage(text, RatesTitle);
}

static void SetRate(const CheatInput& input) {
    // Both fields are read before anything is stored, so a good rate number with a bad value
    // changes nothing.
    Rate rate = ChosenRate(input);
    float value = ChosenValue(input);
    // 0 is what RestoreRates stores for a rate that is not forced, so it can't be accepted as a
    // value here.
    if (value <= 0) throw CheatRefused("请输入大于0的参数", RatesTitle);
    HotelLevelAdjuster::SetDebugRate(rate, value);
    TellRates();
}

static void RestoreRates(const CheatInput& input) {
    for (int rate = 1; rate <= RateCount; ++rate) {
        // An empty field restores all five. With "3" only the third pass matches, and with a wrong
        // text ChosenRate throws on the first pass, before a rate is changed.
        if (input.Text().empty() || ChosenRate(input) == Rate(rate)) HotelLevelAdjuster::SetDebugRate(Rate(rate), 0);
    }
    TellRates();
}

// --- The wallet -----------------------------------------------------------------------------------------------------

static void SetDiamonds(const CheatInput& input) {
    HotelDiamondModel::Instance().SetDiamondNumber(input.CountOr(0));
    // The event carries the amount read back from the model, not the number typed in, so listeners
    // get what was really stored.
    CommonEvent::DispatchEvent(EventEnum::CHANGE_DIAMOND, 0, HotelDiamondModel::Instance().DiamondNumber());
}

static void AddItem(int itemId, int count) {
    // Ids typed by hand end up here too, so one without a config is turned away before it can
    // enter the wallet.
    if (!HotelItemModel::GetItemConfigByID(itemId)) throw CheatRefused(Format("There is no item {0}.", itemId));
    Wallet().AddItem(itemId, count, ItemChangeReason::Debug);
}

static void ClearBoostersBeforeLevel(const CheatInput&) {
    // Boosters that run for a time are ended by this call, and those held as a number are set to 0
    // by the loop; neither step covers the other.
    Wallet().DEBUG_CleanInfinityBoosts();
    for (int itemId : {ItemId::FlyShoes, ItemId::Sandglass, ItemId::DoubleCoins}) Wallet().SetItemNumber(itemId, 0);
    CheatReport("已清空局外道具", NarrowReport);
}

static void ClearBoostersInLevel(const CheatInput&) {
    for (int itemId : {ItemId::Phonograph, ItemId::MagicWand}) Wallet().SetItemNumber(itemId, 0);
    CheatReport("已清空局内道具", NarrowReport);
}

// --- Upgrades -------------------------------------------------------------------------------------------------------

static HotelUpgradeModel& Upgrades() {
    if (!Client().UpgradeModel) throw CheatRefused("No hotel is built.");
    return *Client().UpgradeModel;
}

static HotelUpgradeModel::Items ChosenUpgrades(const CheatInput& input) {
    // This is a local list: dropping entries from it narrows the choice without removing
    // facilities from the hotel.
    auto items = Upgrades().GetAllItems();
    // No number means the whole hotel. A number keeps just the facility with that item id, and a
    // list left empty by it is refused.
    if (input.Text().empty()) return items;
    int itemId = input.Number();
    std::erase_if(items, [itemId](auto& item) { return item->Config()->ItemId != itemId; });
    if (items.empty()) throw CheatRefused(Format("This hotel has no facility {0}.", itemId));
    return items;
}

static Routine ShowUpgradesSoon() {
    co_await RealSeconds(0.5f);
    // Looked up after the pause rather than before it, since the hotel may be gone by then. The
    // guide goes on from the animation's callback.
    if (auto map = Client().MapBaseController)
        map->ShowComponetUpgradeAnim([] { HotelWorldGuideManager::Instance().CheckContinue(); });
}

static void UpgradeFully(const CheatInput& input) {
    // Levels are gained one by one until IsMax holds, so UpgradeNow has to raise the level at each
    // call for the loop to end. A facility already at its top is skipped.
    for (auto& item : ChosenUpgrades(input)) {
        while (!item->IsMax()) item->UpgradeNow();
    }
    // One animation is started for the whole batch, not one for each facility.
    Framework::CoroutineManager::Instance().StartCoroutine(ShowUpgradesSoon());
}

static void Downgrade(const CheatInput& input) {
    for (auto& item : ChosenUpgrades(input)) item->DEBUG_CleanLevel();
    // The recommendations are dropped for the entire hotel, even when a single facility was chosen
    // above.
    Upgrades().DEBUG_CleanRecommendIds();
    Framework::CoroutineManager::Instance().StartCoroutine(ShowUpgradesSoon());
}

static void SetAcceleratePack(bool isOwned) {
    if (isOwned) {
        Upgrades().DEBUG_UnlockUpgradeAcceleratePack();
    } else {
        Upgrades().DEBUG_LockUpgradeAcceleratePack();
    }
    // Sent for locking as well, and with nothing but the map's id, so a listener has to ask the
    // model whether the pack is owned.
    CommonEvent::DispatchEvent(EventEnum::OnUnLockUpgradeAcceleratePack, Client().CurMapId());
}

static void ClearIdleTimes(const CheatInput&) {
    if (!Client().MapTimeRewardModel) throw CheatRefused("No hotel is built.");
    Client().MapTimeRewardModel->DebugClearCD();
}

// --- Adverts and story ----------------------------------------------------------------------------------------------

static void TellInterstitials(const CheatInput&) {
    bool isRemote = Tamberlo::ConfigHub::Ad::AdConfigManager::Instance().IsRemote();
    CheatMessage(
        Format("广告配置来自：{0},{1}", isRemote ? "Remote" : "Local", Adverts().DEBUG_Get_InterstitialInfo()));
}

static void SetInterstitialCount(const CheatInput& input) {
    // The first field is the place and the second the count; an empty field reads as 0, so a place
    // alone sets its count to 0.
    AdLogicManager::Debug_Set_Interstitial(eAdInterstitial(input.NumberOr(0)), input.NumberOr(0, 2));
}

static void LogVideoResult(bool watched, const std::string& message) {
    // Receives the outcome of the rewarded video. It just writes a log line and hands out no
    // reward itself.
    Ferrunkit::DebugUtil::Log("success {0} , string = {1}", watched, message);
}

static void ShowDialogue(const CheatInput& input) {
    int chapterId = input.Number();
    auto& story = DialogueModel::Instance();
    // The chapter is looked up first, so an unknown id ends in a message and the dialogue is not
    // started.
    if (!story.DialogueChapterMap.Has(chapterId)) throw CheatRefused(Format("There is no chapter {0}.", chapterId));
    story.DebugShowDialogue(chapterId);
}

static std::vector<DebugCfg> GetHotelCfgs() {
    using enum CheatPanel;
    using In = const CheatInput&;
    // A constexpr local can be passed by value inside lambdas that capture nothing, which keeps
    // the actions below free of captures.
    constexpr auto Debug = ItemChangeReason::Debug;
    return {
        {"解锁下一张地图", "Unlock the next hotel", &UnlockNextMap, Closes},
        {"解锁指定地图", "Unlock and show a hotel (1: map)", &UnlockAndShowMap, Closes},
        {"打印插屏广告数据", "Interstitials' counts", &TellInterstitials, Closes},
        {"重置插屏广告数据", "Reset interstitials", [](In) { AdLogicManager::DEBUG_Reset_Interstitial(); }, Closes},
        {"设置插屏广告播放数(1.位置2.次数)", "Set interstitials (1: place, 2: count)", &SetInterstitialCount, Closes},
        {"Recheck", "", [](In) { TaskSystem::Model::Instance().StartTask(); }, Closes},
        {"设置最大关卡", "Set the highest level (1: number)", &SetHighestLevel},
        {"开始关卡", "Start a level (1: number)", &StartLevel, Closes},
        {"通关", "Win the level", [](In) { RunningLevel().DebugComplete(); }, Closes},
        {"失败", "Lose the level", [](In) { RunningLevel().End(); }, Closes},
        {"局内状态", "Level switches", [](In) { TellLevelStatus(); }},
        {"时长及耐心无限", "Endless time and patience", SetInfinite(Patience | LevelTime, true)},
        {"还原时长及耐心", "Usual time and patience", SetInfinite(Patience | LevelTime, false)},
        {"客人耐心无限", "Endless patience", SetInfinite(Patience, true)},
        {"还原客人耐心", "Usual patience", SetInfinite(Patience, false)},
        {"关卡时长无限", "Endless time", SetInfinite(LevelTime, true)},
        {"还原关卡时长", "Usual time", SetInfinite(LevelTime, false)},
        {"关卡类型:极速", "All levels at top speed", [](In) { ForceLevelType(LevelType::TopSpeed); }},
        {"关卡类型:正常", "All levels as usual", [](In) { ForceLevelType(LevelType::Normal); }},
        {"设置极速关卡参数", "Set a top-speed rate (1: 1-5, 2: rate)", &SetRate},
        {"恢复极速关卡参数", "Usual top-speed rates (1: 1-5)", &RestoreRates},
        {"增加金币", "Add coins (1: count)", [](In in) { HotelCoinModel::Instance().AddCoin(in.NumberOr(0), Debug); },
         Closes},
        {"修改金币", "Set coins (1: count)", [](In in) { HotelCoinModel::Instance().SetCoin(in.CountOr(0)); }, Closes},
        {"修改钻石", "Set diamonds (1: count)", &SetDiamonds, Closes},
        {"增加体力", "Add energy (1: count)",
         [](In in) { HotelEnergyModel::Instance().AddEnergy(in.NumberOr(0), Debug); }, Closes},
        {"N小时无限体力", "Add energy as an item (1: count)", [](In in) { AddItem(ItemId::Energy, in.NumberOr(0)); },
         Closes},
        {"增加道具", "Add an item (1: id, 2: count)", [](In in) { AddItem(in.NumberOr(0), in.NumberOr(0, 2)); },
         Closes},
        {"清空声望", "Clear reputation", [](In) { ClearReputation(); }, Closes},
        {"插屏", "Show an interstitial", [](In) { Adverts().TryShowInterstitial(eAdInterstitial::E_Background); }},
        {"广告", "Show a rewarded video", [](In) { Adverts().TryShowRewardedVideo(eAdReward::Free, &LogVideoResult); }},
        {"解锁Map", "Unlock a hotel (1: map)",
         [](In in) { Progress().UnlockMap(KnownMap(in.NumberOr(ClientMgr::FirstMapId))); }, Closes},
        {"Rate Us", "", [](In) { RateUsModel::Instance().PopUpRateUs(); }, Closes},
        {"金币不足提示", "Too few coins (1: coins, 2: diamonds)",
         [](In in) { ResourcesNotEnoughUIController::OpenWindow(in.NumberOr(0), in.NumberOr(0, 2)); }, Closes},
        {"获取邮件", "Fetch mail", [](In) { HotelMailModel::Instance().DebugRequestMailList(); }},
        {"重置挂机奖励", "Idle rewards (does nothing)", &ClearIdleTimes, Closes},
        {"重置广告任务进度", "Reset the advert ladder", [](In) { WatchVideoTaskModel::ResetTask(); }},
        {"清除广告任务冷却", "End the ladder's rest", [](In) { WatchVideoTaskModel::ClearWatchVideoCD(); }},
        {"模拟全部广告看完", "Climb the whole ladder", [](In) { WatchVideoTaskModel::Instance().DebugFullTask(); }},
        {"添加当前地图声望经验+100", "Add 100 reputation",
         [](In) { HotelReputationModel::Instance().DebugAndExp(100); }},
        {"触发对话chapterId", "Tell a chapter (1: id)", &ShowDialogue, Closes},
        {"删除存档", "Delete the save", [](In) { Snapshots::ResetStorage(); }, Closes},
        {"New Event", "", [](In) { NewEventModel::Instance().Debug_Show(); }},
        {"跳转消息通知界面", "Notification settings",
         [](In) { Ferrunkit::PlatformBridge::Instance().OpenNotificationSettings(); }},
        {"打开时装界面", "Open the wardrobe", OpensWindow(UINameConst::UIFashion)},
        {"获得所有时装", "Get all outfits", [](In) { HotelFashionModel::Instance().DebugAddAllFashion(); }, Closes},
        {"清除时装", "Lose all outfits", [](In) { HotelFashionModel::Instance().DebugFashionClear(); }, Closes},
        {"一键满级", "Upgrade fully (1: facility)", &UpgradeFully, Closes},
        {"一键降级", "Take upgrades back (1: facility)", &Downgrade, Closes},
        {"解锁升级加速特权", "Get the speed-up pack", [](In) { SetAcceleratePack(true); }, Closes},
        {"锁定升级加速特权", "Lose the speed-up pack", [](In) { SetAcceleratePack(false); }, Closes},
        {"facebook邀请完成数量", "Set invited friends (1: count)",
         [](In in) { Save::Hotel().InviteFBFinishCount = in.NumberOr(0); }, Closes},
        {"RV广告", "Rules of rewarded videos", [](In) { CheatReport(Adverts().Debug_GetAdRewards()); }, Closes},
        {"插屏广告", "Rules of interstitials", [](In) { CheatReport(Adverts().Debug_GetInterstitial()); }, Closes},
        {"展示升级界面", "Open the upgrades",
         [](In) { UIManager::Instance().OpenWindow(UINameConst::UpgradeUI, UIWindowType::Fixed, {-1, false}); },
         Closes},
        {"清理指定Map升级数据", "Forget a hotel's upgrades (1: map)",
         [](In in) { Progress().DEBUG_CleanMapUpgardeData(KnownMap(in.NumberOr(Client().CurMapId()))); }, Closes},
        {"清空所有限时道具", "End timed boosters", [](In) { Wallet().DEBUG_CleanInfinityBoosts(); }, Closes},
        {"清空局外道具", "Lose starting boosters", &ClearBoostersBeforeLevel},
        {"清空局内道具", "Lose level boosters", &ClearBoostersInLevel},
    };
}

static const Registered<CheatTab> NAMELESS{{DebugModel::HotelTab, "Hotel", "", &GetHotelCfgs}};

}  // namespace HotelCheats
