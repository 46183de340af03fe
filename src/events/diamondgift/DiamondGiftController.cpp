/*
 * Shows the diamond pack on offer and sells it. The pack is fetched once on opening and kept, so
 * that the contents, the countdown and the purchase all concern the same one even if the model
 * moves on. Buying pays first and grants second; when payment fails, the window gives way to the
 * store.
 */
#include "events/diamondgift/DiamondGiftController.h"

#include "engine/ui/Graphic.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/window/UIStore.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/Countdown.h"
#include "ui/window/UIManager.h"

namespace DiamondGift {

WINDOW_CLASS(DiamondGiftController)

static Rewards::Items ItemsOf(const DiamondGiftModel::Pack& pack) {
    return Rewards::Of(pack.Contents->Items, pack.Contents->ItemsCount);
}

void DiamondGiftController::Open(bool isAuto) {
    // The event goes out before the window looks for a pack, so it also counts openings that are
    // dismissed at once.
    ZovuzAD::SendGameEvent("DIAMONDGIFT_SHOW", "", "", "", "", isAuto);
    UIManager::Instance().OpenWindow<DiamondGiftController>(Path, UIWindowType::PopupTip);
}

void DiamondGiftController::PrivateAwake() {
    OnClick("Root/BGGroup/CloseButton", {this, &DiamondGiftController::OnClickClose});
    OnClick("Root/Button", {this, &DiamondGiftController::OnClickBuy});
}

void DiamondGiftController::OnOpenWindow(const Args&) {
    _pack = DiamondGiftModel::Instance().Current();
    // Without a pack there are no contents to read, so the window leaves before any label is
    // filled or the model is told of a showing.
    if (!_pack) return DismissNow();
    DiamondGiftModel::Instance().OnWindowShown();
    GetItem<Label>("Root/discount/Text")->SetText(Localized("UI_shop_tag_discount", _pack.Contents->Discount));
    GetItem<Label>("Root/Button/NumText")->SetText(std::to_string(_pack.Contents->DiscountPrice));
    GetItem<Label>("Root/UICurrencyGroup/Root/DiamondButton/Root/CountText")
        ->SetText(std::to_string(HotelDiamondModel::Instance().DiamondNumber()));
    ShowItems();
    Countdown::Start(*GetItem<Label>("Root/TimeText"),
                     {this, [this] { return DiamondGiftModel::Instance().TimeLeft(_pack); }},
                     {.OnEnd = {this, [this] { Dismiss(); }}});
    Appear();
}

void DiamondGiftController::ShowItems() {
    Rewards::Items items = ItemsOf(_pack);
    for (const Ref<Node>& cell : FindObj("Root/BGImage/RewardGroup")->Children()) {
        // The layout has a fixed set of cells. With three items, cells 0 to 2 are on and the rest
        // go off, and the next check keeps those from reading past the list. Items beyond the last
        // cell aren't shown, but a purchase still grants them.
        cell->SetActive(cell->Index() < items.size());
        if (!cell->IsOn()) continue;
        auto [id, count] = items[cell->Index()];
        cell->Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(id, true));
        cell->Get<Label>("NumText")->SetText(Format("x{0}", count));
    }
}

void DiamondGiftController::OnClickBuy() {
    PlayClickSound();
    auto& model = DiamondGiftModel::Instance();
    // A click can still arrive when the time has run out, so this is checked before any diamonds
    // are taken.
    if (model.TimeLeft(_pack) == 0) return Dismiss();
    if (model.Pay(_pack)) {
        // Reached only after Pay has succeeded. The items come from the kept pack, the same list
        // that ShowItems displayed.
        Rewards::GrantAndFly(ItemsOf(_pack), ItemChangeReason::Diamondgift,
                             {.From = FindObj("Root/BGImage")->Position().Flat()});
        return Dismiss();
    }
    ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "DiamondGift");
    // The store is opened from the dismissal's callback rather than straight from the click.
    Dismiss([] { Store::UIStore::Open(true); });
}

void DiamondGiftController::OnClickClose() {
    PlayCancelSound();
    Dismiss();
}

}  // namespace DiamondGift
