#pragma once
#include "debug/cheats/DebugModel.h"
#include "engine/content/Content.h"
#include "engine/data/Json.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/coloring/Model.h"
#include "events/coloring/paint/Model.h"
#include "events/coloring/views/Popups.h"
#include "events/coloring/views/UIMainDone.h"
#include "events/coloring/views/UIMainGaming.h"
#include "events/coloring/views/UIMainSelectLevel.h"
#include "net/APIManager.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/wallet/HotelItemModel.h"
#include "services/share/TestSharing.h"

// The game with the colouring event on its first day, at home. The notice has been closed.
struct StudioGame : TestEvents {
    static constexpr int Diamonds = 101, Coins = 102, Paint = 162;

    explicit StudioGame(TestStart start = {}) : TestEvents({.Types = {"OPS_EVENT_TYPE_EVENTCOLOR"}, .Game = start}) {
        Click("UIEnterPanel/Root/CloseButton");
        Run(0.5);
    }
    static EventColor::Model& Model() { return EventColor::Model::Instance(); }
    static int Owned(int item) { return HotelItemModel::Instance().ItemNumber(item); }
    static void Own(int item, int count) { HotelItemModel::Instance().SetItemNumber(item, count); }
    static std::vector<int> Painted(int picture = 1) { return Model().GetStorageLevelData(picture); }

    void SetOnline(bool isOnline) {
        using namespace Ferrunkit::Network::API;
        DeviceNetwork::Instance().Status = isOnline ? DeviceNetwork::Local : DeviceNetwork::None;
        REQUIRE(RunUntil([=] { return APIManager::Instance().HasNetwork() == isOnline; }));
    }
    bool WaitFor(const char* window) {
        return RunUntil([&] { return Window(window) && !CutSceneCtrl::IsPlaying(); });
    }
    void ToSelection() {
        EventLevels::ClickEntrance(*this, "EventColor_UIEntrance");
        REQUIRE(WaitFor(EventColor::UIMainSelectLevel::Path));
    }
    void ToPicture() {
        if (!Window(EventColor::UIMainSelectLevel::Path)) ToSelection();
        Click("btnSelect");
        REQUIRE(WaitFor(EventColor::UIMainGaming::Path));
        REQUIRE(RunUntil([] { return Model().CanTouch(); }));
    }
    void TapRegion(int region) { TapAt(Model().ColorSubModel->ScreenPlaceOf(region).value()); }
    void TapThroughChest() {
        for (int taps = 0; taps < 30 && !Window(EventColor::UIMainDone::Path); ++taps) {
            TapAt({100, 400});
            Run(0.5);
        }
        REQUIRE(RunUntil([] { return !Window(EventColor::UIMainGaming::Path); }));
    }

    static Json ShippedTables() {
        return Json::Parse(Content::Instance().Text(std::string(Model().ConfigMgr().Path) + ".json"));
    }
    // As if the server had listed a run of that id, which began a moment ago and lasts for so many days.
    static void BeginRun(const std::string& id, const Json& tables = ShippedTables(), int days = 30) {
        uint64_t start = uint64_t(Clock::Instance().UtcMilliseconds()) - 5000, end = start + days * 86'400'000ULL;
        Model().InitFromServerData({id, Model().ActivityType(), start, end, end, false, tables.Write()});
    }
    // The shipped tables, in which each row of one has this value in a field.
    static Json TablesWith(const char* table, const char* field, const Json& value) {
        const Json shipped = ShippedTables();
        Json rows = Json::Array(), tables = shipped;
        for (const Json& row : shipped[table]) rows.Add(row).Set(field, value);
        tables.Set(table, rows);
        return tables;
    }
};
