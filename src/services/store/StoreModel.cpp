#include "services/store/StoreModel.h"

#include "app/core/EventDispatcher.h"
#include "engine/core/Log.h"
#include "services/store/catalogue/Catalogue.h"
#include "services/store/window/UIStore.h"

void StoreModel::Purchase(int shopId) {
    NOT_BUILT("purchases");
    CommonEvent::DispatchEvent(EventEnum::OnPurchaseFailOrCancel, shopId);
}

void Store::Model::RequestActivityInfosFromServer() { NOT_BUILT("the sales of the shop"); }

bool Store::Model::HasDiscount() const {
    NOT_BUILT("the discounts of the shop");
    return false;
}

bool Store::Model::CanClaimFree() const {
    NOT_BUILT("the free gift of the shop");
    return false;
}

bool Store::UIStore::IsThere() {
    NOT_BUILT("the shop's window");
    return false;
}

void Store::UIStore::Open(bool) {
    NOT_BUILT("the shop's window");
    CommonEvent::DispatchEvent(EventEnum::OnUIStoreWindowClose);
}
