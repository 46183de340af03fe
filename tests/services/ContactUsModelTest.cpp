/*
 * Sends a support message through the model to the test game's server, asks for the list of
 * messages and compares the first with the save.
 */
#include "TestGame.h"
#include "services/support/ContactUsModel.h"
#include "user_complain.pb.h"

TEST_CASE("support gets a message with the player's facts, and each request answers its own caller") {
    TestGame game;
    ContactUsModel& support = ContactUsModel::Instance();
    Save::Common().FacebookEmail = "social@example.org";
    // The address from the social account serves only as long as the player has none of their own.
    CHECK(support.GetSubscribeEmailAddress() == "social@example.org");
    Save::Common().Email = "own@example.org";
    Save::Common().RevenueUSDCents = 499;

    std::string heard;
    auto note = [&](const char* what) { return Action([&heard, what] { heard += what; }); };
    // The two requests overlap, and each has its own pair of callbacks, so an answer given to the
    // wrong caller would change the text in heard.
    support.SenMyMessage(support.GetSubscribeEmailAddress(), "The lift is stuck", note("sent "), note("lost "));
    support.GetMessageList(note("listed"), note("unlisted"));
    REQUIRE(game.WaitUntil([&] { return bool(support.MessageList); }));
    CHECK(heard == "sent listed");
    const auto& message = support.MessageList->messages(0);
    CHECK(message.message() == "The lift is stuck");
    CHECK(message.email() == "own@example.org");
    CHECK(message.revenue_usd_cents() == 499);
    CHECK(message.player_id() == Save::Common().PlayerId);
    CHECK(message.native_version() == "1");
}
