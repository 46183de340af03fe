/*
 * Keeps windows in a map by path, and those that stack in a stack as well. Open takes a window
 * from the map or creates it, puts it on the stack if the type stacks, and opens it last.
 * CloseWindow closes one and reloads the window that comes to the top. The map decides whether a
 * window exists, the stack only what lies over what.
 */
#include "ui/window/UIManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"

using Ferrunkit::DebugUtil;

static bool Stacks(UIWindowType type) { return type == UIWindowType::Normal || type == UIWindowType::PopupTip; }

UIManager::UIManager() = default;
UIManager::~UIManager() = default;

void UIManager::OnEnable() {
    EventDispatcher::Instance().AddEventListener(EventEnum::TarvikOpShow, {this, &UIManager::OnOpShow});
}

Ref<UIWindow> UIManager::Find(const std::string& path) const {
    auto found = _windows.find(path);
    return found == _windows.end() ? nullptr : found->second;
}

// --- Opening --------------------------------------------------------------------------------------------------------

Ref<UIWindow> UIManager::OpenWindow(const std::string& path, const Args& args) {
    DebugUtil::Log("Open Window{0}", path);
    return Open(path, UIWindowType::PopupTip, args, {});
}

Ref<UIWindow> UIManager::OpenWindow(const std::string& path, UIWindowType type, const Args& args) {
    return Open(path, type, args, {});
}

Ref<UIWindow> UIManager::Open(const std::string& path, UIWindowType type, const Args& args, const WindowCreation& how) {
    auto window = Find(path);
    if (!window) {
        window = UIRoot::Instance().CreateWindow(path, type, how);
        if (!window) {
            DebugUtil::LogError("Create ui fail: {0}", path);
            return nullptr;
        }
        // Entered before window->Open, so calls made while it opens already find it.
        _windows[path] = window;
        window->WindowName = path;
        window->WindowType = type;
    }
    // The type of this call counts, not the WindowType kept since creation.
    if (Stacks(type)) PutOnStack(*window, type);
    window->Open(args);
    return window;
}

void UIManager::PutOnStack(UIWindow& window, UIWindowType type) {
    bool isStacked = std::ranges::find(_stack, Ref<UIWindow>(window)) != _stack.end();
    // With A, B, C stacked, opening A again closes C, then B, and returns at A. Each is popped
    // before it closes, so a CloseWindow for it doesn't reload the one below.
    while (isStacked && !_stack.empty()) {  // those above it go, the top one first; one may take it along
        auto above = _stack.back();
        if (above == &window) return;
        _stack.pop_back();
        if (above) above->CloseWindowWithinUIMgr(true);
    }
    // A PopupTip skips this and leaves the top one open under it.
    if (type == UIWindowType::Normal && !_stack.empty() && _stack.back()) {
        _stack.back()->CloseWindowWithinUIMgr(true);  // brings back the one below, which stays visible
    }
    _stack.push_back(window);
}

// --- Closing --------------------------------------------------------------------------------------------------------

bool UIManager::CloseWindow(const std::string& path, bool destroy) {
    auto window = Find(path);
    if (!window) return false;
    window->CloseWindowOnlyCalledByUIManager(destroy);
    // A window that isn't destroyed stays in the map, and the next Open reuses it.
    if (destroy) _windows.erase(path);
    // A window that wasn't stacked uncovers none, so nothing is reloaded.
    if (std::erase(_stack, window) == 0) return true;
    while (!_stack.empty() && (!_stack.back() || !Find(_stack.back()->WindowName))) _stack.pop_back();
    if (!_stack.empty()) _stack.back()->ReloadWindow();
    return true;
}

void UIManager::CloseAllOpenWindows(bool destroy) {
    while (!_stack.empty()) {
        auto window = _stack.back();
        if (window && Find(window->WindowName)) {
            std::string path = window->WindowName;
            Guarded("closing a window", [&] { window->CloseWindowOnlyCalledByUIManager(destroy); });
            if (destroy) _windows.erase(path);
        }
        // Also takes off null or unregistered entries, without which the loop would not get past
        // them.
        std::erase(_stack, window);
    }
}

void UIManager::ClearAllWindows() {
    // Goes over a copy, as closing a window may erase it from the map.
    for (auto& [path, window] : std::map(_windows)) {
        if (window) window->CloseWindowWithinUIMgr(true);
    }
    _windows.clear();
}

// --- Asking ---------------------------------------------------------------------------------------------------------

Ref<UIWindow> UIManager::GetOpenedWindowByPath(const std::string& path) const {
    auto window = Find(path);
    return window && window->Host().IsActive() ? window : nullptr;
}

bool UIManager::OnlyThisUIOpen(const std::vector<std::string>& paths) const {
    // Hidden windows and maps don't count, and a listed one needn't be open: with none visible the
    // answer is true.
    return std::ranges::all_of(_windows, [&](auto& entry) {
        auto& [path, window] = entry;
        return !window || !window->Host().IsActive() || window->IsMap() || std::ranges::count(paths, path);
    });
}
