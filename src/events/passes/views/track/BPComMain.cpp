/*
 * Runs the scrolling list of rewards and plays, in order, what has changed since the player last
 * looked. Model events lead to UpdateState, which keeps a single PlayChanges routine going; that
 * one resets the view to the seen state, plays the golden change, then the levels, marks them as
 * viewed and finally opens chests. Bar, line and table are moved together from here. Guides use
 * the same table, so their scrolling waits until that routine has ended.
 */
#include "events/passes/views/track/BPComMain.h"

#include "app/buses/EventEnum.h"
#include "engine/content/Template.h"
#include "events/passes/views/shop/PassPopups.h"
#include "ui/common/BlockInput.h"

namespace BattlePass {

using VariVovir::TableView;

constexpr float StepSeconds = 0.5f, RestSeconds = 0.8f, GuideScrollSeconds = 0.6f;

// The name serves twice: as the file to load the template from and as the identifier the table
// gets for a cell.
static const char* CellName(RouteType kind) {
    switch (kind) {
        case RouteType::Head: return "BPCellHead";
        case RouteType::Level: return "BPCellLevel";
        case RouteType::Chest: return "BPCellChest";
    }
    throw std::out_of_range("a route of an unknown kind");
}

// --- The list -------------------------------------------------------------------------------------------------------

void BPComMain::OnCreate() {
    // Widths come first, because the bar, the line and the table's settings each take a copy of
    // them below.
    _widths = {LoadTemplet(RouteType::Head), LoadTemplet(RouteType::Level), LoadTemplet(RouteType::Chest)};
    Node& view = Part("Root/Scroll View");
    _bar = view.Find("Viewport/Content/BPComProgress")->Add<BPComProgress>(*_model, _widths);
    _line = view.Find("Viewport/Content/BPComLine")->Add<BPComLine>(*_model, _widths);
    _table = view.Add<TableView>();
    // Sizes, classes and identifiers all depend on the route's kind and must agree for an index.
    // The static_cast in OnInitCell relies on CellOfIndex handing out only cells that derive from
    // BPCellBase.
    _table->Init({.NumberOfCells = [this] { return int(_model->Routes().size()); },
                  .CellSize = _widths.Level,
                  .TransformOfIndex = {this, &BPComMain::CellOfIndex},
                  .OnInitCell = [this](VariVovir::TableViewCell& cell,
                                       int index) { static_cast<BPCellBase&>(cell).Init(index, *_model); },
                  .SizeOfIndex = {this, &BPComMain::SizeOfIndex},
                  .IdentifierOfIndex = [this](int index) { return CellName(_model->GetRouteType(index)); }});
    for (const char* change : {EventEnum::BattlePassOnExpChanged, EventEnum::BattlePassOnLevelChanged,
                               EventEnum::BattlePassOnStatusChanged, EventEnum::BattlePassOnPurchaseSuccess}) {
        Hear(change, {this, &BPComMain::UpdateState});
    }
}

float BPComMain::LoadTemplet(RouteType kind) {
    _templets[kind] = LoadCell(_model->ResPath() + CellName(kind));
    // An instance is made just to measure its width. The template stays in the map, where
    // CellOfIndex and DoGuide look it up with at(), which throws if it was never loaded.
    return _templets[kind]->Make()->Layout().SizeDelta.X;
}

float BPComMain::SizeOfIndex(int index) {
    RouteType kind = _model->GetRouteType(index);
    if (kind == RouteType::Head) return _widths.Head;
    return kind == RouteType::Level ? _widths.Level : _widths.Chest;
}

Ref<VariVovir::TableViewCell> BPComMain::CellOfIndex(int index) {
    RouteType kind = _model->GetRouteType(index);
    const Template& templet = *_templets.at(kind);
    if (kind == RouteType::Head) return _table->Reuse<BPCellHead>(index, templet);
    if (kind == RouteType::Level) return _table->Reuse<BPCellLevel>(index, templet);
    return _table->Reuse<BPCellChest>(index, templet);
}

void BPComMain::SetLevelPos(int level, float seconds) {
    // Aims at the cell after that of the level, so the next goal is in view; level 0 means the
    // start of the list. The last index is the limit: with 20 routes, a level at index 19 would
    // give 20 and is held at 19.
    int next = level == 0 ? 0 : _model->GetRouteIndex(_model->GetConfigLevel(level), 0) + 1;
    next = std::min(next, int(_model->Routes().size()) - 1);
    if (next > 0 && seconds > 0) return _table->ScrollToTargetIndex(next, Ease::Linear, seconds);
    // Reached for a jump without time, and also for index 0 whatever the time. Reloading lets the
    // cells be filled again from the model.
    _table->ReloadData(TableView::ReloadType::ScrollTo, next);
}

// --- What has happened ----------------------------------------------------------------------------------------------

void BPComMain::UpdateState() {
    if (!IsActive()) return;
    // The flag is set before the routine starts, as its loop would not run otherwise. If one is
    // already running, the flag alone makes it go round again.
    _isStale = true;
    if (!_playing.Running()) _playing = StartRoutine(PlayChanges());
}

Routine BPComMain::PlayChanges() {
    // Input stays blocked until the routine is over, since taps or drags would disturb the
    // scripted scrolling.
    Hold block = BlockInput();
    while (_isStale) {
        // Each round starts from the seen state, so the animations that follow begin where the
        // player left off.
        int seen = _model->GetCurrentLevelIndex(true);
        SetLevelPos(seen);
        _bar->SetProgress(seen, seen, 0);
        _line->UpdateStatus(seen);
        co_await NextFrame();
        // Cleared only after the frame's wait, so changes that arrive together are played in one
        // round. One that arrives during the animations sets it again and brings another round.
        _isStale = false;
        _table->StopMovement();
        // Golden goes before the levels, because the level animation compares statuses that
        // already count the golden change as seen.
        if (_model->StatusChanged()) co_await PlayGolden();
        if (_model->GetCurrentRouteIndex() > _model->GetCurrentRouteIndex(true)) co_await PlayLevels();
        _model->LevelViewed();
    }
    if (_model->Chests() > 0 && _model->RouteChest()) co_await OpenChests();
    CommonEvent::DispatchEvent(EventEnum::BattlePassOnViewed);
}

Routine BPComMain::PlayGolden() {
    for (int index = 0; index < int(_model->Routes().size()); ++index) {
        // Only cells on show are animated, one after another, since each is awaited. The others
        // will be drawn from the model when they scroll in.
        if (auto cell = ShownCell(index)) co_await cell->OnStatusChangeToGolden();
    }
    _model->StatusViewed();
}

Routine BPComMain::PlayLevels() {
    // Both ends must be read before PlayChanges calls LevelViewed, which makes seen and current
    // the same.
    int first = _model->GetCurrentRouteIndex(true), last = _model->GetCurrentRouteIndex();
    int level = _model->GetCurrentLevelIndex();
    _line->PlayAnimation("Open");
    co_await Seconds(StepSeconds);
    Hold banner = BPWinLevelUp::Show(*_model, _model->Event().GetRewardCount(first, last));
    co_await Seconds(StepSeconds);

    // Half a second for each route gained: from 3 to 7 makes 2 s for the scroll and the bar. The
    // loop below takes one step of that length for each shown cell, both ends included, so it
    // keeps pace with them.
    float seconds = float(last - first) * StepSeconds;
    SetLevelPos(level, seconds);
    _bar->SetProgressAnim(_model->GetCurrentLevelIndex(true), level, seconds);
    for (int index = first; index <= last; ++index) {
        auto cell = ShownCell(index);
        if (!cell) continue;
        // Runs on the cell and isn't awaited, so the step time alone sets the rhythm. A cell that
        // isn't shown costs no step.
        cell->StartRoutine(cell->OnStatusChangeByLevel());
        co_await Seconds(StepSeconds);
    }
    banner.Release();
    _line->UpdateStatus(level);
    _line->PlayAnimation("Close");
    co_await Seconds(RestSeconds);
}

Routine BPComMain::OpenChests() {
    co_await Seconds(RestSeconds);
    int index = _model->RouteChest()->Id;
    // Jumps without scrolling so that the chest's cell exists when it is looked up next; if it
    // isn't shown, nothing is claimed here.
    SetLevelPos(index);
    if (auto cell = ShownCell<BPCellChest>(index)) cell->GetReward();
}

// --- Guides ---------------------------------------------------------------------------------------------------------

RoutePlace BPComMain::PlaceOf(GuideShowType what) const {
    // Whatever has no case of its own points at the first cell.
    switch (what) {
        case GuideShowType::FirstFashion: return _model->GuideGetRouteIndexItemFirst(eBoosterType::Fashion);
        case GuideShowType::FirstPortrait: return _model->GuideGetRouteIndexItemFirst(eBoosterType::Portrait);
        case GuideShowType::LastFashion: return _model->GuideGetRouteIndexItemLast(eBoosterType::Fashion);
        default: return BattlePassModel::GuideGetRouteIndexFirstCell();
    }
}

Vec2 BPComMain::DoGuide(GuideShowType what) {
    RoutePlace place = PlaceOf(what);
    // Only starts the scroll; the resting place is worked out below from the layout, without
    // waiting for it.
    StartRoutine(ScrollForGuide(place));

    const Node& view = _table->Scroll().Window();
    Rect cell = _table->GetCellRect(place.Index), area = view.Area();
    float middle = cell.X + cell.Width / 2;
    // The scroll that centres the cell, kept within what can be scrolled. In a window 800 wide, a
    // cell centred at 1100 needs 700 and rests at 400, the middle; one centred at 200 would need
    // -200, gets 0 and rests at 200. The inner max keeps the upper limit from falling below the
    // lower one, which clamp doesn't allow.
    float scrolled = std::clamp(middle - area.Width / 2, 0.f, std::max(0.f, _table->Scroll().Hidden().X));
    float height = _templets.at(RouteType::Level)->Make()->Find(BPCellLevel::PathOf(place.Track))->AnchoredPosition().Y;
    return view.ToWorld({area.X + middle - scrolled, area.Y + area.Height / 2 + height, 0}).Flat();
}

Routine BPComMain::ScrollForGuide(RoutePlace place) {
    Hold block = BlockInput();
    // PlayChanges moves the same table, so it must be done before this scroll begins.
    co_await _playing.Ended();
    _table->ScrollToTargetIndex(place.Index, Ease::InOutQuad, GuideScrollSeconds);
    co_await Seconds(GuideScrollSeconds);
    if (auto cell = ShownCell<BPCellLevel>(place.Index)) _guideTarget = cell->GetItem(place.Track).Host();
}

Ref<Node> BPComMain::GuideWaitForShow(GuideShowType what) {
    // Only the first call starts the scroll; later ones just look for the target. Until GuideClear
    // is called, asking for another reward changes nothing.
    if (!std::exchange(_isGuiding, true)) {
        _guideTarget = nullptr;
        DoGuide(what);
    }
    return _guideTarget;
}

void BPComMain::GuideClear() {
    _isGuiding = false;
    _guideTarget = nullptr;
}

}  // namespace BattlePass
