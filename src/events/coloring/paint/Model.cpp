/*
 * Makes and removes the play area and passes the host's calls on to its controllers. AddController
 * comes first, then LoadData, then LoadHistory, which replays earlier progress through the same
 * counting as taps. Most calls do nothing while there is no play area, but LoadData needs one.
 */
#include "events/coloring/paint/Model.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "events/coloring/paint/ByNumberGameModel.h"
#include "events/coloring/paint/ColorGameTempletController.h"
#include "events/coloring/paint/GameController.h"
#include "ui/window/UIRoot.h"

namespace ColorSubMoudle {

Model::Model(CheckCurrency checkCurrency, CheckTouch checkTouch)
    : _checkCurrency(std::move(checkCurrency)), _checkTouch(std::move(checkTouch)) {}

void Model::AddController(const Template& colorObj, Ref<Canvas> colorCanvas) {
    _colorCanvas = colorCanvas;
    _controller = colorObj.MakeIn(UIRoot::Instance().Host()).GetOrAdd<ColorGameTempletController>();
    // The host's two questions are handed over at once, before a tap can ask them.
    _controller->Game().InitCurrencyDelegate(_checkCurrency, _checkTouch);
}

void Model::RemoveController() {
    if (_controller) _controller->Host().Destroy();
    _controller = nullptr;
}

void Model::ResigterListener(PaintListener listener) {
    // A listener given while there is no play area isn't kept, so register it after AddController,
    // and again for each new play area.
    if (_controller) _controller->Game().ResigterListener(std::move(listener));
}

void Model::LoadData(PictureAssets assets, int levelId) {
    // Init passes the stored assets on to the game, so they have to be there first.
    _controller->InitData(std::move(assets));
    _controller->Init(_colorCanvas, levelId);
}

Routine Model::LoadHistory(std::vector<int> historyData, Action completeCall) {
    if (!_controller) co_return;
    Ref<ByNumberGameModel> picture = _controller->Game().byNumberGameModel;
    co_await picture->CompleteRegions(std::move(historyData));
    // The play area may be removed during the replay; then completeCall isn't called. No member of
    // this object is used after the wait.
    if (picture) completeCall();
}

void Model::UseHint() {
    if (_controller) _controller->Game().UserHint();
}

int Model::GetRegionCount(const TextAssetPtr& textByt) {
    std::optional<RegionFile> file = textByt ? RegionFile::Parse(textByt->Text) : std::nullopt;
    return file ? int(file->RegionInfos.size()) : 0;
}

std::optional<Vec2> Model::ScreenPlaceOf(int regionId) const {
    if (!_controller) return std::nullopt;
    const ByNumberGameModel& picture = *_controller->Game().byNumberGameModel;
    const ColorRegionInfo* region = picture.GetRegionInfo(regionId);
    if (!region) return std::nullopt;
    // The place is worked out from the camera as it stands now, so it is outdated once the player
    // moves or zooms.
    return _controller->ColorCamera->WorldToScreen(picture.PlaceOfNumber(*region));
}

}  // namespace ColorSubMoudle
