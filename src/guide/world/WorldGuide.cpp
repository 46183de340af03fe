/*
 * Leads the player through the steps of one guide, one at a time. A check marks the guide at the
 * manager and calls DoGuide, which builds the step at _idx, moves _idx on and hands the step over
 * to be shown. The step's callback then calls DoGuide again, or CheckContinue does so where a step
 * waits for a window. After the last step, or when the guide is broken off, _idx goes back to zero
 * and the mark is removed, so both have to stay in line.
 */
#include "guide/world/WorldGuide.h"

#include "app/core/DebugUtil.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

bool BaseHotelWorldGuide::CanWork(int value) const {
    // A guide for level 11007 refuses 11010, while one with None takes any number and leaves the
    // choice to Accepts.
    if (_row.Condition != HotelWorldCondition::None && value != _row.Value) return false;
    return !_row.Accepts || _row.Accepts();
}

void BaseHotelWorldGuide::CheckGuide(int value) {
    auto& guides = HotelWorldGuideManager::Instance();
    if (guides.IsFinished(GuideStep()) || guides.HasMark(GuideStep()) || !CanWork(value)) return;
    guides.AddMark(GuideStep());
    DoGuide();
    if (_idx == 0) guides.RemoveMark(GuideStep());  // what it would begin with isn't there
}

// While one of its steps is shown, or is coming, the next would be lost.
void BaseHotelWorldGuide::CheckContinue() {
    const auto& guides = HotelWorldGuideManager::Instance();
    if (guides.HasMark(GuideStep()) && guides.CurrentStep() != GuideStep() && !_coming.Running()) DoGuide();
}

void BaseHotelWorldGuide::DoGuide(bool isAtOnce) {
    DebugUtil::Log("kqz >> 执行引导 {0} {1}", int(GuideStep()), _idx);
    if (_idx >= _row.Steps.size()) return EndGuide();
    std::optional<HotelWorldGuideData> data = _row.Steps[_idx]();
    // _idx hasn't moved yet, so the next call tries this same step again.
    if (!data) return DebugUtil::LogWarning("kqz >> 引导数据获取失败，等等 {0}", int(GuideStep()));
    // From here on _idx is the number of steps taken. In a guide of two, the second makes it 2,
    // which marks the step as the last and serves as its subStep if it names none.
    ++_idx;
    if (data->isLeftOut) return DoGuide(isAtOnce);

    data->step = GuideStep();
    data->isAtOnce = isAtOnce;
    data->isSave = _idx == _row.Steps.size();
    if (data->subStep == 0) data->subStep = int(_idx);
    // Without this callback the guide rests after the step until CheckContinue takes it up.
    if (!data->waitNextUI) data->postCallback = {this, [this] { DoGuide(true); }};
    _coming = HotelWorldGuideManager::Instance().TryShowGuide(std::move(*data));
}

// Leaves _idx alone: the step comes back with the callback and numbers that it already carries.
void BaseHotelWorldGuide::ShowAgain(HotelWorldGuideData step) {
    _coming = HotelWorldGuideManager::Instance().TryShowGuide(std::move(step));
}

void BaseHotelWorldGuide::EndGuide() {
    // Reset before AfterEnd runs, so that a Dispose from there finds nothing begun and doesn't
    // call AfterBreakOff as well.
    _idx = 0;
    HotelWorldGuideManager::Instance().RemoveMark(GuideStep());
    DebugUtil::Log("kqz >> 引导结束 {0}", int(GuideStep()));
    if (_row.AfterEnd) _row.AfterEnd();
}

void BaseHotelWorldGuide::Dispose() {
    bool hasBegun = std::exchange(_idx, 0) > 0;
    // A step still waiting for its moment would otherwise appear after the guide is gone.
    _coming.Stop();
    HotelWorldGuideManager::Instance().RemoveMark(GuideStep());
    if (hasBegun && _row.AfterBreakOff) _row.AfterBreakOff();
}

void BaseHotelWorldGuide::DirectStartGame() {
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    UIManager::Instance().CloseWindow(HotelMapUtils::ThemedPath(UINameConst::LevelObjUI));
    LevelObjWindow::StartAtOnce();
    int levelId = ClientMgr::Instance().CurLevelId();
    if (levelId == 11001) ZovuzAD::SendGameEvent("GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_1");
    if (levelId == 11003) ZovuzAD::SendGameEvent("GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_3");
}
