/*
 * Does what the game asks of the platform with SDL, the system's network interfaces, the settings
 * and the preferences. Instance gives the bridge in use, at first this class itself, and Use puts
 * another in its place and destroys the former. Addresses pass through FindPage before OpenPage
 * hands them to SDL; notifications and the player's id for crash reports are only logged here.
 */
#include "app/platform/PlatformBridge.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <random>

#include <filesystem>

#include "app/core/DebugUtil.h"
#include "app/platform/Settings.h"
#include "engine/Engine.h"
#include "engine/data/Codec.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"

namespace Ferrunkit {

namespace {
struct Current : Singleton<Current> {
    std::unique_ptr<PlatformBridge> Bridge = std::make_unique<PlatformBridge>();
};
}  // namespace

PlatformBridge& PlatformBridge::Instance() { return *Current::Instance().Bridge; }

void PlatformBridge::Use(std::unique_ptr<PlatformBridge> other) { Current::Instance().Bridge = std::move(other); }

std::string PlatformBridge::GetVersionName() { return ApplicationSettings::Instance().VersionName; }

int PlatformBridge::GetVersionCode() { return ApplicationSettings::Instance().VersionCode; }

std::string PlatformBridge::GetDeviceId() {
    constexpr const char* key = "DeviceUniqueIdentifier";
    std::string id = Preferences::Instance().GetText(key);
    // The id is made once and then read from the preferences, so it lasts as long as they do. 16
    // random bytes become 32 hex digits; the cast keeps the low 8 bits of each number.
    if (!id.empty()) return id;
    std::random_device chance;
    std::string bytes(16, 0);
    std::ranges::generate(bytes, [&] { return char(chance()); });
    id = Codec::Hex(bytes);
    Preferences::Instance().SetText(key, id);
    return id;
}

static bool HasLineOut() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return true;  // who can't tell lets the requests try
    std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> lines(first, freeifaddrs);
    for (const ifaddrs* line = first; line; line = line->ifa_next) {
        bool hasAddress =
            line->ifa_addr && (line->ifa_addr->sa_family == AF_INET || line->ifa_addr->sa_family == AF_INET6);
        // One comparison asks for a running line that isn't the loopback, which would have both
        // bits set. It shows that a line has an address, not that a server answers.
        if (hasAddress && (line->ifa_flags & (IFF_RUNNING | IFF_LOOPBACK)) == IFF_RUNNING) return true;
    }
    return false;
}

bool PlatformBridge::IsNetworkReachable() {
    double now = Clock::Instance().SinceStart();
    // An answer holds for a second: looked up at 10.0, it is looked up again from 11.0 on, so a
    // lost line may go unnoticed that long.
    if (now >= _nextLineCheck) {  // asking the system is too dear for each frame
        _nextLineCheck = now + 1;
        _hasLine = HasLineOut();
    }
    return _hasLine;
}

void PlatformBridge::KeepAwake() { SDL_DisableScreenSaver(); }

void PlatformBridge::SetFrameRate(int frames) { Engine::SetFrameRate(frames); }

void PlatformBridge::SetReportUserId(const std::string& id) {
    DebugUtil::Log("reports of crashes name the player {0}", id);
}

std::string PlatformBridge::FindPage(const std::string& address) {
    if (address.starts_with("https://") || address.starts_with("http://") || address.starts_with("mailto:"))
        return address;
    std::string file = "export/pages/" + address;
    if (!Files::Has(Folder::Content, file)) return "";
    return "file://" + std::filesystem::absolute(Files::Path(Folder::Content, file)).string();
}

bool PlatformBridge::OpenPage(const std::string& address) {
    std::string page = FindPage(address);
    // SDL_OpenURL returns 0 for success. An empty page, for a file that isn't there, doesn't get
    // that far.
    if (!page.empty() && SDL_OpenURL(page.c_str()) == 0) return true;
    DebugUtil::LogWarning("can't open {0}", address);
    return false;
}

bool PlatformBridge::OpenFile(const std::string& path) {
    // The path must be absolute, since nothing here completes it as FindPage does.
    if (SDL_OpenURL(("file://" + path).c_str()) == 0) return true;
    DebugUtil::LogWarning("can't open {0}", path);
    return false;
}

void PlatformBridge::Copy(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

std::string PlatformBridge::Paste() {
    // SDL leaves the freeing of this text to the caller; the returned string is copied from it
    // before that happens.
    std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void PlatformBridge::ScheduleLocalNotification(const LocalNotification& notification) {
    DebugUtil::Log("notification {0} in {1} s: {2}: {3}", notification.Id, notification.DelayMilliseconds / 1000,
                   notification.Title, notification.Message);
}

void PlatformBridge::CancelNotification(int id) { DebugUtil::Log("notification {0} is off", id); }

}  // namespace Ferrunkit
