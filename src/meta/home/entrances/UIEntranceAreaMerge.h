#pragma once
#include "engine/motion/Tween.h"
#include "meta/home/entrances/UIEntranceArea.h"

// Entrances that are folded behind one button, and open as a strip beside it; the highest order is next to that.
// Closed, it stands far off the screen: its buttons go on living.
class UIEntranceAreaMerge : public UIEntranceArea {
public:
    void Init(int areaId) override;

    void Open(Vec3 button);  // a place in the world
    void Close();
    bool IsOpen() const { return _isOpen; }
    using UIEntranceArea::AnyRed;

    // A button that is alone stands in the middle of the holder in place of the fold, until it has company. True while
    // one does.
    bool LendOnlyButton(Node& holder);

private:
    void OnFrame() override;
    void SortButtons() override;
    void UpdateArrows() override {}
    void RefreshArea();
    void RefreshLine();
    Routine FollowContent();
    void Resize(float width, float seconds, Ease ease);
    void OnResized();
    bool IsClickOnObj() const;
    void OnOpenMergeButtonGroup(const BaseEvent& event);

    Ref<Node> _lent;
    Tween _tweener;
    int _count = 0;
    bool _isOpen = false;
};
