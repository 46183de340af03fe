#pragma once
#include "TestOffers.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/passes/home/HomePass.h"
#include "level/orders/OrderAttrManager.h"
#include "meta/decoration/TestRoom.h"
#include "meta/home/UIMainGroupController.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIRoot.h"

using Gameplay::RoomManager;
using Gameplay::UserData;
using Passes::HomePass;
using Passes::PassDescriptor;

inline constexpr const char* RoomPasses[] = {"BPMayParty2022", "BPEaster2022", "BPMarch2022", "BPValentine2022"};

// The first day of a pass with rooms, its notice on the screen.
struct RoomPassGame : TestEvents {
    explicit RoomPassGame(const char* name = RoomPasses[0])
        : TestEvents(PassDescriptor::Of(name).ActivityType), Descriptor(PassDescriptor::Of(name)) {
        REQUIRE(RunUntil([&] { return Shows("UINotice"); }));
        Run(1);
    }

    const PassDescriptor& Descriptor;
    HomePass& Pass() const { return static_cast<HomePass&>(*Passes::PassEvent::Find(Descriptor)); }
    bool Shows(const char* window) const { return bool(Window(Descriptor.Path(window))); }
    void Look(const char* what) { TestOffers::Picture(*this, Format("{0}_{1}", Descriptor.Name, what)); }
    static int Diamonds() { return UserData::GetRes(UserData::Diamond); }
    void Own(int tokens, int diamonds) {
        HotelItemModel::Instance().SetItemNumber(Pass().CurrencyId(), tokens);
        UserData::SetRes(UserData::Diamond, diamonds, {});
        CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency);
        CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent);
        Run(1);
    }

    void AwaitRoom(int roomId) {
        REQUIRE(RunUntil([&] {
            auto shown = RoomManager::Instance().CurrentInRoom();
            return shown && shown->Id() == roomId && TestRoom::Status() == DecoStatus::Waiting &&
                   !CutSceneCtrl::IsPlaying();
        }));
        Run(1);
    }
    void AwaitHome() {
        REQUIRE(RunUntil([] { return UIMainGroupController::Instance() && !CutSceneCtrl::IsPlaying(); }));
        Run(1);
        CHECK(TestRoom::Shown().Id() == RoomManager::Instance().GetCurrentStorageRoomId());
    }
    void CloseMain() {
        if (Shows("UIMain")) Click("BGGroup/CloseButton");
        Run(1);
    }
    void GoIn() {
        Click("Root/ConfirmButton");
        AwaitRoom(Pass().CurrentRoom());
        CloseMain();
    }

    static int NextPlace() { return TestRoom::Shown().Data().SuggestNodesDic().begin()->first; }
    static int PriceOf(int place) { return TestRoom::Shown().GetNode(place)->Price().Count; }
    void PayFor(int place) {
        Click(TestRoom::Bubble(place));
        Click(TestRoom::Bubble(place));
    }
    void Choose(int style) {
        REQUIRE(RunUntil([] { return TestRoom::Status() == DecoStatus::Decorating; }));
        Click("FurnitureItem" + std::to_string(style));
        Click("ConfirmSelectButton");
        REQUIRE(RunUntil([] { return TestRoom::Status() == DecoStatus::Waiting; }));
        Run(1.5);
    }
    void FurnishRoom() {
        for (int left = TestRoom::Shown().NodeCount() - TestRoom::Shown().OwnNodeCount(); left > 0; --left) {
            CloseMain();
            PayFor(NextPlace());
            Choose(0);
        }
        REQUIRE(RunUntil([] { return bool(Window(UINameConst::UIRoomCaptureController)); }, 40));
        Run(2);
        Look("photo");
        Click("UIPostcardsShare/Root/CloseButton");
    }

    void CheckRoomsAreOrdinary() {
        CHECK(!FeatureRoomMode::Current());
        CHECK(!Shows("UIMainHome"));
        CHECK(DecorationEvent::Instance().CurActivityStatus == ActivityStatus::NoneActivity);
        CHECK(MethodInjector::I().ExCanShowSelectUIRepBadge([] { return true; }));
        CHECK(!ClientMgr::Instance().IsStartPlay);
        CHECK(UIMainGroupController::Instance());
        CHECK(UIMask::MaskCount() == 0);
    }
    void ServeMarked(int count) {
        OrderAttrManager::Instance().GetOrderBase(Pass().Traits.Mark)->CountFinished = count;
    }
};
