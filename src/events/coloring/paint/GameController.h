#pragma once
#include <memory>
#include <vector>

#include "engine/scene/Node.h"
#include "events/coloring/paint/Notices.h"
#include "events/coloring/paint/PictureAssets.h"

namespace ColorSubMoudle {

class ByNumberGameModel;
class CameraController;
class ColoringRenderer;
class RegionMap;
class SVGLoader;

// Lays a picture out, turns taps into painted regions, and shows hints. One unit of the world is one pixel of the
// picture, from its bottom left.
class GameController : public Component {
public:
    Ref<CameraController> cameraController;
    Ref<ByNumberGameModel> byNumberGameModel;
    Ref<ColoringRenderer> coloringRenderer;
    Ref<SVGLoader> svgLoader;
    std::vector<int> colorFillHistory;

    void InitCurrencyDelegate(CheckCurrency checkCurrency, CheckTouch checkTouch);
    void ResigterListener(PaintListener listener);
    void InitRenderData(PictureAssets assets, Ref<Node> colorAnim, Ref<Node> numberTemplet, int levelID);

    bool TakesTouches() const { return _checkTouch(); }
    void Tapped(int x, int y);
    // The regions in so many rings around a pixel, the nearest first; the first ring is the pixel itself.
    std::vector<int> RegionsOfCoordinate(int x, int y, int tolerance) const;
    void UserHint();
    void SelectColor(int index);       // as from a palette
    void SetSVGStatus(bool isEnable);  // a picture without a finished image keeps its lines
    void SaveHistoryList() const;
    int GetRegionsTexHeight() const;

private:
    void OnCreate() override;
    void LayOut();
    void ShowHighlight(bool show);
    void Listen();
    void OnGameComplete();

    PictureAssets _assets;
    std::shared_ptr<const RegionMap> _regions;
    CheckCurrency _checkCurrency;
    CheckTouch _checkTouch;
    PaintListener _host;
    int _currentSelectColorIndex = 0;
};

}  // namespace ColorSubMoudle
