#pragma once
#include "events/specialoffers/OfferTypes.h"

struct StorageSpecialOfferTypeData;

namespace SpecialOffer {

// Whether this is the moment for which the chain waits.
bool IsTriggered(const BundleChain& rule, const Condition& condition, const StorageSpecialOfferTypeData& saved);

// Whether it is one for lost levels of the kind that the player is at, extreme or not.
bool IsForDefeatsInThisMode(const BundleChain& rule);

}  // namespace SpecialOffer
