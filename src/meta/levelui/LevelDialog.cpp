#include "meta/levelui/LevelDialog.h"

#include "player/HotelUtils.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"

void PlayClickSound() { AudioManager::PlaySound("sfx_ui_Common_ClickButton"); }
void PlayCancelSound() { AudioManager::PlaySound("sfx_ui_Common_Cancel"); }

void LevelDialog::OpenAsTab() {
    ShowUI();
    OnOpenWindow({});
}

void LevelDialog::Appear(Action onDone) {
    constexpr float fadeSeconds = 0.16f;
    if (std::exchange(_isClosing, false)) EnableMask(false);
    Graphic& shade = *GetItem<Graphic>("Shade");
    Tween::CompleteAll(shade);
    Tween::Fade(shade, std::exchange(shade.Tint.A, 0), fadeSeconds);
    CommonUtils::TweenOpen(FindObj("Root"), std::move(onDone));
}

void LevelDialog::Dismiss(Action beforeClose) {
    if (std::exchange(_isClosing, true)) return;
    EnableMask(true);
    auto close = [this, beforeClose] {
        beforeClose();
        DismissNow();
    };
    Disappear({this, close});
}

void LevelDialog::Disappear(Action onDone) { CommonUtils::TweenClose(FindObj("Root"), std::move(onDone), true); }

void LevelDialog::DismissNow() {
    _isClosing = true;
    if (IsOpen()) CloseWindowWithinUIMgr(true);  // else its path may be another window's by now
}

void LevelDialog::ApplyTheme() { HotelUtils::SetUIBgTheme(FindObj("Root/BGGroup")); }

Ref<Node> LevelDialog::OnClick(std::string_view path, Action action) {
    auto unlessClosing = [this, action](Node&) {
        if (!_isClosing) action();
    };
    return BindClick(path, {this, unlessClosing}, nullptr, false);
}
