#pragma once
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace ActiveMission {

// One of today's missions in the main window. When its bar has filled, it asks for the mission's chest.
class UIMissionItem : public Component {
public:
    // Takes the row at that place, or adds one. None when the mission can't be shown.
    static Ref<UIMissionItem> Create(Node& parent, size_t index, int id);

private:
    void Show(int id);
    void ShowChest(int boxType, bool isOpen);
    void OnFilled();

    int _id = 0;
    Tween _filling;
};

}  // namespace ActiveMission
