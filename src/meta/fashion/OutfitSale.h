#pragma once
#include "config/features/HotelConfigs.h"
#include "engine/scene/Node.h"

// Outfits for diamonds: what a card says and what is charged come from one place.
namespace OutfitSale {

using Outfit = Tamberlo::Config::Fashion::FashionConfig;

bool IsForSale(const Outfit& outfit);  // it has a price, and an item that grants it for good
int Price(const Outfit& outfit);       // less its discount
bool CanAfford(const Outfit& outfit);

// Shows the card's button BtBuyPrice or BtBuyDiscount, or neither.
void ShowOffer(Node& card, const Outfit& outfit, bool isOffered);

void Buy(const Outfit& outfit);  // nothing is charged for one that the player has for good

}  // namespace OutfitSale
