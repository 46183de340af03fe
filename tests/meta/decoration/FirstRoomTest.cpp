/*
 * Plays the first room through from a dirty floor to the entry into the second, once smoothly and
 * once with the program cut off along the way. Both cases begin with the same stars, pay for the
 * cleaning, furnish the places in one fixed order and end in the second room. The helpers read the
 * saved state as well as the window, and the star balance ties the two together: whatever the
 * first room owns must match what the purse has lost.
 */
#include "LongRun.h"
#include "guide/story/DialogueModel.h"
#include "meta/decoration/TestRoom.h"
#include "meta/home/UIMainGroupController.h"

using Gameplay::UserData;

static constexpr int StarsAtFirst = 12;
static constexpr int Picture = 300108;  // waits while five others are furnished
static constexpr int PlacesInOrder[] = {300101, 300107, 300118, 300103, 300104, 300105, 300106, Picture};

// Each owned place and the cleaning count as one star. With all eight places owned and the room
// clean, 12 - 8 - 1 leaves 3. A star taken without its place, or a place kept without its star,
// breaks the equation.
static void CheckNothingIsPaidTwice() {
    Room& first = *Gameplay::RoomManager::Instance().GetRoom(1);
    CHECK(TestRoom::Has(UserData::Star) == StarsAtFirst - first.OwnNodeCount() - !first.NeedClean());
}

// The first click only opens the price, the second pays it.
static void PayForCleaning(TestRoom& room) {
    room.Click("CleanButton/PlaceBg");
    room.Click("CleanButton/PlaceBg");
}

// The end of the finished room's chapter leads there.
static void GoToSecondRoom(TestRoom& room) {
    DialogueModel::Instance().IsTold = true;
    auto isThere = [&] { return Save::Home().CurrentRoom == 2; };
    // Which button comes next isn't fixed, so each round tries them in turn until the save names
    // room 2. The bound of 40 rounds turns a missing way into a failure instead of an endless
    // loop.
    for (int round = 0; round < 40 && !isThere(); ++round) {
        for (const char* button : {"SkipButton", "ButtonGroup/ContinueButton", "ButtonGroup/ButtonLeft"})
            room.TryClick(button, 0.3);
        if (room.Status() != DecoStatus::Waiting) room.TapAt({667, 740});
    }
    REQUIRE(isThere());
}

static void AwaitSecondRoom(TestRoom& room) {
    auto stands = [&] {
        auto broom = room.Find("CleanButton/PlaceBg");
        // The status alone isn't enough: the broom must also be there and free to be clicked, or
        // the click below could hit a window that still lies over it.
        return room.Status() == DecoStatus::NeedClean && room.Shown().Id() == 2 && broom && room.CanClick(*broom);
    };
    for (int seconds = 0; seconds < 30 && !stands(); ++seconds) {  // the hotel's first star is collected on the way
        if (!room.TryClick("ButtonGroup/ButtonLeft", 1)) room.TapAt({667, 740});
    }
    REQUIRE(stands());
    CheckNothingIsPaidTwice();
    // A single click shows the price and spends nothing. That is why this function can be called
    // again after a cut and still find the room in need of cleaning.
    room.Click("CleanButton/PlaceBg");
}

TEST_CASE("the first room is cleaned, furnished and photographed, and the second is entered") {
    TestRoom room({.Stars = StarsAtFirst, .IsRoomClean = false});
    CHECK(!room.Find(room.Bubble(room.Sofa)));
    PayForCleaning(room);
    room.PutPlanAway();
    for (int place : PlacesInOrder) room.Furnish(place);

    REQUIRE(room.RunUntil([&] { return bool(room.Window(UINameConst::UIHomeComplete)); }));
    room.Run(2);
    // No place may still offer itself once the last one is furnished.
    CHECK(!room.Find("PlaceBg_Rectangle"));
    CHECK(UIMainGroupController::Instance()->IsUIOut());
    REQUIRE(room.RunUntil([&] { return bool(room.Find("MidImage/RoomImage")); }));
    room.Frames(2);
    CHECK(room.Find("RoomImage")->Get<RawImage>()->Picture->Width() == 2 * int(room.Find("RoomImage")->Size().X));
    GoToSecondRoom(room);
    AwaitSecondRoom(room);
}

TEST_CASE("the first room is furnished though the power fails at each step") {
    TestRoom room({.Stars = StarsAtFirst, .IsRoomClean = false});
    auto cutOff = [&](double after) {
        room.Run(after);
        room.CutOff();
        CheckNothingIsPaidTwice();
    };
    // The next round clicks the broom again, so the room must still ask for cleaning after each of
    // these cuts, with its star back in the purse.
    for (double seconds : {0.5, 2.0, 6.0}) {  // the star flies; the lather sweeps; the plan is shown
        PayForCleaning(room);
        cutOff(seconds);
    }
    PayForCleaning(room);
    room.PutPlanAway();
    room.Await(DecoStatus::Waiting);
    cutOff(0.1);
    for (int place : PlacesInOrder) {
        CAPTURE(place);
        // A short run cuts only around two places. The others are furnished without a break, as
        // the later ones need them.
        if (!LongRun::IsOn() && place != room.Sofa && place != Picture) {  // the first one and the last
            room.Furnish(place);
            continue;
        }
        room.PayFor(place);
        cutOff(0.2);
        // One click is enough here: the place was paid before the cut, so its styles open without
        // asking the price again.
        room.Click(room.Bubble(place));
        room.TryOn(2);
        cutOff(0.2);
        // Trying on a style must not store it. Only the confirmation below does, and then it has
        // to outlive a cut 0.2 seconds later.
        CHECK(room.Saved(place) == "");
        room.Click(room.Bubble(place));
        room.TryOn(0);
        room.Click("ConfirmSelectButton");
        cutOff(0.2);
        CHECK(room.Saved(place) == std::to_string(place) + "_1");
    }
    // The last place has just been confirmed and cut off, so the window of the finished room must
    // return by itself, here and again after the next cut.
    REQUIRE(room.Window(UINameConst::UIHomeComplete));
    cutOff(1);
    room.Click("ButtonGroup/ContinueButton");
    room.Click("BtnRoomList");  // no story is told here: the way leads over the map
    room.Click("Room2");
    AwaitSecondRoom(room);
    room.CutOff();
    AwaitSecondRoom(room);
}
