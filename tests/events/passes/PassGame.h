#pragma once
#include <map>

#include "app/buses/EventDispatcher.h"
#include "config/ConfigText.h"
#include "engine/data/Json.h"
#include "events/TestEvents.h"
#include "events/common/frame/Model.h"
#include "events/passes/TaskPass.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/tasks/TaskSystem.h"

// The first day of the Christmas pass, for tests of its rules: its windows are closed and stay so.
struct PassGame : TestEvents {
    static constexpr int Diamonds = 101;

    explicit PassGame(TestStart start = {})
        : TestEvents({.Types = {"OPS_EVENT_TYPE_BP_CHRISTMAS_2022"}, .Game = std::move(start)}) {
        Resume();
    }

    static Passes::TaskPass& Pass() { return Passes::Model<Passes::TaskPass, "BPChristmas2022">::Instance(); }
    static BattlePass::BattlePassModel& BP() { return Pass().BP; }
    static BattleTask::BattleTaskModel& BT() { return Pass().BT; }
    static int Owned(int item) { return HotelItemModel::Instance().ItemNumber(item); }

    // After each start.
    void Resume() {
        FetchList();
        CloseWindows();
    }

    void CloseWindows() {
        TaskSystem::Model::Instance().StopTask();
        UIManager::Instance().CloseAllOpenWindows(true);
        for (const char* window : {"UINotice", "UIMain"}) {
            UIManager::Instance().CloseWindow(Pass().Descriptor.Path(window), true);
        }
        Frames(2);
    }

    // The shipped tables, but for these: {{"bpchest", "[...]"}}.
    using Tables = std::map<std::string, std::string>;
    static std::string TablesWith(const Tables& changed) {
        Json tables = Json::Parse(LoadText(Pass().ConfigMgr().Path));
        for (const auto& [name, rows] : changed) tables.Set(name, Json::Parse(rows));
        return tables.Write();
    }
    static Activity::Record RunWith(const Tables& changed) {
        Passes::TaskPass& pass = Pass();
        return {pass.ActivityId(),  pass.ActivityType(), pass.StartTime(), pass.EndTime(), pass.RewardEndTime(), false,
                TablesWith(changed)};
    }
    static void GiveTables(const Tables& changed) { Pass().InitFromServerData(RunWith(changed)); }  // the run goes on
    static void BeginWith(const Tables& changed) {
        GiveTables(changed);
        REQUIRE(Pass().Debug_Clear() == "ok");
    }
};

// Keeps what the bus says under one name.
struct EventsHeard : Object {
    explicit EventsHeard(const char* name) {
        EventDispatcher::Instance().AddEventListener(name, {this, [this](auto& event) { Events.push_back(event); }});
    }
    std::vector<BaseEvent> Events;
};
