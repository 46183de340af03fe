#pragma once
#include <array>

#include "engine/motion/Tween.h"

class UILevelReward;

// How far the player is in the current chapter: a bar with up to three chests along it. It goes on the root of the
// template TarvikUI/MainUI/LevelProgress.
class LevelRewardProgressComponent : public Component {
public:
    static bool MarkSuccess();  // the level that ended last was won

    void RefreshRewards();
    void ShowPreLevelRewardProgress();  // as it stood before the last win
    void RefreshLevelRewardProgress();
    void RefreshAll();
    void ShowProgressAnima(Action onAnimaEnd);  // from the one to the other

    bool AnyCanGetReward() const { return bool(FirstToOpen()); }
    bool TryShowGetReward(Action onShowEnd);  // false: there is none, and the action has been called

    void Show() { Host().SetActive(true); }
    void Hide() { Host().SetActive(false); }
    void PlayAppearAnima(Action animaEnd = nullptr);
    void PlayDisappearAnima(Action animaEnd = nullptr);

private:
    void OnCreate() override;
    void SetBar(float part);
    void ShowProgress(float part);
    Ref<UILevelReward> FirstToOpen() const;
    void ClickOnReward(Ref<Node> chest);
    void OnClickDiningIcon();

    std::array<Ref<UILevelReward>, 3> _chests;
    Tween _filling;
};
