/*
 * Moves the camera over the picture, either by timed moves or by the player's fingers and wheel.
 * In each frame a timed move comes first and shuts out all input until it ends; otherwise a
 * gesture is followed from its press on, and a size outside the limits is eased back once no
 * finger is down. SetColoringSize has to come first, as the limits are parts of the picture's
 * size. Only zoom ties the depth to the size: Show, which timed moves and panning use, leaves the
 * depth alone.
 */
#include "events/coloring/paint/input/CameraController.h"

#include "engine/scene/Clock.h"
#include "events/coloring/paint/input/TouchControl.h"

namespace ColorSubMoudle {

// Sizes, as parts of the picture's.
static constexpr float ClosestView = 0.1f, CloseView = 0.3f, WholeView = 0.6f, WideView = 0.8f;
// The camera's depth at its smallest size and at its largest: what lies behind it isn't seen.
static constexpr float MinZ = -100, MaxZ = -10;

// A picture of 1000 by 800 gets the limits 100, 600 and 800 from its width, and a first size of
// 480 from its height.
void CameraController::SetColoringSize(float width, float height) {
    _imageSize = {width, height};
    _zoomOutMin = width * ClosestView;
    _zoomOutNormal = width * WholeView;
    _zoomOutMax = width * WideView;
    _originalCameraSize = height * WholeView;
    ResetCamera(false);
}

CameraController::View CameraController::Now() const {
    return {ColorCamera->Host().Position().Flat(), ColorCamera->HalfHeight};
}

void CameraController::Show(const View& view) {
    Node& node = ColorCamera->Host();
    node.SetPosition({view.Position, node.Position().Z});
    ColorCamera->HalfHeight = view.Size;
}

void CameraController::zoom(float scale) {
    if (scale == 0) return;
    // The size is half the height of the view, so a scale of 2 halves it and the picture looks
    // twice as large.
    float size = std::clamp(ColorCamera->HalfHeight / scale, _zoomOutMin, LargestSize());
    float range = LargestSize() - _zoomOutMin;
    ColorCamera->HalfHeight = size;
    // The closer the view, the further back the camera: -100 at the smallest size, -55 half way,
    // -10 at the largest. NumberRenderer compares against this Z, so it decides which numbers
    // show.
    ColorCamera->Host().SetPosition({Now().Position, Lerp(MinZ, MaxZ, range > 0 ? (size - _zoomOutMin) / range : 1)});
}

// --- Timed moves ----------------------------------------------------------------------------------------------------

void CameraController::AnimateTo(Vec3 position, float size) { _move = Move{Now(), {position.Flat(), size}}; }

void CameraController::ZoomTo(const Rect& rect, float duration) {
    // Stays in force for later moves that set no duration, such as those of AutoZoom.
    AnimationDuration = duration;
    // The longer side becomes half the view's height, so within the limits the view is at least
    // twice as high as the rectangle.
    AnimateTo(rect.Center(), std::clamp(std::max(rect.Width, rect.Height), _zoomOutMin, _zoomOutNormal));
}

void CameraController::AutoZoom(const Rect& rect) { AnimateTo(rect.Center(), _imageSize.Y * CloseView); }

void CameraController::ResetCamera(bool animated) {
    constexpr float ResetSeconds = 0.5f;
    if (!animated) {
        ColorCamera->HalfHeight = _originalCameraSize;
        ColorCamera->Host().SetPosition({_imageSize / 2, MaxZ});
        return;
    }
    AnimationDuration = ResetSeconds;
    _useZoomOutMax = true;
    // Kept, so a later reset without animation goes to this wider size too, until SetColoringSize
    // is called again.
    _originalCameraSize = _imageSize.Y * WideView;
    AnimateTo(_imageSize / 2, _originalCameraSize);
}

void CameraController::PlaceCameraBackToAvailableZone() {
    auto [position, size] = Now();
    Vec2 onPicture{std::clamp(position.X, 0.f, _imageSize.X), std::clamp(position.Y, 0.f, _imageSize.Y)};
    if (onPicture != position) AnimateTo(onPicture, size);
}

void CameraController::GoOnMoving() {
    _move->Elapsed += Clock::Instance().Delta();
    bool isThere = _move->Elapsed >= AnimationDuration;
    // The root makes the move start fast and slow down: after a quarter of the time it is half
    // way. A duration of 0 never gets to the division, as isThere is already true.
    float way = isThere ? 1 : std::sqrt(_move->Elapsed / AnimationDuration);
    Show({Lerp(_move->From.Position, _move->To.Position, way), Lerp(_move->From.Size, _move->To.Size, way)});
    if (isThere) _move.reset();
}

// --- The player -----------------------------------------------------------------------------------------------------

void CameraController::OnFrame() {
    // Stands before the test of StopUpdate, so a move that has begun still runs to its end.
    if (_move) return GoOnMoving();
    if (StopUpdate) return;
    if (Input::Instance().Touches().empty()) {
        _gesture = {};
        BounceBack();
    }
    // With the wheel at rest the scale is 1. The call still matters: it brings the size within its
    // limits and the depth into line with it, which a timed move doesn't do.
    if (ControlEnabled && FollowFingers()) zoom(1 + (Pad ? Pad->WheelAxis() : 0));
}

void CameraController::BounceBack() {
    constexpr float Speed = 10;
    float& size = ColorCamera->HalfHeight;
    // At 0.02 seconds a frame it goes a fifth of the remaining way each time. The limit of 1 keeps
    // a long frame from overshooting.
    size = Lerp(size, std::clamp(size, _zoomOutMin, LargestSize()), std::min(Clock::Instance().Delta() * Speed, 1.f));
}

bool CameraController::FollowFingers() {
    const Input& input = Input::Instance();
    if (input.PrimaryUp()) {
        PlaceCameraBackToAvailableZone();
        return true;
    }
    // Also one that went down during a timed move, or right after the last was lifted.
    if (input.PrimaryDown() || (input.PrimaryHeld() && !_gesture.IsStarted)) {
        Vec2 pointer = input.PrimaryPosition();
        _gesture = {.IsStarted = true, .IsOnInterface = PicturePad::IsCoveredAt(Pad, pointer), .PressedAt = pointer};
    }
    // Settled where the finger went down and kept for the whole gesture, so sliding off a button
    // doesn't start to move the picture.
    if (_gesture.IsOnInterface) return false;
    if (input.Touches().size() == 2) return Pinch();
    // After a pinch the finger that stays down doesn't drag, since the held point belonged to the
    // middle of two.
    if (input.PrimaryHeld() && !_gesture.HasPinched) Drag();
    return true;
}

// The point between the fingers stays between them.
bool CameraController::Pinch() {
    const Input::Touch &first = Input::Instance().Touches()[0], &second = Input::Instance().Touches()[1];
    if (!_gesture.HasPinched) {
        _gesture.HasPinched = true;
        _gesture.Held = UnderPointer();
    }
    float before = Distance(first.Position - first.Delta, second.Position - second.Delta);
    float now = Distance(first.Position, second.Position);
    // Fingers on one spot give no ratio: the scale would be zero or a division by zero.
    if (before <= 0 || now <= 0) return false;
    zoom(now / before);
    // Has to follow the zoom, which shifts what lies under the fingers; this brings the held point
    // back there.
    Pan();
    return true;
}

void CameraController::Drag() {
    constexpr float DragDistanceThreshold = 10;  // pixels of the screen
    if (_gesture.IsDragging) return Pan();
    // A tap that wobbles by up to 10 pixels leaves the camera still. The held point is taken only
    // once that is passed, so the picture doesn't jump by the distance.
    if (Distance(_gesture.PressedAt, Input::Instance().PrimaryPosition()) <= DragDistanceThreshold) return;
    _gesture.IsDragging = true;
    _gesture.Held = UnderPointer();
}

// If the held point has x 50 and the pointer is now over 47, the camera moves by 3 and the pointer
// is over 50 again.
void CameraController::Pan() { Show({Now().Position + _gesture.Held - UnderPointer(), Now().Size}); }

// Of two fingers, the middle.
Vec2 CameraController::UnderPointer() const {
    const Input& input = Input::Instance();
    const std::vector<Input::Touch>& fingers = input.Touches();
    Vec2 screen = fingers.size() == 2 ? Lerp(fingers[0].Position, fingers[1].Position, 0.5f) : input.PrimaryPosition();
    return ColorCamera->ScreenToWorld(screen).Flat();
}

}  // namespace ColorSubMoudle
