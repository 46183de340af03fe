#pragma once
#include <string>

#include "engine/core/Delegate.h"

namespace Tamberlo::Config {
namespace PostCard {
struct PostCard;
}
namespace EventColor {
struct Level;
}
}  // namespace Tamberlo::Config

// Turns a moment of the game into a post: a link to a page of the game's server, a picture and some words. It goes to
// the messenger, else to the social network's own dialog, else to the system's sheet. Rewards are up to the caller.
class ShareModel {
public:
    using PostCard = Tamberlo::Config::PostCard::PostCard;

    static void ShareAchievement(const std::string& name);
    static void ShareRestaurant(int mapIndex);
    static void ShareStaticRoom(const PostCard& card);
    static void ShareRoom(const PostCard& card, const std::string& uploadedUrl, const std::string& jpeg = "");
    // A picture that the game doesn't bring is for the caller to write, to the path that it is given.
    static void ShareStaticColor(const Tamberlo::Config::EventColor::Level& level,
                                 Delegate<void(const std::string& path)> saveImage);
    static void SystemInvite();  // straight to the system's sheet
    static void MessagerInvite();

    // A picture of any kind that has been uploaded.
    struct Upload {
        std::string Url, ImageName, ImagePath, Page, TitleName, Title, Message, ExtraQuery;
    };
    static void OnUploadImageSuccess(const Upload& upload);

    // The endless mode has nothing to share.
    static void EndlessScoreShare(int /*percent*/, int /*score*/, bool /*isNewRecord*/) {
        GetLocalShareImageSavePath();
    }
    static void EndlessRankShare(int /*rank*/) { GetLocalShareImageSavePath(); }

    static std::string ReplaceAppName(std::string title);  // for each %NAME
    static std::string GetLocalShareImageSavePath();       // a folder, which is there afterwards

    // Values go in as they are: callers encode them.
    static std::string CombineUrl(const std::string& page, const std::string& query);
    static std::string CombineUrlDynamicShare(const std::string& page, const std::string& query,
                                              const std::string& imgUrl, const std::string& title,
                                              const std::string& message);
    static std::string CombineImageUrl(const std::string& folder, const std::string& name);
    static std::string CombineColorImageUrl(const std::string& prefix, const std::string& levelName);
};
