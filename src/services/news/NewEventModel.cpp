/*
 * Asks the server for its announcements, keeps the one meant for this player in Data, and decides
 * whether its window may open now. A start step sends the request, the answer goes to Choose, and
 * a task opens the window once GetOpenState finds no obstacle. The normal path and the debug path
 * both rest on WhyNotNow, which reads Data and LastPopWindowTime. A check has a side effect: its
 * last test asks for the picture, which starts the download, so a refusal can become a yes on a
 * later check.
 */
#include "services/news/NewEventModel.h"

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/platform/DeviceHelper.h"
#include "app/platform/PlatformBridge.h"
#include "app/util/StringExtension.h"
#include "app/util/TimeUtils.h"
#include "assets/download/NetworkFileIOManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "error_code.pb.h"
#include "level/ClientMgr.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "others.pb.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::DebugUtil;
using Ferrunkit::Network::API::APIManager;

// Holds the second of the last request as text, not the time of an expiry; GetUpdateInfo adds the
// cool-down when it compares.
static constexpr const char* AskedAtKey = "NEWEVENT_EXPIRE_TIME_V2";

// GetOpenState stands last because it logs and may start a download; neither happens while the
// player is in the game or ComesAtHome is off.
static bool IsAnnouncementDue() {
    const NewEventModel& model = NewEventModel::Instance();
    return model.ComesAtHome && !ClientMgr::Instance().IsInTheGame && model.GetOpenState();
}
static void OpenAnnouncement() { UIManager::Instance().OpenWindow(UINameConst::NewEventUI, UIWindowType::Normal); }

// Runs the request with the default callback, so the result is only found in Data.
static const Registered<StartStep> NAMELESS{
    {NewEventModel::TypeName, [] { NewEventModel::Instance().GetUpdateInfo(); }}};
static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {NewEventModel::TaskName, &IsAnnouncementDue, &OpenAnnouncement}};

// None until it is in memory; asking starts the download.
static auto PictureOf(const Announcement& announcement) {
    // Choose, WhyNotNow and GetImageTexture2D all come through here, so they agree on which
    // picture counts as present.
    return Ferrunkit::NetworkFileIOManager::Instance().GetFileBytesWithUrl(announcement.img_url());
}

// --- The list -------------------------------------------------------------------------------------------------------

void NewEventModel::GetUpdateInfo(OnAnswer onAnswer) {
    Preferences& preferences = Preferences::Instance();
    int coolDown = HotelConfigManager::Instance().HotelGlobalConfig->SeverActivityDataFetchCD;
    // Within the cool-down nothing is sent and onAnswer isn't called, so a caller must not wait
    // for it.
    if (CommonUtils::IsLocalConfigValid(preferences.GetText(AskedAtKey), coolDown)) return;
    preferences.SetText(AskedAtKey, std::to_string(Ferrunkit::Utils::TotalSeconds()));  // a failure waits as long

    // Choose has to run before onAnswer, since Data is what the callback receives: null after an
    // empty list. The pointer owns nothing and holds only as long as Data keeps that announcement.
    auto onList = [this, onAnswer](const Announcements& list) {
        Choose(list);
        onAnswer(Data.get());
    };
    // Data keeps its earlier value after a failure, and onAnswer stays silent.
    auto onError = [](ErrorCode code, const std::string& text, const Announcements*) {
        DebugUtil::LogWarning("there are no announcements: {0} {1}", Messages::EnumName(code), text);
    };
    APIManager::Instance().Send<CListAnnouncements, Announcements>({}, {this, onList}, onError);
}

// The first that may be shown. Failing that the last one stays, to be asked again when its picture has come.
void NewEventModel::Choose(const Announcements& list) {
    // Cleared first, so that an empty list doesn't leave the announcement of an earlier answer
    // standing.
    Data = nullptr;
    if (list.announcement().empty()) DebugUtil::LogWarning("the server announces nothing");
    for (const Announcement& announcement : list.announcement()) {
        // A copy of its own, because Data outlives the list. It must be set before GetOpenState,
        // which judges whatever Data holds: of A, B and C, when only B passes, the loop stops with
        // B in Data.
        Data = std::make_shared<Announcement>(announcement);
        // Asked for here as well, since WhyNotNow gets to the picture only when nothing else
        // stands in the way.
        PictureOf(announcement);
        if (GetOpenState()) return;
    }
}

// --- Who sees it, and when ------------------------------------------------------------------------------------------

static bool IsInstalledWithin(const Json& range) {
    // Both ends count as inside. A range that isn't an array of at least two numbers lets nobody
    // through.
    uint64_t installedAt = Save::Common().InstalledAt;
    return range.IsArray() && range.Size() >= 2 && range[0].UInt64() <= installedAt && installedAt <= range[1].UInt64();
}

// False is a demand too: it picks the players who haven't bound an account, whereas leaving the
// key out admits both kinds.
static bool IsBoundAsAsked(const Json& isBound) {
    return isBound == Json(Ferrunkit::Account::AccountManager::Instance().HasBindFacebook());
}

static bool HasPaidAsAsked(const Json& hasPaid) { return hasPaid == Json(Save::Common().RevenueUSDCents != 0); }

