/*
 * Sets up a quiet inn in which a test decides who comes and what each facility is. The constructor
 * waits until the desk can be used and then stops the stream of guests; Admit lets in one at a
 * time, and Refit exchanges the component of a facility in place. The helpers that tap also move
 * time on until the result is there, and a wait that fails ends the test.
 */
#pragma once
#include "engine/content/Template.h"
#include "engine/motion/Figure.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/rooms/RoomComponent.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "player/upgrades/HotelUpgradeModel.h"

// The rows of a facility, for a test to change. Its tool and its upgrade are those of all that are like it.
struct FacilityRows {
    // These are references to the rows in use and not copies. What one refit writes is still there
    // at the next refit of the same area.
    ToolsAreaConfig& Tool;
    ResponseAreaConfig& Area;
    HotelUpgradeConfig& Upgrade;
};

// The first hotel in a level without a clock, to which only the guests of the test come. Any of its facilities can be
// made into one of another kind.
class TestInn : public TestLevel {
public:
    // The numbers are the area ids of the map and count up from 1, so SnackBar is 6 and Room1 is
    // 7. A new name in the middle would shift those after it.
    enum Area : int { Desk = 1, Trolley, CoffeeBar, TowelShelf, JuiceBar, SnackBar, Room1, Room2, Room3, Room4, Room5 };
    enum Item { Cleaning = 201, Coffee, Towel, Juice, Sandwich };
    static constexpr int AllOpen = 11006, FlowerRoom = 104, ShellRoom = 105;

    // FailType is emptied so that nothing a test does or neglects can fail the level.
    explicit TestInn(int levelId = AllOpen) : TestLevel(levelId, {.Change = [](auto& level) { level.FailType = {}; }}) {
        REQUIRE(RunUntil([] { return Map().AllowClickDesk; }));
        Level().IsUseTimelineConfig = true;
        // The one entry that never comes due keeps the timeline from running dry and from sending
        // guests. Admit puts its guest in front of it.
        Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}};
        REQUIRE(Level().CurrentGuestList.empty());
    }

    // Looks the facility up at each call, so it finds the new one after a Refit. The area must
    // exist and hold a T.
    template <class T = HotelBaseComponent>
    static T& At(Area area) {
        return *Map().GetComponentByAreaID(area)->As<T>();
    }
    static Waiter& TheWaiter() { return *ClientMgr::Instance().Waiter; }
    static bool Shows(const Ref<Node>& root, std::string_view path) { return root->Find(path)->IsActive(); }

    template <class T>
    T& Refit(Area area, const std::function<void(FacilityRows)>& change = nullptr) {
        HotelBaseComponent& old = At(area);
        // The change comes first because Init below reads the same rows.
        if (change) change({*old.ToolsConfig(), *old.AreaConfig(), *old.UpgradeConfig()});
        T& facility = old.Host().Add<T>();
        *std::ranges::find(Map().HotelComponents, Ref(old)) = facility;
        facility.SetLayers(old.BackLayer, old.UILayer);
        facility.Init({old.AreaConfig(), old.ToolsConfig(), old.UpgradeConfig(), old.IsUnlock()});
        facility.BaseAreaId = area;
        // Ties the tap area to the new component; TapOn goes through it.
        facility.SetResponseArea(Map().BindResponseArea(old.HungNode(), facility, 0));
        facility.OnMapComponentsInited();
        // The old component goes last, since its layers, rows and node name are read up to here.
        // The frame after it lets the removal take effect.
        old.Destroy();
        Frames(1);
        return facility;
    }

    static Node& AddPart(const Ref<Node>& parent, std::string_view xml) {
        return Template::Parse(xml, "test")->MakeIn(*parent);
    }
    // One that can do just these things, each in a second.
    static FigureGraphic& AddFigure(const Ref<Node>& node, const std::vector<std::string>& animations) {
        // For {"idle", "work"} this gives one bone and the lines "animation idle 1s" and
        // "animation work 1s".
        std::string text = "bone body - 0 0\n";
        for (const std::string& name : animations) text += "animation " + name + " 1s\n";
        FigureGraphic& figure = node->Add<FigureGraphic>();
        figure.SetFigure(ParseFigure(text));
        return figure;
    }

    Ref<Guest> Admit(HotelTimelineConfig wishes = {}) {
        wishes.GroupId = 1;
        wishes.PatiencePhase = Guest::MaxPatience;
        if (wishes.RoomType == 0) wishes.RoomType = FlowerRoom;
        if (wishes.RoomStayTime == 0) wishes.RoomStayTime = 3;
        wishes.Id = Level().UseNewGuestId();
        size_t before = Level().CurrentGuestList.size();
        // In front of the entry that never comes due, or the guest would wait behind it for ever.
        Level().HotelTimelineInfos.insert(Level().HotelTimelineInfos.begin(), wishes);
        REQUIRE(RunUntil([=] { return Level().CurrentGuestList.size() > before; }));
        return Level().CurrentGuestList.back();
    }

    void TapOn(Area area) { Tap(*At(area).ResponseArea); }
    // Until the waiter has done whatever there was to do.
    void Send(Area area) {
        TapOn(area);
        const WorkContainer& queue = *TheWaiter().WorkContainer;
        // Both conditions are needed: the list can be empty while the last job is still being
        // done.
        REQUIRE(RunUntil([&] { return queue.WorkListCount() == 0 && !queue.IsWorking(); }));
    }
    void CallToDesk(const Ref<Guest>& guest) {
        // The guest must have come to a stop at the desk before the tap, or the tap would not
        // select it.
        REQUIRE(RunUntil([&] { return guest->Status == GuestServiceState::WaitCheckIn && !guest->IsMoveing; }));
        TapOn(Desk);
        REQUIRE(RunUntil([&] { return Map().SelectGuest == guest; }));
    }
    // The tap on the room concerns the guest selected at the desk, so CallToDesk has to come
    // first. No time passes before the check: the room is taken by the tap itself.
    void CheckIn(const Ref<Guest>& guest, Area room) {
        CallToDesk(guest);
        TapOn(room);
        REQUIRE(At<RoomComponent>(room).SomeOne == guest);
    }
};

// A supplier that the test switches on and off.
template <eHotelComponentType Kind>
class TestSupplier : public HotelBaseComponent {
public:
    TestSupplier() : HotelBaseComponent(Kind) {}
    // Nobody is told when IsOn changes. A test that switches it on has to call
    // WorkRelierComponentsTryDowork as well.
    bool IsInService() const override { return IsOn; }
    void OnRelierComponentWorkStart(HotelBaseComponent&) override { ++Started; }
    void OnRelierComponentWorkDone(HotelBaseComponent&) override { ++Done; }

    bool IsOn = false;
    int Started = 0, Done = 0;
};
