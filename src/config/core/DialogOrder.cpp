#include "config/core/DialogOrder.h"

#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "config/ConfigText.h"
#include "config/ContentCheck.h"
#include "net/remoteconfig/ChangeableConfig.h"

static constexpr const char* Path = "Configs/CommonConfig/conflict";

static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck&) { DialogOrder(); }};

DialogOrder::DialogOrder() {
    std::string shipped = LoadText(Path);
    std::string text = Ferrunkit::Asset::ChangeableConfig::Instance().AddChangeableConfig("conflict", shipped);
    ConfigTables tables{{"order", _orders}};
    if (text != shipped && LoadTables(text, tables)) return;
    if (text != shipped) Ferrunkit::DebugUtil::LogError("the remote order of windows can't be used");
    LoadTables(shipped, tables, {.ShippedAs = Path});
}

int DialogOrder::Of(std::string_view dialog) const {
    auto row = _orders.First([&](auto& order) { return order.DialogName == dialog; });
    return row ? row->OrderId : -1;
}