static bool IsOnPlatform(const Json& platform) { return platform.Int(-1) == Ferrunkit::DeviceHelper::GetPlatform(); }

// Takes an object of limits keyed by platform number. With a limit of 120 for this platform,
// version code 119 passes and 120 doesn't; a platform that isn't listed has no limit.
static bool IsOlderThan(const Json& versions) {
    if (!versions.IsObject()) return false;
    for (const auto& [platform, version] : versions.Members()) {
        // A key that isn't a number becomes -1 and is passed over like that of another platform.
        if (StringExtension::ToInt(platform, -1) != Ferrunkit::DeviceHelper::GetPlatform()) continue;
        // The limit may be written as a number or as text.
        int limit = version.Int(StringExtension::ToInt(version.Text()));
        return Ferrunkit::PlatformBridge::Instance().GetVersionCode() < limit;
    }
    return true;
}

// The name of the first condition that the player fails; "": none. What can't be read is meant for nobody.
static std::string FailedCondition(const std::string& text) {
    // The tests run in this order and the first failure is the one reported. A key in the
    // conditions that has no row here is ignored, so a new condition has no effect until it is
    // added.
    static constexpr std::pair<const char*, bool (*)(const Json&)> tests[] = {{"createdTimeRange", &IsInstalledWithin},
                                                                              {"isFacebook", &IsBoundAsAsked},
                                                                              {"isPaid", &HasPaidAsAsked},
                                                                              {"platform", &IsOnPlatform},
                                                                              {"maxNativeVersion", &IsOlderThan}};
    if (text.empty()) return "";
    const Json conditions = Json::Parse(text);
    if (!conditions.IsObject()) return "its conditions can't be read";
    for (auto [name, passes] : tests) {
        // A condition that is left out counts as passed; one that is present must pass.
        if (conditions.Has(name) && !passes(conditions[name])) return name;
    }
    return "";
}

// Goes from what is cheap to what costs a download, and the first obstacle ends it. Data is tested
// first because the later steps dereference it.
std::string NewEventModel::WhyNotNow() const {
    if (!Data) return "there is none";
    int unlockLevel = HotelConfigManager::Instance().HotelGlobalConfig->AnouncementUnlockLevel;
    if (!CommonUtils::IsPassedLevel(unlockLevel)) return "the player is too new";
    // Signed, so that a server time earlier than the last showing comes out negative and counts as
    // resting instead of wrapping to a huge number.
    int64_t sinceShown = int64_t(APIManager::Instance().GetServerTime()) - LastPopWindowTime;
    // Whole seconds are compared: with cd_seconds of 60, 59,999 ms gives 59 and still rests, while
    // 60,000 ms gives 60 and is free.
    bool isResting = sinceShown < 0 || uint64_t(sinceShown / 1000) < Data->cd_seconds();
    if (isResting) return Format("it was shown {0} ms ago", sinceShown);
    if (std::string failed = FailedCondition(Data->player_condition()); !failed.empty()) return failed;
    return PictureOf(*Data) ? "" : "its picture hasn't come";
}

// Each call writes the answer and its reason to the log, which is why ShowSoon polls WhyNotNow
// instead.
bool NewEventModel::GetOpenState() const {
    std::string obstacle = WhyNotNow();
    DebugUtil::Log("announcement: {0}", obstacle.empty() ? "it is due" : obstacle);
    return obstacle.empty();
}

// --- What it shows --------------------------------------------------------------------------------------------------

TexturePtr NewEventModel::GetImageTexture2D() const {
    // Null without an announcement or while the bytes are still on their way, so the caller has to
    // cope with having no texture.
    auto bytes = Data ? PictureOf(*Data) : nullptr;
    return bytes ? Texture::FromFile(*bytes) : nullptr;
}

std::string NewEventModel::GetCustomizeMsg() const {
    if (!Data) return "";
    const auto& texts = Data->locale_msg_infos();
    // Tries the current locale, then English; if neither has a text, the announcement's general
    // msg_text is used.
    for (const std::string& locale : {LocalizationManager::Instance().GetCurrentLocale(), std::string("en")}) {
        if (texts.contains(locale)) return texts.at(locale);
    }
    return Data->msg_text();
}

// --- For the debug panel --------------------------------------------------------------------------------------------

void NewEventModel::Debug_Show() {
    // Removes both brakes, the rest after a showing and the cool-down of the request, so that
    // GetUpdateInfo really asks again.
    LastPopWindowTime = 0;
    Preferences::Instance().Delete(AskedAtKey);
    Preferences::Instance().Flush();
    auto show = [this](const Announcement* announcement) {
        if (!announcement) return DebugUtil::LogError("there is no announcement to show");
        StartRoutine(ShowSoon());
    };
    GetUpdateInfo({this, show});
}

// Gives the picture up to 30 frames to arrive, then opens the window whatever the obstacle is. It
// leaves the loop early as soon as nothing stands in the way.
Routine NewEventModel::ShowSoon() {
    constexpr int mostFrames = 30;
    for (int frame = 0; frame < mostFrames && !WhyNotNow().empty(); ++frame) co_await NextFrame();
    if (Data && !GetOpenState()) DebugUtil::Log("it is shown all the same; its picture is {0}", Data->img_url());
    OpenAnnouncement();
}
