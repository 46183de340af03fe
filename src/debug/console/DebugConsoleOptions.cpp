/*
 * Builds the list of what the developer's console offers. One function makes each larger category,
 * All puts them in the order shown, and the constructor keeps the result for good. The type of an
 * option's effect decides how the console shows it: a function becomes a button, a pointer to a
 * flag, number or text a field that writes straight to its target, and a Reading a line of text.
 * Commands that need a typed value read it from the fields DlgName and RoomId when pressed.
 */
#include "debug/console/DebugConsoleOptions.h"

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/timers/CoroutineManager.h"
#include "app/util/TextUtils.h"
#include "debug/cheats/DebugCmdExecute.h"
#include "debug/cheats/DebugModel.h"
#include "debug/cheats/Snapshots.h"
#include "debug/console/InGameMemInspector.h"
#include "engine/data/Preferences.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "net/account/ProfileSync.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/UserData.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "save/records/StorageMain.h"
#include "services/ads/AdLogicManager.h"
#include "services/share/ShareModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/common/UIInterface.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace ConsoleOptions {

using enum ConsoleOption::Console;
using Command = ConsoleOption::Command;
using Ferrunkit::DebugUtil;
using Gameplay::UserData;

static std::string Translated(const char* key) { return LocalizationManager::Instance().GetLocalizedString(key); }

// A coroutine, so the game goes on between showing and hiding. It has to be handed to the
// CoroutineManager, as Windows does, to get past the wait.
static Routine WaitThreeSeconds() {
    Global::ShowUIWaiting(5);
    co_await RealSeconds(3);
    Global::HideUIWaiting();
}

static void LoadTextsAnew() {
    SceneFsm::Instance().ClientInited = false;
    LocalizationManager::Instance().MatchLanguage();
}

// The window has no close button and locks the system's back key, which leaves OK, and with it
// LoadTextsAnew, as the way on.
static void ShowForcedSave() {
    CommonUtils::OpenCommonConfirmWindow({.DescString = Translated("&key.UI_profile_force_use_server_profile_desc"),
                                          .OKCallback = &LoadTextsAnew,
                                          .HasCloseButton = false,
                                          .IsLockSystemBack = true,
                                          .IsHighSortingOrder = true});
}

// The first option edits held.DlgName in place, and the last reads it when pressed. Its lambda
// refers to the object behind held, not to the parameter, and that object outlives the options it
// contains.
static std::vector<ConsoleOption> Windows(DebugConsoleOptions& held) {
    return {
        {"界面名", "Path of a window", &held.DlgName},
        {"rate us", "", &UIInterface::ShowRateUsUI, Hides},
        {"waiting hide", "", [] { Framework::CoroutineManager::Instance().StartCoroutine(WaitThreeSeconds()); }, Hides},
        {"强制服务器档界面", "The server's save is forced", &ShowForcedSave, Hides},
        {"隐藏界面(界面名)", "Hide that window", [&] { UIManager::Instance().CloseWindow(held.DlgName); }, Hides},
    };
}

static void ClearOlderRooms() {
    if (auto* main = StorageManager::Instance().GetStorage<StorageMain>()) main->HomeData.Clear();
}

// The lambda around ResetStorage is needed: a default argument isn't part of a function's type, so
// its address alone wouldn't make a Command. Called without a name, it starts a new player's save
// and keeps the snapshots.
static std::vector<ConsoleOption> Saves() {
    return {
        {"清除存盘数据", "Empty save and preferences", &DebugCmdExecute::ClearStorage},
        {"删档", "Delete the save", [] { Snapshots::ResetStorage(); }},
        {"关闭全部引导", "All guides off", &DebugModel::CloseGuide},
        {"关闭局内引导", "Level guides off", &DebugModel::CloseGameGuide},
        {"关闭局外引导", "World guides off", &DebugModel::CloseWorldGuide},
        {"开启局外引导", "World guides on", &DebugModel::OpenWorldGuide},
        {"开启局内引导", "Level guides on", &DebugModel::OpenGameGuide},
        {"清除房间存档", "Forget the older rooms", &ClearOlderRooms},
    };
}

