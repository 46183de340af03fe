/*
 * Construction puts a settings service in place that answers from this map and these fields. It
 * keeps a reference to the object, so later changes show at once, and the object must outlive the
 * service's last call.
 */
#pragma once
#include <map>

#include "net/remoteconfig/RemoteConfigService.h"

// A remote service with values of the test's own: remote["locale_en"] = "[]". The test's engine comes first.
struct TestRemoteConfig : std::map<std::string, std::string, std::less<>> {
    bool IsReady = true;
    std::string Error;  // of a fetch
    int Fetches = 0;

    TestRemoteConfig() { Ferrunkit::Asset::RemoteConfigService::Use(std::make_unique<Service>(*this)); }

private:
    struct Service : Ferrunkit::Asset::RemoteConfigService {
        TestRemoteConfig& Test;
        explicit Service(TestRemoteConfig& test) : Test(test) {}

        bool IsReady() override { return Test.IsReady; }
        void Fetch(double, Delegate<void(const std::string&)> onEnd) override {
            ++Test.Fetches;
            // Called before Fetch returns, with Error as it stands now.
            onEnd(Test.Error);
        }
        void Activate() override {}
        std::string GetText(std::string_view key) override {
            auto value = Test.find(key);
            return value == Test.end() ? "" : value->second;
        }
    };
};
