#include "ui/window/UIRoot.h"

#include <cmath>

#include "app/core/DebugUtil.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/core/GameEnd.h"
#include "engine/draw/Screen.h"
#include "ui/screen/TallScreen.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/PointerListeners.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

constexpr int NormalTypeOriginLayer = 1000, PopupTypeOriginLayer = 3000, SystemTipTypeOriginLayer = 11000;
static const std::string s_maskPath = "HotelUI/UIMask";

static const bool NAMELESS = Template::AddComponent("UIRoot", [](Node& node) { node.Add<UIRoot>(); });

void UIRoot::OnCreate() {
    _popUpOrder = PopupTypeOriginLayer;
    InitCanvasesOrder();
    mUICamera = Host().Get<Camera>("Camera");
    mRootCanvas = Host().Get<Canvas>("Canvas");
    mScaler = Host().Get<CanvasScaler>("Canvas");
    MapCanvasScaler = Host().Get<CanvasScaler>("MapCanvas");
    mRoot = Host().Find("Canvas/Root");
    MapRoot = Host().Find("MapCanvas/MapRoot");
    mUILoading = Host().Find("Canvas/UILoading");
    Shield = Host().Get<Graphic>("Canvas/Shield");
    mRootCanvas->View = Host().Get<Canvas>("MapCanvas")->View = mUICamera;
    OnFrame();
}

void UIRoot::OnFrame() {
    float match = TallScreen::CanvasMatch();  // the player may have changed the window's shape
    if (match == mScaler->Match) return;
    mScaler->Match = match;
    mScaler->Apply();
}

void UIRoot::OnStart() {
    _dispatcher = mRoot->AddChild("UIEventDispatcher");
    _dispatcher->Fill();
    _dispatcher->SetFirst();
    _dispatcher->Add<UIEventDispatcher>();
}

// --- Windows --------------------------------------------------------------------------------------------------------

TemplatePtr UIRoot::LoadTemplet(const std::string& name) {
    auto found = Content::Instance().FindTemplate("UI/" + name);
    return found ? found : Content::Instance().FindTemplate("Export/UI/" + name);
}

Ref<UIWindow> UIRoot::CreateWindow(const std::string& path, UIWindowType type, const WindowCreation& how) {
    auto source = LoadTemplet(path);
    if (!source) return nullptr;
    std::string name = path.substr(path.rfind('/') + 1);
    auto* named = Registered<WindowClass>::Find(path);
    if (!named) named = Registered<WindowClass>::Find(name + "Controller");
    auto make = how.Make ? how.Make : named ? named->Make : nullptr;
    if (!make) {
        DebugUtil::LogError("{0}Cant find UIWindow", name);
        return nullptr;
    }
    Node& node = source->MakeIn(how.IsMap ? *MapRoot : *mRoot);
    auto window = make();
    Ref<UIWindow> created = *window;
    node.AddComponent(std::move(window));
    if (created && !how.IsMap) SetCanvasOrder(node, type, how.Layer);
    return created;
}

void UIRoot::SetCanvasOrder(Node& window, UIWindowType type, UIWindowLayer layer) {
    int& counter = type == UIWindowType::PopupTip         ? _popUpOrder
                   : type == UIWindowType::SystemPopupTip ? _systemTipOrder
                                                          : _normalOrder;
    int base = int(layer);
    if (layer == UIWindowLayer::None) base = counter += CanvasOrderIncrease;
    for (auto& canvas : window.GetAll<Canvas>()) {
        canvas->OwnSorting = true;
        canvas->SetOrder(canvas->Order() + base);
    }
    if (_dispatcher) _dispatcher->SetFirst();
}

// Of the popups that are shown and have their order by counting, that of the topmost.
static int TopPopUpOrder(const Ref<Node>& windows, int latest) {
    int top = PopupTypeOriginLayer;
    if (!windows) return top;
    for (auto& node : windows->Children()) {
        auto window = node->IsOn() ? node->Get<UIWindow>() : nullptr;
        auto canvas = window && window->WindowType == UIWindowType::PopupTip ? node->Get<Canvas>() : nullptr;
        if (canvas && canvas->Order() <= latest) top = std::max<int>(top, canvas->Order());
    }
    return top;
}

// A popup may outlast a change of scene: those that follow it must still come above it.
void UIRoot::InitCanvasesOrder() {
    _normalOrder = NormalTypeOriginLayer;
    _popUpOrder = TopPopUpOrder(mRoot, _popUpOrder);
    _systemTipOrder = SystemTipTypeOriginLayer;
}

