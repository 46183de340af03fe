/*
 * Gives the failure reasons their names and makes PretendStore the store that the game pays
 * through.
 */
#include "services/store/payments/PaymentService.h"

#include "services/store/payments/PretendStore.h"

const char* NameOf(PurchaseFailureReason reason) {
    // In the order of PurchaseFailureReason, whose value is the index.
    constexpr const char* names[] = {"PurchasingUnavailable", "ExistingPurchasePending", "ProductUnavailable",
                                     "UserCancelled",         "PaymentDeclined",         "Unknown"};
    return names[int(reason)];
}

PaymentService& PaymentService::OfDevice() { return PretendStore::Instance(); }
