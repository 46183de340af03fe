#include "events/passes/rank/UIRankComMain.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "events/common/rank/RewardPlayerAssemble.h"
#include "events/passes/BiUtils.h"
#include "events/passes/rank/PassBoard.h"
#include "events/passes/rank/UIRankComItem.h"
#include "events/passes/views/PassNotices.h"
#include "events/passes/views/PassWidget.h"
#include "meta/present/tips/TipBox.h"
#include "ui/common/BlockInput.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace Passes {

using Ferrunkit::Asset::ResourcesManager;

TaskPass& UIRankComMain::Pass() const { return static_cast<TaskPass&>(Event()); }
PassBoard& UIRankComMain::Board() const { return Pass().Board(); }

void UIRankComMain::Bind() {
    _close = FindObj("Root/CloseButton");
    OnButton("Root/HelpButton", {this, &UIRankComMain::ShowHelp});
}

void UIRankComMain::Show(const Args&) {
    constexpr float RowGap = 5;
    BiUtils::SendRankMainUIShow(Pass().Descriptor);
    StopRoutines();
    _close->SetActive(false);
    if (!_list) {
        auto row = ResourcesManager::Instance().LoadResource<Template>("UI/" + Pass().Descriptor.Path("UIRankItem"));
        _list = FindObj("Root/RankList")->Add<RankedList>();
        _list->Init<UIRankComItem>(*this, row, RowGap);
        _list->Table().Scroll().Changed.Add({this, &UIRankComMain::CloseTips});
    }
    ReadRows();
    _list->ShowAt(OwnIndex());
}

void UIRankComMain::OnEventEnd() {
    StopRoutines();
    EventWindow::OnEventEnd();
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

int UIRankComMain::OwnIndex() const {
    return int(std::ranges::find(_rows, Board().GetUserPlayerId(), &RankPlayer::PlayerId) - _rows.begin());
}

void UIRankComMain::ShowRow(RankedCell& cell, int index) {
    static_cast<UIRankComItem&>(cell).Show(_rows[size_t(index)], Board());
}

void UIRankComMain::CloseTips() {
    for (const auto& cell : _list->Table().GetVisibleCells()) {
        if (cell) static_cast<UIRankComItem&>(*cell).CloseTip();
    }
}

// --- What it shows by itself ----------------------------------------------------------------------------------------

Routine UIRankComMain::Present() {
    Hold wayOut([close = _close] {
        if (close) close->SetActive(true);
    });
    co_await MoveOwnRow();
    co_await PayReward();
    co_await ScrollToTop();
}

Routine UIRankComMain::MoveOwnRow() {
    Hold mask = BlockInput();
    int target = Board().GetUserRank() - 1;
    if (target != OwnIndex()) AudioManager::PlaySound("sfx_ui_Event_Leaderboardup");
    _list->Glide(target, {this, &UIRankComMain::AcceptRank});
    co_await Until([this] { return !_list->IsBusy(); });
}

void UIRankComMain::AcceptRank() {
    RankUIAdaptor(Board()).SaveLastInfo();
    ReadRows();
}

Routine UIRankComMain::PayReward() {
    Rewards::Items paid = Board().GainRankReward();
    if (paid.empty()) co_return;
    int rank = Board().GetUserRank();
    co_await RewardPlayerAssemble::PlayReward(paid, ChestType(Board().GetRankRewardInfo(rank)->BoxType));
    ReadRows();
    _list->Reload();
    BiUtils::SendGainRankReward(Pass().Descriptor, rank);
}

Routine UIRankComMain::ScrollToTop() {
    constexpr float PauseSeconds = 0.1f, ScrollSeconds = 0.8f;
    Hold mask = BlockInput();
    co_await Seconds(PauseSeconds);
    _list->Table().ScrollToTargetIndex(0, Ease::Linear, ScrollSeconds);
    co_await Seconds(ScrollSeconds);
}

}  // namespace Passes
