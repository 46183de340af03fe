/*
 * Answers questions about the device by asking uname, SDL, the C library, the screen and the
 * PlatformBridge at each call. The saved device id and the state of the network come from other
 * parts of the game, through delegates in Sources; KeepDeviceId and SetNetworkSource put them
 * there for GetDeviceId and GetNetworkStatus.
 */
#include "app/platform/DeviceHelper.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <ctime>

#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "engine/data/Format.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Clock.h"

namespace Ferrunkit {

namespace {
struct Sources : Singleton<Sources> {
    Delegate<std::string()> ReadId;
    Delegate<void(const std::string&)> WriteId;
    Delegate<NetworkStatus()> Network;
};
}  // namespace

static utsname System() {
    // Cleared first, so that the fields are empty texts if uname fails.
    utsname system{};
    uname(&system);
    return system;
}

std::string DeviceHelper::GetOSVersion() {
    utsname system = System();
    return Format("{0} {1}", system.sysname, system.release);
}

std::string DeviceHelper::GetDeviceModel() { return System().machine; }

std::string DeviceHelper::GetLanguage() {
    std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), SDL_free);
    // SDL lists the preferred locales best first and ends with an entry without a language, so an
    // empty list also falls to "en". "en" and "GB" give "en-GB"; without a country the language
    // stands alone.
    if (!locales || !locales->language) return "en";
    return locales->country ? Format("{0}-{1}", locales->language, locales->country) : locales->language;
}

std::string DeviceHelper::GetAppVersion() { return PlatformBridge::Instance().GetVersionName(); }

int64_t DeviceHelper::GetTotalMemory() { return SDL_GetSystemRAM(); }

std::string DeviceHelper::GetDeviceType() { return PlatformBridge::Instance().GetDeviceType(); }

std::string DeviceHelper::GetResolution() {
    return Format("{0} x {1}", Screen::Instance().Width, Screen::Instance().Height);
}

std::string DeviceHelper::GetTimezone() {
    std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // The abbreviation of the zone, such as "CET", not its offset. It stays null if localtime_r
    // fails, as local was cleared.
    return local.tm_zone ? local.tm_zone : "UNKNOWN";
}

std::string DeviceHelper::GetUserAgent() {
    return Format("{0}/{1}/{2}", ApplicationSettings::Instance().ProductName, GetPlatformString(), GetAppVersion());
}

int64_t DeviceHelper::CurrentTimeMillis() { return Clock::Instance().UtcMilliseconds(); }

// The casts come before the division to keep the fraction: 1334 x 750 gives about 1.78.
float DeviceHelper::GetScreenWHRate() { return float(Screen::Instance().Width) / float(Screen::Instance().Height); }

bool DeviceHelper::IsFullScreenIOS() { return PlatformBridge::Instance().GetFacts().HasNotch; }

std::string DeviceHelper::GetDeviceId() {
    Sources& sources = Sources::Instance();
    // A saved id wins. Otherwise the bridge's goes to WriteId, so that the save can answer the
    // next time.
    std::string id = sources.ReadId();
    if (!id.empty()) return id;
    id = PlatformBridge::Instance().GetDeviceId();
    sources.WriteId(id);
    return id;
}

void DeviceHelper::KeepDeviceId(Delegate<std::string()> read, Delegate<void(const std::string&)> write) {
    Sources::Instance().ReadId = std::move(read);
    Sources::Instance().WriteId = std::move(write);
}

NetworkStatus DeviceHelper::GetNetworkStatus() { return Sources::Instance().Network(); }

void DeviceHelper::SetNetworkSource(Delegate<NetworkStatus()> source) {
    Sources::Instance().Network = std::move(source);
}

}  // namespace Ferrunkit
