#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Delegate.h"

namespace Ferrunkit {

enum class NetworkStatus { Unknown = 0, NoNetwork = 1, Cellular = 2, Wifi = 3 };

// Facts of the device, for requests, analytics and support messages.
class DeviceHelper {
public:
    static std::string GetOSVersion();
    static std::string GetOSName() { return GetOSVersion(); }
    static std::string GetLocalIp() { return "0.0.0.0"; }  // it is nobody's business
    static std::string GetLanguage();                      // a tag such as "en-GB"
    static std::string GetAppVersion();
    static int64_t GetTotalMemory();  // megabytes
    static std::string GetDeviceModel();
    static std::string GetDeviceType();
    static std::string GetResolution();  // "1334 x 750"
    static std::string GetTimezone();
    static int GetPlatform() { return 3; }  // as the servers know this kind of build
    static std::string GetPlatformString() { return "Google"; }
    static std::string GetUserAgent();
    static int64_t CurrentTimeMillis();

    static float GetScreenWHRate();
    static bool IsWideScreenDevice() { return GetScreenWHRate() <= 1.5f; }
    static bool IsFullScreenIOS();  // its screen has notches, which are elsewhere when it is turned round

    // The id that the save keeps goes before the device's own.
    static std::string GetDeviceId();
    static void KeepDeviceId(Delegate<std::string()> read, Delegate<void(const std::string&)> write);

    static NetworkStatus GetNetworkStatus();
    static void SetNetworkSource(Delegate<NetworkStatus()> source);  // by whoever speaks to the servers
};

}  // namespace Ferrunkit
