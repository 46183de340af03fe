#pragma once
#include "engine/ui/Controls.h"
#include "services/store/catalogue/ItemType.h"
#include "services/store/catalogue/SaleConfig.h"

namespace Store {

// The card of one item in the shop: its picture, its diamonds, its price and its sale. As it is, that of a diamond
// pack.
class UIStoreItem : public Component {
public:
    static UIStoreItem& AddTo(Node& card, const ItemType& kind);  // of the class that shows this kind

    virtual void Init(Row<StoreItem> config);  // once

protected:
    virtual void UpdateStatus();
    virtual bool CanBuy() const;
    virtual void UpdatePrice();
    virtual void EachSecond() {}
    void UpdateButton();

    // By their paths below "Root".
    Node& Part(std::string_view path) const { return *Host().Find("Root")->Find(path); }
    void Show(std::string_view path, bool isShown) const { Part(path).SetActive(isShown); }
    void Write(std::string_view path, std::string text) const;
    void OnClick(std::string_view path, Action action);
    void ListItems(bool withDiamonds);

    Row<StoreItem> _config;
    const ItemType* _kind = nullptr;
    int _productId = 0;  // below 1: it isn't sold

private:
    void OnCreate() override;
    void OnFrame() override;

    bool IsDiscounted() const;
    void UpdateGift();
    void OnClickBuy();
    void OnClickGet();

    Row<SaleConfig> _sale;
    float _sinceRefresh = 1;
};

}  // namespace Store
