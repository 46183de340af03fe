#pragma once
#include "engine/motion/Tween.h"
#include "meta/aquarium/tank/FishPoolItemBase.h"
#include "save/records/StorageFishMain.h"

class FigureRenderer;
struct PointerEvent;

namespace FishAndDeco {

// A decoration in a tank. The player drags, mirrors and sizes it, and each change is saved at once. The lower it stands
// the nearer it is: larger, and in front of others.
class Deco : public FishPoolItemBase {
public:
    static constexpr float SmallestScale = 0.5f, LargestScale = 1.5f, ScaleStep = 0.1f;

    Deco(const ItemRow& config, int instanceId, FishPool& pool, bool fromTop);

    void OnClick();
    void Flip();
    void ScaleBig() { Resize(ScaleStep); }
    void ScaleSmall() { Resize(-ScaleStep); }
    bool IsScaleMax() const { return _record->Scale >= LargestScale; }
    bool IsScaleMin() const { return _record->Scale <= SmallestScale; }
    float Height() const;          // as it is seen
    void OnPosChange(Vec2 place);  // it may lie beyond the view; the decoration is shown at the edge then

    Ref<Node> Body() const override { return _body; }
    void PackToLib() override;

private:
    Vec2 SavedPlace() const { return {_record->PosX, _record->PosY}; }
    void MakeBody();
    void Sink();
    void Resize(float by);

    void ShowPlace();
    void ShowSize();
    Vec3 ShownScale() const;
    void ShowSelected(bool selected) override;
    void ShowOutline(bool shown);
    void Shake();

    Vec2 PlaceOf(const PointerEvent& touch) const;
    void OnBeginDrag(PointerEvent& touch);
    void OnDrag(PointerEvent& touch);
    void OnEndDrag() { _isDragged = false; }

    Shared<StorageDeco> _record;
    Ref<Node> _body;
    Ref<FigureRenderer> _figure;
    Tween _sinking, _shaking;
    Vec2 _lastTouch;
    bool _isDragged = false;
};

}  // namespace FishAndDeco
