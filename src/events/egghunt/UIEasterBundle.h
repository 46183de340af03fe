#pragma once
#include <vector>

#include "events/common/views/EventWindow.h"
#include "events/egghunt/HuntTables.h"

namespace Easter2022 {

// The hunt's shop: bundles side by side, of which each unlocks the next.
class UIEasterBundle : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventEaster2022/UIEasterBundle";
    static void Open();

private:
    void AddEventListener() override;
    void Show(const Args& args) override;
    void OnCloseWindow(bool destroy) override;

    void MakeSlot(const EasterBundle& bundle);
    void UpdateButtons();
    void OnPurchaseSuccess(const BaseEvent& event);
    Routine ShowInChest(Row<EasterBundle> bundle);

    std::vector<Ref<Node>> _slots;  // from the first bundle on
};

}  // namespace Easter2022
