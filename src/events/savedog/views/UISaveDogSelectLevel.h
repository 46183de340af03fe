#pragma once
#include <vector>

#include "ui/window/UIWindow.h"

namespace SaveDog {

// The maps with their levels, and the chests along the way.
class UISaveDogSelectLevel : public UIWindowController {
public:
    static constexpr const char* Path = "TarvikUI/SaveDog/SaveDogSelectLevel";

    static Ref<UISaveDogSelectLevel> Instance();  // none unless it is open
    static void Open();
    static void OpenIfGuided();  // not while the first guide has yet to lead here
    void Close() { CloseWindowWithinUIMgr(true); }

    int curMap = 0;
    void SelectMap(int mapId);
    Ref<Node> GetCurLevel() const;  // the node of the level that waits to be played

private:
    class Map;
    class MapItem;
    class StageItem;

    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void ShowStages();
    void PlayTipOnce();
    Routine ShowPosition();
    float PositionOfCurLevel() const;

    Ref<Node> _map, _stage, _content, _level, _animation;
    Ref<Label> _textLevel;
    Ref<Slider> _sliderProgress;
    Ref<ScrollRect> _scrollRect;
    Ref<Map> _picture;
    std::vector<Ref<MapItem>> _mapItems;
};

}  // namespace SaveDog
