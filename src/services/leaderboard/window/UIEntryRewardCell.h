#pragma once
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "services/leaderboard/LeaderboardEntity.h"

namespace Leaderboard {

enum class RankRewardState { None, NotClaim, Claimed };

// The chest of a rank. A click shows what is in it, until the next touch.
class UIEntryRewardCell : public Component {
public:
    void Bind();
    void Init(Row<Tables::Reward> reward, RankRewardState state);
    void OnClickShowTip();
    void ShowTip();
    void HideTip();

private:
    void OnFrame() override;
    void OnDisable() override { DropTip(); }
    void OnDestroy() override;
    void ShowChest();
    void ShowItems(Node& slots) const;
    void PlaceTip(Node& content) const;
    void DropTip();

    Row<Tables::Reward> _config;
    RankRewardState _state = RankRewardState::None;
    Ref<Node> _tip;  // once it has been shown it lies in the window, where the list doesn't cut it off
    Vec2 _contentPlace;
    Tween _tipTween;
    bool _isTipOpen = false;
};

}  // namespace Leaderboard
