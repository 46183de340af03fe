#pragma once
#include "engine/core/Singleton.h"

// Where things are bought for money.
class StoreModel : public Singleton<StoreModel> {
public:
    // By a row of the shop's table. How it ends is told on the bus: HOTEL_PURCHASE_SUCCESS or OnPurchaseFailOrCancel.
    void Purchase(int shopId);
};

namespace Store {

// What the shop has on offer.
class Model : public Singleton<Model> {
public:
    void RequestActivityInfosFromServer();  // its sales
    bool HasDiscount() const;
    bool CanClaimFree() const;
};

// The shop's window. OnUIStoreWindowClose tells of its end.
class UIStore {
public:
    static bool IsThere();                           // no button leads to it before
    static void Open(bool isContinueCheck = false);  // home's queue goes on afterwards
};

}  // namespace Store
