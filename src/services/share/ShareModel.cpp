/*
 * Builds each post from a picture, translated words and a link, and hands it to an outlet. A
 * picture from the resources is first copied into the player's folder, unless a file of that name
 * is there, and several kinds of post end at once without it. The link comes from the CombineUrl
 * functions, which encode nothing themselves. The finished post goes through ShareLink, which
 * tries the outlets in turn; only the system invite takes the sheet directly.
 */
#include "services/share/ShareModel.h"

#include <cctype>
#include <filesystem>

#include "app/core/DebugUtil.h"
#include "app/platform/Settings.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "config/events/CraftConfigs.h"
#include "config/features/HomeConfigs.h"
#include "engine/data/Files.h"
#include "engine/draw/Texture.h"
#include "net/APIManager.h"
#include "net/account/FacebookManager.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "services/binding/SocialPages.h"
#include "services/share/ShareSheet.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;

// --- Links ----------------------------------------------------------------------------------------------------------

static std::string FormEncoded(std::string_view text) {
    constexpr std::string_view Plain = "-_.*", Digits = "0123456789ABCDEF";
    std::string encoded;
    for (char letter : text) {
        // Through an unsigned byte, since isalnum is undefined for the negative values that a
        // signed char gives from 0x80 up. Those bytes are escaped one by one: é is C3 A9 in UTF-8
        // and becomes %C3%A9, as 0xC3 / 16 is 12, the digit C, and the rest is 3.
        auto byte = uint8_t(letter);
        if ((byte < 0x80 && std::isalnum(byte)) || Plain.find(letter) != Plain.npos) {
            encoded += letter;
        } else if (letter == ' ') {
            encoded += '+';
        } else {
            encoded += {'%', Digits[byte / 16], Digits[byte % 16]};
        }
    }
    return encoded;
}

// The query needs no mark in front, since the locale precedes it: for the page share, map=map3 is
// appended as &map=map3.
std::string ShareModel::CombineUrl(const std::string& page, const std::string& query) {
    const std::string& server = Ferrunkit::Network::API::APIManager::Instance().ServerAddress();
    return Format("{0}/landing_page/{1}?locale={2}&{3}", server, page,
                  LocalizationManager::Instance().GetCurrentLocale(), query);
}

std::string ShareModel::CombineUrlDynamicShare(const std::string& page, const std::string& query,
                                               const std::string& imgUrl, const std::string& title,
                                               const std::string& message) {
    return Format("{0}&imgUrl={1}&title={2}&msg={3}", CombineUrl(page, query), imgUrl, title, message);
}

// No slash is put before share, so the resource server's address has to end in one.
std::string ShareModel::CombineImageUrl(const std::string& folder, const std::string& name) {
    return Format("{0}share/{1}/{2}.jpg", ConfigurationController::Instance().ResServerUrl(), folder, name);
}

std::string ShareModel::CombineColorImageUrl(const std::string& prefix, const std::string& levelName) {
    return Format("{0}share/{1}_level_{2}.jpg", ConfigurationController::Instance().ResServerUrl(), prefix, levelName);
}

std::string ShareModel::ReplaceAppName(std::string title) {
    const std::string name = Localized("&key.NAME");
    for (std::string_view mark : {"%NAME", "％NAME"}) {
        // The search goes on behind the inserted name. From its start, a name that contains the
        // mark would be replaced without end.
        for (size_t at = title.find(mark); at != title.npos; at = title.find(mark, at + name.size())) {
            title.replace(at, mark.size(), name);
        }
    }
    return title;
}

// --- Pictures -------------------------------------------------------------------------------------------------------

static constexpr const char* ImageFolder = "ShareImages";

std::string ShareModel::GetLocalShareImageSavePath() {
    std::error_code ignored;  // whoever writes there finds out
    auto folder = std::filesystem::absolute(Files::Path(Folder::Player, ImageFolder), ignored);
    std::filesystem::create_directories(folder, ignored);
    return folder.string() + '/';
}

