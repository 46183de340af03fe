#pragma once
#include <memory>

#include "app/buses/EventDispatcher.h"
#include "engine/scene/Component.h"

class UINumberText;

namespace ChristmasCarnival {

// The counter of the event's tokens. A tap tells where they are found.
class CurrencyTag : public Component {
public:
    CurrencyTag();
    ~CurrencyTag() override;

    void SetItemID(int itemId);
    int GetNumber() const;
    void UpdateNumber(bool anim = false, float animTime = 0);
    Ref<Node> GetImageRectTransform() const { return Host().Find("Root/Image"); }
    void ShowTipBox(const std::string& text);
    void HideTipBox();

private:
    void OnCreate() override;
    void OnItemChange(const BaseEvent& event);
    void OnTap();

    int _itemId = 0;
    std::unique_ptr<UINumberText> _text;
    RoutineHandle _hiding;
};

}  // namespace ChristmasCarnival
