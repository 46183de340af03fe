#pragma once
#include "app/platform/SettingsAsset.h"

// What a developer tries services with. The game comes without the credentials.
struct TestSettings : SettingsAsset<TestSettings> {
    static constexpr const char* Path = "Settings/TestSettings";

    std::string ChecksumSuffix;  // of the device id in a login
    std::string SocialToken, SocialUserId;
    std::string ShareLink;
    FIELDS(TestSettings, ChecksumSuffix, SocialToken, SocialUserId, ShareLink)
};
