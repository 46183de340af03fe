/*
 * Picks a guide row for an event, waits until its targets are on the screen, opens the portrait
 * window with it and notes it as finished at its end. One row is current at a time, and triggering
 * another stops the wait of the one before. FinishCurrent triggers again with the id of the row
 * that ended, which is how guides form a chain. Targets are looked up in a map filled through
 * RegisterTarget.
 */
#include "guide/legacy/GuideSubSystem.h"

#include <ranges>

#include "app/core/DebugUtil.h"
#include "app/timers/CoroutineManager.h"
#include "config/home_tables/DataVisiter.h"
#include "meta/home/UIMainGroupController.h"
#include "save/StorageManager.h"
#include "save/records/StorageMain.h"
#include "ui/window/UIManager.h"

static const Framework::Offered<GuideSubSystem> NAMELESS;

// Null without the main storage; finished guides are then known from _finished alone.
static StorageGuide* SavedGuides() {
    auto* main = StorageManager::Instance().GetStorage<StorageMain>();
    return main ? &main->Guide : nullptr;
}

// Registering and looking up both use this key, so a target without a parameter is found again by
// an empty one.
static std::string TargetKey(const std::string& param) { return param.empty() ? "Empty" : param; }

// Takes away what would lie over one of home's buttons.
static void Uncover(GuideTargetType type) {
    using enum GuideTargetType;
    if (type != MainPlay && type != MapButton && type != ShopButton) return;
    UIManager::Instance().CloseWindow(UINameConst::UIDailyTask);
    if (type == ShopButton) UIManager::Instance().CloseWindow(UINameConst::GameShopPanel);
    UIMainGroupController::TryAnimShow();
}

bool GuideSubSystem::Trigger(GuideTrigger position, const std::string& param) {
    Row<TableGuide> first;
    for (const auto& row : DataVisiter::Instance().GetTableGuides()) {
        bool fits = row->triggerPosition == int(position) && (param.empty() || row->triggerParam == param);
        // The lowest id wins, whatever the order of the table: of fitting rows 30, 10 and 20 it is
        // 10. What counts as finished goes by guideId, not by id.
        if (fits && !isFinished(row->guideId) && (!first || row->id < first->id)) first = row;
    }
    return Trigger(first);
}

bool GuideSubSystem::DebugTrigger(int id) { return Trigger(DataVisiter::Instance().GetTableGuide(id)); }

bool GuideSubSystem::Trigger(Row<TableGuide> row) {
    // When no row fits, a guide that is already under way is left alone.
    if (!row) return false;
    _showing.Stop();
    _currentConfig = row;
    Ferrunkit::DebugUtil::Log("Begin GuideId:{0}", row->guideId);
    // From 1 on, the row becomes the current one without a window being opened for it.
    if (row->actionTrigger < 1) _showing = Framework::CoroutineManager::Instance().StartCoroutine(Show(row));
    return true;
}

// A target that is there stands for those that follow it.
Routine GuideSubSystem::Show(Row<TableGuide> row) {
    constexpr float secondsToUncover = 0.5f;
    Ref<Node> target;
    for (size_t i = 0; i < row->targetTypes.size(); ++i) {
        // Looks the target up anew every two frames, so one that is registered while this waits is
        // still found.
        while (!target || !target->IsActive()) {
            co_await Frames(2);
            target = GetTarget(*row, i);
        }
    }
    for (int type : row->targetTypes) Uncover(GuideTargetType(type));
    co_await Seconds(secondsToUncover);
    UIManager::Instance().OpenWindow(UINameConst::UIGuidePortrait, {row});
}

// Marks nothing as finished, so the same row can be triggered again later.
void GuideSubSystem::CancelCurrent() {
    _showing.Stop();
    _currentConfig = nullptr;
    UIManager::Instance().CloseWindow(UINameConst::UIGuidePortrait, true);
}

void GuideSubSystem::FinishCurrent() {
    // Kept here because CancelCurrent clears _currentConfig.
    Row<TableGuide> row = _currentConfig;
    CancelCurrent();
    if (!row) return;
    // Must come before the trigger below, or a row that waits for its own end could be chosen
    // again.
    MarkFinished(*row);
    Trigger(GuideTrigger::GuideEnd, row->guideId);
}

void GuideSubSystem::MarkFinished(const TableGuide& row) {
    Ferrunkit::DebugUtil::Log("{0} finish guide id = {1}.", TypeName, row.guideId);
    _finished.insert(row.guideId);
    StorageGuide* saved = SavedGuides();
    // Without saveFlag the guide counts as finished only until the game is closed.
    if (!row.saveFlag || !saved) return;
    saved->GuideFinished.Set(row.guideId, row.guideId);
    // Other guides that are saved as finished along with this one: "a;b;" gives a and b, and the
    // empty piece after the last semicolon is skipped.
    for (auto part : row.saveGroup | std::views::split(';')) {
        std::string other(part.begin(), part.end());
        if (!other.empty()) saved->GuideFinished.Set(other, other);
    }
}

bool GuideSubSystem::isFinished(const std::string& guideId) const {
    StorageGuide* saved = SavedGuides();
    return isFBVersion || _finished.contains(guideId) || (saved && saved->GuideFinished.Has(guideId));
}

void GuideSubSystem::RegisterTarget(GuideTargetType type, Ref<Node> target, const std::string& param) {
    _targets[{type, TargetKey(param)}] = target;
}

Ref<Node> GuideSubSystem::GetTarget(GuideTargetType type, const std::string& param) const {
    auto found = _targets.find({type, TargetKey(param)});
    return found == _targets.end() ? nullptr : found->second;
}

// A target type with no parameter at its index is looked up with an empty one; an index past the
// target types gives null.
Ref<Node> GuideSubSystem::GetTarget(const TableGuide& row, size_t index) const {
    if (index >= row.targetTypes.size()) return nullptr;
    return GetTarget(GuideTargetType(row.targetTypes[index]),
                     index < row.targetParams.size() ? row.targetParams[index] : "");
}
