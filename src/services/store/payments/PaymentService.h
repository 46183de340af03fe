#pragma once
#include <string>
#include <vector>

#include "engine/core/Delegate.h"

// What a store sells.
struct StoreProduct {
    std::string StoreSpecificId;
    std::string LocalizedPriceString;
    std::string TransactionId;  // after a purchase
    float LocalizedPrice = 0;
};

enum class PurchaseFailureReason {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    UserCancelled,
    PaymentDeclined,
    Unknown,
};
const char* NameOf(PurchaseFailureReason reason);

// The store that takes the money. It answers on the main thread, in a later frame, and tells of each payment once.
class PaymentService {
public:
    // The product is none when the store doesn't know it; the reason only counts without success.
    using Result =
        Delegate<void(bool success, const std::string& productId, const StoreProduct* product, PurchaseFailureReason)>;

    static PaymentService& OfDevice();

    virtual bool IsInitialized() = 0;
    virtual const std::vector<StoreProduct>& GetAllProductInfo() = 0;  // none while the store can't be reached
    virtual void PurchaseProduct(const std::string& productId, Result onResult, const std::string& attribution,
                                 const std::string& payload) = 0;
    virtual std::string GetPayload(const std::string& productId) const = 0;  // of its latest purchase, in any run

    // Tells of what was paid for while the game couldn't hear of it.
    virtual void DeliverUnanswered(Result onResult) = 0;

protected:
    ~PaymentService() = default;
};
