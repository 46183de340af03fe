#include "events/egghunt/UIStoreBuy.h"

#include "engine/data/Format.h"
#include "events/egghunt/Model.h"
#include "player/wallet/Currencies.h"
#include "services/store/window/UIStore.h"

namespace Easter2022 {

WINDOW_CLASS_AT(UIStoreBuy, UIStoreBuy::Path)

void UIStoreBuy::Open(const SpritePtr& icon, int count, int price, const std::string& title, const std::string& desc,
                      Action onConfirm) {
    Ref<UIStoreBuy> window = Model::Instance().Open<UIStoreBuy>(Path);
    if (!window) return;
    window->GetItem<Label>("Root/Title/Text")->SetText(title);
    window->GetItem<Label>("Root/Desc")->SetText(desc);
    window->GetItem<Image>("Root/Icon")->SetSprite(icon);
    window->GetItem<Label>("Root/Icon/Count")->SetText(Format("x{0}", count));
    window->GetItem<Label>("Root/ButtonGroup/BtOk/Text")->SetText(std::to_string(price));
    window->_hasEnough = HotelDiamondModel::Instance().DiamondNumber() >= price;
    window->_onConfirm = std::move(onConfirm);
}

void UIStoreBuy::OnClickConfirm() {
    if (!_hasEnough) return Store::UIStore::Open(false);
    Dismiss();
    _onConfirm();
}

}  // namespace Easter2022
