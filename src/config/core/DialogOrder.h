#pragma once
#include <string_view>

#include "config/Tables.h"
#include "engine/core/Singleton.h"

struct OrderConfig {
    int OrderId = 0;
    std::string DialogName;     // its window's path
    List<std::string> Friends;  // windows that go with it
    FIELDS(OrderConfig, OrderId, DialogName, Friends)
};

// Which window comes first when several want to open.
class DialogOrder : public Singleton<DialogOrder> {
public:
    DialogOrder();
    int Of(std::string_view dialog) const;  // -1 when it has none

private:
    Rows<OrderConfig> _orders;
};
