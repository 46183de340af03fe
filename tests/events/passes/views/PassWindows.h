#pragma once
#include "TestAds.h"
#include "TestOffers.h"
#include "TestPayments.h"
#include "events/passes/PassGame.h"
#include "events/passes/views/ComFlyBubble.h"
#include "events/passes/views/UIMain.h"
#include "events/passes/views/shop/PassPopups.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/UIMainGroupController.h"
#include "ui/window/UIRoot.h"

using BattlePass::BpStatus;
using BattlePass::RouteStatus;
using BattleTask::TaskType;
using Passes::UIMain;
using TestOffers::CloseChest;
using TestOffers::Picture;

// The Christmas pass, played through its windows.
struct PassWindows : PassGame {
    using PassGame::PassGame;

    static Ref<UIMain> Main() { return UIMain::Get(Pass()); }
    static bool Shows(const char* window) { return bool(Window(Pass().Descriptor.Path(window))); }
    static int FirstDaily() { return BT().GetTaskData(TaskType::Daily, 0, false)->Id; }
    static void FinishFirstDaily() {
        BT().GetTaskData(TaskType::Daily, 0, false)->CurValue = BT().GetTaskValueTarget(FirstDaily());
    }
    static int Points() {
        int points = BP().Exp();
        for (int level = 0; level < BP().GetCurrentLevel(); ++level) points += BP().GetExpNeeded(level);
        return points;
    }

    void Settle() {
        for (int round = 0; round < 2; ++round) {  // one showing may lead to another
            Run(0.4);
            REQUIRE(RunUntil([] { return UIMask::MaskCount() == 0; }, 40));
        }
    }
    void OpenMain() {
        UIMain::Open(Pass());
        Settle();
    }
    Node& Reward(int route, BpStatus track) {
        auto cell = Main()->Host().GetAll<VariVovir::TableView>().at(0)->GetCell(route);
        REQUIRE(cell);
        return *cell->Host().Find(BattlePass::BPCellLevel::PathOf(track));
    }
    void Look(const std::string& name) { TestOffers::Picture(*this, "pass_" + name); }
};
