/*
 * Shows a guest just gained in a popup that cannot be closed in its first second, and a help
 * screen that closes on any tap.
 */
#include "meta/customguests/UIGuestReward.h"

#include "engine/ui/Graphic.h"
#include "meta/customguests/Model.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

namespace Module::CustomGuest {

WINDOW_CLASS_AT(UIGuestReward, UIGuestReward::Path)
WINDOW_CLASS_AT(UIHelp, UIHelp::Path)

Ref<UIGuestReward> UIGuestReward::ShowGuestReward(int guestId) {
    // The id travels as argument 0, where OnOpenWindow reads it.
    return UIManager::Instance().OpenWindow<UIGuestReward>(Path, UIWindowType::PopupTip, {guestId});
}

Ref<UIGuestReward> UIGuestReward::Instance() {
    return UIManager::Instance().GetOpenedWindowByPath<UIGuestReward>(Path);
}

// UIMain::ShowPurchase asks for this on each frame while the window is open, since the place
// cannot be read once it has closed.
Vec2 UIGuestReward::RewardDismissPos() const { return FindObj("Root/Item/IconImage")->Position().Flat(); }

void UIGuestReward::PrivateAwake() {
    BindClick("Root/CloseButton", [this](Node&) {
        if (_canClose) CloseWindowWithinUIMgr(true);
    });
}

void UIGuestReward::OnOpenWindow(const Args& args) {
    constexpr float shortestLook = 1;
    if (auto guest = Model::GetGuestConfig(args.Get<int>(0, 0))) {
        GetItem<Image>("Root/Item/IconImage")->SetSprite(Model::PortraitOf(*guest));
        GetItem<Label>("Root/Name")->SetText(Model::NameOf(*guest));
    }
    // Reset on each opening, or a reused window could be closed at once.
    _canClose = false;
    StartRoutine(CommonUtils::DelayWork(shortestLook, [this] { _canClose = true; }));
}

void UIHelp::PrivateAwake() {
    BindClick(Host(), [this](Node&) { CloseWindowWithinUIMgr(true); });
}

}  // namespace Module::CustomGuest
