/*
 * Paints a stored picture again on a region image, whose material reads a region map, the coloured
 * picture and a status texture. Init loads these and starts Replay, which marks the stored regions
 * in the status texture one after another. Since the material and the replay share that texture,
 * each mark shows without touching the material again.
 */
#include "events/coloring/views/UIColorRendering.h"

#include "events/coloring/Model.h"
#include "events/coloring/PictureFiles.h"
#include "events/coloring/paint/draw/RegionCompositor.h"

namespace EventColor {

void UIColorRendering::OnCreate() {
    _image = Host().Add<ColorSubMoudle::RegionImage>();
    _image->TakesHits = false;
}

void UIColorRendering::Init(int levelId, Action showComplete) {
    using namespace ColorSubMoudle;
    using namespace PictureFiles;
    // The replay of the picture before must stop first, as it would go on with the new history. An
    // unknown level leaves the image released.
    Release();
    Row<Level> level = Model::GetLevelData(levelId);
    if (!level) return;
    const std::string& name = level->LevelName;
    TextAssetPtr data = LoadColor<Ferrunkit::Asset::TextAsset>(name, DataEx);
    _status = std::make_shared<RegionStatusTexture>(RegionFile::Parse(data ? data->Text : "").value_or(RegionFile()));

    RegionMaterial& material = _image->Material();
    material.MainTex = RegionMap::Of(LoadColor<Texture>(name, RegionEx));
    material.OriginalImageTex = LoadColor<Texture>(name, ColoredEx);
    material.ColoredStatusTex = _status;
    InitLinePic(name);

    _history = Model::Instance().GetStorageLevelData(levelId);
    _showComplete = std::move(showComplete);
    _replay = StartRoutine(Replay());
}

void UIColorRendering::InitLinePic(const std::string& name) {
    TexturePtr lines = PictureFiles::LoadColor<Texture>(name, PictureFiles::originEx);
    bool isSound = !ColorSubMoudle::PixelsOf(lines).Empty();  // the head of a damaged file may claim any size
    Host().Find("showIcon")->SetActive(isSound);
    if (!isSound) return;
    float height = Host().Size().Y;
    // The lines set the width: at a height of 600, lines of 1024 by 768 give 800.
    Host().SetSize({std::trunc(height * float(lines->Width()) / float(lines->Height())), height});
    Host().Get<Image>("showIcon")->SetSprite(Sprite::Whole(lines));
}

void UIColorRendering::Release() {
    _replay.Stop();
    _status = nullptr;
    _image->Release();
}

Routine UIColorRendering::Replay() {
    co_await EndOfFrame();
    _status->ClearStatus();
    if (_history.empty()) co_return;
    for (int region : _history) {
        // Only a region for which ShowCompleted returns true costs a frame; the others pass within
        // the same one.
        if (_status->ShowCompleted(region)) co_await EndOfFrame();
    }
    _showComplete();
}

void UIColorRendering::FullStatus() {
    if (!_status) return;
    for (int region : _history) _status->ShowCompleted(region);
}

void UIColorRendering::SetPausePlay(bool isPaused) {
    // Setting the state that already holds changes nothing, so a running replay isn't restarted by
    // it.
    if (std::exchange(_isPausePlay, isPaused) == isPaused) return;
    _replay.Stop();
    if (!isPaused && _status) _replay = StartRoutine(Replay());
}

}  // namespace EventColor
