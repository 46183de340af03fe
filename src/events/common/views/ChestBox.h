#pragma once
#include <string>

#include "engine/scene/Component.h"

class Animator;

namespace Activity {

// A chest in one of four colours, on a node made from UI/EventLooks/ChestBox, at any size.
//   _chest = FindObj("Bonus/Box")->Add<Activity::ChestBox>();
class ChestBox : public Component {
public:
    void SetLook(int chestType);  // one that there isn't shows no chest, and plays nothing
    void ShowOpen(bool isOpen) { PlayAnim(isOpen ? "open_normal" : "normal"); }
    void PlayAnim(const std::string& state);  // those two, "shake" (goes on until the next one) and "open"

private:
    Ref<Animator> _animator;
};

}  // namespace Activity
