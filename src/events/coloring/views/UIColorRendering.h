#pragma once
#include <memory>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/scene/Component.h"

namespace ColorSubMoudle {
class RegionImage;
class RegionStatusTexture;
}  // namespace ColorSubMoudle

namespace EventColor {

// Shows a picture within a window, and paints what the player has painted once more: a region a frame, in that order.
// Its node keeps its height, and has the child showIcon for the lines.
class UIColorRendering : public Component {
public:
    void Init(int levelId, Action showComplete = nullptr);  // that comes after the last region, if there is any
    void Release();
    void FullStatus();  // all of the replay at once
    bool IsPausePlay() const { return _isPausePlay; }
    void SetPausePlay(bool isPaused);  // it goes on from the beginning

private:
    void OnCreate() override;
    void InitLinePic(const std::string& name);
    Routine Replay();

    Ref<ColorSubMoudle::RegionImage> _image;
    std::shared_ptr<ColorSubMoudle::RegionStatusTexture> _status;
    std::vector<int> _history;
    Action _showComplete;
    RoutineHandle _replay;
    bool _isPausePlay = false;
};

}  // namespace EventColor
