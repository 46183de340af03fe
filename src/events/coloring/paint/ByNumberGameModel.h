#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/scene/Node.h"
#include "events/coloring/paint/Notices.h"

namespace ColorSubMoudle {

class ColoringAnimation;
class ColoringRenderer;
class NumberRenderer;
class RegionStatusTexture;

// The state of one opened picture: which regions are completed, the numbers in the others, and how all are shown.
class ByNumberGameModel : public Component {
public:
    PaintListener Listener;
    Ref<ColoringRenderer> coloringRenderer;  // the fill animations run on it
    bool needFitColorIndex = false;          // only regions of the selected colour can be tapped

    ByNumberGameModel();

    // Without a template for the numbers, tapped regions are counted but neither shown nor told of.
    void Initialize(const RegionFile& file, Vec2 pictureSize, Ref<Node> colorAnim, Ref<Node> numberTemplet);

    const std::shared_ptr<RegionStatusTexture>& ColoredStatusTexture() const { return _status; }
    const ColorRegionInfo* GetRegionInfo(int regionId) const;  // none unless it is paintable
    Color ColorOfRegion(int regionId) const;                   // clear unless it is paintable
    int GetRegionColor(int regionId) const;                    // its index, or -1
    Vec2 PlaceOfNumber(const ColorRegionInfo& region) const;   // in the world
    bool RegionIsCompleted(int regionId) const { return _completedRegions.contains(regionId); }
    float GetProgress() const;
    const std::vector<ByNumberColorStatus>& GetColoringStatus() const { return _colors; }  // by index
    ByNumberColorStatus StatusOfColor(int colorIndex) const { return _colors.at(size_t(colorIndex)); }

    void SelectColor(int index);
    void EnableHighlight() { SelectColor(_selectedColorIndex); }
    void DisableHighlight();
    bool RegionIsOfSelectedColor(int regionId) const;

    // All is told at once; from a point, in the picture's pixels, the paint takes a moment to spread.
    void CompleteRegion(int regionId, std::optional<Vec2> animationFrom = std::nullopt);
    Routine CompleteRegions(std::vector<int> regionIds);  // a few in each frame; ends early when the picture goes
    void CheckIfGameComplete();

    const ColorRegionInfo* RandomUncompletedRegion();  // and selects its colour
    const ColorRegionInfo* RandomUncompletedRegionOfSelectedColor() const;
    static float GetHintDuration(const ColorRegionInfo& colorRegion);

private:
    void AddNumber(const Node& numberTemplet, const ColorRegionInfo& region);
    const ColorRegionInfo* CountAsCompleted(int regionId);  // none when it is already, or can't be
    void TellCompleted(const ColorRegionInfo& region);
    void AnimatedColorRegion(const ColorRegionInfo& region, Vec2 from);
    void OnFilled(ColoringAnimation& animation, int regionId);
    ColoringAnimation& TakeAnimation();
    const ColorRegionInfo* DrawUncompleted(std::optional<int> colorIndex) const;

    std::shared_ptr<RegionStatusTexture> _status;
    std::vector<ByNumberColorStatus> _colors;
    std::unordered_set<int> _completedRegions;
    std::unordered_map<int, Ref<NumberRenderer>> _numberRenderers;  // of the regions that aren't completed
    std::deque<Ref<ColoringAnimation>> _idleAnimations;
    Ref<Node> _colorAnim;
    Vec2 _pictureSize;
    int _regionCount = 0;
    int _selectedColorIndex = 0;
};

}  // namespace ColorSubMoudle
