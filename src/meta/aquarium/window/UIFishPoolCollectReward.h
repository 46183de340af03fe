#pragma once
#include "engine/motion/Tween.h"
#include "meta/aquarium/window/FishPoolUIWindow.h"

struct TipBoxItemInfo;

namespace FishAndDeco {

std::vector<TipBoxItemInfo> ItemsOf(const Tables::FishPoolReward& reward);

// The rewards for collecting, along one track: a cell to start from, then one for each reward. A tap claims it.
class UIFishPoolCollectReward : public FishPoolUIWindow {
public:
    static constexpr const char* Path = "Fish/UIFishPoolCollectReward";
    static Ref<UIFishPoolCollectReward> Get() { return Shown<UIFishPoolCollectReward>(); }

    void FocusToReward(int index);  // of a cell; below 0: the last one
    void FocusToNextReward();

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;

    void RefreshTrack();
    void ShowPreview();
    void OnCellClick(size_t index);
    Routine Present(RewardRow reward, Vec2 from);
    void StepAside(bool aside);

    Ref<ScrollRect> _scroll;
    std::vector<Ref<Node>> _cells;
    Tween _focusing;
};

}  // namespace FishAndDeco
