/*
 * Offers a post to the platform's own sheet and, where that doesn't open, does its work: the text
 * is copied, the link is requested and a window shows the words and the picture. Opening that
 * window puts the game aside until it closes.
 */
#include "services/share/ShareSheet.h"

#include <fstream>
#include <iterator>

#include "app/util/TextUtils.h"
#include "engine/net/HttpClient.h"
#include "engine/ui/Graphic.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(ShareSheet, ShareSheet::Path)

// Nobody gets what is shared here, so the sheet follows the link in their place: it is how the server hears of it.
static void FollowLink(const std::string& address) {
    if (Ferrunkit::Utils::IsWebAddress(address)) HttpClient::Instance().Send({.Url = address});
}

void ShareSheet::Offer(Ferrunkit::SharedPost post, const Link& link) {
    // Kept before the link is added: the window shows the words alone, while the sheet and the
    // clipboard get both.
    const std::string words = post.Text;
    if (!link.Address.empty()) post.Text += "\r\n" + link.Address;
    auto& platform = Ferrunkit::PlatformBridge::Instance();
    if (platform.OpenShareSheet(post)) return;
    platform.Copy(post.Text);
    FollowLink(link.Address);
    const std::string& picture = post.File.empty() ? link.Picture : post.File;
    UIManager::Instance().OpenWindow(Path, UIWindowType::SystemPopupTip, {words, picture});
}

void ShareSheet::PrivateAwake() {
    for (const char* button : {"Root/OKButton", "Root/BGGroup/CloseButton"}) {
        OnClick(button, [this] {
            PlayClickSound();
            Dismiss();
        });
    }
}

void ShareSheet::OnOpenWindow(const Args& args) {
    Label& words = *GetItem<Label>("Root/Words");
    words.RichText = false;
    words.SetText(args.Get<std::string>(0));
    ShowPicture(args.Get<std::string>(1));
    LeaveGame();
}

void ShareSheet::ShowPicture(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    // A file that can't be opened reads as no bytes, and whatever gives no texture hides the print
    // instead of leaving it blank.
    TexturePtr picture = Texture::FromFile(std::string(std::istreambuf_iterator<char>(stream), {}));
    FindObj("Root/Print")->SetActive(picture != nullptr);
    if (!picture) return;
    GetItem<Image>("Root/Print/Photo")->SetSprite(Sprite::Whole(picture));
    // The path is copied into the handler, which outlives the argument.
    OnClick("Root/Print/OpenButton", [file] { Ferrunkit::PlatformBridge::Instance().OpenFile(file); });
}