// Returns a command that sets the amount when it is run, and does nothing by itself. With 5 stars
// in hand, Sets(Star, 10) leaves 10, where Adds(Star, 10) leaves 15.
static Command Sets(int resource, int count) {
    return [=] { UserData::SetRes(resource, count, ItemChangeReason::Debug); };
}

static Command Adds(int resource, int count) {
    return [=] { UserData::AddRes(resource, count, ItemChangeReason::Debug); };
}

static void ClearFragments() {
    using enum UserData::ResourceId;
    // The second pair of brackets runs the command at once; without it Sets would only make one
    // and drop it.
    for (int kind : {fragment_combo_twister, fragment_double_price, fragment_instant_cook, fragment_ultra_cooker})
        Sets(kind, 0)();
}

static std::vector<ConsoleOption> Wallet() {
    using enum UserData::ResourceId;
    return {
        {"10万Coin", "100,000 coins", Sets(Coin, 100'000)},
        {"10Star", "", Sets(Star, 10)},
        {"1万Diamond", "10,000 diamonds", Sets(Diamond, 10'000)},
        {"100体力", "100 energy", Sets(Energy, 100)},
        {"清空Coin", "No coins", Sets(Coin, 0)},
        {"清空Star", "No stars", Sets(Star, 0)},
        {"清空体力", "No energy", Sets(Energy, 0)},
        {"清空钻石", "No diamonds", Sets(Diamond, 0)},
        {"+10Star", "", Adds(Star, 10)},
        {"+7连连旋风", "+7 combo twisters", Adds(combo_twister, 7)},
        {"+7超级厨具", "+7 ultra cookers", Adds(ultra_cooker, 7)},
        {"+7双倍收入", "+7 double prices", Adds(double_price, 7)},
        {"+7立即烹饪", "+7 instant cooks", Adds(instant_cook, 7)},
        {"+7小糖果", "+7 candies", Adds(magic_candy, 7)},
        {"+7大糖果", "+7 cakes", Adds(magic_rainbow_cake, 7)},
        {"+1小时无限体力", "Add unlimited energy (does nothing)", Adds(infinity_energy, 3600)},
        {"清空所有碎片", "No fragments", &ClearFragments},
        {"归零cooking道具", "No boosters", [] { Save::Hotel().BoostsData.Clear(); }},
    };
}

// Starts all seven sounds in one go without waiting between them, so that they overlap.
static void PlayManySounds() {
    for (const char* sound :
         {"sfx_get_coin", "sfx_get_like", "sfx_combo3", "sfx_combo4", "sfx_combo5", "sfx_combo6", "sfx_combo7"}) {
        AudioManager::PlaySound(sound);
    }
}

static void DownloadFileInfo() {
    DebugCmdExecute::CopyDownloadList("file {0}: last modifytime:{1}: size:{2}");
    UIInterface::ShowMsgBox({.DescString = Translated("输出完成，并且已复制到剪切版")});
}

static std::string PlayerId() { return Ferrunkit::Utils::PlayerIdToString(Save::Common().PlayerId); }

static std::string DeviceIds() {
    auto& platform = Ferrunkit::PlatformBridge::Instance();
    return Format("ANDROID_ID:{0},DEVICEID:{1}", platform.GetAdvertisingId(), platform.GetDeviceId());
}

// The two Readings are called again on each frame in which they are drawn, so they show current
// values and should stay cheap.
static std::vector<ConsoleOption> Status() {
    return {
        {"测试多音效", "Many sounds at once", &PlayManySounds},
        {"download下文件信息", "Copy the list of downloads", &DownloadFileInfo, Hides},
        {"磁盘空间满的弹窗", "The disk is full",
         [] { UIInterface::ShowMsgBox({.DescString = Translated("UI_storage_full_notice_text")}); }, Hides},
        {"playerid", "", ConsoleOption::Reading(&PlayerId)},
        {"DeviceInfo", "", ConsoleOption::Reading(&DeviceIds)},
    };
}

static std::vector<ConsoleOption> Adverts() {
    return {
        {"广告冷却重置", "End the rest between adverts", &AdLogicManager::ResetAdCD, Hides},
        {"清除广告次数及CD", "Forget watched adverts", &DebugCmdExecute::ClearAdCountAndCD, Hides},
        {"AD状态", "Adverts at hand", ConsoleOption::Reading(&DebugCmdExecute::GetAdBufferStatus)},
    };
}

static std::vector<ConsoleOption> Trials() {
    using namespace Framework::InGameMemInspector;
    return {
        {"存档冲突测试", "The server forces its save", [] { ProfileSync::Instance().DebugRaiseConflict(true); }, Hides},
        {"顶号测试", "Logged in elsewhere", &DebugCmdExecute::LogInElsewhere, Hides},
        {"分享链接", "Share a link", &ShareModel::MessagerInvite},
        {"5s后发送本地通知", "Notify in 5 seconds", &DebugCmdExecute::SendNotification},
        {"GetConfig接口测试", "Ask for the oldest version", &ServerCMD::ShowMinSupportedVersion},
        {"FB_AppRequest接口测试", "Send an app request", &DebugCmdExecute::SendAppRequest},
        {"内存对象查看", "Inspector on or off", [] { SetOn(!IsOn()); }, Hides},
    };
}

static void ShowLevelTip() {
    CommonUtils::OpenCommonConfirmWindow({.DescString = Translated("&key.UI_game_level_tips_1"),
                                          .OKButtonText = Translated("&key.UI_gallery_go_level")});
}

// Checks everything before it changes the RoomManager. The refusals are thrown for
// ConsoleWindows::Run, which shows them as a message. RoomId starts at 0, so without an entry this
// asks for room 0.
static void EnterRoom(int roomId) {
    auto& rooms = Gameplay::RoomManager::Instance();
    auto room = rooms.GetRoom(roomId);
    // The null check has to come first, as the room itself is asked next. A room "to be continued"
    // counts as missing.
    if (!room || room->IsToBeContinuedRoomLevel()) throw CheatRefused(Format("There is no room {0}.", roomId));
    if (!rooms.CurrentInRoom()) throw CheatRefused("No room is shown.");
    rooms.SetEnterRoomId(roomId);
    rooms.EnterRoom(roomId);
}

// The pointers lead into held and DebugCmdExecute, which must live as long as the options.
// isFBVersion is called once, here, and the checkbox then writes to the flag it refers to.
static std::vector<ConsoleOption> Others(DebugConsoleOptions& held) {
    auto& switches = DebugCmdExecute::Instance();
    return {
        {"找关卡", "The tip about levels", &ShowLevelTip, Hides},
        {"下载或进入房间", "Enter that room", [&] { EnterRoom(held.RoomId); }, Hides},
        {"房间id", "Id of a room", &held.RoomId},
        {"是否FB版本", "Older guides count as finished", &DebugCmdExecute::isFBVersion()},
        {"是否好友版本", "Version with friends", &switches.isFBFriendVersion},
        {"显示Debug信息", "Show debug info", &switches.ShowDebugInfo},
    };
}

static void OpenCheatPanel() {
    AudioManager::PlaySound("sfx_button_s");
    UIManager::Instance().OpenWindow(DebugModel::PanelPath);
}

// The Log checkbox and the "Log off" button work on the same flag, so they agree.
static std::vector<ConsoleCategory> All(DebugConsoleOptions& held) {
    return {
        {"Common", "", {{"打开老版GM", "Open the cheat panel", &OpenCheatPanel, Hides}}},
        {"功能测试", "Trials", Trials()},
        {"背包", "Wallet", Wallet()},
        {"存档", "Save", Saves()},
        {"界面", "Windows", Windows(held)},
        {"状态或其他", "Status", Status()},
        {"广告", "Adverts", Adverts()},
        {"开关、快捷设置", "Switches", {{"Log开关", "Log", &DebugUtil::LogEnable}}},
        {"", "Others", Others(held)},
        {"System",
         "",
         {{"删除pin记录", "Unpin all", [] { Preferences::Instance().Delete(DebugConsoleOptions::PinsKey); }},
          {"关闭LOG输出", "Log off", [] { DebugUtil::LogEnable = false; }}}},
    };
}

}  // namespace ConsoleOptions

// DlgName and RoomId are declared before Categories and so are already made when All takes their
// addresses. The options point into this very object, so it must not be copied or moved.
DebugConsoleOptions::DebugConsoleOptions() : Categories(ConsoleOptions::All(*this)) {}
