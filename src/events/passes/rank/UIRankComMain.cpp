/*
 * Shows the board as a list, moves the player's row from the last seen place to the present one,
 * pays the chest and scrolls to the top. The rows are a snapshot in _rows, which answers for the
 * row count and contents, so each change to the board's record needs another ReadRows. The window
 * does not advance the rivals; PassBoard::OpenWindow does that before opening it.
 */
#include "events/passes/rank/UIRankComMain.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "events/common/rank/RewardPlayerAssemble.h"
#include "events/passes/BiUtils.h"
#include "events/passes/rank/PassBoard.h"
#include "events/passes/rank/UIRankComItem.h"
#include "events/passes/views/PassNotices.h"
#include "events/passes/views/PassWidget.h"
#include "meta/present/tips/TipBox.h"
#include "ui/common/BlockInput.h"
#include "ui/texts/LocalizationManager.h"

namespace Passes {

TaskPass& UIRankComMain::Pass() const { return static_cast<TaskPass&>(Event()); }
PassBoard& UIRankComMain::Board() const { return Pass().Board(); }

void UIRankComMain::Bind() { OnButton("Root/HelpButton", {this, &UIRankComMain::ShowHelp}); }

void UIRankComMain::Show(const Args&) {
    BiUtils::SendRankMainUIShow(Pass().Descriptor);
    // Comes before ShowBoard, because RowCount and ShowRow answer from these rows.
    ReadRows();
    Ferrunkit::DebugUtil::LogWarning("排名：{0}", Board().GetData().LastUserRank.Get());
    ShowBoard<UIRankComItem>("UI/" + Pass().Descriptor.Path("UIRankItem"));
}

void UIRankComMain::ShowHelp() {
    constexpr int TipBelow = -40;
    if (Pass().Descriptor.Board.IsPlain) {
        TipBoxController::ShowTipTop(Localized("UI_bp_rank_2"), FindObj("Root/HelpButton"), 0, TipBelow);
    } else {
        UIHelp::Open(Pass(), "UIRankHelp");
    }
}

// --- Rows -----------------------------------------------------------------------------------------------------------

void UIRankComMain::ReadRows() {
    _rows = RankUIAdaptor(Board()).AllSortedPlayers();
    const char* note = Board().IsGainRankReward() ? "UI_pass_rank_paid" : "UI_pass_rank_goal";
    GetItem<Label>("Root/Side/Note")->SetText(Localized(note, Board().RankMaxScore()));
}

// Where the player's row stands in the snapshot, by the rank last seen.
int UIRankComMain::OwnIndex() const {
    return int(std::ranges::find(_rows, Board().GetUserPlayerId(), &RankPlayer::PlayerId) - _rows.begin());
}

// Where the player belongs by now. After a climb from rank 5 to 3 this is 2, while OwnIndex is
// still 4.
int UIRankComMain::CurrentIndex() const { return Board().GetUserRank() - 1; }

void UIRankComMain::ShowRow(RankedCell& cell, int index) {
    static_cast<UIRankComItem&>(cell).Show(_rows[size_t(index)], Board());
}

void UIRankComMain::AcceptRank() {
    // Saved first, since ReadRows places the player by the saved rank.
    RankUIAdaptor(Board()).SaveLastInfo();
    ReadRows();
}

// --- What it shows by itself ----------------------------------------------------------------------------------------

Routine UIRankComMain::PayRewards() {
    // Empty when the chest is not due or has been paid before; then only the scroll follows.
    Rewards::Items paid = Board().GainRankReward();
    if (!paid.empty()) {
        int rank = Board().GetUserRank();
        co_await RewardPlayerAssemble::PlayReward(paid, ChestType(Board().GetRankRewardInfo(rank)->BoxType));
        // The snapshot still has the chest closed, and the note still names the goal, so both are
        // read again before the list is redrawn.
        ReadRows();
        List().Reload();
        BiUtils::SendGainRankReward(Pass().Descriptor, rank);
    }
    co_await ScrollToTop();
}

Routine UIRankComMain::ScrollToTop() {
    constexpr float PauseSeconds = 0.1f, ScrollSeconds = 0.8f;
    // Input stays blocked until this goes out of scope at the end of the routine, about 0.9
    // seconds later.
    Hold mask = BlockInput();
    co_await Seconds(PauseSeconds);
    List().Table().ScrollToTargetIndex(0, Ease::Linear, ScrollSeconds);
    // The scroll call is not awaited, so its length is waited out here.
    co_await Seconds(ScrollSeconds);
}

}  // namespace Passes
