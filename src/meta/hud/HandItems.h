#pragma once
#include <array>

#include "app/buses/EventDispatcher.h"
#include "engine/data/List.h"
#include "engine/scene/Node.h"

enum class HandType;
struct HotelItemData;

// What the waiter carries, as two buttons of the HUD that throw it away.
class HandItems : public Component {
public:
    void Clear();
    void OnTaken(const BaseEvent& event);  // both carry who, which hand, and the item
    void OnUsed(const BaseEvent& event);
    void Throw(HandType hand);

private:
    void Show(HandType hand, bool isFull, Row<HotelItemData> item);

    std::array<Row<HotelItemData>, 2> _items;
};
