#pragma once
#include "engine/ui/Canvas.h"
#include "events/coloring/paint/PictureAssets.h"

namespace ColorSubMoudle {

class CameraController;
class GameController;
class PicturePad;
class TouchControl;

// The root of the play area. While it is there, its camera draws the picture, and the interface is drawn over that.
class ColorGameTempletController : public Component {
public:
    Ref<Camera> ColorCamera;
    int LevelID = 1;

    void InitData(PictureAssets assets) { _assets = std::move(assets); }
    void Init(Ref<Canvas> colorCanvas, int levelId);
    Ref<Camera> FindColorCamera() const { return Host().Get<Camera>("ColorCamera"); }

    GameController& Game() const { return *_gameController; }
    CameraController& CameraControl() const { return *_cameraController; }

private:
    void OnCreate() override;
    void OnDestroy() override;

    PictureAssets _assets;
    Ref<GameController> _gameController;
    Ref<CameraController> _cameraController;
    Ref<TouchControl> _touchControl;
    Ref<PicturePad> _pad;
};

}  // namespace ColorSubMoudle
