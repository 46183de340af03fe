/*
 * Lets a tester move the main camera by holding buttons in a window. Each direction button gets a
 * mover with its own speed, which shifts the camera in each frame between press and release. The
 * window notes the camera's state when it opens, and Exit puts it back.
 */
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "ui/window/UIManager.h"

namespace {

// Moves the main camera for as long as its button is held: units and degrees in a second.
class CameraMover : public Component, public TakesDown, public TakesUp {
public:
    CameraMover(Vec3 speed, float turn) : _speed(speed), _turn(turn) {}

private:
    void OnDown(PointerEvent&) override { _isHeld = true; }
    void OnUp(PointerEvent&) override { _isHeld = false; }

    void OnFrame() override {
        auto camera = Camera::Main();
        if (!_isHeld || !camera) return;
        Node& node = camera->Host();
        float seconds = Clock::Instance().RealDelta();
        // Turned by the node's own rotation, the speed follows the camera's axes and not the
        // world's. Multiplying by the seconds keeps the pace the same at any frame rate.
        node.SetPosition(node.Position() + node.Turn() * _speed * seconds);
        // Multiplied on the right, the turn is about the node's own Y axis: at 100 degrees a
        // second, a frame of 0.02 seconds adds 2.
        node.SetTurn(node.Turn() * Quat::Euler({0, _turn * seconds, 0}));
    }

    Vec3 _speed;
    float _turn;
    bool _isHeld = false;
};

// Eight buttons that move the main camera, and one that puts it back as it was.
class UICameraDebugController : public UIWindowController {
    void PrivateAwake() override {
        BindLongPress("ButtonLeft", {-1, 0, 0});
        BindLongPress("ButtonRight", {1, 0, 0});
        BindLongPress("ButtonForward", {0, 0, 1});
        BindLongPress("ButtonBack", {0, 0, -1});
        BindLongPress("ButtonDown", {0, -1, 0});
        BindLongPress("ButtonUp", {0, 1, 0});
        BindLongPress("ButtonRotateLeft", {}, -100);
        BindLongPress("ButtonRotateRight", {}, 100);
        BindClick("ButtonExit", {this, &UICameraDebugController::Exit});

        _camera = Camera::Main();
        if (!_camera) return;
        Node& node = _camera->Host();
        // Has to be read before the two calls below, which switch the camera on even if it was
        // off.
        _before = {node.IsOn(), _camera->Enabled(), node.Position(), node.Turn()};
        node.SetActive(true);
        _camera->SetEnabled(true);
    }

    void BindLongPress(const char* button, Vec3 speed, float turn = 0) {
        FindObj(button)->Add<CameraMover>(speed, turn);
    }

    void Exit() {
        // Without a camera at the start there is nothing to put back, yet the window closes all
        // the same.
        if (_camera) {
            _camera->Host().SetPosition(_before.Position);
            _camera->Host().SetTurn(_before.Turn);
            _camera->Host().SetActive(_before.IsActive);
            _camera->SetEnabled(_before.IsEnabled);
        }
        CloseWindowWithinUIMgr(true);
    }

    Ref<Camera> _camera;
    struct {
        bool IsActive, IsEnabled;
        Vec3 Position;
        Quat Turn;
    } _before{};
};

}  // namespace

WINDOW_CLASS(UICameraDebugController)
