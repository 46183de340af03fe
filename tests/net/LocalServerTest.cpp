/*
 * Plays the game with no server address, so that requests are answered inside the game, and checks
 * mails, events, leaderboards, gifts, support, uploads and sign-in from the caller's side. Each
 * test starts a LocalGame on a fresh TestFolder and sends its requests through Ask(), which hands
 * them to the APIManager, runs some frames and returns the reply. Save, account and clock are
 * singletons, so a request sees what the lines before it have changed, and the steps within a test
 * can't be reordered. What has to outlast a game lies in the folder, which is why the first test
 * starts several games on the same one.
 */
#include "net/server/LocalServer.h"

#include "TestEngine.h"
#include "TestFolder.h"
#include "TestTexts.h"
#include "activity.pb.h"
#include "engine/data/Files.h"
#include "engine/net/HttpClient.h"
#include "error_code.pb.h"
#include "gift.pb.h"
#include "helpers.pb.h"
#include "leaderboard_api.pb.h"
#include "mail.pb.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "net/account/FacebookManager.h"
#include "net/account/ProfileSync.h"
#include "others.pb.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "user_complain.pb.h"

using namespace Ferrunkit;
using namespace Ferrunkit::Network::API;
using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::Account::AccountManager;

namespace {

// A game without the address of any server.
struct LocalGame : TestEngine {
    // Storage and ProfileSync have to stand before Login(), which needs both. A login that hasn't
    // succeeded within ten frames ends the test here, since the checks that follow need a player.
    explicit LocalGame(const TestFolder& folder) : TestEngine(folder.Path) {
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>()});
        ProfileSync::Install();
        // Nobody is there to choose between two saves, so a conflict is settled at once, with true
        // for the server's copy. Left open, it would keep the profile sync from reporting a
        // result.
        EventManager::Instance().Subscribe<SDKEvents::ProfileConflictEvent>(
            [](auto&) { ProfileSync::Instance().ResolveProfileConfict(true); });
        bool isDone = false;
        AccountManager::Instance().Login([&](bool done) { isDone = done; });
        Frames(10);
        REQUIRE(isDone);
    }
    // Turns the asynchronous Send() into a plain call. An error code fails the test at once. The
    // callbacks write to locals of this call, so the reply has to come within the five frames, and
    // the count also catches a reply that is delivered twice.
    template <class Request, class Reply>
    Reply Ask(const Request& request) {
        Reply answer;
        int count = 0;
        APIManager::Instance().Send<Request, Reply>(
            request,
            [&](const Reply& reply) {
                answer = reply;
                ++count;
            },
            [&](ErrorCode code, const std::string&, const Reply*) { FAIL("code " << int(code)); });
        Frames(5);
        CHECK(count == 1);
        return answer;
    }
    StorageCommon& Common() { return *StorageManager::Instance().GetStorage<StorageCommon>(); }
};

}  // namespace

TEST_CASE("without a server the game answers itself, and remembers the player") {
    TestFolder folder;
    uint64_t player = 0;
    std::string uploaded;
    {
        LocalGame game(folder);
        player = game.Common().PlayerId;
        CHECK(player != 0);
        // The auto copies the list out of the reply, which is a temporary and gone after this
        // line.
        auto mails = game.Ask<CListMail, SListMail>({}).mails();
        REQUIRE(mails.size() == 3);
        CHECK(mails[0].rewards_size() > 0);
        CClaimMail claim;
        claim.set_mail_id(mails[0].mail_id());
        CHECK(game.Ask<CClaimMail, SClaimMail>(claim).mail_id() == mails[0].mail_id());

        game.Common().Email = "me@home";
        game.Run(31);  // the save goes to the server every 30 seconds
        // Equal versions mean that the server has confirmed the latest state of the save, so the
        // new Email is there before this game ends.
        CHECK(StorageManager::Instance().RemoteVersionACK() == StorageManager::Instance().LocalVersion());
    }
    {
        // A second start on the same folder: the player id is the same, and of the three mails the
        // claimed one is no longer listed.
        LocalGame game(folder);
        CHECK(game.Common().PlayerId == player);
        CHECK(game.Ask<CListMail, SListMail>({}).mails_size() == 2);
    }
    // A lost save comes back from the server.
    for (auto& file : std::filesystem::directory_iterator(folder.Path)) {
        // Removes just the files directly in the folder and leaves subfolders alone. The checks
        // below can pass only if a copy of the save outlives this.
        if (file.is_regular_file()) std::filesystem::remove(file);
    }
    LocalGame game(folder);
    CHECK(game.Common().Email == "me@home");
    CHECK(game.Common().PlayerId == player);
}