namespace {

// The picture of a post, as a file of the player's. Its name may come from a server's table: one that isn't a plain
// file name has no file.
class ShareImage {
public:
    explicit ShareImage(std::string name) : Name(std::move(name)) {}
    const std::string Name;

    bool IsPlain() const { return !Name.empty() && Name.find_first_of("/\\") == Name.npos; }
    bool Exists() const { return IsPlain() && Files::Has(Folder::Player, File()); }
    std::string Path() const { return IsPlain() ? ShareModel::GetLocalShareImageSavePath() + Name + ".jpg" : ""; }
    bool Write(std::string_view jpeg) const {
        return IsPlain() && Files::Write(Folder::Player, File(), jpeg) == FileResult::Done;
    }

    // The file is there afterwards, if it was before or this folder of resources has such a picture.
    bool TakeFrom(const std::string& resources) const {
        // A file from an earlier post wins, so a changed resource of the same name isn't copied
        // over it.
        if (Exists()) return true;
        TexturePtr picture =
            Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Texture>(resources + Name, false);
        return picture && Write(picture->Read().EncodeJpeg());
    }
    bool Require(const std::string& resources = "Share/") const {
        if (TakeFrom(resources)) return true;
        DebugUtil::LogError("Load share image fail : {0}", Name);
        return false;
    }

private:
    std::string File() const { return Format("{0}/{1}.jpg", ImageFolder, Name); }
};

struct LinkPost {
    std::string ImageName, ImagePath, Title, Message, Link, ImageUrl;
};

}  // namespace

// --- Outlets --------------------------------------------------------------------------------------------------------

static void ShareBySheet(const LinkPost& post) {
    ShareSheet::Offer({.Title = post.Title, .Subject = post.Title, .Text = post.Message}, {post.Link, post.ImagePath});
}

// The messenger comes first and ends the matter if it takes the post. Otherwise the feed dialog
// needs the network's app, and without that the post goes to the sheet. Only the sheet uses
// ImagePath; the other two get the picture's web address.
static void ShareLink(const LinkPost& post) {
    const std::string button = Localized("&key.UI_button_playnow"), &pageId = SocialPages::Instance().PageId;
    DebugUtil::Log("Share :  {0}\n{1}\n{2}\n{3}\n{4}\n{5}\n{6}\n{7}", post.ImageName, post.ImagePath, post.Title,
                   post.Message, button, post.Link, post.ImageUrl, pageId);
    AdLogicManager::Instance().SetSpecialOrder();
    auto& network = Ferrunkit::Account::FacebookManager::Instance();
    if (network.MessangerShare(post.Link, post.ImageUrl, pageId, post.Title, post.Message, button)) return;
    if (!Ferrunkit::PlatformBridge::Instance().IsFacebookInstalled()) return ShareBySheet(post);
    network.FeedShare(post.Link, post.ImageName, post.Message, post.ImageUrl);
}

// --- What is shared -------------------------------------------------------------------------------------------------

void ShareModel::ShareAchievement(const std::string& name) {
    // One picture serves all achievements. The name is encoded for the link only; the title takes
    // it as it is.
    ShareImage image("share_achievement_1");
    if (!image.Require()) return;
    ShareLink({image.Name, image.Path(), Localized("&key.UI_share_achievement_title", name),
               Localized("&key.UI_share_achievement_msg"), CombineUrl("achivements", "name=" + FormEncoded(name)),
               CombineImageUrl("achievement", image.Name)});
}

// For map 3 the picture is share_level_3, the link says map=map3 and the web address ends in
// share/map3/share_level_3.jpg.
void ShareModel::ShareRestaurant(int mapIndex) {
    ShareImage image(Format("share_level_{0}", mapIndex));
    if (!image.Require()) return;
    std::string map = Format("map{0}", mapIndex);
    ShareLink({image.Name, image.Path(), Localized("&key.UI_share_unlock_restaurant_title"),
               Localized("&key.UI_share_unlock_restaurant_msg"), CombineUrl("share", "map=" + map),
               CombineImageUrl(map, image.Name)});
}

