#include "ui/window/UIWindow.h"

#include "app/core/DebugUtil.h"
#include "engine/scene/Clock.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/PointerListeners.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

// --- Life -----------------------------------------------------------------------------------------------------------

UIWindow::~UIWindow() = default;

void UIWindow::OnCreate() {
    PrivateAwake();
    AddEventListener();
}

void UIWindow::OnEnable() {
    if (IsUsedInTaskChokedEvent()) _queue = TaskSystem::Model::Instance().ChangeChokeTaskEvent(true);
}

void UIWindow::OnDisable() { _queue.Release(); }

void UIWindow::OnFrame() { Tick(Clock::Instance().Delta()); }

// --- Opening and closing --------------------------------------------------------------------------------------------

void UIWindow::Open(const Args& args) {
    ShowUI();
    OnOpenWindow(args);
    if (isPlayDefaultOpenAudio) AudioManager::PlaySound("sfx_ui_Common_OpenWindow");
    CommonEvent::DispatchEvent(EventEnum::OnOpenWindow, Ref<UIWindow>(this));
    if (!std::exchange(_listensToReset, true)) AddEvent(EventEnum::OnResetUI, {this, &UIWindow::OnResetUI});
}

void UIWindow::CloseWindowOnlyCalledByUIManager(bool destroy) {
    OnCloseWindow(destroy);
    _isOpen = false;
    if (destroy) {
        Host().Destroy();
        _listening.Clear();
    } else {
        Host().SetActive(false);
    }
    for (auto& task : TaskCheckNameList()) {
        if (!task.empty()) TaskSystem::Model::Instance().CompleteTaskNode(task);
    }
}

void UIWindow::CloseWindowWithinUIMgr(bool destroy) { UIManager::Instance().CloseWindow(WindowName, destroy); }

void UIWindow::ReloadWindow() {
    ShowUI();
    OnReloadWindow();
}

void UIWindow::ShowUI() {
    _isOpen = true;
    Host().SetActive(true);
}

void UIWindow::HideUI() {
    _isOpen = false;
    Host().SetActive(false);
}

void UIWindow::OnResetUI() {
    if (WindowType == UIWindowType::Normal || WindowType == UIWindowType::PopupTip) CloseWindowWithinUIMgr(true);
}

// --- Parts ----------------------------------------------------------------------------------------------------------

Ref<Node> UIWindow::FindObj(std::string_view path, const Node* parent) const {
    auto found = (parent ? *parent : Host()).Find(path);
    if (!found) DebugUtil::LogError("{0} has no {1}", (parent ? *parent : Host()).Path(), path);
    return found;
}

void UIWindow::TellMissing(const Node& node) {
    DebugUtil::LogError("{0} lacks the component that its window looks for", node.Path());
}

Ref<Node> UIWindow::BindClick(std::string_view path, ClickAction action, const Node* parent, bool playAudio) {
    auto widget = FindObj(path, parent);
    return widget ? BindClick(widget, std::move(action), playAudio) : nullptr;
}

Ref<Node> UIWindow::BindClick(Ref<Node> widget, ClickAction action, bool playAudio) {
    if (!widget) {
        DebugUtil::LogError("[BindClick] nothing to click in {0}", WindowName);
        return nullptr;
    }
    auto click = [=] {
        if (playAudio) AudioManager::PlaySound("sfx_button_s");
        if (widget) action(*widget);
    };
    MakeButton(*widget).Clicked.Add({this, click});
    return widget;
}

void UIWindow::BindDrag(std::string_view path, Delegate<void(PointerEvent&)> action) {
    if (auto node = Host().Find(path)) node->GetOrAdd<DragTrigger>().Dragged.Add(std::move(action));
}

bool UIWindow::IsFirstActiveUI() const {
    auto parent = Host().Parent();
    for (size_t i = 0; parent && &parent->Child(i) != &Host(); ++i) {
        if (parent->Child(i).IsOn()) return false;
    }
    return true;
}

void UIWindow::EnableMask(bool enable) {
    if (enable && !_mask) {
        _mask = Host().AddChild("Mask");
        _mask->Fill();
        _mask->Add<QZEmptyRaycast>();
    }
    if (!_mask) return;
    if (enable) _mask->SetLast();
    _mask->SetActive(enable);
}

bool UIWindowController::TryGetItem(std::string_view path, Ref<Node>& found, const Node* parent) const {
    found = (parent ? *parent : Host()).Find(path);
    return bool(found);
}

Ref<Toggle> UIWindowController::BindValueChange(std::string_view path, Delegate<void(bool)> onChanged,
                                                const Node* parent) {
    auto node = GetItem(path, parent);
    if (!node) return nullptr;
    Toggle& toggle = node->GetOrAdd<Toggle>();
    toggle.Changed.Clear();
    toggle.Changed.Add(std::move(onChanged));
    return &toggle;
}
