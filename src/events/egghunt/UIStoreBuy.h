#pragma once
#include "engine/draw/Sprite.h"
#include "events/common/views/EventWindow.h"

namespace Easter2022 {

// Asks whether to buy tickets for diamonds. Paying is up to the caller; who has too few is shown the shop.
class UIStoreBuy : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventEaster2022/UIStoreBuy";
    static void Open(const SpritePtr& icon, int count, int price, const std::string& title, const std::string& desc,
                     Action onConfirm);

private:
    void Bind() override { OnButton("Root/ButtonGroup/BtOk", {this, &UIStoreBuy::OnClickConfirm}); }
    void OnClickConfirm();

    Action _onConfirm;
    bool _hasEnough = false;  // when it opened
};

}  // namespace Easter2022
