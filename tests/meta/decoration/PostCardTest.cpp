/*
 * Checks post cards, whose rooms are open for a span of dates and are furnished for diamonds. The
 * cases cover the dates from the server, the dot on the album's button, the way through a card's
 * rooms and back, the reward for sharing and the download. Entering a room takes time, so the
 * helpers wait until the wanted room stands, can be used and no scene plays over it.
 */
#include "app/util/TimeUtils.h"
#include "engine/data/Preferences.h"
#include "meta/decoration/TestRoom.h"
#include "meta/postcards/PostCardRoomModel.h"
#include "player/scene/CutSceneCtrl.h"
#include "ui/redpoints/RedPointCenter.h"

using Gameplay::UserData;
using RoomOpenState = PostCardModel::RoomOpenState;

static constexpr int MayCard = 10, EasterCard = 9, Maypole = 400201;

// There may be no current room while one gives way to another, so the pointer is tested before its
// number is read.
static void AwaitRoom(TestRoom& room, int roomId) {
    auto stands = [&] {
        auto shown = Gameplay::RoomManager::Instance().CurrentInRoom();
        return shown && shown->Id() == roomId && room.Status() == DecoStatus::Waiting && !CutSceneCtrl::IsPlaying();
    };
    REQUIRE(room.RunUntil(stands));
}

// The model must be set to the first of the card's rooms before that room is entered. The wait at
// the end lets a caller act in the room at once.
static void EnterCard(TestRoom& room, Row<PostCardModel::PostCard> card) {
    PostCardRoomModel::I().Init(card->RoomId.front());
    PostCardRoomModel::I().EntryPostCardRoom(card);
    AwaitRoom(room, card->RoomId.front());
}

TEST_CASE("a post card is open between the dates that the server has told") {
    TestGame game;
    game.Run(3);  // home's queue is through
    auto card = PostCardModel::GetConfigById(MayCard);
    std::string key = "room_date_range__" + card->ActivityType, dates;
    CHECK(!Preferences::Instance().Has(key + "_start"));
    // Without stored dates a card counts as over, not as unopened.
    CHECK(PostCardModel::GetRoomState(*card) == RoomOpenState::Over);

    // Reaching this level and telling of a passed one makes the game fetch the dates. The answer
    // comes later, hence the wait for the stored end.
    ClientMgr::Instance().SetMaxLevel(12005);
    CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS);
    REQUIRE(game.RunUntil([&] { return Preferences::Instance().Has(key + "_end"); }));
    CHECK(Preferences::Instance().GetInt(key + "_end") - Preferences::Instance().GetInt(key + "_start") == 6 * 86'400);
    // The first call returns true and uses the notice up, so asking a second time gives false.
    CHECK(PostCardModel::ShouldShowPostCardUnlock());
    CHECK(!PostCardModel::ShouldShowPostCardUnlock());

    int now = int(Ferrunkit::Utils::GetTimeStampSeconds());
    // The dates are set around the present so that steps of 100 seconds meet each state once: at 0
    // the start at 50 is still ahead, at 100 the card is open, and at 200 the end at 150 has
    // passed.
    Preferences::Instance().SetInt(key + "_start", now + 50);
    Preferences::Instance().SetInt(key + "_end", now + 150);
    for (auto state : {RoomOpenState::Unopened, RoomOpenState::Active, RoomOpenState::Over}) {
        CHECK(PostCardModel::GetRoomState(*card, &dates) == state);
        game.SkipSeconds(100);
    }
    CHECK(std::ranges::count(dates, '.') == 4);
}

TEST_CASE("the album's button gets its dot after ten minutes") {
    TestGame game({.Prepare = [] { ClientMgr::Instance().SetMaxLevel(12007); }});
    auto dot = [] { return Tamberlo::RedPointCenter::Instance().Get("postCard"); };
    game.Run(6);
    CHECK(dot() == 0);
    // Moves the time on by ten minutes. Opening the album afterwards must clear the dot again.
    game.SkipSeconds(600);
    game.Run(6);
    CHECK(dot() == 1);
    game.Click("BtnPostcards");
    game.Run(6);
    CHECK(dot() == 0);
}

