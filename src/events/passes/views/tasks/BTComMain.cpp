/*
 * Lays the task cards out in rows and plays what has changed since the player last looked. A
 * showing has a fixed order: GetUpdateInfo collects the changes, the cards on view act them out,
 * ApplyUpdate has the model take them over, and then the rows drop old cards, add new ones and
 * close up. Status and progress events of the model start it, and it blocks input while it runs.
 * BattleTaskOnViewed goes out at its end.
 */
#include "events/passes/views/tasks/BTComMain.h"

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "ui/common/BlockInput.h"

namespace BattleTask {

using Ferrunkit::DebugUtil;

constexpr float ChangeSeconds = 1;

// --- One row --------------------------------------------------------------------------------------------------------

void BTComTasks::OnCreate() {
    const std::string& own = _tasks->GetConfigTaskType(_type)->Templet;
    const char* usual = _type == TaskType::Special ? "BTCellTaskSpecial" : "BTCellTask";
    _templet = BattlePass::LoadCell(_tasks->ResPath() + (own.empty() ? usual : own));
    for (int slot = 0; slot < _tasks->GetSlotCount(_type); ++slot) {
        // A slot without a task still gets a card, so that the index in _cells agrees with the
        // slot.
        auto task = _tasks->GetTaskData(_type, slot, true);
        CreateCell(task ? int(task->Id) : NoTask, slot);
    }
}

void BTComTasks::CreateCell(int id, int position) {
    _cells.push_back(_templet->MakeIn(*Host().Find("Viewport")).Add<BTCellTask>(*_tasks, id));
    _cells.back()->SetPos(position);
}

void BTComTasks::DestroyCell(int id) {
    auto cell = std::ranges::find_if(_cells, [id](auto& card) { return card->TaskId() == id; });
    // BTComMain hands the same update to each row, so an id that isn't in this one is normal.
    if (cell == _cells.end()) return;
    (*cell)->Host().DestroyNow();
    _cells.erase(cell);
}

void BTComTasks::UpdateSnapshot(const BattleTaskUpdateInfo& applied) {
    // Counted before any card goes. With 3 cards, one gone and two new, the new ones start at
    // places 3 + 2 = 5 and 3 + 3 = 6, beyond the old row, and UpdatePosAnimation then slides them
    // to slots 2 and 3.
    size_t oldCount = _cells.size();
    for (TaskUpdate gone : {TaskUpdate::Remove, TaskUpdate::Expire}) {
        for (auto& entry : applied.GetInfo(gone)) DestroyCell(entry.id);
    }
    for (auto& entry : applied.GetInfo(TaskUpdate::Create)) {
        if (_tasks->GetTaskType(entry.id) == _type) CreateCell(entry.id, int(oldCount + _cells.size()));
    }
}

void BTComTasks::UpdatePosAnimation(float seconds) {
    for (size_t slot = 0; slot < _cells.size(); ++slot) _cells[slot]->MoveTo(int(slot), seconds);
}

// --- The panel ------------------------------------------------------------------------------------------------------

void BTComMain::OnCreate() {
    constexpr std::pair<TaskType, const char*> rows[] = {{TaskType::Daily, "Root/Content/Tasks2/BTComTasksDaily"},
                                                         {TaskType::Season, "Root/Content/Tasks2/BTComTasksSeason"},
                                                         {TaskType::Special, "Root/Content/Tasks1/BTComTasksSpecial"}};
    for (auto [type, path] : rows) {
        // A type without slots gets no entry in _lists; that is how the other methods know there
        // is no special row.
        bool hasSlots = _tasks->GetSlotCount(type) > 0;
        Part(path).SetActive(hasSlots);
        if (hasSlots) _lists[type] = Part(path).Add<BTComTasks>(*_tasks, type);
    }
    Part("Root/Content/Tasks1").SetActive(_lists.contains(TaskType::Special));
    Listen(EventEnum::BattleTaskOnStatusChanged, {this, &BTComMain::OnStatusChanged});
    Listen(EventEnum::BattleTaskOnProgressChanged, {this, &BTComMain::OnProgressChanged});
    Tween::Repeat(0, 1, {this, &BTComMain::OnUpdate}).SetOwner(this);
}

void BTComMain::OnUpdate() {
    if (!IsActive()) return;
    // A card's OnUpdate can raise a status event that starts a showing. AllCells returns a copy,
    // so this loop doesn't depend on the rows staying as they are.
    for (auto& cell : AllCells()) cell->OnUpdate();
}

void BTComMain::OnStatusChanged(const BaseEvent& event) {
    // Argument 3 is the new status: only an expiry lets the special row slide.
    if (_tasks->HasRaised(event)) UpdateState(event.Get<TaskStatus>(3) == TaskStatus::Expire);
}

void BTComMain::OnProgressChanged(const BaseEvent& event) {
    if (_tasks->HasRaised(event)) UpdateState(false);
}

Ref<BTCellTask> BTComMain::GetTaskCell(TaskType type, size_t index) const {
    auto list = _lists.find(type);
    return list != _lists.end() && index < list->second->Cells().size() ? list->second->Cells()[index] : nullptr;
}

std::vector<Ref<BTCellTask>> BTComMain::AllCells() const {
    std::vector<Ref<BTCellTask>> cells;
    for (auto& [type, list] : _lists) cells.insert(cells.end(), list->Cells().begin(), list->Cells().end());
    return cells;
}

std::vector<Ref<BTCellTask>> BTComMain::CellsOf(const BattleTaskUpdateInfo& update, TaskUpdate change) const {
    std::vector<Ref<BTCellTask>> cells = AllCells();
    const auto& entries = update.GetInfo(change);
    // Drops the cards whose id isn't among the entries of that change. With no entries no card is
    // left, so PlayAll can be called without a check.
    std::erase_if(cells, [&](auto& cell) {
        return std::ranges::find(entries, cell->TaskId(), &BattleTaskItemInfo::id) == entries.end();
    });
    return cells;
}

void BTComMain::SkipEndStatus(bool skip) {
    for (auto& cell : AllCells()) cell->SkipEndStatus(skip);
}

// --- What has happened ----------------------------------------------------------------------------------------------

void BTComMain::UpdateState(bool withSpecial) {
    if (!IsActive() || _playing.Running()) return;
    DebugUtil::Log("UpdateState, withPos{0}", withSpecial);
    _playing = StartRoutine(PlayChanges(withSpecial && _lists.contains(TaskType::Special)));
}

Routine BTComMain::PlayChanges(bool withSpecial) {
    constexpr float settleSeconds = 0.5f;
    Hold block = BlockInput();
    BattleTaskUpdateInfo update = _tasks->GetUpdateInfo();
    if (withSpecial) {
        // A special task that has just changed stays in view even if nothing more is to do on it,
        // so that its ending can be seen. SlideSpecial decides afresh after ApplyUpdate.
        bool isShown = _tasks->IsAnyInfoChanged(update, TaskType::Special) || HasSpecialToDo();
        DebugUtil::Log("showSpecial1:{0}", isShown);
        Part("Root/Content").SetAnchoredPosition({RowsPlace(isShown), 0});
    }
    for (auto& [type, list] : _lists) list->UpdatePosAnimation(0);  // the last showing may have been cut short
    // Once the event is over the cards would show their end face, and the changes would play on
    // that. The flag makes them show the status of their own task until the showing is done.
    bool showsLate = update.AnythingChanged() && !_tasks->IsActivityActive();
    if (showsLate) SkipEndStatus(true);
    co_await PlayOnCards(update);

    // Has to come after the cards have played, since CellsOf finds them by their old ids, and
    // before the rows change, since they work from the update it returns.
    update = _tasks->ApplyUpdate(update);
    for (auto& [type, list] : _lists) list->UpdateSnapshot(update);
    if (withSpecial) co_await SlideSpecial();
    if (!update.GetInfo(TaskUpdate::Create).empty()) {
        for (auto& [type, list] : _lists) list->UpdatePosAnimation(ChangeSeconds);
        co_await Seconds(ChangeSeconds + settleSeconds);
    }
    if (showsLate) co_await Seconds(ChangeSeconds);
    // Asked afresh: if the event ended during the showing, the cards go over to their end face
    // here as well.
    if (!_tasks->IsActivityActive()) SkipEndStatus(false);
    CommonEvent::DispatchEvent(EventEnum::BattleTaskOnViewed);
}

// Only shows: nothing is stored here.
Routine BTComMain::PlayOnCards(BattleTaskUpdateInfo update) {
    auto has = [&](TaskUpdate change) { return !update.GetInfo(change).empty(); };
    if (has(TaskUpdate::Shown)) {
        PlayAll(update, TaskUpdate::Shown);
        co_await Seconds(ChangeSeconds);
    }
    if (has(TaskUpdate::Update)) {
        co_await Seconds(ChangeSeconds);
        PlayAll(update, TaskUpdate::Update);
        co_await Seconds(ChangeSeconds);
    }
    if (has(TaskUpdate::Remove)) {
        for (auto& cell : CellsOf(update, TaskUpdate::Remove)) cell->FlyExp(ChangeSeconds);
        // The pass gets the points when half of their one-second flight is done. The card itself
        // leaves a second after that.
        co_await Seconds(ChangeSeconds / 2);
        _model->AddExp(_tasks->GetExp(update), false, true);
        co_await Seconds(ChangeSeconds);
        PlayAll(update, TaskUpdate::Remove);
    }
    // Expired cards leave together with the finished ones, and both share the one wait below.
    PlayAll(update, TaskUpdate::Expire);
    if (has(TaskUpdate::Remove) || has(TaskUpdate::Expire)) co_await Seconds(ChangeSeconds);
}

void BTComMain::PlayAll(const BattleTaskUpdateInfo& update, TaskUpdate change) {
    for (auto& cell : CellsOf(update, change)) cell->PlayAnimation(change, ChangeSeconds);
}

bool BTComMain::HasSpecialToDo() const { return _tasks->GetTaskValueGap(TaskType::Special, 0, false) > 0; }

// With a Tasks1 width of 400 the content moves to -400 when the special task is hidden, just the
// width of that part.
float BTComMain::RowsPlace(bool showsSpecial) const { return showsSpecial ? 0 : -Part("Root/Content/Tasks1").Size().X; }

Routine BTComMain::SlideSpecial() {
    constexpr float slideSeconds = 0.6f;
    Node& rows = Part("Root/Content");
    bool isShown = HasSpecialToDo();
    float place = RowsPlace(isShown);
    DebugUtil::Log("showSpecial2:{0}, valueTar:{1}, valueNow:{2}", isShown, place, rows.AnchoredPosition().X);
    // A difference of up to 1 counts as being in place, which also saves the wait of 0.6 seconds.
    if (std::abs(rows.AnchoredPosition().X - place) <= 1) co_return;
    DebugUtil::Log("showSpecial2: moveTo:{0}", place);
    Tween::MoveAnchored(rows, {place, 0}, slideSeconds).SetEase(Ease::OutCirc);
    co_await Seconds(slideSeconds);
}

}  // namespace BattleTask
