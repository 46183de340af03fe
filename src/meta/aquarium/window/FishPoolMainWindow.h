#pragma once
#include <optional>

#include "meta/aquarium/tank/FishPoolItemBase.h"
#include "meta/aquarium/window/FishPoolUIWindow.h"

namespace FishAndDeco {

class Deco;

// What lies over the tank: the collection's progress, the way to album and other tanks, and the name of what is
// selected with the buttons for it.
class FishPoolMainWindow : public FishPoolUIWindow {
public:
    static constexpr const char* Path = "Fish/UIFishPoolMainWindow";
    static Ref<FishPoolMainWindow> Get() { return Shown<FishPoolMainWindow>(); }

    // Its groups make room for another window, and come back. Without the window they do nothing.
    static void AnimHide();
    static void AnimShow();
    Vec2 GetFlyPos(int itemId) const;

    // --- For the guides ---------------------------------------------------------------------------------------------
    Ref<Node> BottomBarRect() const { return _bottomBar; }
    Ref<Node> AtlasBtnRect() const { return FindObj("Root/AtlasGroup/AtlasButton"); }
    Ref<Node> PoolIconRect() const { return FindObj("Root/TopGroup/ChoosePoolButton/Button/Icon"); }
    Ref<Node> RewardProgressRect() const { return FindObj("Root/TopGroup/RewardProgress"); }
    static Ref<Deco> GuideDeco();                 // the one nearest to the middle of the tank
    Ref<Node> GetGuideDecoRectTransform() const;  // put over that one

private:
    struct SlidingGroup {
        Ref<Node> Group;
        float ShownY, HidesBy;
        Tween Slide;
    };

    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;
    void OnLateFrame() override;
    Routine OfferGuides();
    void Slide(bool out);

    void RefreshRewardProgress();
    Routine CountUp(int from, int to);
    void ShowProgress(int progress);
    void OnRewardBoxClick(Node& box);
    void OnRewardProgressClick();
    void OnChoosePoolClick();
    void OnAtlasClick();
    void OnCloseClick();

    void Select(Ref<FishPoolItemBase> item);
    void OnItemSelected(const BaseEvent& event) { Select(event.Get<Ref<FishPoolItemBase>>()); }
    void OnItemChanged(const BaseEvent& event);
    void OnPoolSwitched();
    Deco* SelectedDeco() const;
    void BindDecoButton(const char* name, void (Deco::*change)(), const char* action);
    void ChangeDeco(void (Deco::*change)(), const char* action);
    void ShowScaleLimits();
    void OnPickClick();

    std::vector<SlidingGroup> _groups;
    Ref<Node> _bottomBar, _itemName;
    Ref<PoolFill> _poolFill;
    std::optional<UIProgress> _rewardProgress;
    Ref<FishPoolItemBase> _selected;
    Tween _barScaling;
};

}  // namespace FishAndDeco
