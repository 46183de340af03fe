#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Delegate.h"

namespace Ferrunkit {

struct DeviceFacts {
    enum { Desktop, Android, IPhone } Kind = Desktop;
    int Megahertz = 0, Megabytes = 0;  // 0: not known
    bool HasNotch = false;
};

// What a player sends to friends by the social network's messenger.
struct MessengerCard {
    std::string LinkUrl, ImageUrl, PageId, Title, SubTitle, ButtonText;
};

// What a player hands to an application of their choice.
struct SharedPost {
    std::string Title, Subject, Text;
    std::string File;  // the whole path of what is attached; "": nothing
};

// What the system shows while the game isn't running: with its standard sound, without a large icon or buttons.
struct LocalNotification {
    int Id = 0;  // it takes the place of a pending one with the same
    int64_t DelayMilliseconds = 0;
    int64_t RepeatMilliseconds = 0;  // 0: it comes once
    std::string Title, Message;
    std::string Channel = "default";
    uint32_t AccentColor = 0xff4444ff;  // red, green, blue, alpha
    bool HasSound = true, Vibrates = true, HasLights = true;
};

// What the game asks of the machine beyond the engine. This is the form for a desktop, which has no store, no social
// app and no adverts of its own; a test puts a form in place that writes down what it is asked.
class PlatformBridge {
public:
    static PlatformBridge& Instance();
    static void Use(std::unique_ptr<PlatformBridge> other);  // until the game ends
    virtual ~PlatformBridge() = default;

    virtual std::string GetVersionName();
    virtual int GetVersionCode();
    virtual std::string GetDeviceType() { return "Desktop"; }
    virtual std::string GetDeviceId();  // made up once, then kept with the player's preferences
    virtual std::string GetAdvertisingId() { return ""; }

    virtual DeviceFacts GetFacts() { return {}; }
    virtual bool IsNetworkReachable();  // there is a line that leads out of this machine
    virtual void KeepAwake();
    Action OnLowMemory;  // for a form to call, or by hand: the game lets go of what it doesn't need now
    virtual void SetFrameRate(int frames);
    // A desktop's windows are as large as the player likes.
    virtual void SetResolution(int /*width*/, int /*height*/) {}

    virtual void SetReportUserId(const std::string& id);  // goes with reports of crashes

    virtual bool OpenPage(const std::string& address);  // in the system's browser: web pages and mail addresses
    virtual bool OpenFile(const std::string& path);     // a picture, in the application that shows such
    // An address of the web as it is; for a name, that of the page which comes with the game; else "".
    static std::string FindPage(const std::string& address);
    virtual void Copy(const std::string& text);
    virtual std::string Paste();

    bool HasNotificationSettings() { return GetFacts().Kind != DeviceFacts::Desktop; }
    virtual bool IsUserNotificationEnabled() { return false; }
    virtual void OpenNotificationSettings() {}
    virtual void ScheduleLocalNotification(const LocalNotification& notification);
    virtual void CancelNotification(int id);
    virtual void CancelPendingNotifications() {}
    virtual void ClearShownNotifications() {}

    virtual bool IsFacebookInstalled() { return false; }
    virtual void OpenFacebookPage(const std::string& address, const std::string& /*pageId*/) { OpenPage(address); }
    virtual bool FBMessagerShare(const MessengerCard&) { return false; }  // true: the messenger has taken over
    virtual bool OpenShareSheet(const SharedPost&) { return false; }      // true: the system has taken over
    virtual void RequestInAppUpdate() {}
    virtual void PrepareInAppReview() {}
    virtual bool OpenInAppReview() { return false; }  // true: the store has taken over
    virtual void RequestAndLoadInterstitialAd() {}

private:
    bool _hasLine = false;
    double _nextLineCheck = 0;  // seconds since the start
};

}  // namespace Ferrunkit
