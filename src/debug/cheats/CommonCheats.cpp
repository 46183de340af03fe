/*
 * Fills the Common tab of the cheat panel with actions that edit the save, open windows and
 * dialogs, or call the sharing, advert, notification and analytics services. GetCommonCfg builds
 * the table of entries, and the row registered at the end lets DebugModel find it. DebugModel::Run
 * calls an entry's action with the texts of the two input fields, whether the click came from the
 * panel or the title from RunCheat. An action refuses bad input by throwing CheatRefused, which
 * Run turns into a message. The actions keep no state of their own: what they change lives in the
 * save and in the singletons.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/util/TimeUtils.h"
#include "debug/cheats/DebugCmdExecute.h"
#include "debug/cheats/DebugModel.h"
#include "debug/cheats/DevelopersLog.h"
#include "debug/cheats/Snapshots.h"
#include "debug/harness/TestSettings.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "guide/popups/RateUsModel.h"
#include "net/APIManager.h"
#include "net/account/FacebookManager.h"
#include "net/account/ProfileSync.h"
#include "player/analytics/ZovuzAD.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelEnergyModel.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "services/binding/HotelFBLikeController.h"
#include "services/invite/HotelInviteBackgroundController.h"
#include "services/news/NewEventModel.h"
#include "services/notifications/NotificationManager.h"
#include "services/privacy/PrivacyModel.h"
#include "services/share/ShareModel.h"
#include "services/support/ContactUsController.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"
#include "ui/window/WaitingManager.h"

namespace CommonCheats {

using Ferrunkit::Account::FacebookManager;
using Ferrunkit::Utils::GetTimeStamp;

// Counted in seconds, while GetTimeStamp counts milliseconds, so the users below multiply by 1000.
// The 64-bit type keeps those products from overflowing an int.
static constexpr int64_t DayInSeconds = 86'400;

static std::string Translated(const char* key) { return LocalizationManager::Instance().GetLocalizedString(key); }

// Field 1 picks the kind of share and field 2 matters for kind 1 alone, where any text at all
// passes true. A number other than 1 or 2 does nothing and shows no message. The scores and the
// rank are fixed samples.
static void ShareEndlessResult(const CheatInput& input) {
    int kind = input.Number();
    if (kind == 1) ShareModel::EndlessScoreShare(99, 998, !input.Text(2).empty());
    if (kind == 2) ShareModel::EndlessRankShare(2);
}

// RunCheat can start this without the panel, so the missing window has to be checked before its
// nodes are looked up. The path leads to the text inside the same second field that the panel
// hands to its entries.
static void LogSecondField(const CheatInput&) {
    auto panel = DebugModel::debugui();
    if (!panel) throw CheatRefused("The panel is closed.");
    auto label = panel->Host().Find("DebugUi/Scenode/InputField2/Text");
    Ferrunkit::DebugUtil::LogError("{0} {1}", label->Name, label->Parent()->Name);
}

// Shows only the look of the dialog: no callback is given for either button, so the retry button
// has nothing to retry from here.
static void ShowNetworkError(const CheatInput&) {
    CommonUtils::OpenCommonConfirmWindow({.DescString = Translated("&key.UI_download_resources_error"),
                                          .OKButtonText = Translated("&key.UI_button_retry_text"),
                                          .HasCancelButton = true,
                                          .CancelButtonText = Translated("&key.UI_button_ok"),
                                          .HasCloseButton = false,
                                          .NoTweenClose = true},
                                         UIWindowType::SystemPopupTip);
}

static void SetKeys(const CheatInput& input) {
    // The assignment runs from right to left, so both counters end up with the same number: 7 in
    // field 1 gives 7 fragments held and 7 in total.
    Save::Hotel().TotalFragmentCount = Save::Hotel().FragmentCount = input.Number();
    CheatMessage("OK");
}

// The order of the fields is the reverse of the call: field 1 holds the count and field 2 the id.
// Both must be filled, and the refusal comes before the save is touched. The id itself isn't
// checked here.
static void SetBooster(const CheatInput& input) {
    if (input.Text(1).empty() || input.Text(2).empty()) throw CheatRefused("error input");
    Save::Hotel().BoostsData.Set(input.Text(2), input.Number());
}

// Clears the stored data first and then the state of the APIManager, which is a separate object
// that ClearAll isn't given here. The panel stays open afterwards.
static void EmptySave(const CheatInput&) {
    StorageManager::Instance().ClearAll();
    Ferrunkit::Network::API::APIManager::Instance().Clear();
}

// Makes the save look as if the last login and the last claimed daily bonus were a day ago.
static void MakeTodayNew(const CheatInput&) {
    // Whole days since the epoch, without a time zone. For example 1,700,000,000,000 ms divided by
    // 86,400,000 gives 19675, and one less is 19674. Both fields hold such day numbers, not
    // timestamps.
    int yesterday = int(GetTimeStamp() / (DayInSeconds * 1000)) - 1;
    Save::Hotel().LastLoginDay = yesterday;
    Save::Hotel().LastClaimDailyBonusDay = yesterday;
}

static void SetUnlimitedEnergy(const CheatInput& input) {
    // Seconds become milliseconds. A negative number counts as 0, and the 64-bit factor matters
    // for long spans: 3,000,000 seconds are 3,000,000,000 ms, more than an int can hold.
    HotelEnergyModel::Instance().SetEnergyUnlimitedTimeDirectly(std::max(input.Number(), 0) * 1000LL);
}

// The flag is cleared before the engine is told to quit, so the change is already in the save data
// when shutdown begins.
static void ForgetConsent(const CheatInput&) {
    Save::Hotel().Privacy_agreed = false;
    Engine::Quit();
}

// The first message is due after 5 seconds and then repeats every 5 seconds.
// DebugCmdExecute::SendNotification uses the same Id 1 and the same texts, but asks for no repeat.
static void ScheduleNotification(const CheatInput&) {
    Ferrunkit::PlatformBridge::Instance().ScheduleLocalNotification({.Id = 1,
                                                                     .DelayMilliseconds = 5000,
                                                                     .RepeatMilliseconds = 5000,
                                                                     .Title = "Title",
                                                                     .Message = "Long message text"});
}

static void ShareTestLink(const CheatInput&) {
    FacebookManager::Instance().FeedShare(TestSettings::Instance().ShareLink, "测试", "测试", "");
}

// The switch is set before the scene changes, so that texts looked up while the next scenes are
// built already come out as keys. Login is handed to the loading scene as its argument.
static void ShowTextKeys(const CheatInput&) {
    LocalizationManager::Instance().ForceShowKey();
    SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Login});
}

// The OK button leads on to the contact window. Its callback captures nothing, so it can be called
// long after this function has returned.
static void ShowFailedOrder(const CheatInput&) {
    CommonUtils::OpenCommonConfirmWindow(
        {.DescString = Translated("&key.UI_store_common_offlineerr_text"),
         .OKCallback = [] { UIManager::Instance().OpenWindow(ContactUsController::Path); },
         .HasCloseButton = false});
}

// Keeps the text as it was typed, commas included; nothing is parsed or checked here. Empty text
// lifts the override, and only that case is confirmed with a message.
static void SetMenu(const CheatInput& input) {
    DebugModel::Instance().DebugFoodId = input.Text();
    if (input.Text().empty()) CheatMessage("clear debug menu successfully!");
}

static void ShowAnnouncement(const CheatInput&) {
    // Without event data there is nothing to announce, so a message takes the place of the window.
    if (!NewEventModel::Instance().Data) return CheatMessage("DebugError: No New Event");
    UIManager::Instance().OpenWindow(UINameConst::NewEventUI);
}

static void FlipUpgradeDebug(const CheatInput&) {
    // A reference, so that the flip lands in DebugModel itself. The message then tells the new
    // state, not the old one.
    bool& isOn = DebugModel::Instance().IsOnUpgradeDebug;
    isOn = !isOn;
    CheatMessage(isOn ? "Open upgradeDebug" : "Cancel upgradeDebug");
}

static void MoveInstallTime(const CheatInput& input) {
    // Goes back from now by the given seconds, or by one day if no count is given: 3600 at
    // 1,700,000,000,000 ms yields 1,699,996,400,000. The floor of 0 is needed because the field is
    // unsigned, and a negative time would wrap round to a huge one.
    int64_t installedAt = std::max<int64_t>(GetTimeStamp() - input.CountOr(DayInSeconds) * 1000LL, 0);
    Save::Common().InstalledAt = uint64_t(installedAt);
    CheatMessage(Format("New register time\n{0:yyyy-MM-dd hh:mm:ss}", Date{installedAt}));
}

// Resets the flag together with the time stored beside it, so that no trace of the earlier answer
// stays in LikeUsData.
static void ForgetLike(const CheatInput&) {
    Save::Hotel().LikeUsData.IsLiked = false;
    Save::Hotel().LikeUsData.Dt = 0;
    CheatMessage("OK");
}

// Builds a new list on each call. DebugModel calls it whenever the tabs or their entries are read,
// so building it must have no side effects; work belongs in the callbacks.
static std::vector<DebugCfg> GetCommonCfg() {
    using enum CheatPanel;
    using In = const CheatInput&;
    using Invitations = HotelInviteBackgroundController;
    // Each row has a Chinese title, an English one, the action and, optionally, Closes to shut the
    // panel once the action has run without refusing. An empty English title means that the first
    // one serves for both. Some Chinese titles are compared literally in
    // DebugModel::InitDebugConfig, so renaming them there and here must go together. What follows
    // " (" in an English title is a hint that RunCheat lets callers omit.
    return {
        {"删除存档", "Delete the save", [](In) { Snapshots::ResetStorage(); }, Closes},
        {"FB邀请页面", "Open the invitations", [](In) { Invitations::Open(Invitations::TabType::Invite); }, Closes},
        {"Debug推送", "Schedule the reminders", [](In) { NotificationManager::DebugPush(); }},
        {"更新公告&奖励", "Open the update's reward", OpensWindow("TarvikUI/NewVersionReward/NewVersionReward")},
        {"模拟分享活动(1分数，2排名/是否新纪录)", "Share an endless run (1: 1 score, 2 rank)", &ShareEndlessResult},
        {"测试3", "Log the name of field 2", &LogSecondField},
        {"开关FPS", "Overlays on or off", [](In) { DebugModel::Instance().CloseFPS ^= true; }},
        {"TipNetworkError", "", &ShowNetworkError, Closes},
        {"打开通用弹框", "Open the common dialog",
         [](In) { CheatMessage(Translated("&key.UI_bind_fb_fail_authen_error_text")); }},
        {"设置钥匙", "Set keys (1: count)", &SetKeys},
        {"设置体力", "Set energy (1: count)", [](In in) { HotelEnergyModel::Instance().SetEnergy(in.Number()); },
         Closes},
        {"设置道具\n (目标数量,BoostsID)", "Set a booster (1: count, 2: id)", &SetBooster},
        {"清空存档", "Empty the save and log out", &EmptySave},
        {"Like Us", "", OpensWindow(HotelFBLikeController::Path), Closes},
        {"清空世界引导", "Forget world guides", [](In) { Save::Hotel().GuiderStepArray.Clear(); }},
        {"Rate Us", "", OpensWindow(RateUsModel::WindowPath)},
        {"ClearDailyBonus", "", &MakeTodayNew, Closes},
        {"存档冲突", "Two saves differ (1: any text forces)",
         [](In in) { ProfileSync::Instance().DebugRaiseConflict(!in.Text().empty()); }},
        {"设置无限体力/秒", "Set unlimited energy (1: seconds)", &SetUnlimitedEnergy, Closes},
        {"隐私协议", "Ask for consent if due", [](In) { PrivacyModel::TryToShowPrivacy(); }},
        {"强制弹出隐私协议", "Ask for consent", OpensWindow("PrivacyPolicy/PrivacyPolicy")},
        {"菊花测试", "Show the spinner", [](In) { WaitingManager::OpenWindow(10, 5); }},
        {"顶号", "Logged in elsewhere", [](In) { DebugCmdExecute::LogInElsewhere(); }},
        {"清除广告次数及CD", "Forget watched adverts", [](In) { DebugCmdExecute::ClearAdCountAndCD(); }},
        {"重置GDPR", "Forget the consent and quit", &ForgetConsent},
        {"时间测试", "Notify every 5 seconds", &ScheduleNotification},
        {"BI测试", "Send an analytics event (1, 2: data)",
         [](In in) { ZovuzAD::SendGameEvent("GAME_EVENT_FTE_LOGIN_TAP_FACEBOOK", in.Text(1), in.Text(2)); }},
        {"GetConfig", "", [](In) { ServerCMD::ShowMinSupportedVersion(); }},
        {"Rate Us iOS", "", [](In) { RateUsModel::Instance().PopUpRateUs(); }},
        {"分享成就", "Share an achievement", [](In) { ShareModel::ShareAchievement("Debug分享成就"); }},
        {"分享餐厅", "Share a hotel", [](In) { ShareModel::ShareRestaurant(3); }},
        {"App Request", "", [](In) { DebugCmdExecute::SendAppRequest(); }},
        {"FBFeedShare", "", &ShareTestLink},
        {"系统邀请", "Invite by the system", [](In) { ShareModel::SystemInvite(); }},
        {"FB邀请", "Invite by the messenger", [](In) { ShareModel::MessagerInvite(); }},
        {"强制显示多语言key", "Show the keys of texts", &ShowTextKeys},
        {"强制弹出礼包补单失败", "An order has failed", &ShowFailedOrder},
        {"关闭LOG输出", "Log off", [](In) { DevelopersLog::Silence(); }},
        {"设置菜单(逗号分隔,空则恢复)", "Set the menu (1: ids)", &SetMenu},
        {"弹出公告", "Open the announcement", &ShowAnnouncement},
        {"升级商店Debug模式", "Upgrade debugging on or off", &FlipUpgradeDebug},
        {"修改用户注册时间\n在此时此刻之前N1秒", "Installed so long ago (1: seconds)", &MoveInstallTime},
        {"LikeUs\n清空点赞状态和弹框记录", "Forget the like", &ForgetLike},
    };
}

// Registered during static initialization, before any code asks for the tabs. Other rows may name
// the same place, and their entries then join this tab.
static const Registered<CheatTab> NAMELESS{{DebugModel::CommonTab, "公共类", "Common", &GetCommonCfg}};

}  // namespace CommonCheats
