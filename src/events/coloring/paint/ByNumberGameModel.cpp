/*
 * Keeps count of which regions of one picture are painted and passes each change on to the
 * listener and the status texture. Taps come in through CompleteRegion and replayed progress
 * through CompleteRegions; both go through CountAsCompleted, which lets a region through once, and
 * then TellCompleted, which removes its number. A tapped region may get a spreading fill first,
 * and the status texture shows it as painted when that ends. Initialize has to run before any
 * region can be found, and coloringRenderer has to be set before a fill can start.
 */
#include "events/coloring/paint/ByNumberGameModel.h"

#include "engine/core/Random.h"
#include "events/coloring/paint/draw/ColoringRenderer.h"
#include "events/coloring/paint/draw/NumberRenderer.h"
#include "events/coloring/paint/draw/RegionStatusTexture.h"

namespace ColorSubMoudle {

// An empty file gives a status without regions, so the questions below can use _status unchecked
// even before a picture is loaded.
ByNumberGameModel::ByNumberGameModel() : _status(std::make_shared<RegionStatusTexture>(RegionFile())) {}

// Colours are appended, and completed regions aren't reset, so this expects a model that hasn't
// held a picture yet.
void ByNumberGameModel::Initialize(const RegionFile& file, Vec2 pictureSize, Ref<Node> colorAnim,
                                   Ref<Node> numberTemplet) {
    _pictureSize = pictureSize;
    _colorAnim = colorAnim;
    _regionCount = int(file.RegionInfos.size());
    // The status from the constructor is replaced here, so whoever draws has to fetch
    // ColoredStatusTexture() again afterwards.
    _status = std::make_shared<RegionStatusTexture>(file);
    // The size before the push is the new entry's own position, so colorIndex and place in _colors
    // agree: 0, 1, 2 and so on.
    for (const Color& color : file.Colors) _colors.push_back({.colorIndex = int(_colors.size()), .color = color});
    for (const ColorRegionInfo& region : _status->Paintable()) {
        // Only paintable regions are counted, as the others could never be completed and would
        // keep their colour open. The index isn't checked here: Paintable() must hold only regions
        // whose colour is in the palette.
        ++_colors[size_t(region.colorIndex)].regionCount;
        if (numberTemplet) AddNumber(*numberTemplet, region);
    }
}

// The smaller a region, the nearer the camera has to come for its number to be seen.
void ByNumberGameModel::AddNumber(const Node& numberTemplet, const ColorRegionInfo& region) {
    constexpr float DepthOfSmallest = -95, DepthOfLarge = -9, LargeRadius = 50;
    Node& node = numberTemplet.CopyTo(Host());
    node.SetActive(true);
    // Squaring keeps small and middling regions deep: radius 25 gives 0.5, squared 0.25, so a
    // depth of -95 + 0.25 * 86 = -73.5. From radius 50 on it stays at -9.
    float largeness = Clamp01(float(region.centerR) / LargeRadius);
    node.SetPosition({PlaceOfNumber(region), Lerp(DepthOfSmallest, DepthOfLarge, largeness * largeness)});
    NumberRenderer& number = node.GetOrAdd<NumberRenderer>();
    number.SetSize(float(region.centerR) * NumberRenderer::SizeOfOneUnit);
    // Players count from 1, so colour index 0 reads "1".
    number.SetValue(region.colorIndex + 1);
    _numberRenderers[region.regionId] = number;
}

// --- Questions ------------------------------------------------------------------------------------------------------

const ColorRegionInfo* ByNumberGameModel::GetRegionInfo(int regionId) const { return _status->Find(regionId); }

Color ByNumberGameModel::ColorOfRegion(int regionId) const {
    const ColorRegionInfo* region = GetRegionInfo(regionId);
    return region ? StatusOfColor(region->colorIndex).color : Color{0, 0, 0, 0};
}

int ByNumberGameModel::GetRegionColor(int regionId) const {
    const ColorRegionInfo* region = GetRegionInfo(regionId);
    return region ? region->colorIndex : -1;
}

Vec2 ByNumberGameModel::PlaceOfNumber(const ColorRegionInfo& region) const {
    // Region files measure y from the top, the world from the bottom: in a picture 1000 high, a
    // centre at 200 stands at 800.
    return {float(region.centerX), _pictureSize.Y - float(region.centerY)};
}

float ByNumberGameModel::GetProgress() const {
    size_t paintable = _status->Paintable().size();
    return paintable > 0 ? float(_completedRegions.size()) / float(paintable) : 0;
}

// --- The selected colour --------------------------------------------------------------------------------------------

void ByNumberGameModel::SelectColor(int index) {
    _selectedColorIndex = index;
    _status->Select(index);
}

// _selectedColorIndex is left alone, so EnableHighlight() can bring the same colour back.
void ByNumberGameModel::DisableHighlight() { _status->SelectNone(); }

bool ByNumberGameModel::RegionIsOfSelectedColor(int regionId) const {
    const ColorRegionInfo* region = GetRegionInfo(regionId);
    // Unless needFitColorIndex is set, every paintable region passes here, whatever colour is
    // selected.
    return region && (!needFitColorIndex || region->colorIndex == _selectedColorIndex);
}

// --- Completing -----------------------------------------------------------------------------------------------------

void ByNumberGameModel::CompleteRegion(int regionId, std::optional<Vec2> animationFrom) {
    const ColorRegionInfo* region = CountAsCompleted(regionId);
    // The number has to be looked up before TellCompleted, which takes it out of the map. By now
    // the region is counted and the progress told, even if the method ends here.
    if (!region || !_numberRenderers.contains(regionId)) return;
    TellCompleted(*region);
    Listener.ColorStatusUpdate(_colors);
    CheckIfGameComplete();
    // The counts and notices above don't wait for the paint, so a second tap during the fill finds
    // the region completed, and GameComplete can come before the last fill has begun.
    if (animationFrom) {
        AnimatedColorRegion(*region, *animationFrom);
    } else {
        _status->ShowCompleted(regionId);
    }
}

Routine ByNumberGameModel::CompleteRegions(std::vector<int> regionIds) {
    constexpr int RegionsInAFrame = 5;
    // The picture can be closed while the routine waits, so members may be touched after a wait
    // only once this reference has been checked. The ids are taken by value for the same reason:
    // they live as long as the routine.
    Ref<ByNumberGameModel> alive = this;
    co_await EndOfFrame();
    int done = 0;
    for (int regionId : regionIds) {
        if (!alive) co_return;
        const ColorRegionInfo* region = CountAsCompleted(regionId);
        if (!region) continue;
        _status->ShowCompleted(regionId);
        TellCompleted(*region);
        // Only newly completed regions count towards a pause; repeated or unknown ids don't. With
        // 12 new ones it waits after the 5th and the 10th.
        if (++done % RegionsInAFrame == 0) co_await EndOfFrame();
    }
    co_await EndOfFrame();
    if (!alive) co_return;
    // The colour counts are told once for the whole list, not for each region as with a tap.
    Listener.ColorStatusUpdate(_colors);
    CheckIfGameComplete();
}

// A picture that couldn't be read has nothing to paint, and isn't complete for that: nobody is rewarded for it.
void ByNumberGameModel::CheckIfGameComplete() {
    size_t paintable = _status->Paintable().size();
    // Nothing remembers that this was told: each call on a complete picture tells it again.
    if (paintable > 0 && _completedRegions.size() >= paintable) Listener.GameComplete();
}

const ColorRegionInfo* ByNumberGameModel::CountAsCompleted(int regionId) {
    const ColorRegionInfo* region = GetRegionInfo(regionId);
    // The insertion fails for an id that is already in the set, so each region raises its colour's
    // count once at most and the progress can't pass 1.
    if (!region || !_completedRegions.insert(regionId).second) return nullptr;
    ++_colors[size_t(region->colorIndex)].coloredRegionCount;
    Listener.Progress(GetProgress());
    return region;
}

void ByNumberGameModel::TellCompleted(const ColorRegionInfo& region) {
    // Extracting takes the entry out of the map while its renderer stays at hand for the two lines
    // below. A region without a number is still told of.
    if (auto number = _numberRenderers.extract(region.regionId)) {
        number.mapped()->Host().SetActive(false);
        number.mapped()->Host().Destroy();
    }
    Listener.RegionComplete(region);
    // The count was raised before this call, so the last region of a colour is the one that
    // reports it complete.
    if (StatusOfColor(region.colorIndex).ColorCompleted()) Listener.ColorComplete(region.colorIndex);
}

// --- Spreading paint ------------------------------------------------------------------------------------------------

// Seconds for a move that takes longer the larger its region is.
static float SecondsFor(const ColorRegionInfo& region, float longest) {
    constexpr float Shortest = 0.25f, SecondsAPixel = 0.75f / 512;
    // A radius of 256 takes 0.375 seconds, while one of 100 would take about 0.15 and is raised to
    // 0.25. The longest time must not be below Shortest, as std::clamp requires.
    return std::clamp(float(region.centerR) * SecondsAPixel, Shortest, longest);
}

void ByNumberGameModel::AnimatedColorRegion(const ColorRegionInfo& region, Vec2 from) {
    constexpr float LongestFill = 0.75f;
    ColoringAnimation& animation = TakeAnimation();
    animation.Host().SetActive(true);
    animation.initialize(*coloringRenderer, region.regionId);
    animation.Duration = SecondsFor(region, LongestFill);
    // The larger share of the picture counts: 300 by 100 pixels in a picture of 1000 by 500 gives
    // 0.3 and 0.2, so 0.3.
    float size = std::max(float(region.width) / _pictureSize.X, float(region.height) / _pictureSize.Y);
    // The start is given as a share of the picture measured from its middle: x = 250 of 1000
    // becomes -0.25.
    animation.StartFrom(from.X / _pictureSize.X - 0.5f, from.Y / _pictureSize.Y - 0.5f, size,
                        ColorOfRegion(region.regionId),
                        {this, [this, &animation, id = region.regionId] { OnFilled(animation, id); }});
}

// Runs when a fill has ended: from here on the status texture shows the region, and the
// animation's node is hidden and queued for the next fill instead of being destroyed.
void ByNumberGameModel::OnFilled(ColoringAnimation& animation, int regionId) {
    _status->ShowCompleted(regionId);
    animation.Host().SetActive(false);
    _idleAnimations.push_back(animation);
}

ColoringAnimation& ByNumberGameModel::TakeAnimation() {
    // A new copy is made only while all earlier ones are busy, so fills that overlap never share a
    // node.
    if (_idleAnimations.empty()) return _colorAnim->CopyTo(coloringRenderer->Host()).GetOrAdd<ColoringAnimation>();
    ColoringAnimation& animation = *_idleAnimations.front();
    _idleAnimations.pop_front();
    return animation;
}

// --- Hints ----------------------------------------------------------------------------------------------------------

const ColorRegionInfo* ByNumberGameModel::RandomUncompletedRegion() {
    const ColorRegionInfo* region = DrawUncompleted(std::nullopt);
    // The highlight follows the selected colour, so the region drawn for a hint has to bring its
    // colour with it.
    if (region) SelectColor(region->colorIndex);
    return region;
}

const ColorRegionInfo* ByNumberGameModel::RandomUncompletedRegionOfSelectedColor() const {
    return DrawUncompleted(_selectedColorIndex);
}

// Without a colour, regions of all colours are candidates. The result is null when none is left
// open.
const ColorRegionInfo* ByNumberGameModel::DrawUncompleted(std::optional<int> colorIndex) const {
    std::vector<const ColorRegionInfo*> open;
    for (const ColorRegionInfo& region : _status->Paintable()) {
        bool fits = !colorIndex || region.colorIndex == *colorIndex;
        if (fits && !RegionIsCompleted(region.regionId)) open.push_back(&region);
    }
    return open.empty() ? nullptr : open[size_t(Random::Instance().Range(0, int(open.size())))];
}

// Uses the same scale as a fill but a lower limit: a radius of 512 would fill in 0.75 seconds, yet
// its hint takes 0.4.
float ByNumberGameModel::GetHintDuration(const ColorRegionInfo& colorRegion) {
    constexpr float LongestHint = 0.4f;
    return SecondsFor(colorRegion, LongestHint);
}

}  // namespace ColorSubMoudle
