/*
 * Shows the board first as the player last saw it, then glides their row to its present place,
 * pays the rewards and lets them leave. ShowOwnRow prepares this at each open, and Present runs it
 * once the window has appeared.
 */
#include "events/common/rank/BoardWindow.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "services/profile/heads/PlayerHead.h"
#include "services/profile/heads/PlayerName.h"
#include "ui/common/BlockInput.h"
#include "ui/sound/AudioManager.h"

namespace Activity {

// --- A row ----------------------------------------------------------------------------------------------------------

void BoardRow::OnCreated() {
    _item = Host().Find("Item");
    _arrival = Host().Find("vfx_Item");
    _rank = _item->Get<Label>(_rankLabel);
    _chest = _item->Find("UIRankRewardCell")->GetOrAdd<Leaderboard::UIEntryRewardCell>();
    _chest->Bind();
}

void BoardRow::ShowEntry(const BoardEntry& entry) {
    // The effect may still be on from an earlier entry or glide; only Sparkle turns it on again.
    _arrival->SetActive(false);
    _item->Find("frame")->SetActive(entry.IsOwn);
    _rank->SetText(std::to_string(entry.Rank));
    PlayerHead::In(*_item->Find(_head)).Show(entry.PortraitId, entry.FrameId);
    PlayerName::Show(*_item->Get<Label>("NickName"), entry.Name);
    _item->Get<Label>("Points")->SetText(std::to_string(entry.Score));
}

void BoardRow::OnUpdate(int startIndex, int targetIndex, float seconds) {
    CountRank(*_rank, startIndex, targetIndex, seconds, {this, &BoardRow::Sparkle});
}

void BoardRow::ShowComplete() {
    RankedCell::ShowComplete();
    Sparkle();
}

// --- The window -----------------------------------------------------------------------------------------------------

TemplatePtr BoardWindow::LoadRow(const std::string& path) {
    return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
}

void BoardWindow::ShowOwnRow() {
    // A presentation left from the last open must not go on beside the new one.
    StopRoutines();
    GetCloseBtn()->SetActive(false);
    _list->ShowAt(OwnIndex());
}

void BoardWindow::OnClose() {
    PlayClickSound();
    Dismiss();
}

void BoardWindow::OnEventEnd() {
    // Stopped before the base class reacts, so that the presentation doesn't go on in a window
    // that is leaving.
    StopRoutines();
    EventWindow::OnEventEnd();
}

void BoardWindow::CloseTips() {
    for (const auto& cell : _list->Table().GetVisibleCells()) {
        // The list of visible cells can have gaps.
        if (cell) static_cast<BoardRow&>(*cell).CloseTip();
    }
}

Routine BoardWindow::Present() {
    // Gives the button back at Release, after the rewards are paid. The button is captured by
    // itself, and tested, so the action doesn't need the window.
    Hold wayOut([close = GetCloseBtn()] {
        if (close) close->SetActive(true);
    });
    co_await MoveOwnRow();
    co_await PayRewards();
    wayOut.Release();
    OnPresented();
}

Routine BoardWindow::MoveOwnRow() {
    Hold mask = BlockInput();
    int target = CurrentIndex();
    // Silent when the row already stands where it belongs; the glide is still asked for, as it
    // carries AcceptRank.
    if (target != OwnIndex()) AudioManager::PlaySound("sfx_ui_Event_Leaderboardup");
    _list->Glide(target, {this, &BoardWindow::AcceptRank});
    co_await Until([this] { return !_list->IsBusy(); });
}

}  // namespace Activity
