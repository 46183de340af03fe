#pragma once
#include "app/platform/SettingsAsset.h"

// The game's places in the social network. What is left empty isn't opened or fetched.
struct SocialPages : SettingsAsset<SocialPages> {
    static constexpr const char* Path = "Settings/SocialPages";

    std::string PageUrl, PageId;  // the game's own page
    std::string GraphUrl;         // where the users' pictures are
    FIELDS(SocialPages, PageUrl, PageId, GraphUrl)
};
