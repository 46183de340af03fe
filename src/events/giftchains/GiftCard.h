#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "events/giftchains/GiftEvent.h"

namespace Activity {

// One pack in the window of its chain: its chest, what it holds and costs, and its lock.
class GiftCard : public Component {
public:
    GiftCard(GiftEvent& gifts, size_t place) : _gifts(gifts), _place(place), _pack(gifts.GetGifts()[place]) {}

    void Refresh();
    void SetHint(bool isShown);  // why it is locked; it goes by itself
    Routine PlayGain();
    Routine PlayUnlock();  // at once unless it shows a lock that is no longer there

private:
    void OnCreate() override;
    void ShowItems();
    std::string DiscountText() const;
    Routine Play(std::string clip);
    Routine HideHintLater();
    Node& Part(std::string_view name) const { return *Host().FindDeep(name); }

    GiftEvent& _gifts;
    const size_t _place;
    const GiftPack _pack;  // the window outlasts its run by a moment
    RoutineHandle _hint;
};

}  // namespace Activity
