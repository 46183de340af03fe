/*
 * Asks the player about one purchase and waits for the answer inside a routine. Ask opens and
 * fills the window, then sleeps until a button has set _choice or the window is gone, and hands
 * the result back through the caller's reference. That variable must therefore live until the
 * routine ends.
 */
#include "services/store/payments/PaymentSheet.h"

#include "app/core/BackKeyGuard.h"
#include "engine/ui/Graphic.h"
#include "services/store/StoreModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(PaymentSheet, PaymentSheet::Path)

static const Registered<BackKeyGuard> NAMELESS{
    {"the store asks", [] { return UIManager::Instance().IsWindowOpen(PaymentSheet::Path); }}};

// A store knows its products by their ids and sorts alone.
static const char* SortOf(const HotelShopConfig& product) {
    using enum StoreModel::eProductType;
    switch (StoreModel::eProductType(product.ProductType)) {
        case Diamond: return "UI_payment_diamonds";
        case Bundle:
        case LimitBundle: return "UI_payment_bundle";
        case PiggyBank: return "UI_payment_piggy";
        case MonthlyCard:
        case WeeklyCard: return "UI_payment_card";
        default: return "UI_payment_offer";
    }
}

Routine PaymentSheet::Ask(Row<HotelShopConfig> product, std::string price, Choice& choice) {
    auto sheet = UIManager::Instance().OpenWindow<PaymentSheet>(Path, UIWindowType::SystemPopupTip);
    if (!sheet) co_return;
    sheet->GetItem<Label>("Root/Product/Name")->SetText(Localized(SortOf(*product)));
    sheet->GetItem<Label>("Root/Product/Id")->SetText(product->Product_Id);
    sheet->GetItem<Label>("Root/Product/Price")->SetText(price);
    // The window can be destroyed during the wait, so the handle is tested before each use, here
    // and below.
    co_await Until([&] { return !sheet || !sheet->IsOpen() || sheet->_choice; });
    if (!sheet) co_return;
    // Closed without a button, _choice is empty and the caller's own value stays: Cancel, in
    // PretendStore::Sell.
    choice = sheet->_choice.value_or(choice);
    sheet->CloseWindowWithinUIMgr(true);
}

void PaymentSheet::PrivateAwake() {
    constexpr std::pair<const char*, Choice> buttons[] = {
        {"Root/Pay", Choice::Buy}, {"Root/Cancel", Choice::Cancel}, {"Root/Decline", Choice::Decline}};
    // Each handler copies its choice, as it is called long after this loop has ended.
    for (auto& button : buttons)
        BindClick(button.first, {this, [this, choice = button.second](Node&) { _choice = choice; }});
}

void PaymentSheet::OnOpenWindow(const Args&) {
    // A window that is opened again would otherwise answer at once with the last choice.
    _choice.reset();
    CommonUtils::TweenOpen(FindObj("Root"));
}