TEST_CASE("rounds of events and boards follow from the date") {
    TestFolder folder;
    LocalGame game(folder);
    TestTexts texts;
    // A round begins on days where (day - Offset) divides by EveryDays, and that quotient ends its
    // id: (19004 - 4) / 10 = 1900 gives RACE_1900. It is listed for Days + RewardDays = 4 days,
    // 19004 to 19007, so 19008 has none and 19014 starts RACE_1901.
    texts["server/activities"] = R"([
        {"ActivityType": "RACE", "EveryDays": 10, "Offset": 4, "Days": 3, "RewardDays": 1, "Config": "Configs/race"},
        {"ActivityType": "CHAIN", "InChain": true}])";
    // The key is in lower case although the activity says "Configs/race". The reply carries the
    // text found there, "{}", in place of the path.
    texts["configs/race"] = "{}";
    const int64_t day = 24 * 60 * 60 * 1000;

    CGetResActivities request;
    (*request.mutable_activity_types())["CHAIN"] = "7";
    struct {
        int64_t Day;
        const char* Id;  // "": no race
    } cases[] = {{19003, ""}, {19004, "RACE_1900"}, {19007, "RACE_1900"}, {19008, ""}, {19014, "RACE_1901"}};
    for (auto& today : cases) {
        CAPTURE(today.Day);
        // Days count from the Unix epoch in milliseconds. The extra second puts the clock just
        // inside the day.
        Clock::Instance().SetUtc(today.Day * day + 1000);
        auto reply = game.Ask<CGetResActivities, SGetResActivities>(request);
        REQUIRE(reply.activities_size() == (*today.Id ? 2 : 1));
        // The race comes first and the chain last. On a day without a race both references mean
        // the same single entry, so the checks of the race have to be skipped then.
        const ResActivity &race = reply.activities(0), &chain = *reply.activities().rbegin();
        CHECK((chain.user_data() == "7" && chain.activity_mode() == CUSTOM_MODE));
        if (!*today.Id) continue;
        CHECK(race.activity_id() == today.Id);
        CHECK(race.config() == "{}");
        // The end time leaves out the reward day: the race is listed for four days but runs for
        // three.
        CHECK(int64_t(race.end_time() - race.start_time()) == 3 * day);
    }
}

TEST_CASE("a player stays on a board until the round's reward was taken") {
    TestFolder folder;
    LocalGame game(folder);
    const int64_t day = 24 * 60 * 60 * 1000;
    Clock::Instance().SetUtc(19660 * day);
    const std::string type = "LimitTimeLevel_Season";
    CListMultipleLeaderboards request;
    // Refers to the item inside the request, so each change to it goes out with the next board().
    LeaderboardQueryItem& query = *request.add_query_list();
    query.set_leaderboard_type(type);
    query.set_count(5);
    auto board = [&] {
        return game.Ask<CListMultipleLeaderboards, SListMultipleLeaderboards>(request).leaderboards().at(type);
    };
    // Asking alone doesn't enter the player; that takes a score in update_data.
    CHECK_FALSE(board().has_me());
    query.mutable_update_data()->set_leaderboard_type(type);
    query.mutable_update_data()->set_score("1000000");
    query.mutable_update_data()->set_global_extra("21");
    LeaderboardListItem first = board();
    CHECK(first.leaderboard_entries_size() == 5);
    CHECK(first.leaderboard_entries(0).leaderboard_entry_id() == first.me().leaderboard_entry_id());
    CHECK(first.info().extra() == "21");
    // From here on the requests carry no score, so what board() returns is what was kept.
    query.clear_update_data();

    // Twenty days later the player still gets the old board with his rank, because he hasn't quit
    // it. The quit names the type and the id of the board, and the next question leads to a new
    // one.
    Clock::Instance().SetUtc(19680 * day);
    LeaderboardListItem later = board();
    CHECK(later.info().leaderboard_id() == first.info().leaderboard_id());
    CHECK(later.me().rank() == 1);
    CQuitMultipleLeaderboards quit;
    quit.add_leaderboard_type_list(type);
    (*quit.mutable_assign_leaderboard_ids())[type] = first.info().leaderboard_id();
    game.Ask<CQuitMultipleLeaderboards, SQuitMultipleLeaderboards>(quit);
    CHECK(board().info().leaderboard_id() != first.info().leaderboard_id());
}

