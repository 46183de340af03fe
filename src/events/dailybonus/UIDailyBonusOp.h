#pragma once
#include "events/dailybonus/DailyBonusModel.h"
#include "meta/levelui/LevelDialog.h"

namespace DailyBonus {

class BoardGirl;
class DayCell;
class GiftTrack;

// The calendar of the daily sign-in. It takes the day's step on the track by itself, and can't be closed while there
// is something to claim.
class UIDailyBonusOp : public LevelDialog {
public:
    static void Open();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    std::vector<std::string> TaskCheckNameList() const override { return {DailyBonusModel::PopDailyBonus}; }

    void ShowDays();
    DayCell& Today() const;
    void ShowButtons();
    void HideButtons();

    Routine PlayProgressStep(bool hasOutfit);
    Routine ShowBox(Row<BoxRow> box);
    void OnClickClaim();
    Routine PlayClaim(DailyBonusModel::Claim claim, Ref<DayCell> cell, std::vector<ItemData> fromBoards);
    void AfterClaim();

    std::vector<Ref<DayCell>> _days;
    Ref<GiftTrack> _track;
    Ref<BoardGirl> _girl;
    Ref<Node> _claimButton, _closeButton;
    RoutineHandle _show;
};

}  // namespace DailyBonus
