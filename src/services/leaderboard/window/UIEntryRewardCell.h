#pragma once
#include "engine/data/List.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "ui/common/CommonUtils.h"

namespace Leaderboard {

enum class RankRewardState { None, NotClaim, Claimed };

// What a range of ranks is paid, on whichever board.
struct RankChest {
    int FirstRank = 0;
    int BoxType = 0;  // a ChestType
    List<int> RewardIds, RewardCounts;

    template <class Reward>
    static Row<RankChest> Of(const Row<Reward>& row) {  // none of none
        if (!row) return nullptr;
        return Row(RankChest{row->RankRange[0], row->BoxType, row->RewardIds, row->RewardCounts});
    }
};

// The chest of a rank. A click shows what is in it, until the next touch.
class UIEntryRewardCell : public Component {
public:
    Action OnPreview;  // its tip has shown the items
    Delegate<std::string(int itemId, int count)> CountText{
        &CommonUtils::GetItemText};  // in its tip; none: pictures alone

    void Bind();
    void Init(Row<RankChest> reward, RankRewardState state);
    void OnClickShowTip();
    void ShowTip();
    void HideTip();
    void ResetState();  // the tip goes at once

private:
    void OnFrame() override;
    void OnDisable() override { ResetState(); }
    void OnDestroy() override;
    void ShowChest();
    void ShowItems(Node& slots) const;
    void PlaceTip(Node& content) const;

    Row<RankChest> _config;
    RankRewardState _state = RankRewardState::None;
    Ref<Node> _tip;  // once it has been shown it lies in the window, where the list doesn't cut it off
    Vec2 _contentPlace;
    Tween _tipTween;
    bool _isTipOpen = false;
};

}  // namespace Leaderboard
