#pragma once
#include "app/core/Manager.h"
#include "ui/window/UIWindow.h"

class TemplatePtr;

// A place in the order of drawing that a window may ask for, in place of the next one of its type.
enum class UIWindowLayer {
    None = 0,
    Normal0 = 800,
    Normal1 = 1000,
    Normal2 = 1200,
    Tips = 1500,
    Notice = 3000,
    Effect = 8000,
    Waiting = 9000,
    Max = 10000,
};

// How a window is made: its class, by the template's name when none is given.
struct WindowCreation {
    std::unique_ptr<UIWindow> (*Make)() = nullptr;
    UIWindowLayer Layer = UIWindowLayer::None;
    bool IsMap = false;
};

// The one object that holds every window, with their canvases and camera. Built from the template "UIRoot" at the
// start.
class UIRoot : public Manager<UIRoot> {
public:
    static constexpr const char* TypeName = "UIRoot";
    static constexpr int CanvasOrderIncrease = 20;

    Ref<Canvas> mRootCanvas;
    Ref<CanvasScaler> MapCanvasScaler, mScaler;
    Ref<Node> mRoot;       // parent of all windows; its rectangle is the interface's space
    Ref<Node> MapRoot;     // parent of the level's map
    Ref<Node> mUILoading;  // covers everything while the game loads
    Ref<Graphic> Shield;   // takes all clicks, for one frame after a click
    Ref<Camera> mUICamera;

    static TemplatePtr LoadTemplet(const std::string& name);
    Ref<UIWindow> CreateWindow(const std::string& path, UIWindowType type, const WindowCreation& how = {});
    void SetCanvasOrder(Node& window, UIWindowType type, UIWindowLayer layer = UIWindowLayer::None);
    void InitCanvasesOrder();
    int NormalCanvasOrder() const { return _normalOrder; }  // of the latest normal window

    void ShowLoading(bool show) { mUILoading->SetActive(show); }
    void EnableTouch(bool enable);  // false: no window takes any input
    void SetUIEventDispatcherEnable(bool enable);
    void SwitchCanvasScaler(bool isInCooking);
    void OnEnterMap() { MapRoot->SetActive(true); }
    void OnExitMap() { MapRoot->SetActive(false); }
    bool OnlyAssignedUIs() const;  // nothing is open but what belongs to a quiet home

    Rect CameraPlanes() const;          // what the camera sees, in the units of the world
    Vec2 GetScreenCanvasScale() const;  // screen pixels in one unit of the interface
    float GetCanvasScale() const;       // and the other way round
    // Moves an element inside the interface, less margins; true when it had to move.
    bool FitUIPos(Ref<Node> element, float top = 0, float bottom = 0, float left = 0, float right = 0);
    bool FitUIPos(Ref<Node> element, Ref<Node> safeArea);

private:
    friend class UIMask;
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

    int _normalOrder, _popUpOrder, _systemTipOrder;
    int _masks = 0;
    Ref<Node> _dispatcher;
};

// A window that takes all clicks, while guides and animations run. Calls with true and false pair.
class UIMask : public UIWindow {
public:
    static void Enable(bool enable);
    static int MaskCount() { return UIRoot::Instance()._masks; }

private:
    void PrivateAwake() override {}
};

// Lies behind all windows and tells the game of the pointer events that no window takes.
class UIEventDispatcher : public Component, public TakesClick, public TakesUp, public TakesDrag {
public:
    void OnClick(PointerEvent& event) override;
    void OnUp(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    void OnStart() override;
};
