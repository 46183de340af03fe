/*
 * Shows newly won items one after another in a single window. Each opening adds an item to the
 * queue and its callback to a chain. Closing an item plays its exit, then brings up the next one
 * or closes the window, and the whole chain runs once the window has closed.
 */
#include "meta/fashion/UIPurchaseFashionController.h"

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "player/HotelUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UIPurchaseFashionController)

bool UIPurchaseFashionController::IsOpen() {
    return UIManager::Instance().IsWindowOpen(UINameConst::UIPurchaseFashion);
}

void UIPurchaseFashionController::PrivateAwake() {
    BindClick("Root/CloseButton", {this, &UIPurchaseFashionController::OnClickClose});
}

void UIPurchaseFashionController::OnOpenWindow(const Args& args) {
    // All callers go on once the last item has been seen.
    _callback = [earlier = _callback, own = args.Get<Action>(1)] {
        earlier();
        own();
    };
    // The callback is chained before these checks, so a missing or unknown item still lets the
    // caller go on through OnCloseWindow.
    if (args.Empty()) return CloseWindowWithinUIMgr(true);
    std::string id = args.begin()->ToText();
    int itemId = CommonUtils::ToInt32(id, 0);
    if (!HotelItemModel::GetItemConfigByID(itemId)) {
        Ferrunkit::DebugUtil::LogError("UIPurchaseFashionController itemCfg null {0}", id);
        return CloseWindowWithinUIMgr(true);
    }
    _items.push_back(itemId);
    // With more than one in the queue another item is on show, and OnClickClose will get to the
    // new one.
    if (_items.size() == 1) ShowFirst();
}

void UIPurchaseFashionController::ShowFirst() {
    auto item = HotelItemModel::GetItemConfigByID(_items.front());
    if (SpritePtr picture = HotelUtils::GetCommonSprite(item->Image)) {
        GetItem<Image>("Root/Item/IconImage")->SetSprite(picture);
    } else {
        Ferrunkit::DebugUtil::LogError("异常，时装图片不存在 {0}", item->Image);
    }
    SetTerm(*GetItem<Label>("Root/Name/Text"), item->Name);
    GetComponent<Animator>()->Play("UIPurchaseFashion_appear");
    // A Settle left over from an earlier item would make the window closable too soon for this
    // one.
    StopRoutines();
    StartRoutine(Settle());
}

Routine UIPurchaseFashionController::Settle() {
    // The player can't dismiss the item for about a second, so that it is seen.
    SetClosable(false);
    co_await EndOfFrame();
    AudioManager::PlaySound("sfx_ui_Common_Ticket");
    co_await Seconds(1);
    SetClosable(true);
}

void UIPurchaseFashionController::SetClosable(bool closable) {
    FindObj("Root/TapToOpen")->SetActive(closable);
    FindObj("Root/CloseButton")->SetActive(closable);
}

void UIPurchaseFashionController::OnClickClose() {
    // Blocks a second tap during the exit animation, which would remove an item that was never
    // shown.
    SetClosable(false);
    _items.pop_front();
    // Whether more is to come is asked when the animation ends, so items that arrive during it are
    // still counted.
    Action goOn{this, [this] { _items.empty() ? CloseWindowWithinUIMgr(true) : ShowFirst(); }};
    GetComponent<Animator>()->Play("UIPurchaseFashion_disappear", goOn);
}

void UIPurchaseFashionController::OnCloseWindow(bool) {
    _items.clear();
    // The chain is taken out before it runs, so the next opening starts with an empty one, and it
    // waits for the end of the frame so that closing can finish first.
    if (_callback) Routines::Start(CommonUtils::EndOfFrameWork(std::exchange(_callback, nullptr)));
}
