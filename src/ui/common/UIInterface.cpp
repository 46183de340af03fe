/*
 * Gives other code short ways to message boxes, the waiting window, pictures and layouts for pad
 * or phone. Message boxes are opened a frame late through CommonUtils::DelayFrameWork, and the
 * waiting window is opened, closed and looked up in UIManager by one name. Both ways of setting a
 * picture end in Set, which decides whether the old one stays.
 */
#include "ui/common/UIInterface.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/core/Log.h"
#include "engine/data/Text.h"
#include "engine/draw/Screen.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

using Ferrunkit::Asset::ResourcesManager;

void UIInterface::ShowMsgBox(NoticeUIData message) {
    message.IsHighSortingOrder = true;
    // A box without a close button also locks the back key, so that the player can't slip past its
    // buttons.
    message.IsLockSystemBack = !message.HasCloseButton;
    // The message is captured by value, as the caller's copy may be gone when the box opens.
    Routines::Start(CommonUtils::DelayFrameWork(1, [=] { CommonUtils::OpenCommonConfirmWindow(message); }));
}

void UIInterface::ShowMsgBoxWithTexture(const UIMsgBoxController::PopupInfo& message) {
    Routines::Start(CommonUtils::DelayFrameWork(1, [=] { UIMsgBoxWithTextureController::Popup(message); }));
}

// No name clears the image, but a name whose sprite wasn't found leaves the old picture in place.
static void Set(const Ref<Image>& image, bool isNamed, const SpritePtr& sprite) {
    if (image && (sprite || !isNamed)) image->SetSprite(sprite);
}

void UIUtils::SetImage(const Ref<Image>& image, const std::string& path) {
    Set(image, !path.empty(), path.empty() ? nullptr : ResourcesManager::Instance().LoadResource<Sprite>(path));
}

void UIUtils::SetAtlasImage(const Ref<Image>& image, const std::string& atlasName, const std::string& spriteName) {
    bool isNamed = !atlasName.empty() && !spriteName.empty();
    Set(image, isNamed, isNamed ? ResourcesManager::Instance().GetSpriteVariant(atlasName, spriteName) : nullptr);
}

void Global::ShowUIWaiting(float timeOut, Action onTimeOut) {
    UIManager::Instance().OpenWindow(UINameConst::UIWaiting, UIWindowType::PopupTip, {timeOut, 0, onTimeOut});
}

void Global::HideUIWaiting() { UIManager::Instance().CloseWindow(UINameConst::UIWaiting, true); }

bool Global::IsUIWaiting() { return UIManager::Instance().IsWindowOpen(UINameConst::UIWaiting); }

std::string Global::GetSignResName(std::string_view kind) {
    // "prize" gives "ui_public_pic_prize_bg"; a kind other than these two gives an empty name.
    return kind == "prize" || kind == "new" ? Format("ui_public_pic_{0}_bg", kind) : "";
}

void Global::SetLocal(Node& root) {
    // The label's present text serves as the key, so this belongs before anything else writes to
    // the labels. A second run would look up the translated text.
    for (const Ref<Label>& label : root.GetAll<Label>()) label->SetText(Localized(Trim(label->Text())));
}

// Compares in whole numbers, for a screen held upright: 1536 by 2048 is a pad (20480 < 24576),
// 1080 by 1920 isn't (19200 > 17280), and exactly 10 by 16 isn't either.
bool Global::IsPadScreen() { return Screen::Instance().Height * 10 < Screen::Instance().Width * 16; }

Ref<Node> Global::GetParObjByPlatform(Node& parent, std::string_view padName, std::string_view phoneName) {
    Ref<Node> shown = parent.Find(padName), hidden = parent.Find(phoneName);
    // After the swap, shown is the child that fits the screen. It may be null, and the other one
    // is switched off all the same.
    if (!IsPadScreen()) std::swap(shown, hidden);
    if (shown) shown->SetActive(true);
    if (hidden) hidden->SetActive(false);
    return shown;
}

void Global::FitIphoneXTransform(Node& node) {
    constexpr float notch = 50;
    // The shift is relative: each call moves the node down by another 50, so call it once for each
    // placement.
    node.SetLocalPosition(node.LocalPosition() - Vec3(0, notch));
}
