#pragma once
#include <optional>

#include "config/core/GameTables.h"
#include "ui/window/UIWindow.h"

// Where the pretend store asks the player: the product, its price, and that no money is taken.
class PaymentSheet : public UIWindow {
public:
    static constexpr const char* Path = "Store/PaymentSheet";
    enum class Choice { Buy, Cancel, Decline };

    // The choice stays as it is when the sheet is closed from outside.
    static Routine Ask(Row<HotelShopConfig> product, std::string price, Choice& choice);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;

    std::optional<Choice> _choice;
};
