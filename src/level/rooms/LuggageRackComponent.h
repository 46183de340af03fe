#pragma once
#include <deque>

#include "level/facilities/HotelBaseComponent.h"

class Guest;

// Where guests leave their luggage, and staff fetch it in the order in which it came.
class LuggageRackComponent : public HotelBaseComponent {
public:
    LuggageRackComponent() : HotelBaseComponent(eHotelComponentType::LuggageRack) {}
    static Ref<LuggageRackComponent> GetLuggageRack();  // the map's, or none

    void Reset() override;
    void OnGuestArrived(Ref<Guest> guest, Action callBack = nullptr);
    void PutOnRack(Row<HotelItemData> luggage);  // it takes more than it can show
    const std::deque<Row<HotelItemData>>& Luggages() const { return _luggages; }

private:
    struct Place {
        Ref<Image> Picture;
        Row<HotelItemData> Luggage;
        void Clear();
    };
    void AddEventListener() override;
    void OnInitData() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkDone() override;
    void OnNeedItem(const BaseEvent& event);
    void TakeFromRack();
    Place* GetFreePlace();

    std::deque<Row<HotelItemData>> _luggages;
    Ref<Node> _items;
    std::vector<Place> _places;
};
