#pragma once
#include "engine/scene/Component.h"

enum class MapAppendType { Bell, Squirrel, Juicer, IceCarving, SkullBarTender, Witch };

// Marks a node of a map as a prop that moves with the work of a facility. In a template: prop="Bell 3".
class HotelMapAppendObject : public Component {
public:
    MapAppendType AppendType = MapAppendType::Bell;
    int OwnerAreaId = 0;
};
