// What CommonUtils tells players of spans of time and the server's clock.

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "assets/personas/PlayerPropertiesManager.h"
#include "engine/data/Format.h"
#include "engine/data/Text.h"
#include "net/APIManager.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Network::API::APIManager;
using Ferrunkit::Network::PlayerProperties::PlayerPropertiesManager;

// --- Spans of time --------------------------------------------------------------------------------------------------

constexpr int64_t Hour = 3600, Day = 24 * Hour;

std::string CommonUtils::FormatLongToTimeStr(int64_t milliseconds, bool full) {
    // A negative span counts as 0 and gives "00:00:00".
    int64_t seconds = std::max<int64_t>(milliseconds, 0) / 1000;
    int64_t days = seconds / Day, rest = seconds % Day, hours = rest / Hour;
    if (days == 0) return Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", seconds);
    std::string text = std::to_string(days) + Localized("UI_common_time_d");
    if (full) return text + Ferrunkit::Utils::GetTimeString(" %hh:%mm", rest);
    // Less than an hour beyond whole days is rounded: 88,800 seconds are 1 day and 40 minutes and
    // show as one day and 1 hour, while 1 day and 20 minutes show as the day alone. Longer rests
    // are cut to whole hours.
    if (hours == 0 && rest >= Hour / 2) hours = 1;
    return hours == 0 ? text : text + " " + std::to_string(hours) + Localized("UI_common_time_h");
}

std::string CommonUtils::GetInfinityEnergyNumText(int seconds) {
    if (seconds < 60) return std::to_string(seconds) + "s";
    bool isShort = seconds < Hour;
    // The division is done in floats to keep the fraction: 90 seconds give 1.5 minutes, and 5400
    // give 1.5 hours.
    float amount = float(seconds) / (isShort ? 60 : Hour);
    return Format("{0:0.##}", amount) + Localized(isShort ? "UI_common_time_m" : "UI_common_time_h");
}

// --- The server's time ----------------------------------------------------------------------------------------------

namespace {
struct Asked : Singleton<Asked> {
    uint64_t At = 0;  // by the device's clock
};
}  // namespace

int64_t CommonUtils::ProcessServerTimeValidate(int64_t time, std::string_view from) {
    constexpr int64_t first = 1'577'808'000'000, last = 2'208'960'000'000;  // of the years 2020 to 2039 in Beijing
    if (time >= first && time <= last) return time;
    // 0 stands for a time that isn't known yet, so it passes without an error in the log.
    if (time != 0) DebugUtil::LogError("[recall] serverTime({0}) from ({1}) is not valid.", time, from);
    return 0;
}

int64_t CommonUtils::GetLastSyncServerTime() {
    constexpr uint64_t patience = 30'000;
    auto& server = APIManager::Instance();
    uint64_t now = uint64_t(Ferrunkit::Utils::GetTimeStamp());
    uint64_t& askedAt = Asked::Instance().At;
    // At starts as 0, so the first call asks at once, and later ones wait more than 30 seconds
    // between requests. The subtraction is unsigned: if now is less than askedAt, it wraps to a
    // huge number and the server is asked again.
    if (server.GetLastSyncServerTime() == 0 && now - askedAt > patience) {  // also when the clock was set back
        server.HeartBeat();
        askedAt = now;
    }
    return ProcessServerTimeValidate(int64_t(server.GetLastSyncServerTime()), "LastSyncServerTime");
}

int64_t CommonUtils::GetLastLoginTime() {
    return ProcessServerTimeValidate(PlayerPropertiesManager::Instance().LastLoginDate(), "LastLoginTime");
}

int64_t CommonUtils::GetServerTomorrowTimestamp(int64_t time) {
    constexpr int64_t day = Day * 1000;
    // A time that is exactly midnight gives the midnight after it: 86,400,000 becomes 172,800,000.
    return (time / day + 1) * day;
}

bool CommonUtils::IsLocalConfigValid(std::string_view fetchedAt, int coolDown) {
    auto seconds = ToNumber<int64_t>(fetchedAt);
    int64_t now = Ferrunkit::Utils::TotalSeconds();
    // Text that is no number fails, and so does a time in the future. With a coolDown of 60, an
    // age of 59 seconds still holds and one of 60 doesn't.
    return seconds && *seconds <= now && now - *seconds < coolDown;
}
