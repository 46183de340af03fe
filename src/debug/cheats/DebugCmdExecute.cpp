/*
 * Carries out commands for the cheat panel and other debug tools by passing them on to the engine,
 * platform, advert and network singletons. DebugCmdExecute groups the local commands, while
 * ServerCMD sends requests and shows their answers through callbacks. The table at the end offers
 * some of them as entries of a Commands tab, which DebugModel collects and runs.
 */
#include "debug/cheats/DebugCmdExecute.h"

#include <sys/stat.h>

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/util/SceneUtils.h"
#include "app/util/TimeUtils.h"
#include "assets/objects/TextureFactories.h"
#include "engine/Engine.h"
#include "engine/data/Files.h"
#include "engine/scene/Clock.h"
#include "error_code.pb.h"
#include "guide/legacy/GuideSubSystem.h"
#include "guide/popups/PopupSubSystem.h"
#include "mail.pb.h"
#include "net/APIManager.h"
#include "net/NetEvents.h"
#include "net/account/FacebookManager.h"
#include "others.pb.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "services/ads/AdLogicManager.h"
#include "services/plugins/ads/AdsManager.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::PlatformBridge;

// Returns a reference into the GuideSubSystem, so assigning to the result switches the guides
// themselves and not a copy.
bool& DebugCmdExecute::isFBVersion() { return GuideSubSystem::Instance().isFBVersion; }

void DebugCmdExecute::ClearStorage() { StorageManager::Instance().ClearAll(); }
void DebugCmdExecute::QuitApp() { Engine::Quit(); }

void DebugCmdExecute::ClearPopupInterval() { UI::PopUps::PopupSubSystem::Instance().ClearPopupIntervalTime(); }

// The factory must have the new level before ReRenderAll, which redraws with the setting in force
// at that moment.
void DebugCmdExecute::SetRenderTextureAntiAliasing(int level) {
    Framework::RenderTextureFactory::Instance().SetAntiAliasing(level);
    ReRenderAll();
}

// Fires once, 5 seconds from now, as no repeat is given.
void DebugCmdExecute::SendNotification() {
    PlatformBridge::Instance().ScheduleLocalNotification(
        {.Id = 1, .DelayMilliseconds = 5000, .Title = "Title", .Message = "Long message text"});
}

void DebugCmdExecute::SendAppRequest() {
    Ferrunkit::Account::FacebookManager::Instance().AppRequest("Come play this great game (test message)!");
}

// Only raises the local event, without asking the server, so that its listeners react as they
// would to a real login on another device.
void DebugCmdExecute::LogInElsewhere() {
    Ferrunkit::EventManager::Instance().Trigger<Ferrunkit::SDKEvents::AccountLoginOtherDeviceEvent>().Trigger();
}

// An empty folder still replaces the clipboard, with an empty text.
void DebugCmdExecute::CopyDownloadList(const char* lineFormat) {
    std::string lines;
    for (const std::string& name : Files::List(Folder::Downloads)) {
        struct stat file;
        // Besides the .meta files, this skips a file whose stat fails, such as one deleted since
        // the folder was listed, because its time and size would be undefined.
        if (name.ends_with(".meta") || stat(Files::Path(Folder::Downloads, name).c_str(), &file) != 0) continue;
        // The file time is in seconds and Date takes milliseconds. The zone offset is added first
        // so that the line shows local time: with ZoneMinutes at 480, 1,700,000,000 becomes
        // 1,700,028,800 seconds and then 1,700,028,800,000 ms.
        Date written{(file.st_mtime + Clock::Instance().ZoneMinutes() * 60LL) * 1000};
        lines += Format(lineFormat, name, FormatDate(written, "yyyy-MM-dd HH:mm:ss"), file.st_size) + "\n";
    }
    // The text goes in as an argument and not as the format, so braces in a file name aren't taken
    // for placeholders.
    DebugUtil::Log("{0}", lines);
    PlatformBridge::Instance().Copy(lines);
}

// --- Adverts --------------------------------------------------------------------------------------------------------

