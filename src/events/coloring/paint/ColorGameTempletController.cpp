/*
 * Puts the parts of the play area together and joins them to one another. OnCreate adds the
 * controllers and links them; Init, which needs those links and the assets from InitData, then
 * adds the pad and starts the picture.
 */
#include "events/coloring/paint/ColorGameTempletController.h"

#include "engine/content/Template.h"
#include "events/coloring/paint/GameController.h"
#include "events/coloring/paint/draw/ColoringRenderer.h"
#include "events/coloring/paint/input/CameraController.h"
#include "events/coloring/paint/input/TouchControl.h"

namespace ColorSubMoudle {

void ColorGameTempletController::OnCreate() {
    ColorCamera = FindColorCamera();
    // The whole tree gets the picture's layer, whatever layers the template's nodes came with.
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
    // This comes last because InitRenderData already uses the camera controller linked in
    // OnCreate.
    _gameController->InitRenderData(_assets, Host().Find("ColoringAnimation"), Host().Find("NumberRenderer"), levelId);
}

void ColorGameTempletController::OnDestroy() {
    // The pad was added to the canvas, not below this node, so it has to be destroyed separately.
    if (_pad) _pad->Host().Destroy();
}

// Registers the component while statics are initialised, so templates can ask for it by name.
static const bool NAMELESS =
    Template::AddComponent("ColorGameTempletController", [](Node& node) { node.Add<ColorGameTempletController>(); });

}  // namespace ColorSubMoudle