bool UIRoot::OnlyAssignedUIs() const {
    bool any = false;
    for (auto& child : mRoot->Children()) {
        auto window = child->IsOn() ? child->Get<UIWindow>() : nullptr;
        if (!window) continue;
        if (!window->LeavesHomeFree()) return false;
        any = true;
    }
    return any;
}

// --- Input and space ------------------------------------------------------------------------------------------------

void UIRoot::EnableTouch(bool enable) {
    auto& group = mRootCanvas->Host().GetOrAdd<CanvasGroup>();
    group.Interactable = group.BlocksHits = enable;
}

void UIRoot::SetUIEventDispatcherEnable(bool enable) {
    if (_dispatcher) _dispatcher->SetActive(enable);
}

void UIRoot::SwitchCanvasScaler(bool isInCooking) {
    mScaler->Reference = isInCooking ? Vec2{1365, 768} : Vec2{1334, 750};
    mScaler->Apply();
}

Vec2 UIRoot::GetScreenCanvasScale() const {
    Vec2 screen = Screen::Instance().Size(), root = mRoot->Size();
    return {screen.X / root.X, screen.Y / root.Y};
}

Rect UIRoot::CameraPlanes() const {
    Vec3 from = mUICamera->ScreenToWorld({0, 0}), to = mUICamera->ScreenToWorld(mUICamera->ViewSize());
    return {from.X, from.Y, to.X - from.X, to.Y - from.Y};
}

float UIRoot::GetCanvasScale() const {
    Vec2 screen = Screen::Instance().Size();
    bool byHeight = std::abs(mScaler->Match - 1) <= 0.001f;
    return byHeight ? mScaler->Reference.Y / screen.Y : mScaler->Reference.X / screen.X;
}

// One axis of a place, kept between limits that leave the element's half size inside.
static bool Limit(float& place, float half, float far, float near, float size) {
    float high = half - far - size / 2, low = -(half - near - size / 2);
    bool isBeyond = place > 0 ? place >= high : place <= low;
    if (isBeyond) place = place > 0 ? high : low;
    return isBeyond;
}

bool UIRoot::FitUIPos(Ref<Node> element, float top, float bottom, float left, float right) {
    if (!element) return false;
    Vec3 place = mRoot->ToLocal(element->Position());
    Vec2 half = mRoot->Size() / 2, size = element->Size();
    bool across = Limit(place.X, half.X, right, left, size.X), up = Limit(place.Y, half.Y, top, bottom, size.Y);
    if (across || up) element->SetPosition(mRoot->ToWorld(place));
    return across || up;
}

bool UIRoot::FitUIPos(Ref<Node> element, Ref<Node> safeArea) {
    if (!safeArea) return FitUIPos(element);
    Vec2 place = mRoot->ToLocal(safeArea->Position()).Flat(), less = mRoot->Size() - safeArea->Size();
    less = {std::abs(less.X), std::abs(less.Y)};
    Vec2 up = less.Y > 1 ? Vec2{less.Y / 2 - place.Y, less.Y / 2 + place.Y} : Vec2();
    Vec2 across = less.X > 1 ? Vec2{less.X / 2 + place.X, less.X / 2 - place.X} : Vec2();
    return FitUIPos(element, up.X, up.Y, across.X, across.Y);
}

// --- Mask and relay -------------------------------------------------------------------------------------------------

void UIMask::Enable(bool enable) {
    if (IsGameEnding()) return;
    int& count = UIRoot::Instance()._masks;
    count += enable ? 1 : -1;
    DebugUtil::LogWarning("UIMask count:{0}", count);
    if (count < 0) {
        DebugUtil::LogWarning("UIMask count < 0:{0}", count);
        count = 0;
    }
    if (enable && count == 1) UIManager::Instance().OpenWindow<UIMask>(s_maskPath, UIWindowType::PopupTip);
    if (!enable && count == 0) UIManager::Instance().CloseWindow(s_maskPath, true);
}

void UIEventDispatcher::OnStart() {
    if (!GetComponent<Graphic>()) Host().Add<QZEmptyRaycast>();
}

static void Relay(const char* name, const PointerEvent& event) {
    if (!TaskSystem::Model::Instance().IsInCheckTask()) CommonEvent::DispatchEvent(name, event);
}

void UIEventDispatcher::OnClick(PointerEvent& event) { Relay(EventEnum::UIClickEvent, event); }
void UIEventDispatcher::OnUp(PointerEvent& event) { Relay(EventEnum::UIPointerUpEvent, event); }
void UIEventDispatcher::OnEndDrag(PointerEvent& event) { Relay(EventEnum::UIEndDragEvent, event); }
void UIEventDispatcher::OnDrag(PointerEvent& event) { CommonEvent::DispatchEvent(EventEnum::UIOnDragEvent, event); }
