#pragma once
#include <map>
#include <string>
#include <vector>

#include "app/platform/PlatformBridge.h"

// A telephone, which writes down what the game asks of it. Put it in place in BeforeEachStart, or at any time later.
struct TestPhone : Ferrunkit::PlatformBridge {
    static TestPhone& Use(int version = 1) {
        auto phone = std::make_unique<TestPhone>();
        TestPhone& used = *phone;
        used.Version = version;
        PlatformBridge::Use(std::move(phone));
        return used;
    }

    int Version = 1;
    bool AllowsNotifications = false;
    int SettingsOpened = 0;
    std::map<int, Ferrunkit::LocalNotification> Pending;
    std::vector<std::string> Pages;

    Ferrunkit::DeviceFacts GetFacts() override { return {.Kind = Ferrunkit::DeviceFacts::Android}; }
    int GetVersionCode() override { return Version; }
    bool IsNetworkReachable() override { return true; }
    bool IsUserNotificationEnabled() override { return AllowsNotifications; }
    void OpenNotificationSettings() override { ++SettingsOpened; }
    void ScheduleLocalNotification(const Ferrunkit::LocalNotification& one) override { Pending[one.Id] = one; }
    void CancelPendingNotifications() override { Pending.clear(); }
    bool OpenPage(const std::string& address) override {
        Pages.push_back(address);
        return true;
    }
};
