#pragma once
#include <optional>
#include <vector>

#include "engine/scene/Routine.h"
#include "events/coloring/paint/Notices.h"
#include "events/coloring/paint/PictureAssets.h"

class Canvas;
class Template;

namespace ColorSubMoudle {

class ColorGameTempletController;

// The way into painting by numbers: it makes the play area, loads a picture into it and replays what was painted.
class Model {
public:
    Model(CheckCurrency checkCurrency, CheckTouch checkTouch);

    // The play area is drawn beneath the whole interface, and takes the presses that no graphic of the canvas takes.
    void AddController(const Template& colorObj, Ref<Canvas> colorCanvas);
    void RemoveController();
    Ref<ColorGameTempletController> Controller() const { return _controller; }

    void ResigterListener(PaintListener listener);
    void LoadData(PictureAssets assets, int levelId);
    Routine LoadHistory(std::vector<int> historyData, Action completeCall = nullptr);
    void UseHint();

    static int GetRegionCount(const TextAssetPtr& textByt);  // paintable or not; 0 when the file is missing or damaged

    // For guides and tests: where on the screen the number of a region stands. None without such a region.
    std::optional<Vec2> ScreenPlaceOf(int regionId) const;

private:
    CheckCurrency _checkCurrency;
    CheckTouch _checkTouch;
    Ref<ColorGameTempletController> _controller;
    Ref<Canvas> _colorCanvas;
};

}  // namespace ColorSubMoudle
