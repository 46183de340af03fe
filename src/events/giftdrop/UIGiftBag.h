#pragma once
#include "events/common/views/EventWindow.h"

namespace ChristmasCarnival {

// The bundles. Its template has a cell for each row of "bundleconfig", named after the row's id.
class UIGiftBag : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventXmas2022/UIGiftBag";

    UIGiftBag();
    static void Open();
    static Ref<UIGiftBag> Get();
    static void Close();
    Ref<Node> GetGuideCellRect() const { return _lastCell ? _lastCell->Find("Plate") : nullptr; }

private:
    void Bind() override;

    Ref<Node> _lastCell;
};

}  // namespace ChristmasCarnival