TEST_CASE("a post card's room costs diamonds, and the player's own costs stars again afterwards") {
    TestRoom room({.Stars = 5, .Diamonds = 12});
    // A card made for this test, with two rooms, so that one can change between them through their
    // pictures.
    Row<PostCardModel::PostCard> card(PostCardModel::PostCard{.Id = 50, .RoomId = {4002, 4016}, .ShowBotton = {2, 2}});
    EnterCard(room, PostCardModel::GetConfigById(EasterCard));
    // The card before has no group of rooms to choose from, so nothing of the kind may appear.
    CHECK(!room.Find("RoomGroup"));
    EnterCard(room, card);
    room.Furnish(Maypole);
    room.Await(DecoStatus::Waiting);
    // The first place takes 5 of the 12 diamonds and no star.
    CHECK(room.Has(UserData::Diamond) == 7);
    CHECK(room.Find("RoomGroup")->Child(0).Get<Label>("Progress/ProgressText")->Text() == "1/4");
    // The place was bought through the card made above, yet the May card counts it too.
    CHECK(PostCardModel::GetRoomDecorationData(MayCard).Owned == 1);

    // With 7 diamonds left, the price of 10 can't be paid. The shop opens and the number of owned
    // places stays at 1.
    room.PayFor(Maypole + 1);  // costs 10
    CHECK(room.Shown().OwnNodeCount() == 1);
    room.Run(1);
    room.Click("CloseButton");  // of the shop, which offers diamonds
    room.Run(1);
    room.Tap(room.Find("RoomGroup")->Child(1));
    AwaitRoom(room, 4016);

    // The test runs from its beginning for each of the two ways back. Both must lead to the
    // player's own first room, also when the program ended inside a card's room.
    SUBCASE("by its button") { room.Click("LeftBottomGroup/Return"); }
    SUBCASE("by a new start") { room.CutOff(); }
    AwaitRoom(room, 1);
    room.PayFor(room.Sofa);
    // One star of the five is gone and the 7 diamonds are untouched, so the currency of the card's
    // rooms has not been carried over.
    CHECK(room.Has(UserData::Star) == 4);
    CHECK(room.Has(UserData::Diamond) == 7);
}

TEST_CASE("on a narrow screen, too, the pictures of a card's rooms leave the places free") {
    TestRoom room({.Diamonds = 20}, {.Size = {1024, 768}});
    EnterCard(room, PostCardModel::GetConfigById(MayCard));
    room.Furnish(Maypole);
    room.Await(DecoStatus::Waiting);
    room.Run(1);
    Ref<Node> bubble = room.Find(room.Bubble(Maypole + 1));
    REQUIRE(bubble);
    for (const Ref<Node>& picture : room.Find("LeftRoomGroup")->Children()) {
        // Both corners of the picture are brought into the bubble's own space, where the two areas
        // can be compared, however their parents are placed or scaled.
        Vec2 from = bubble->ToLocal(picture->ToWorld(picture->Area().Min())).Flat();
        Vec2 to = bubble->ToLocal(picture->ToWorld(picture->Area().Max())).Flat();
        CHECK(!bubble->Area().Overlaps({from.X, from.Y, to.X - from.X, to.Y - from.Y}));
    }
}

TEST_CASE("a card's next room has its buttons, though the one before was left as a style was to be chosen") {
    TestRoom room({.Diamonds = 12});
    EnterCard(room, Row<PostCardModel::PostCard>({.Id = 50, .RoomId = {4002, 4016}, .ShowBotton = {2, 2}}));
    room.PayFor(Maypole);
    // Leaves the paid place in the middle of its purchase. The next room must still come to rest
    // and have a button that leads back.
    room.Run(0.8);
    room.Tap(room.Find("RoomGroup")->Child(1));
    AwaitRoom(room, 4016);
    room.Click("LeftBottomGroup/Return");
    AwaitRoom(room, 1);
}

TEST_CASE("sharing a post card pays once") {
    TestRoom room({});
    // The same room is shared twice and the May card once more below. All three calls together may
    // bring only 5 diamonds.
    for (int time = 0; time < 2; ++time) PostCardModel::GetShareReward(4002, {}, {});
    PostCardModel::GetShareReward(MayCard, {}, {});
    CHECK(room.Has(UserData::Diamond) == 5);

    // Stays without a value until the answer comes, so a late answer isn't mistaken for a failed
    // one.
    std::optional<bool> isShared;
    // Two by two pixels of four bytes each make the 16 values.
    auto photo = Texture::FromPixels({2, 2, std::vector<uint8_t>(16, 200)});
    PostCardModel::ShareRoom_Capture(4016, *photo, [&](bool success, int) { isShared = success; });
    CHECK(room.RunUntil([&] { return isShared == true; }));
}

TEST_CASE("the download of a post card tells its end to whoever has asked last") {
    TestGame game;
    PostCardModel& model = PostCardModel::I();
    std::string ends;
    model.StartDownload(MayCard, nullptr, [&](bool) { ends += "first "; });
    model.StartDownload(MayCard, nullptr, [&](bool) { ends += "second "; });
    // The question is also a registration: its callback replaces the two given before. The text
    // must end up as just "done", without "first" or "second".
    CHECK(model.IsRoomDownloading(MayCard, nullptr, [&](bool success) { ends += success ? "done" : "failed"; }));
    game.Run(1);
    CHECK(ends == "done");
    CHECK(!model.IsRoomDownloading(MayCard, nullptr, nullptr));
}