TEST_CASE("friends of the social network send gifts and ask for some") {
    TestFolder folder;
    LocalGame game(folder);
    AccountManager& account = AccountManager::Instance();
    size_t friendCount = 0;
    auto countFriends = [&](auto& friends) { friendCount = friends.size(); };
    Account::FacebookManager::Instance().GetFBFriendInGame(countFriends);
    CHECK(friendCount == 0);
    account.BindFacebook();
    game.Frames(10);
    CHECK(account.HasBindFacebook());
    Account::FacebookManager::Instance().GetFBFriendInGame(countFriends);
    game.Frames(1);
    CHECK(friendCount == 8);

    // Lists the ids of gifts with this status: those the player sent if isMine is true, otherwise
    // those sent to him. A gift addressed to him has toMe true and so passes only when isMine is
    // false.
    auto list = [&](GiftStatus status, bool isMine) {
        std::vector<std::string> ids;
        // The reply is kept in a variable because the loop walks a list inside it.
        const auto all = game.Ask<CListGifts, SListGifts>({});
        for (auto& gift : all.gifts()) {
            bool toMe = gift.receiver_facebook_id() == account.GetFacebookId();
            if (gift.gift_status() == status && toMe != isMine) ids.push_back(gift.gift_id());
        }
        return ids;
    };
    auto sent = list(SENT, false);
    REQUIRE(sent.size() == 2);
    CHECK(list(ASKED, false).size() == 2);
    CClaimGifts claim;
    claim.add_gift_ids(sent[0]);
    CHECK(game.Ask<CClaimGifts, SClaimGifts>(claim).gift_ids_size() == 1);
    // Claiming the same gift again is no error, but the reply names no gift.
    CHECK(game.Ask<CClaimGifts, SClaimGifts>(claim).gift_ids_size() == 0);
    CHECK(list(SENT, false) == std::vector{sent[1]});
    CSendGifts send;
    for (auto id : {"7001", "7002", "7003", "7004"}) send.add_target_facebook_ids(id);
    game.Ask<CSendGifts, SSendGifts>(send);
    // A friend may have claimed his gift by now, so both states are counted; together they have to
    // make up the four that were sent.
    CHECK(list(SENT, true).size() + list(CLAIMED, true).size() == 4);

    account.LogoutWithFacebook();
    game.Frames(10);
    CHECK_FALSE(account.HasBindFacebook());
}

TEST_CASE("support answers, and uploads can be fetched") {
    TestFolder folder;
    LocalGame game(folder);
    auto isNew = [&] { return game.Ask<CCheckUserComplainMessage, SCheckUserComplainMessage>({}).result(); };
    // Without a declared return type the lambda returns a copy of the messages, so they outlive
    // the reply they came in.
    auto talk = [&] { return game.Ask<CListUserComplainMessage, SListUserComplainMessage>({}).messages(); };
    CHECK(talk().size() == 1);
    CHECK_FALSE(isNew());
    CSendUserComplainMessage request;
    request.mutable_message()->set_message("Where is my key?");
    game.Ask<CSendUserComplainMessage, SSendUserComplainMessage>(request);
    // The question makes something new wait; after the conversation has been listed, nothing does.
    // It then holds the message that was there from the start, the question and the reply, in this
    // order.
    CHECK(isNew());
    CHECK(talk()[1].message() == "Where is my key?");
    CHECK(talk()[2].message_type() == UserComplainMessage::REPLY);
    CHECK_FALSE(isNew());

    CUploadFile upload;
    upload.mutable_file()->set_file_data("picture");
    std::string address = game.Ask<CUploadFile, SUploadFile>(upload).file_rul(), fetched;
    HttpClient::Instance().Send({.Url = address, .OnEnd = [&](const HttpReply& reply) { fetched = reply.Body; }});
    game.Frames(1);
    CHECK(fetched == "picture");

    // With the upload above these make 26, of which 20 files stay. The address of the last one,
    // with the server's part replaced by its folder, has to lead to one of them.
    for (int i = 0; i < 25; ++i) address = game.Ask<CUploadFile, SUploadFile>(upload).file_rul();
    CHECK(Files::List(Folder::Player, "server/files").size() == 20);  // the latest
    CHECK(Files::Has(Folder::Player,
                     address.replace(0, std::string_view(Ferrunkit::Network::LocalServer::Address).size(), "server")));
}

TEST_CASE("whoever asks who is signed in starts a sign-in, and a first login drops what nobody owned") {
    TestFolder folder;
    LocalGame game(folder);
    auto& social = Account::FacebookManager::Instance();
    CHECK_FALSE(social.IsLoggedIn());
    // The result of the call isn't used: asking is enough to start the sign-in, which is done two
    // frames later.
    social.GetUserInfo();
    game.Frames(2);
    CHECK(social.IsLoggedIn());

    // Player id 0 stands for a save without an owner. The login gives it a new id and drops the
    // extension set here, and Get() returns an empty text for the missing key.
    game.Common().PlayerId = 0;
    game.Common().Extensions.Set("a", "b");
    AccountManager::Instance().Login();
    game.Frames(10);
    CHECK(game.Common().PlayerId != 0);
    CHECK(game.Common().Extensions.Get("a") == "");
}
