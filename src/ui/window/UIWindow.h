#pragma once
#include "app/buses/EventDispatcher.h"
#include "app/core/Registered.h"
#include "engine/ui/Controls.h"

enum class UIWindowType {
    Normal,          // a full window: opening one replaces the stacked window on top
    PopupTip,        // stands on what is open
    Fixed,           // lives beside the stack: home's display, the currency bar
    SystemPopupTip,  // above everything, beside the stack
};

// The base of every screen, dialog and panel. It stands on the root of a template; its class is named after the
// template: "Home/UITransition" is shown by UITransitionController, which says so in its file:
// WINDOW_CLASS(UITransitionController).
class UIWindow : public Component {
public:
    ~UIWindow() override;

    std::string WindowName;                          // the template's path, under which the manager keeps it
    UIWindowType WindowType = UIWindowType::Normal;  // as it was first opened

    // While a window that answers true is visible, home's queue of popups waits.
    virtual bool IsUsedInTaskChokedEvent() const { return true; }
    virtual bool IsMap() const { return false; }           // the level map: it doesn't count as an open window
    virtual bool LeavesHomeFree() const { return false; }  // may be open while home recommends something

    bool IsOpen() const { return _isOpen; }
    void CloseWindowWithinUIMgr(bool destroy = false);  // how a window closes itself
    void CloseWindowOnlyCalledByUIManager(bool destroy = false);
    void ReloadWindow();  // it is on top again
    bool IsFirstActiveUI() const;
    void EnableMask(bool enable);  // takes all clicks on this window

    // The node at a path below, or below another node, and a component of one. What the template lacks is an error that
    // names it, and none.
    Ref<Node> FindObj(std::string_view path, const Node* parent = nullptr) const;
    template <class T>
    Ref<T> GetItem(std::string_view path) const {
        auto node = FindObj(path);
        auto item = node ? node->Get<T>() : nullptr;
        if (node && !item) TellMissing(*node);
        return item;
    }

    // Calls the action, with the node, when that is clicked; earlier listeners of its button go.
    using ClickAction = Delegate<void(Node&)>;
    Ref<Node> BindClick(std::string_view path, ClickAction action = nullptr, const Node* parent = nullptr,
                        bool playAudio = true);
    Ref<Node> BindClick(Ref<Node> widget, ClickAction action = nullptr, bool playAudio = true);
    void BindDrag(std::string_view path, Delegate<void(PointerEvent&)> action);

protected:
    bool isPlayDefaultOpenAudio = true, isPlayDefaultCloseAudio = true;

    virtual void PrivateAwake() = 0;  // finds its parts and binds its buttons, once
    virtual void AddEventListener() {}
    virtual void OnOpenWindow(const Args&) {}  // shows its state, at each open
    virtual void OnCloseWindow(bool /*destroy*/) {}
    virtual void OnReloadWindow() {}
    virtual void Tick(float /*seconds*/) {}
    // What its close completes in home's queue.
    virtual std::vector<std::string> TaskCheckNameList() const { return {}; }

    void ShowUI();  // a window that hides for a while does it with these two, without the manager
    void HideUI();

    // Listens until the window is destroyed.
    void AddEvent(std::string_view name, EventListener listener) { _listening.Add(name, std::move(listener)); }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnDestroy() override { _listening.Clear(); }

private:
    friend class UIManager;
    static void TellMissing(const Node& node);
    void Open(const Args& args);
    void OnResetUI();

    bool _isOpen = false, _listensToReset = false;
    Listening _listening;
    Ref<Node> _mask;
    Hold _queue;  // home's popups wait
};

// A window that finds its parts below another node too.
class UIWindowController : public UIWindow {
protected:
    using UIWindow::GetItem;
    Ref<Node> GetItem(std::string_view path, const Node* parent = nullptr) const { return FindObj(path, parent); }
    bool TryGetItem(std::string_view path, Ref<Node>& found, const Node* parent = nullptr) const;
    // In place of earlier listeners; a node that is no toggle yet becomes one.
    Ref<Toggle> BindValueChange(std::string_view path, Delegate<void(bool)> onChanged, const Node* parent = nullptr);
};

// A dialog that pops up.
class UIPopWindowController : public UIWindowController {};

// A window class that is found by its name, or by the path of a template that is named otherwise.
struct WindowClass {
    std::string_view Name;
    std::unique_ptr<UIWindow> (*Make)();
};
template <class T>
std::unique_ptr<UIWindow> MakeWindow() {
    return std::make_unique<T>();
}
#define WINDOW_CLASS(Class) WINDOW_CLASS_AT(Class, #Class)
#define WINDOW_CLASS_AT(Class, path) static const Registered<WindowClass> NAMELESS{{path, MakeWindow<Class>}};
