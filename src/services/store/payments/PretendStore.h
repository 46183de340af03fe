#pragma once
#include "app/core/Manager.h"
#include "config/core/GameTables.h"
#include "services/store/payments/PaymentService.h"

// The store of a desktop, which has none: it sells all that the shop's table lists, asks the player on a sheet, and
// takes no money. What is paid stays on its books, which lie in the same file as the save, until the game has heard of
// it: so no way of ending the game loses a purchase or doubles one.
class PretendStore : public Manager<PretendStore>, public PaymentService {
public:
    static constexpr const char* TypeName = "PretendStore";
    float AnswerDelay = 0.3f;  // real seconds from the player's choice until the game hears of it

    bool IsInitialized() override { return !GetAllProductInfo().empty(); }
    const std::vector<StoreProduct>& GetAllProductInfo() override;
    void PurchaseProduct(const std::string& productId, Result onResult, const std::string& attribution,
                         const std::string& payload) override;
    std::string GetPayload(const std::string& productId) const override;
    void DeliverUnanswered(Result onResult) override;

private:
    struct Order {
        std::string ProductId, Attribution, Payload, TransactionId;
    };

    void InitImmediately() override;
    Row<HotelShopConfig> RowOf(const std::string& productId) const;
    Routine Sell(Order order, Result onResult);
    void Book(Order& order);
    void Deliver(const Order& order, const Result& onResult);
    void Refuse(const Order& order, PurchaseFailureReason reason, const Result& onResult);
    void KeepBooks() const;

    Rows<HotelShopConfig> _table;  // that the products were made of, and the language of their prices
    std::string _language;
    std::vector<StoreProduct> _products;
    std::vector<Order> _unanswered;
    std::vector<Order> _ofEarlierRuns;
    bool _isAsking = false;
};
