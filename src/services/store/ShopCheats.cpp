// The shop's tab of the cheat panel.
#include "services/store/StoreModel.h"
#include "services/store/catalogue/Catalogue.h"
#include "ui/cheats/Cheat.h"

static std::vector<DebugCfg> GetShopCfgs() {
    using Store::Model;
    // Two similar names meet here: the first six buttons act on the catalogue's Store::Model, the
    // last on StoreModel. Either is fetched only when a button runs.
    return {
        {"折扣", "Log the discounts", [](auto&) { Model::Instance().DEBUG_PrintDiscount(); }},
        {"买N送N", "Log the sales with a gift", [](auto&) { Model::Instance().DEBUG_PrintBuyGetFree(); }},
        {"打印所有", "Log all sales", [](auto&) { Model::Instance().DEBUG_PrintALL(); }},
        {"清空商店数据", "Forget today's purchases", [](auto&) { Model::Instance().DEBUG_ResetStore(); }},
        {"清空商店活动", "Forget purchases in sales", [](auto&) { Model::Instance().DEBUG_ResetSale(); }},
        {"清空免费礼包", "Bring back the free gift", [](auto&) { Model::Instance().DEBUG_ClearFree(); }},
        {"IAP状态", "Log the state of payments", [](auto&) { StoreModel::Instance().DEBUG_PrintIAP(); }},
    };
}

// Just the function's address is registered at start-up, so the buttons are built when the tab
// asks for them.
static const Registered<CheatTab> NAMELESS{{53, "商城活动", "Shop", &GetShopCfgs}};
