#pragma once
#include "engine/ui/Pointer.h"

namespace ColorSubMoudle {

class GameController;

// Lies unseen beneath all else of the play window: what comes through to it is meant for the picture.
class PicturePad : public Graphic, public TakesWheel {
public:
    static PicturePad& AddTo(Canvas& canvas);
    static bool IsCoveredAt(const Ref<PicturePad>& pad, Vec2 screen);  // never without a pad
    float WheelAxis() const;                                           // of this frame, 0.1 a notch

    void Paint(Painter&) override {}
    void OnWheel(PointerEvent& event) override;

private:
    float _notches = 0;
    int _wheelFrame = -1;
};

// Turns a press of one finger that ends near where it began into a tap on the picture.
class TouchControl : public Component {
public:
    float maxDragDistance = 50;  // pixels of the screen
    Ref<GameController> gameController;
    Ref<PicturePad> Pad;
    Ref<Camera> ColorCamera;
    bool ControlEnabled = true, StopUpdate = false;

private:
    void OnFrame() override;

    Vec2 _mouseStartPosition;
    bool _mayBeTap = false;
};

}  // namespace ColorSubMoudle
