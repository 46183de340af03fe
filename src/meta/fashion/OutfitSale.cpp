/*
 * Works out whether an outfit can be sold and at what price, shows that on a card, and carries out
 * the purchase. It keeps no state of its own: diamonds, items and ownership are in the player's
 * models, and each call asks them afresh.
 */
#include "meta/fashion/OutfitSale.h"

#include "engine/ui/Graphic.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/texts/LocalizationManager.h"

bool OutfitSale::IsForSale(const Outfit& outfit) {
    return outfit.Price >= 1 && HotelFashionModel::Instance().HotelFashionIDToItemID.Has(outfit.Id);
}

int OutfitSale::Price(const Outfit& outfit) {
    if (outfit.Discount < 1) return outfit.Price;
    // The discount is in percent and the result is cut down to whole diamonds: 99 less 25 gives 99
    // - 24.75 = 74.25, so 74. A discount above 100 would go below zero and is held at 0.
    float change = float(outfit.Price) * (float(outfit.Discount) / -100.f);
    return std::max(int(float(outfit.Price) + change), 0);
}

bool OutfitSale::CanAfford(const Outfit& outfit) {
    return HotelDiamondModel::Instance().DiamondNumber() >= Price(outfit);
}

void OutfitSale::ShowOffer(Node& card, const Outfit& outfit, bool isOffered) {
    isOffered = isOffered && IsForSale(outfit);
    Node &full = *card.Find("BtBuyPrice"), &reduced = *card.Find("BtBuyDiscount");
    full.SetActive(isOffered && outfit.Discount < 1);
    reduced.SetActive(isOffered && outfit.Discount >= 1);
    // Both buttons carry the full price; the reduced one adds what is really charged in CountOff.
    for (Node* button : {&full, &reduced}) button->Get<Label>("Count")->SetText(std::to_string(outfit.Price));
    reduced.Get<Label>("CountOff")->SetText(std::to_string(Price(outfit)));
    reduced.Get<Label>("Off/OffText")->SetText(Localized("UI_fashion_discount", outfit.Discount));
}

void OutfitSale::Buy(const Outfit& outfit) {
    auto& wardrobe = HotelFashionModel::Instance();
    // An outfit that is owned for a limited time can still be bought.
    bool isOwnedForGood = wardrobe.IsOwned(outfit.Id) && !wardrobe.HasTimeLeft(outfit.Id);
    if (isOwnedForGood || !IsForSale(outfit)) return;
    int price = Price(outfit);
    // A price of 0 after a full discount skips the wallet. A payment that fails ends here, before
    // the item is granted.
    if (price > 0 && !HotelDiamondModel::Instance().CostDiamond(price, ItemChangeReason::BuyFashion)) return;
    HotelItemModel::Instance().AddItem(wardrobe.HotelFashionIDToItemID.Get(outfit.Id), 1, ItemChangeReason::BuyFashion);
}
