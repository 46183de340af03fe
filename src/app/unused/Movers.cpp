/*
 * Moves nodes to a reference's position or along with the pointer, and tells when a drag crosses
 * the target's edge.
 */
#include "app/unused/Movers.h"

#include "engine/ui/Canvas.h"

void PositionFollower::OnFrame() {
    if (Reference) Host().SetPosition(Reference->Position());
}

bool MBDrag::IsInTarget() const { return Target && Target->Area().Contains(Target->ToLocal(Host().Position()).Flat()); }

void MBDrag::OnDrag(PointerEvent& event) {
    auto canvas = Host().GetAbove<Canvas>();
    if (!canvas) return;
    Host().SetPosition(Vec3(canvas->ScreenToWorld(event.Position), Host().Position().Z));
    bool isIn = IsInTarget();
    if (std::exchange(_wasInTarget, isIn) != isIn) OnEnterExitTarget(isIn);
}

void MBDrag::OnEndDrag(PointerEvent&) {
    // Before the move back, since IsInTarget goes by where the host is now.
    if (Target) OnDragEnd(IsInTarget());
    Host().SetLocalPosition(Vec3());
}
