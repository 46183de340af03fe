#include "services/share/ShareSheet.h"

#include <fstream>
#include <iterator>

#include "engine/scene/World.h"
#include "engine/ui/Graphic.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(ShareSheet, ShareSheet::Path)

static void ShowPlain(Label& label, const std::string& text) {
    label.RichText = false;
    label.SetText(text);
}

void ShareSheet::Offer(const Ferrunkit::SharedPost& post, const std::string& linkPicture) {
    auto& platform = Ferrunkit::PlatformBridge::Instance();
    if (platform.OpenShareSheet(post)) return;
    platform.Copy(post.Text);
    bool isAside = UIManager::Instance().IsWindowOpen(Path);
    std::string picture = post.File.empty() ? linkPicture : post.File;
    auto sheet = UIManager::Instance().OpenWindow(Path, UIWindowType::SystemPopupTip, {post.Text, picture});
    if (sheet && !isAside) World::Instance().TellPause(true);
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
    std::string text = args.Get<std::string>(0);
    std::erase(text, '\r');
    ShowPlain(*GetItem<Label>("Root/Parts/Words/Text"), text);
    ShowPicture(args.Get<std::string>(1));
    Appear();
}

void ShareSheet::OnCloseWindow(bool) { World::Instance().TellPause(false); }

void ShareSheet::ShowPicture(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    TexturePtr picture = Texture::FromFile(std::string(std::istreambuf_iterator<char>(stream), {}));
    FindObj("Root/Parts/Picture")->SetActive(picture != nullptr);
    if (!picture) return;
    GetItem<Image>("Root/Parts/Picture/Print/Photo")->SetSprite(Sprite::Whole(picture));
    ShowPlain(*GetItem<Label>("Root/Parts/Picture/Text"), file);
}
