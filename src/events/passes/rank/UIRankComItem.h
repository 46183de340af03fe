#pragma once
#include "events/common/rank/BoardWindow.h"
#include "events/passes/rank/RankUIAdaptor.h"

namespace Passes {

// A row of the board of a pass. Its points are the player's level.
class UIRankComItem : public Activity::BoardRow {
public:
    UIRankComItem() : BoardRow("RankBg/RankNumber", "Headframe") {}
    void Show(const RankPlayer& player, const PassBoard& board);

private:
    void ShowMedal(int rank, bool isPlain);
    void ShowChest(const RankPlayer& player, const PassBoard& board);
};

}  // namespace Passes
