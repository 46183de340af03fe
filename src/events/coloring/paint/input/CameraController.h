#pragma once
#include <optional>

#include "engine/draw/Camera.h"

namespace ColorSubMoudle {

class PicturePad;

// Moves the camera over the picture: dragging pans, two fingers and the wheel zoom. Its "size" is half the height of
// what it shows, in the picture's pixels.
class CameraController : public Component {
public:
    Ref<Camera> ColorCamera;
    Ref<PicturePad> Pad;
    float AnimationDuration = 0.5f;
    bool ControlEnabled = true;
    bool StopUpdate = false;  // a move that runs still comes to its end

    void SetColoringSize(float width, float height);  // shows all of the picture

    // Timed moves, during which the player has no say.
    void AnimateTo(Vec3 position, float size);
    void ZoomTo(const Rect& rect, float duration);
    void AutoZoom(const Rect& rect);
    void ResetCamera(bool animated);
    void PlaceCameraBackToAvailableZone();  // until the picture reaches the middle of the view again

    void zoom(float scale);  // above 1 it magnifies

private:
    struct View {
        Vec2 Position;
        float Size = 0;
    };
    struct Move {
        View From, To;
        float Elapsed = 0;
    };
    // From the press until all fingers are lifted.
    struct Gesture {
        bool IsStarted = false, IsOnInterface = false, IsDragging = false, HasPinched = false;
        Vec2 PressedAt;  // on the screen
        Vec2 Held;       // the point of the picture that stays under the pointer
    };

    void OnFrame() override;
    void GoOnMoving();
    void BounceBack();
    bool FollowFingers();  // false: the wheel has no say in this frame
    bool Pinch();
    void Drag();
    void Pan();

    View Now() const;
    void Show(const View& view);
    Vec2 UnderPointer() const;
    float LargestSize() const { return _useZoomOutMax ? _zoomOutMax : _zoomOutNormal; }

    Vec2 _imageSize;
    float _zoomOutMin = 1, _zoomOutNormal = 1, _zoomOutMax = 1;
    bool _useZoomOutMax = false;
    float _originalCameraSize = 1;
    std::optional<Move> _move;
    Gesture _gesture;
};

}  // namespace ColorSubMoudle
