/*
 * Shows the list of one board as it was last viewed and then brings it up to date. Init comes
 * first, as it sets the window, the board and the list. ShowLeaderboard accepts the new rows at
 * once, unless the player's own row has moved: then the list shows the old place, waits under a
 * mask and glides to the new one. A call that comes during this is only noted in _hasNews, and
 * OnRest makes up for it.
 */
#include "services/leaderboard/window/LeaderboardCom.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "meta/levelui/LevelDialog.h"
#include "services/leaderboard/Utils.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIWindow.h"

namespace Leaderboard {

void LeaderboardCom::Init(UIWindow& window, LeaderboardEntity& board) {
    constexpr float RowGap = 10;
    _window = window;
    _proxy.Board = board;
    Host().Name = board.Type;
    auto row = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(board.Category.EntryRes);
    _list = Host().Add<RankedList>();
    _list->Init<EntryCell>(*this, row, RowGap);
    _list->OnClickOwn = {this, &LeaderboardCom::OnClickSelf};
    _list->OnRest = {this, &LeaderboardCom::OnRest};
}

Ref<EntryCell> LeaderboardCom::GetCell(int index) const {
    // Null when the table has no cell for that index, so callers have to test it.
    auto cell = _list->Table().GetCell(index);
    return cell ? cell->GetComponent<EntryCell>() : nullptr;
}

void LeaderboardCom::ShowRow(RankedCell& cell, int index) {
    // Rows come from the viewed side of the proxy, so what is drawn before AcceptRows still shows
    // the old state.
    static_cast<EntryCell&>(cell).Show(_proxy.ViewedAt(index), *_proxy.Board);
}

void LeaderboardCom::ShowLeaderboard(bool scrollToTop) {
    // The pause before a glide is tested too, because the list itself is not moving yet. Updating
    // then would change the target under way.
    _hasNews = _list->IsBusy() || _beforeGlide.Running();
    if (_hasNews) return;
    _proxy.Update();
    // This must come before the rows are accepted, while the viewed rank can still differ from the
    // new one.
    if (_proxy.ViewedMyData.Rank != _proxy.MyData.Rank) Utils::SendRankChangeBI(*_proxy.Board, _proxy.MyData);
    // From here on OnPlayerRankChanged accepts the rows itself, and scrollToTop has no effect.
    if (_proxy.MyRankIdx != _proxy.ViewedMyRankIdx) return OnPlayerRankChanged();
    AcceptRows();
    if (scrollToTop) return _list->ShowAt(0);
    _list->Reload();
}

void LeaderboardCom::OnPlayerRankChanged() {
    constexpr int LongestGlide = 20;  // rows
    constexpr float SecondsBeforeGlide = 0.5f;
    AudioManager::PlaySound("sfx_ui_Event_Leaderboardup");
    // From index 30 to 12 is 18 rows and glides; from 40 to 12 is 28, so the list is reloaded with
    // the new rows instead.
    if (std::abs(_proxy.MyRankIdx - _proxy.ViewedMyRankIdx) > LongestGlide) {
        AcceptRows();
        return _list->Reload();
    }
    _list->ShowAt(_proxy.ViewedMyRankIdx);
    // GlideToNewRank takes the mask off again. If that call were dropped, the window would stay
    // masked.
    _window->EnableMask(true);
    _beforeGlide = Tween::Call(SecondsBeforeGlide, {this, &LeaderboardCom::GlideToNewRank});
}

void LeaderboardCom::GlideToNewRank() {
    _beforeGlide = {};
    _window->EnableMask(false);
    // The rows are accepted through the glide's callback, not before it, so the list sets out from
    // the old order.
    _list->Glide(_proxy.MyRankIdx, {this, &LeaderboardCom::AcceptRows});
}

void LeaderboardCom::AcceptRows() {
    _proxy.OnViewed();
    // Stored in the board's record, this also supplies the rank for the reward's item change
    // reason.
    _proxy.ViewedMyData.ToStorage(_proxy.Board->GetStorage()->ViewedRank);
}

void LeaderboardCom::OnRest() {
    // The call that was put off may have wanted the top, but the list stays where the player has
    // it.
    if (_hasNews) ShowLeaderboard(false);
}

void LeaderboardCom::OnClickSelf() {
    if (_list->IsBusy()) return;
    PlayClickSound();
    _list->ScrollToOwn();
}

}  // namespace Leaderboard
