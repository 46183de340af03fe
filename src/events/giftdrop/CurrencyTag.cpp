/*
 * Shows how many of one item the player owns and keeps the number current. SetItemID chooses the
 * item; from then on each CHANGE_ITEM event for it reads the wallet again. The tip box is closed
 * by a timer, of which one at most is kept.
 */
#include "events/giftdrop/CurrencyTag.h"

#include "engine/ui/Graphic.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/numbers/UINumberText.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/PointerListeners.h"

namespace ChristmasCarnival {

constexpr const char* TagTip = "Root/TipBoxTop";

// Defined here because the header only declares UINumberText, and unique_ptr needs the whole type
// to destroy it.
CurrencyTag::CurrencyTag() = default;
CurrencyTag::~CurrencyTag() = default;

void CurrencyTag::OnCreate() {
    _text = std::make_unique<UINumberText>(Host(), "Root/CountText");
    HideTipBox();
    CommonUtils::AddClickListener(MakeButton(Host()), {this, &CurrencyTag::OnTap});
    EventDispatcher::Instance().AddEventListener(EventEnum::CHANGE_ITEM, {this, &CurrencyTag::OnItemChange});
}

void CurrencyTag::SetItemID(int itemId) {
    _itemId = itemId;
    UpdateNumber();
    GetImageRectTransform()->Get<Image>()->SetSprite(HotelItemModel::GetItemSprite(itemId));
}

int CurrencyTag::GetNumber() const { return HotelItemModel::Instance().ItemNumber(_itemId); }

void CurrencyTag::UpdateNumber(bool anim, float animTime) {
    if (anim) return _text->AnimateTo(GetNumber(), animTime);
    _text->SetCurrent(GetNumber());
}

void CurrencyTag::OnItemChange(const BaseEvent& event) {
    // The event's first value is the item's id; changes of other items are passed over.
    if (event.Get<int>(0) == _itemId) UpdateNumber();
}

void CurrencyTag::OnTap() {
    PlayClickSound();
    ShowTipBox(Localized("UI_Christmas_SocksTips"));
}

void CurrencyTag::ShowTipBox(const std::string& text) {
    constexpr float seconds = 4;
    Ref<Node> box = Host().Find(TagTip);
    if (!box) return;
    box->Get<Label>("Image/Text")->SetText(text);
    // Stops the earlier timer: a second tap after 3 seconds keeps the box until second 7, not 4.
    HideTipBox();
    box->SetActive(true);
    _hiding = StartRoutine(CommonUtils::DelayWork(seconds, {this, &CurrencyTag::HideTipBox}));
}

void CurrencyTag::HideTipBox() {
    _hiding.Stop();
    if (Ref<Node> box = Host().Find(TagTip)) box->SetActive(false);
}

}  // namespace ChristmasCarnival
