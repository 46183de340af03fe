#include "debug/cheats/DebugModel.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "level/TestLevel.h"
#include "meta/TestProgress.h"
#include "meta/customguests/UIMain.h"
#include "net/APIManager.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/tasks/TaskSystem.h"

namespace {

using Guests = Module::CustomGuest::Model;
constexpr int Invitations = 4001, Gentleman = 1, Singer = 2, Clown = 3;

void PictureOfGuests(TestGame& game, const std::string& name) { game.Picture("guests_" + name); }

}  // namespace

TEST_CASE("custom guests open after their level and the first hour, or with the first guest") {
    TestGame game;
    SUBCASE("by time") {
        StandAt(12010);
        Save::Common().InstalledAt = Ferrunkit::Network::API::APIManager::Instance().GetServerTime() - 3'600'000;
        CHECK_FALSE(Guests::IsUnlock());
        game.SkipSeconds(2);
    }
    SUBCASE("by a prize") {
        game.SkipDays(1);
        CHECK_FALSE(Guests::IsUnlock());
        HotelItemModel::Instance().AddItem(4102, 1);
        CHECK(Guests::CheckOwnGuest(Singer));
        CHECK_FALSE(Guests::CheckEquipGuest(Singer));
    }
    CHECK(Guests::IsUnlock());
}

TEST_CASE("a guest is bought in the window, welcomed, and then walks into the hotel") {
    TestLevel game(11006);
    game.Quit();
    Guests::ForceUnlock();
    HotelItemModel::Instance().AddItem(Invitations, 24);
    game.Restart();
    game.Click("BtnCustomGuest");
    game.Click("Cell_2/ItemBtn");  // costs 25
    CHECK(Guests::OwnGuests().empty());
    game.Run(0.5);
    game.Tap(*game.Find("Cell_1/Person"));
    game.Run(1);
    CHECK_FALSE(Guests::CheckNewGuest(Clown));
    PictureOfGuests(game, "offers");

    game.Click("Cell_1/ItemBtn");
    CHECK(HotelItemModel::Instance().ItemNumber(Invitations) == 9);
    game.Run(1.8);
    PictureOfGuests(game, "reward");
    game.Click("UIPurchaseGuest/Root/CloseButton");
    game.Click("ShowBtn");
    CHECK(game.Find("OwnIconScrollView/Viewport/Content/Cell_0/ShowState"));
    CHECK(game.Text("CoinButton/Root/CountText") == "9");
    game.Run(1);
    PictureOfGuests(game, "own");
    game.Click("HelpButton");
    game.Run(0.5);
    PictureOfGuests(game, "help");
    game.Click("UIHelp");
    game.Click("TopGroup/CloseButton");

    RunCheat("Custom guests/Only custom guests come");
    game.Enter(11006);
    auto isClown = [](const Ref<Guest>& guest) { return guest && guest->AvatarName == "man_clown"; };
    CHECK(game.RunUntil([&] { return std::ranges::any_of(game.Level().CurrentGuestList, isClown); }, 40));
    game.Run(3);
    PictureOfGuests(game, "level");
}

TEST_CASE("two guides lead to the custom guests and through their window") {
    using enum HotelWorldGuideStepEnum;
    TestGame game({.Prepare = [] {
        StandAt(11007);
        Guests::ForceUnlock();
    }});
    auto& guides = HotelWorldGuideManager::Instance();
    for (int step = 1; step < int(WorldGuide_CustomGuest_1); ++step) guides.SaveStep(HotelWorldGuideStepEnum(step));
    guides.OpenGuide = true;
    TaskSystem::Model::Instance().StartTask();
    Learner learner(game);
    for (int tries = 0; tries < 50 && !guides.IsFinished(WorldGuide_CustomGuest_2); ++tries) {
        if (!learner.FollowStep()) game.Run(0.3);
    }
    CHECK(learner.Steps == 4);
    CHECK(guides.IsFinished(WorldGuide_CustomGuest_1));
    game.Click("TopGroup/CloseButton");
    game.Click("BtnCustomGuest");
    game.Run(1);
    CHECK_FALSE(guides.IsRunning());
}

TEST_CASE("the first rule that names map, group and guest says whether that guest comes") {
    using namespace Tamberlo::Config::CustomGuest;
    TestGame game;
    auto rule = [](bool comes, List<int> groups, List<int> guests) {
        return Row<GuestAcl>({.Addressable = comes, .MapId = {12}, .GroupId = groups, .GuestId = guests});
    };
    CustomGuestConfigManager::Instance().GuestAclList = {rule(true, {1}, {Clown}),
                                                         rule(false, {1, 2}, {Gentleman, Clown})};
    for (int guest : {Clown, Singer, Gentleman}) Guests::TryAddOwnGuest(guest);
    for (int guest : {Clown, Gentleman}) Guests::EquipGuest(guest);

    using Looks = std::vector<std::string>;
    const std::tuple<int, int, Looks> cases[] = {{12, 1, {"man_clown"}},
                                                 {12, 2, {}},
                                                 {12, 3, {"man_gentleman", "man_clown"}},
                                                 {13, 2, {"man_gentleman", "man_clown"}}};
    for (auto& [map, group, looks] : cases) CHECK(Guests::GetCustomGuestAvatar(map, group) == looks);
}

TEST_CASE("an event's guest leads to that event while it runs, and is for sale afterwards") {
    TestGame game;
    bool isRunning = true, isOpened = false;
    for (int guest : {1, 3, 4}) Guests::TryAddOwnGuest(guest);
    Guests::Instance().RegisterPutInEvent(
        "OPS_EVENT_TYPE_XMAS_2022",
        {[&] { return isRunning; }, [] { return std::string("2d 3h"); }, [&] { isOpened = true; }});
    Module::CustomGuest::UIMain::Open();
    game.Run(1);
    CHECK(game.Text("Cell_0/TimerGroup/TimerText") == "2d 3h");
    CHECK_FALSE(game.Find("Cell_0/ItemBtn"));
    PictureOfGuests(game, "event");
    game.Click("Cell_0/GetBtn");
    CHECK(isOpened);
    game.Frames(2);

    Module::CustomGuest::UIMain::Open();
    isRunning = false;
    game.Run(1.1);
    CHECK(game.Find("Cell_0/ItemBtn"));
    CHECK_FALSE(game.Find("Cell_0/GetBtn"));
}
