#include "events/coloring/paint/ColorGameTempletController.h"

#include "engine/content/Template.h"
#include "engine/core/Singleton.h"
#include "events/coloring/paint/GameController.h"
#include "events/coloring/paint/draw/ColoringRenderer.h"
#include "events/coloring/paint/input/CameraController.h"
#include "events/coloring/paint/input/TouchControl.h"
#include "ui/window/UIRoot.h"

namespace ColorSubMoudle {
namespace {

// The latest play area, and the camera of the interface, which makes way for it.
struct PlayAreas : Singleton<PlayAreas> {
    Ref<ColorGameTempletController> Latest;
    Ref<Camera> Interface;

    void MakeWay(bool isOpen) const {
        if (!Interface) return;
        Interface->Clears = !isOpen;
        Interface->Layers = isOpen ? Interface->Layers & ~(1u << PictureLayer) : Interface->Layers | 1u << PictureLayer;
        Interface->Host().Tag = isOpen ? "MainCamera" : "";  // which it is by itself while it draws first
    }
};

}  // namespace

Ref<ColorGameTempletController> ColorGameTempletController::Instance() { return PlayAreas::Instance().Latest; }

void ColorGameTempletController::OnCreate() {
    PlayAreas& areas = PlayAreas::Instance();
    areas.Latest = this;
    areas.Interface = UIRoot::Instance().mUICamera;
    areas.MakeWay(true);

    ColorCamera = FindColorCamera();
    ColorCamera->Layers = 1u << PictureLayer;
    Host().Visit([](Node& node) {
        node.Layer = PictureLayer;
        return true;
    });

    Node& controls = *Host().Find("GameControllerObject");
    _gameController = controls.Add<GameController>();
    _cameraController = controls.Add<CameraController>();
    _gameController->cameraController = _cameraController;
    _touchControl = Host().Find("TouchControl")->Add<TouchControl>();
    _touchControl->gameController = _gameController;
    _cameraController->ColorCamera = _touchControl->ColorCamera = ColorCamera;
}

void ColorGameTempletController::Init(Ref<Canvas> colorCanvas, int levelId) {
    if (colorCanvas) _pad = PicturePad::AddTo(*colorCanvas);
    _cameraController->Pad = _touchControl->Pad = _pad;
    LevelID = levelId;
    _gameController->InitRenderData(_assets, Host().Find("ColoringAnimation"), Host().Find("NumberRenderer"), levelId);
}

void ColorGameTempletController::OnDestroy() {
    if (_pad) _pad->Host().Destroy();
    if (!PlayAreas::HasInstance()) return;
    const PlayAreas& areas = PlayAreas::Instance();
    if (!areas.Latest || areas.Latest.Get() == this) areas.MakeWay(false);
}

static const bool NAMELESS =
    Template::AddComponent("ColorGameTempletController", [](Node& node) { node.Add<ColorGameTempletController>(); });

}  // namespace ColorSubMoudle
