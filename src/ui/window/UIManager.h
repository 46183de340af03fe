#pragma once
#include <map>

#include "ui/window/UINameConst.h"
#include "ui/window/UIRoot.h"

// Opens, closes and finds all windows, by the paths of their templates. It keeps at most one of each, and a stack of
// those that stack: closing the top one brings back the one below.
class UIManager : public Manager<UIManager> {
public:
    static constexpr const char* TypeName = "UIManager";

    UIManager();
    ~UIManager() override;
    // None, with an error in the log, when there is no such template or window class.
    Ref<UIWindow> OpenWindow(const std::string& path, const Args& args = {});  // as a PopupTip
    Ref<UIWindow> OpenWindow(const std::string& path, UIWindowType type, const Args& args = {});

    // The same for a class that isn't named after the template.
    template <class T>
    Ref<T> OpenWindow(const std::string& path, UIWindowType type = UIWindowType::Normal, const Args& args = {}) {
        return As<T>(Open(path, type, args, {MakeWindow<T>}));
    }
    template <class T>
    Ref<T> OpenWindowCtrlLayer(const std::string& path, UIWindowLayer layer, UIWindowType type = UIWindowType::Normal,
                               const Args& args = {}) {
        return As<T>(Open(path, type, args, {MakeWindow<T>, layer}));
    }
    Ref<UIWindow> OpenWindowCtrlLayer(const std::string& path, UIWindowLayer layer, UIWindowType type,
                                      const Args& args = {}) {
        return Open(path, type, args, {nullptr, layer});
    }
    // A level's map: it stands below all windows and keeps the orders that its template gives.
    template <class T>
    Ref<T> OpenMap(const std::string& path, UIWindowType type = UIWindowType::Normal, const Args& args = {}) {
        return As<T>(Open(path, type, args, {MakeWindow<T>, UIWindowLayer::None, true}));
    }

    bool CloseWindow(const std::string& path, bool destroy = false);  // false when there is none
    void CloseAllOpenWindows(bool destroy = false);                   // the stacked ones
    void ClearAllWindows();                                           // destroys all there are

    Ref<UIWindow> GetOpenedWindowByPath(const std::string& path) const;  // only while it is visible
    template <class T>
    Ref<T> GetOpenedWindowByPath(const std::string& path) const {
        return As<T>(GetOpenedWindowByPath(path));
    }
    template <class T>
    Ref<T> GetUIWindow(const std::string& path) const {  // hidden ones too
        return As<T>(Find(path));
    }
    bool IsWindowOpen(const std::string& path) const { return bool(GetOpenedWindowByPath(path)); }
    bool OnlyThisUIOpen(const std::vector<std::string>& paths) const;

    void ShowLoading() { UIRoot::Instance().ShowLoading(true); }
    void HideLoading() { UIRoot::Instance().ShowLoading(false); }
    void ClearCanvasOrder() { UIRoot::Instance().InitCanvasesOrder(); }
    bool IsOpShow() const { return _isOpShow; }  // the story that opens the game has been seen

private:
    template <class T>
    static Ref<T> As(const Ref<UIWindow>& window) {
        return dynamic_cast<T*>(window.Get());
    }
    Ref<UIWindow> Open(const std::string& path, UIWindowType type, const Args& args, const WindowCreation& how);
    Ref<UIWindow> Find(const std::string& path) const;
    void PutOnStack(UIWindow& window, UIWindowType type);
    void OnEnable() override;
    void OnOpShow() { _isOpShow = true; }

    std::map<std::string, Ref<UIWindow>, std::less<>> _windows;
    std::vector<Ref<UIWindow>> _stack;  // the top one last
    bool _isOpShow = false;
};
