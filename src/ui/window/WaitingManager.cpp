#include "ui/window/WaitingManager.h"

#include "app/core/BackKeyGuard.h"
#include "engine/scene/Clock.h"
#include "ui/window/UIManager.h"

static const char* const s_path = "HotelUI/Waiting";

static const Registered<BackKeyGuard> NAMELESS{{"a server is asked", &WaitingManager::IsOpening}};

namespace {

class WaitingController : public UIWindow {
    static constexpr float TurnSpeed = -200;  // degrees a second

    void PrivateAwake() override {
        isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
        _spinner = FindObj("Image");
        _ground = Host().Get<Graphic>();
        _groundAlpha = _ground->Tint.A;
    }

    void OnOpenWindow(const Args& args) override {
        _passed = 0;
        _timeOut = args.Get<float>(0, IsSimple() ? 10 : 30);
        _onTimeOut = args.Get<Action>(2);
        float delay = args.Get<float>(1);
        _spinner->SetActive(false);
        if (delay > 0) _ground->SetAlpha(0);
        _appearing.Stop();
        _appearing = StartRoutine(Appear(delay));
    }

    // There is a second window of this look, which waits less long and isn't kept.
    bool IsSimple() const { return WindowName == UINameConst::UIWaiting; }

    Routine Appear(float delay) {
        co_await Seconds(delay);
        _spinner->SetActive(true);
        _ground->SetAlpha(_groundAlpha);
    }

    void Tick(float seconds) override {
        _spinner->SetAngle(_spinner->Angle() + TurnSpeed * seconds);
        _passed += seconds;
        if (_passed < _timeOut) return;
        CloseWindowWithinUIMgr(IsSimple());
        std::exchange(_onTimeOut, nullptr)();
    }

    Ref<Node> _spinner;
    Ref<Graphic> _ground;
    float _groundAlpha = 1, _passed = 0, _timeOut = 30;
    Action _onTimeOut;
    RoutineHandle _appearing;
};
WINDOW_CLASS(WaitingController)

}  // namespace

void WaitingManager::OpenWindow(float timeOut, float delay) {
    UIManager::Instance().OpenWindow(s_path, UIWindowType::PopupTip, {timeOut, delay});
}

void WaitingManager::CloseWindow() { UIManager::Instance().CloseWindow(s_path); }

bool WaitingManager::IsOpening() { return UIManager::Instance().IsWindowOpen(s_path); }
