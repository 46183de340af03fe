/*
 * Drives two test components by hand: one logs from a looped timer, the other runs a race system
 * built from its public fields. The race system is handed Rank as its callback, and _player
 * carries the player's count in and the rank out. Once the system is registered, late frames copy
 * its racers into the rows of labels.
 */
#include "events/races/unused/AITest.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/data/Format.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Pointer.h"

namespace Tamberlo::AI {

// --- A timer --------------------------------------------------------------------------------------------------------

void TimerTest::OnStart() {
    auto tell = [] { Ferrunkit::DebugUtil::LogError("timer trigger every one seconds!"); };
    _timer = Timer::Register(1, tell, {.IsLooped = true});
}

void TimerTest::OnFrame() {
    if (Input::Instance().KeyDown(Key::Space)) Timer::Cancel(_timer);
}

// --- A race ---------------------------------------------------------------------------------------------------------

void AITest::OnCreate() { AIManager::Instance().DEBUGMODE = true; }

void AITest::OnStart() {
    // With no places listed, _system stays null, which is why OnPlayerComplete and OnLateFrame
    // test it first.
    if (ListAICreate.empty()) return;
    _system = std::make_shared<Race::RaceAISystem>(AiGlobal, Action(this, &AITest::Rank));
    _system->SetPlayerCompeleteCount(PlayerCompeleteCount);
    _system->Global.FirstlyRace = FirstlyRace;
    _system->Global.PlayerRank = 1;
    // at() throws for a place outside AiDatas, so a wrong entry stops the start.
    for (int place : ListAICreate) _system->CreateAIBehavior(AiDatas.at(size_t(place)));
    SetPlayerBuffBehavior();
    AIManager::Instance().AddAISystem(_system);
    Rank();
}

void AITest::SetPlayerBuffBehavior() {
    constexpr int whole = 10'000;
    for (size_t kind = 0; kind < Race::BuffKinds; ++kind) {
        auto& buff = _system->Global.Buffs[kind];
        // The draw is made just for kinds whose state is set; the others are switched off without
        // one.
        buff.IsOn = RaceCompleteBuffState[kind] && AIProperty::RandomCheck(buff.Rate, whole);
    }
}

void AITest::OnPlayerComplete() {
    ++PlayerCompeleteCount;
    if (!_system) return;
    _system->SetPlayerCompeleteCount(PlayerCompeleteCount);
    _player.CompleteTime = Clock::Instance().Time();
    Rank();
}

// Needs a _system: OnStart calls this after making it, OnPlayerComplete after its null test.
void AITest::Rank() {
    _player.CompleteCount = PlayerCompeleteCount;
    _system->RankWith(_player);
    PlayerRank = _player.MyRanak;
}

void AITest::OnFrame() {
    // The exchange empties _system before the release begins, so later frames leave the rows
    // alone.
    if (Input::Instance().KeyDown(Key::Space)) AIManager::Instance().ReleaseAISystem(std::exchange(_system, nullptr));
}

void AITest::OnLateFrame() {
    if (!_system) return;
    const std::vector<Race::Racer>& racers = _system->AIProperties();
    // The shorter list sets the limit: three racers and five rows leave two rows untouched.
    for (size_t i = 0; i < std::min(racers.size(), UIAIElements.size()); ++i) {
        const Race::RaceAIRuntimeProperty& racer = *racers[i];
        const UIAIElement& row = UIAIElements[i];
        row.txtName->SetText(Format("AI_{0}", racer.GlobalID));
        row.txtInterval->SetText(Format("{0} s", racer.RuntimeCompletionInterval));
        row.txtRank->SetText(std::to_string(racer.MyRanak));
        // The rate counts hundredths of a percent, so 5000 reads as 50 %.
        row.txtRate->SetText(Format("{0} %", racer.Pace.CompleteRate / 100));
        row.txtCompleteCount->SetText(std::to_string(racer.CompleteCount));
        row.txtCompletionCount->SetText(std::to_string(racer.CompletionCount));
    }
}

}  // namespace Tamberlo::AI
