#pragma once
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// What lies over the fairground and doesn't scroll with it.
namespace SevenDaysCarnival {

class BuildingItem;
class UICarnivalMain;

// The way out, the help, and the arrows to fuel that is out of sight.
class SubUITopLayerGroup : public Component {
public:
    void Init(UICarnivalMain& window);
    void SetOutViewArrow(Vec2 viewPosition);
    void HideOutViewArrow();
    void HideForEnd();

private:
    void OnReturn();
    void OnHelp();

    Ref<UICarnivalMain> _window;
    Ref<Node> _leftArrow, _rightArrow;
};

// The mission of an open building, and the way to where it gets on.
class SubUIMissionDetailInfo : public Component {
public:
    void Init(UICarnivalMain& window);
    void ShowMissionDetail(BuildingItem& building);
    void OnClickClose();
    bool IsPopup() const;
    Ref<Node> MissionDescribeTransform() const;

private:
    void OnGo();

    Ref<UICarnivalMain> _window;
    Ref<BuildingItem> _building;
};

// The bubble of a locked building: what it is, and when it opens.
class SubUIBuildingTip : public Component {
public:
    void Init(UICarnivalMain& window);
    void OpenTip(BuildingItem& building, int quadrant);  // of the view: 1 is its upper right, and on to the left
    void CloseTip();
    bool IsPopup() const;
};

}  // namespace SevenDaysCarnival
