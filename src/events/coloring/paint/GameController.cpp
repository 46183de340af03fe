/*
 * Connects the picture's files, its model, its renderers and the camera. InitRenderData reads the
 * files and sets the others up; afterwards taps go through the region map to the model, and hints
 * go from the model to the camera. The model's notices pass straight to the host, except
 * completion, which first changes what is shown here.
 */
#include "events/coloring/paint/GameController.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/core/Log.h"
#include "events/coloring/paint/ByNumberGameModel.h"
#include "events/coloring/paint/ColorFillHistoryManager.h"
#include "events/coloring/paint/ColorUtils.h"
#include "events/coloring/paint/draw/ColoringRenderer.h"
#include "events/coloring/paint/draw/SVGLoader.h"
#include "events/coloring/paint/input/CameraController.h"

namespace ColorSubMoudle {

// The nodes "SVG", "Regions" and "ByNumberGameModel" have to be in the play area: what Find
// returns is used without a check.
void GameController::OnCreate() {
    Node& area = *Host().Parent();
    svgLoader = area.Find("SVG")->Add<SVGLoader>();
    coloringRenderer = area.Find("Regions")->Add<ColoringRenderer>();
    byNumberGameModel = area.Find("ByNumberGameModel")->Add<ByNumberGameModel>();
    // A map without a texture stands in until a picture is loaded, because the other methods use
    // _regions unchecked.
    _regions = RegionMap::Of(nullptr);
}

void GameController::InitCurrencyDelegate(CheckCurrency checkCurrency, CheckTouch checkTouch) {
    _checkCurrency = std::move(checkCurrency);
    _checkTouch = std::move(checkTouch);
}

void GameController::ResigterListener(PaintListener listener) {
    _host = std::move(listener);
    Listen();
}

void GameController::Listen() {
    byNumberGameModel->Listener = _host;
    // Only the model's copy is redirected. _host keeps the original GameComplete, which
    // OnGameComplete calls in the end.
    byNumberGameModel->Listener.GameComplete = {this, &GameController::OnGameComplete};
}

void GameController::InitRenderData(PictureAssets assets, Ref<Node> colorAnim, Ref<Node> numberTemplet, int levelID) {
    _assets = std::move(assets);
    _regions = RegionMap::Of(_assets.RegionsTex);
    std::optional<RegionFile> file = _assets.TextBytes ? RegionFile::Parse(_assets.TextBytes->Text) : std::nullopt;
    // Both the region data and the region texture are needed. Without either, the model stays
    // empty, so no region can be tapped or hinted at.
    if (!file || _regions->Regions().empty()) {
        Log::Error("the regions of picture " + std::to_string(levelID) + " can't be read");
        return;
    }
    if (colorFillHistory.empty()) ColorUtils::DeleteLocalThumbnailWhenColorCompleted(levelID);
    LayOut();

    Vec2 size{float(_regions->Width()), float(_regions->Height())};
    cameraController->SetColoringSize(size.X, size.Y);
    // Initialize replaces the status texture, so selecting the colour and handing the texture to
    // the renderer have to come after it.
    byNumberGameModel->Initialize(*file, size, colorAnim, numberTemplet);
    byNumberGameModel->coloringRenderer = coloringRenderer;
    byNumberGameModel->SelectColor(_currentSelectColorIndex);
    ShowHighlight(false);
    Listen();
}

void GameController::LayOut() {
    // The area's origin goes to the middle of the picture, which puts the picture's bottom left at
    // zero. The halves are whole numbers: a width of 1001 gives 500.
    Host().Parent()->SetPosition({float(_regions->Width() / 2), float(_regions->Height() / 2), 1});
    if (!_assets.SvgString) return;
    constexpr float Scale = SVGLoader::UnitsToOne;
    svgLoader->LoadSVG(_assets.SvgString->Text, {0, float(_regions->Height()), -1}, {Scale, Scale, 0});
}

void GameController::ShowHighlight(bool show) {
    coloringRenderer->Initialize(_regions, byNumberGameModel->ColoredStatusTexture(), _assets.ColoredTexture,
                                 _assets.TexHighLight, show);
}

// A tolerance of 1 looks at the tapped pixel alone, so at most one region is found.
void GameController::Tapped(int x, int y) {
    for (int regionId : RegionsOfCoordinate(x, y, 1)) {
        ByNumberGameModel& picture = *byNumberGameModel;
        if (!picture.RegionIsOfSelectedColor(regionId) || picture.RegionIsCompleted(regionId)) continue;
        // The host charges when asked, so this comes after the checks for colour and completion:
        // no region is charged for that can't be painted now. A refusal ends the tap.
        if (!_checkCurrency(regionId)) return;
        ShowHighlight(false);
        picture.CompleteRegion(regionId, Vec2{float(x), float(y)});
    }
}

std::vector<int> GameController::RegionsOfCoordinate(int x, int y, int tolerance) const {
    std::vector<int> found;
    auto look = [&](int right, int up) {
        int id = _regions->IdAt(x + right, y + up);
        // Neighbouring pixels often share a region. Keeping the first find only leaves the ids in
        // order of nearness.
        if (id != RegionMap::NoRegion && std::ranges::count(found, id) == 0) found.push_back(id);
    };
    // Each ring is walked once around without visiting a corner twice. Ring 0 is the pixel itself;
    // ring 1 takes three pixels below, two on the right, two above and one on the left, eight in
    // all. A tolerance of 0 finds nothing.
    for (int ring = 0; ring < tolerance; ++ring) {
        for (int along = -ring; along <= ring; ++along) look(along, -ring);
        for (int along = 1 - ring; along <= ring; ++along) look(ring, along);
        for (int along = ring - 1; along >= -ring; --along) look(along, ring);
        for (int along = ring - 1; along > -ring; --along) look(-ring, along);
    }
    return found;
}

void GameController::UserHint() {
    const ColorRegionInfo* region = byNumberGameModel->RandomUncompletedRegion();
    if (!region) return;
    // The region's top is measured downwards, the world upwards: in a picture 1000 high, a region
    // at top 100 and 200 high has its lower edge at 700.
    int bottom = _regions->Height() - region->top - region->height;
    cameraController->ZoomTo({float(region->left), float(bottom), float(region->width), float(region->height)},
                             ByNumberGameModel::GetHintDuration(*region));
    // The model has already selected the region's colour while drawing it, so the highlight shows
    // that colour.
    ShowHighlight(true);
}

void GameController::SelectColor(int index) {
    if (index == _currentSelectColorIndex) return;
    _currentSelectColorIndex = index;
    byNumberGameModel->SelectColor(index);
}

// The finished look is set before the host is told, so the host finds the picture in its final
// state.
void GameController::OnGameComplete() {
    SetSVGStatus(false);
    byNumberGameModel->DisableHighlight();
    _host.GameComplete();
}

void GameController::SetSVGStatus(bool isEnable) {
    if (!_assets.ColoredTexture) return;
    svgLoader->Host().SetActive(isEnable);
    // The line art and the finished image take turns: false hides the lines and marks the renderer
    // finished, true does the reverse.
    coloringRenderer->SetFinished(!isEnable);
}

void GameController::SaveHistoryList() const {
    if (!colorFillHistory.empty()) ColorFillHistoryManager::Instance().Save();
}

int GameController::GetRegionsTexHeight() const { return _regions->Height(); }

}  // namespace ColorSubMoudle
