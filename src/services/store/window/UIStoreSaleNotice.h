#pragma once
#include "engine/data/List.h"
#include "services/store/catalogue/SaleConfig.h"
#include "ui/window/UIWindow.h"

namespace Store {

// Tells of a sale and of how long it lasts, and leads to the shop.
class UIStoreSaleNotice : public UIWindow {
public:
    static constexpr const char *Path = "Store/UIStoreSaleNotice", *Task = "CheckShopDiscount";
    static void Open();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void Tick(float seconds) override;
    std::vector<std::string> TaskCheckNameList() const override { return {Task}; }
    void OnClickClose(Node& button);
    void OnClickGo();

    Ref<Node> _root;
    Ref<Label> _timer;
    Row<SaleConfig> _sale;
};

}  // namespace Store