void ShareModel::ShareStaticRoom(const PostCard& card) {
    ShareImage image(card.ShareImage);
    // A miss in the first folder is silent, because the second may have the picture; only a miss
    // in both is logged and ends the post.
    if (!image.TakeFrom("Share/") && !image.Require("Textures/Postcard/")) return;
    ShareLink({image.Name, image.Path(), Localized(card.ShareTitle), Localized(card.ShareDesc),
               CombineUrl("share", Format("map={0}", card.RoomId.front())), CombineImageUrl("share", image.Name)});
}

void ShareModel::ShareRoom(const PostCard& card, const std::string& uploadedUrl, const std::string& jpeg) {
    // The prefix keeps this photo apart from the card's static picture. Under the same name,
    // TakeFrom would find it and ShareStaticRoom would post the photo.
    ShareImage photo("photo_" + card.ShareImage);
    // Without a photo, or if writing fails, the path stays empty and the post still goes out with
    // the uploaded address.
    std::string path = !jpeg.empty() && photo.Write(jpeg) ? photo.Path() : "";
    std::string title = Localized(card.ShareTitle), message = Localized(card.ShareDesc);
    std::string link = CombineUrlDynamicShare("activity_share", "name=roomshare", FormEncoded(uploadedUrl),
                                              FormEncoded(title), FormEncoded(message));
    ShareLink({card.ShareImage, path, title, message, link, uploadedUrl});
}

void ShareModel::ShareStaticColor(const Tamberlo::Config::EventColor::Level& level,
                                  Delegate<void(const std::string&)> saveImage) {
    ShareImage image(level.ShareImage);
    // The caller is asked for the picture only when there is neither a file nor a resource. A name
    // that isn't plain has no path to give it, and the post goes out either way.
    if (!image.TakeFrom("Share/") && image.IsPlain()) saveImage(image.Path());
    ShareLink({image.Name, image.Path(), Localized(level.ShareTitle), Localized(level.ShareDesc),
               CombineUrl("share", "map=color_" + level.LevelName), CombineColorImageUrl("share", level.LevelName)});
}

void ShareModel::OnUploadImageSuccess(const Upload& upload) {
    // ExtraQuery follows directly, so one that isn't empty has to bring its own &. A title name of
    // Blue Room gives name=Blue+Room, and the address is encoded here but stays plain as the
    // post's picture.
    std::string query =
        Format("name={0}&imgUrl={1}{2}", FormEncoded(upload.TitleName), FormEncoded(upload.Url), upload.ExtraQuery);
    ShareLink(
        {upload.ImageName, upload.ImagePath, upload.Title, upload.Message, CombineUrl(upload.Page, query), upload.Url});
}

static void InviteBy(void (*outlet)(const LinkPost&)) {
    ShareImage image("share_invite_1");
    if (!image.Require()) return;
    // ShareLink makes this call itself but ShareBySheet doesn't, so it is made here for both.
    AdLogicManager::Instance().SetSpecialOrder();
    int reward = HotelConfigManager::Instance().HotelGlobalConfig->InviteRewardDiamond;
    outlet({image.Name, image.Path(), Localized("&key.UI_social_invite_share_title", reward),
            Localized("&key.UI_social_invite_share_msg"),
            ShareModel::CombineUrl("invite", "invite_code=" + std::to_string(Save::Common().PlayerId.Get())),
            ShareModel::CombineImageUrl("invite", image.Name)});
}

void ShareModel::SystemInvite() { InviteBy(&ShareBySheet); }
void ShareModel::MessagerInvite() { InviteBy(&ShareLink); }
