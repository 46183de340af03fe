/*
 * Shows the one of four coloured chests whose index is given, so 2 turns on Red and the others
 * off, and keeps its animator for PlayAnim. Before the first SetLook there is nothing to play.
 */
#include "events/common/views/ChestBox.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Node.h"

namespace Activity {

void ChestBox::SetLook(int chestType) {
    static constexpr const char* colours[] = {"Green", "Blue", "Red", "Purple"};
    _animator = nullptr;
    for (int type = 0; type < int(std::size(colours)); ++type) {
        Node& chest = *Host().Find(colours[type]);
        chest.SetActive(type == chestType);
        if (type == chestType) _animator = chest.Get<Animator>();
    }
}

void ChestBox::PlayAnim(const std::string& state) {
    if (_animator) _animator->Play(state);
}

}  // namespace Activity
