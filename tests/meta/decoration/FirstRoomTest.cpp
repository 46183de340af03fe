#include "meta/decoration/TestRoom.h"

using Gameplay::UserData;

static constexpr int StarsAtFirst = 12;
static constexpr int PlacesInOrder[] = {300101, 300107, 300102, 300108, 300103, 300104, 300105, 300106};

static void CheckNothingIsPaidTwice() {
    Room& first = *Gameplay::RoomManager::Instance().GetRoom(1);
    CHECK(TestRoom::Has(UserData::Star) == StarsAtFirst - first.OwnNodeCount() - !first.NeedClean());
}

static void PayForCleaning(TestRoom& room) {
    room.Click("CleanButton/PlaceBg");
    room.Click("CleanButton/PlaceBg");
}

static void AwaitSecondRoom(TestRoom& room) {
    auto stands = [&] { return room.Status() == DecoStatus::NeedClean && room.Shown().Id() == 2; };
    REQUIRE(room.RunUntil(stands));
    CheckNothingIsPaidTwice();
    room.Click("CleanButton/PlaceBg");
}

TEST_CASE("the first room is cleaned, furnished and photographed, and the second is entered") {
    TestRoom room({.Stars = StarsAtFirst, .IsRoomClean = false});
    CHECK(!room.Find(room.Bubble(room.Sofa)));
    PayForCleaning(room);
    for (int place : PlacesInOrder) room.Furnish(place);

    REQUIRE(room.RunUntil([&] { return bool(room.Window(UINameConst::UIHomeComplete)); }));
    room.Run(2);
    CHECK(!room.Find("PlaceBg_Rectangle"));
    REQUIRE(room.RunUntil([&] { return bool(room.Find("MidImage/RoomImage")); }));
    room.Frames(2);
    CHECK(room.Find("RoomImage")->Get<RawImage>()->Picture->Width() == 2 * int(room.Find("RoomImage")->Size().X));
    room.Click("ButtonGroup/ContinueButton");
    AwaitSecondRoom(room);
}

TEST_CASE("the first room is furnished though the power fails at each step") {
    TestRoom room({.Stars = StarsAtFirst, .IsRoomClean = false});
    auto cutOff = [&](double after) {
        room.Run(after);
        room.CutOff();
        CheckNothingIsPaidTwice();
    };
    for (double seconds : {0.5, 1.6, 6.0}) {  // the star flies; the broom sweeps; it is done
        PayForCleaning(room);
        cutOff(seconds);
    }
    for (int place : PlacesInOrder) {
        CAPTURE(place);
        room.PayFor(place);
        cutOff(0.2);
        room.Click(room.Bubble(place));
        room.TryOn(2);
        cutOff(0.2);
        CHECK(room.Saved(place) == "");
        room.Click(room.Bubble(place));
        room.TryOn(0);
        room.Click("ConfirmSelectButton");
        cutOff(0.2);
        CHECK(room.Saved(place) == std::to_string(place) + "_1");
    }
    REQUIRE(room.Window(UINameConst::UIHomeComplete));
    cutOff(1);
    room.Click("ButtonGroup/ContinueButton");
    AwaitSecondRoom(room);
    room.CutOff();
    AwaitSecondRoom(room);
}
