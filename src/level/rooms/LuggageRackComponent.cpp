/*
 * Keeps the luggage in a queue, oldest first, and shows as much of it as there are pictures.
 * Guests add to the back through PutOnRack, and a worker with a free hand takes from the front
 * when the work is done. The queue decides what is there and the places only picture it, so a
 * piece that found no place is still kept and fetched.
 */
#include "level/rooms/LuggageRackComponent.h"

#include "engine/ui/Graphic.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/staff/Employee.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<LuggageRackComponent>(eHotelComponentType::LuggageRack)};

Ref<LuggageRackComponent> LuggageRackComponent::GetLuggageRack() {
    Ref<HotelBaseComponent> rack = MapBaseController().GetComponentByType(eHotelComponentType::LuggageRack);
    return rack ? rack->As<LuggageRackComponent>() : nullptr;
}

void LuggageRackComponent::AddEventListener() {
    HotelBaseComponent::AddEventListener();
    AddEvent(EventEnum::HOTEL_NEEDITEM, {this, &LuggageRackComponent::OnNeedItem});
}

// The pictures change their order as they are used, so their places are taken once for each look.
void LuggageRackComponent::OnInitData() {
    Ref<Node> items = CurLevelTrans ? CurLevelTrans->Find("Items") : nullptr;
    if (items != _items) {
        _items = items;
        _places.clear();
        for (const Ref<Image>& picture : items ? items->GetAll<Image>() : std::vector<Ref<Image>>()) {
            _places.push_back({picture, nullptr});
        }
    }
    for (Place& place : _places) place.Clear();
}

void LuggageRackComponent::Reset() {
    HotelBaseComponent::Reset();
    _luggages.clear();
    for (Place& place : _places) place.Clear();
}

void LuggageRackComponent::Place::Clear() {
    Luggage = nullptr;
    Picture->Host().SetActive(false);
}

void LuggageRackComponent::OnGuestArrived(Ref<Guest> guest, Action callBack) {
    if (!guest) return;
    PutOnRack(guest->Luggage);
    callBack();
}

void LuggageRackComponent::PutOnRack(Row<HotelItemData> luggage) {
    if (!luggage) return;
    _luggages.push_back(luggage);
    Place* place = GetFreePlace();
    if (!place) return;
    place->Luggage = luggage;
    place->Picture->SetSprite(luggage->GetSprite());
    place->Picture->Host().SetFirst();
    place->Picture->Host().SetActive(true);
}

// The first of the last free ones in a row: new luggage goes on behind the old, and fills gaps only at the end.
LuggageRackComponent::Place* LuggageRackComponent::GetFreePlace() {
    // Of four places with 0 and 1 taken, 3 is passed over because 2 is free, and 2 is chosen
    // because 1 is taken. With 1 to 3 taken, the search goes down to 0.
    for (size_t i = _places.size(); i-- > 0;) {
        if (!_places[i].Luggage && (i == 0 || _places[i - 1].Luggage)) return &_places[i];
    }
    return nullptr;
}

eCanWorkReason LuggageRackComponent::CheckCanWork(Ref<Employee> worker) {
    // A question without a worker is answered with NoWork, even when luggage is waiting.
    if (_luggages.empty() || !worker) return eCanWorkReason::NoWork;
    return worker->IsFullGoods() ? eCanWorkReason::HandsNotFree : eCanWorkReason::OK;
}

void LuggageRackComponent::WorkDone() {
    // This needs Worker, so it runs before the base class closes the work.
    TakeFromRack();
    HotelBaseComponent::WorkDone();
}

void LuggageRackComponent::TakeFromRack() {
    if (_luggages.empty() || !Worker) return;
    Row<HotelItemData> oldest = _luggages.front();
    _luggages.pop_front();
    Worker->TakeItem(oldest);
    // Places are matched by the item's row, so of two equal pieces the one with the lower index is
    // cleared. A piece that was not shown may have no match.
    auto place = std::ranges::find(_places, oldest, &Place::Luggage);
    if (place != _places.end()) place->Clear();
}

void LuggageRackComponent::OnNeedItem(const BaseEvent& event) {
    // The event carries an item's id. The queue is searched and not the places, so luggage that
    // isn't shown brings the hint too.
    auto isNeeded = [&](const Row<HotelItemData>& luggage) { return luggage->ItemId == event.Get<int>(); };
    if (std::ranges::any_of(_luggages, isNeeded)) PlayHint();
}
