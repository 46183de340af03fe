#include "ui/screen/SceneryCamera.h"

#include <algorithm>

#include "ui/window/UIRoot.h"

void SceneryCamera::OnEnable() {
    Camera::OnEnable();
    if (!UIRoot::HasInstance()) return;  // a tool shows its template alone
    _interface = UIRoot::Instance().mUICamera;
    _interface->Layers &= ~Layers;
    _interface->Clears = false;
}

void SceneryCamera::OnDisable() {
    Camera::OnDisable();
    auto showsScenery = [](const Ref<Camera>& camera) { return dynamic_cast<SceneryCamera*>(camera.Get()) != nullptr; };
    if (_interface) _interface->Clears = std::ranges::none_of(Camera::All(), showsScenery);
}
