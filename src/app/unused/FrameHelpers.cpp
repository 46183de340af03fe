/*
 * Runs registered callbacks each frame, from a copy so that they may register more, and swaps a
 * placeholder component for its real one.
 */
#include "app/unused/FrameHelpers.h"

namespace Ferrunkit {

void GeneralUpdate::Register(Action update) {
    if (update) _updates.push_back(std::move(update));
}

void GeneralUpdate::OnFrame() {
    for (auto& update : std::vector(_updates)) update();
}

}  // namespace Ferrunkit

void LigoBehaviourBridge::OnCreate() {
    if (auto target = AddTargetComponent()) target->SetEnabled(Enabled());
    Destroy();
}