void DebugCmdExecute::TryShowInterstitial() {
    Tivlet::AdsManager::Instance().PlayInterstitial([](bool) { DebugUtil::Log("PlayInterstitial is showing"); }, "");
}

void DebugCmdExecute::TryShowRewardedVideo() {
    Tivlet::AdsManager::Instance().PlayReward([](bool) { DebugUtil::Log("PlayReward is showing"); }, "");
}

std::string DebugCmdExecute::GetAdBufferStatus() {
    const auto& ads = Tivlet::AdsManager::Instance();
    return Format("chaping:{0},video:{1}_{2}", ads.InterstitialStatus(), ads.RewardVideoStatus(),
                  ads.RewardBufferCount());
}

template <class Dictionary>
static void SetAllToZero(Dictionary& values) {
    // The loop variables may be copies, hence the write through Set. It touches only placements
    // that are already there, so no key is added during the walk.
    for (auto [placement, value] : values) values.Set(placement, 0);
}

// Moves the reset time to tomorrow and zeroes the saved counts and times for each placement, then
// the count of the settings advert. The cooldowns held by AdLogicManager are reset separately at
// the end.
void DebugCmdExecute::ClearAdCountAndCD() {
    auto& hotel = Save::Hotel();
    hotel.AdResetTime = Ferrunkit::Utils::GetTomorrowTimestamp();
    SetAllToZero(hotel.AdVideoWatchCount);
    SetAllToZero(hotel.AdVideoWatchTime);
    hotel.AdSettingWatchCount = 0;
    AdLogicManager::ResetAdCD();
}

// --- The server -----------------------------------------------------------------------------------------------------

namespace ServerCMD {

using namespace Ferrunkit::Network::API;
using namespace Protocol;

// Sends without callbacks, so neither a success nor an error is reported here.
void ClaimEmailAward(const std::string& mailId) {
    CClaimMail request;
    request.set_mail_id(mailId);
    APIManager::Instance().Send<CClaimMail, SClaimMail>(request);
}

void ShowServerError(int errorCode) {
    // The code becomes part of the text key: 12 looks up UI_POPUP_SERVERERROR_12.
    Global::ShowHint(LocalizationManager::Instance().GetLocalizedString(Format("UI_POPUP_SERVERERROR_{0}", errorCode)));
}

// The answer comes through one of two callbacks: the config's raw JSON on success, or the name of
// the error code followed by the server's text.
void ShowMinSupportedVersion() {
    CGetConfig request;
    request.set_route("minSupportAppVer");
    APIManager::Instance().Send<CGetConfig, SGetConfig>(
        request, [](const SGetConfig& reply) { CheatMessage(reply.config().json()); },
        [](ErrorCode code, const std::string& text, auto*) { CheatMessage(Messages::EnumName(code) + text); });
}

}  // namespace ServerCMD

// The second title is empty throughout, so the panel and RunCheat use the first as the English
// name. Entries without a number ignore the input fields.
static std::vector<DebugCfg> GetCommandCfgs() {
    using In = const CheatInput&;
    using Commands = DebugCmdExecute;
    return {
        {"Quit the game", "", [](In) { Commands::QuitApp(); }},
        {"Let popups come again", "", [](In) { Commands::ClearPopupInterval(); }},
        {"Play an interstitial", "", [](In) { Commands::TryShowInterstitial(); }},
        {"Play a rewarded video", "", [](In) { Commands::TryShowRewardedVideo(); }},
        {"Set anti-aliasing (1: level)", "", [](In in) { Commands::SetRenderTextureAntiAliasing(in.Number()); }},
        {"Claim a mail on the server (1: id)", "", [](In in) { ServerCMD::ClaimEmailAward(in.Text()); }},
        {"Show a server's error (1: code)", "", [](In in) { ServerCMD::ShowServerError(in.Number()); }},
    };
}

// Tabs are sorted by place, so 67 puts this one after those with lower numbers.
static const Registered<CheatTab> NAMELESS{{67, "Commands", "", &GetCommandCfgs}};
