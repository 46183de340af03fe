#include "events/coloring/paint/input/TouchControl.h"

#include "engine/scene/Clock.h"
#include "events/coloring/paint/GameController.h"

namespace ColorSubMoudle {

PicturePad& PicturePad::AddTo(Canvas& canvas) {
    Node& node = canvas.Host().AddChild("PicturePad");
    node.SetFirst();
    node.Fill();
    return node.Add<PicturePad>();
}

bool PicturePad::IsCoveredAt(const Ref<PicturePad>& pad, Vec2 screen) {
    if (!pad) return false;
    std::vector<Ref<Node>> hits = Input::Instance().HitTest(screen);
    return !hits.empty() && hits.front().Get() != &pad->Host();
}

float PicturePad::WheelAxis() const {
    constexpr float AxisANotch = 0.1f, Fastest = 0.5f;
    return _wheelFrame == Clock::Instance().Frame() ? std::clamp(_notches * AxisANotch, -Fastest, Fastest) : 0;
}

void PicturePad::OnWheel(PointerEvent& event) {
    _notches = event.Wheel;
    _wheelFrame = Clock::Instance().Frame();
}

void TouchControl::OnFrame() {
    if (!gameController->TakesTouches() || !ControlEnabled || StopUpdate) {
        _mayBeTap = false;
        return;
    }
    const Input& input = Input::Instance();
    Vec2 pointer = input.PrimaryPosition();
    if (input.PrimaryDown()) {
        _mouseStartPosition = pointer;
        _mayBeTap = !PicturePad::IsCoveredAt(Pad, pointer);
    }
    if (input.Touches().size() > 1) _mayBeTap = false;
    if (!input.PrimaryUp() || !_mayBeTap || Distance(_mouseStartPosition, pointer) >= maxDragDistance) return;
    Vec3 world = ColorCamera->ScreenToWorld(pointer);
    gameController->Tapped(int(world.X), int(world.Y));
}

}  // namespace ColorSubMoudle
