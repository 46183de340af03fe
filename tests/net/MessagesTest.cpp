/*
 * Pins down how messages look outside the program: their bytes on the wire, their names, their
 * JSON and their text for the log. The first two tests use the generated protobuf classes alone,
 * the others go through the Messages helpers, which find types, fields and enum values by name. No
 * game or server is started and no state is shared; each test builds its own messages. Most checks
 * go both ways, writing and reading back, and a refused input has to leave its target as it was
 * where that is checked.
 */
#include "net/Messages.h"

#include <doctest/doctest.h>
#include <google/protobuf/util/message_differencer.h>

#include "abtest_common.pb.h"
#include "account.pb.h"
#include "activity.pb.h"
#include "bi.pb.h"
#include "color/color_common.pb.h"
#include "engine/data/Codec.h"
#include "error_code.pb.h"
#include "gift.pb.h"
#include "leaderboard_common.pb.h"
#include "mail.pb.h"
#include "others.pb.h"
#include "personas_common.pb.h"
#include "profile.pb.h"
#include "root.pb.h"
#include "user_complain.pb.h"
#include "zastro_haus_bi.pb.h"

using namespace Protocol;

namespace {

// Checks both directions: the filled message has to give exactly these bytes, and the bytes have
// to give an equal message. A mistake that writing and reading share would pass a mere round trip,
// but not the comparison with fixed hex. T has to be named by the caller, since a generic lambda
// can't tell it; without captures it converts to the function pointer.
template <typename T>
void CheckBytes(const std::string& hex, void (*fill)(T&)) {
    T message;
    // Many types go through this one function, so a failure has to say which it was.
    CAPTURE(message.GetTypeName());
    fill(message);
    CHECK(Codec::Hex(message.SerializeAsString()) == hex);
    T parsed;
    REQUIRE(parsed.ParseFromString(*Codec::FromHex(hex)));
    CHECK(google::protobuf::util::MessageDifferencer::Equals(parsed, message));
}

}  // namespace

// Each case sets little, so that its bytes show the number and the wire type of a single field or
// two. A plain field at its default value isn't written at all, hence values such as 1 or true.
// For a submessage, calling mutable_ is enough: it then counts as present and is written with
// length zero.
TEST_CASE("messages have the bytes that the server knows") {
    CheckBytes<Request>("820400", [](auto& m) { m.mutable_c_heart_beat(); });
    CheckBytes<Response>("0810", [](auto& m) { m.set_errno_(TOKEN_EXPIRE_ERROR); });
    CheckBytes<ClientConfig>("0a027b7d", [](auto& m) { m.set_json("{}"); });
    CheckBytes<SHeartBeat>("0801", [](auto& m) { m.set_timestamp(1); });
    CheckBytes<SBindApple>("8a010178", [](auto& m) { m.set_apple_account_id("x"); });
    CheckBytes<CDeleteAccount>("0801", [](auto& m) { m.set_confirm(true); });
    CheckBytes<CGetProfile>("1005", [](auto& m) { m.set_old_version(5); });
    CheckBytes<LeaderboardEntry>("10ac02", [](auto& m) { m.set_score(300); });
    // The score is text here but a number in LeaderboardEntry above, so the same 300 has different
    // bytes in the two messages.
    CheckBytes<LeaderboardData>("1203333030", [](auto& m) { m.set_score("300"); });
    CheckBytes<LeaderboardQueryItem>("2001", [](auto& m) { m.set_desc(true); });
    CheckBytes<Mail>("880105", [](auto& m) { m.set_validtime(5); });
    CheckBytes<SClaimCoupon>("0a00", [](auto& m) { m.mutable_coupon(); });
    CheckBytes<CSendGifts>("0a0234321200", [](auto& m) {
        m.add_target_facebook_ids("42");
        m.mutable_gift_info();
    });
    CheckBytes<CAutoSendUserComplainMessage>("08051202656e", [](auto& m) {
        m.set_id(5);
        m.set_locale("en");
    });
    CheckBytes<BiEvent>("0a00", [](auto& m) { m.mutable_common(); });
    CheckBytes<BiEventCommon>("4200", [](auto& m) { m.mutable_session_event(); });
    // The map gets a single entry because protobuf promises no order for the entries of a map, and
    // with two the bytes could vary.
    CheckBytes<BiEventCommon::CommonGameEvent>("082c1a0d0a05666f637573120454727565", [](auto& m) {
        m.set_common_game_event_type(BiEventCommon::COMMON_GAME_EVENT_TYPE_APPLICATION_FOCUS);
        (*m.mutable_extras())["focus"] = "True";
    });
    CheckBytes<BiEventZastrohaus>("5a00", [](auto& m) { m.mutable_game_event(); });
    CheckBytes<ColorSchema::ByNumberRegionFile>("0a0301ac021200", [](auto& m) {
        m.add_colors(1);
        m.add_colors(300);
        m.add_region_infos();
    });
}

TEST_CASE("a message keeps the fields that this version doesn't know") {
    SBindApple reply;
    // The bytes hold a field that SBindApple doesn't declare. Parsing succeeds without filling
    // apple_account_id, and the unknown field is written out again unchanged.
    REQUIRE(reply.ParseFromString(*Codec::FromHex("0a0178")));
    CHECK(reply.apple_account_id().empty());
    CHECK(Codec::Hex(reply.SerializeAsString()) == "0a0178");
}

TEST_CASE("a text that is no UTF-8 is mended, and the rest of the message stays") {
    SListMail sent, read;
    sent.set_server_time(7);
    // The question marks hold the place of the broken bytes, which are put in after serializing.
    // They are four, as many as replace them, so the lengths written in front of each text stay
    // right.
    for (const char* title : {"Fine", "B????n"}) sent.add_mails()->mutable_mail_info()->set_title(title);
    (*sent.mutable_mails(1)->mutable_locale_mail_infos())["de"].set_title("????");
    std::string bytes = sent.SerializeAsString();
    // 0xFF can't occur in UTF-8, 0xC3 0xA4 is a proper "ä", and 0x80 is a continuation byte with
    // nothing to continue. Mending therefore gives a replacement character, the "ä" and another
    // replacement character. The loop ends because the new bytes contain no question marks.
    for (size_t at; (at = bytes.find("????")) != bytes.npos;) bytes.replace(at, 4, "\xFF\xC3\xA4\x80");
    // Protobuf's own parser rejects the whole message for this, which is what makes
    // Messages::Parse() necessary.
    REQUIRE_FALSE(SListMail().ParseFromString(bytes));

    REQUIRE(Messages::Parse(bytes, read));
    REQUIRE(read.mails_size() == 2);
    CHECK(read.server_time() == 7);
    CHECK(read.mails(0).mail_info().title() == "Fine");
    CHECK(read.mails(1).mail_info().title() == "B\uFFFDä\uFFFDn");
    CHECK(read.mails(1).locale_mail_infos().at("de").title() == "\uFFFDä\uFFFD");
    // Mending is for texts only: a field that announces more bytes than follow is still an error.
    CHECK_FALSE(Messages::Parse("\x0A\x7F", read));
}

TEST_CASE("messages are made by name, and only those that travel by themselves") {
    auto reply = Messages::Create("SLogin");
    REQUIRE(reply);
    CHECK(Messages::TypeName(*reply) == "SLogin");
    // The cast shows that the object is of the generated class, so callers may cast it down.
    CHECK(dynamic_cast<SLogin*>(reply.get()));
    // TypeName() shortens a nested type to its last part, but Create() below takes no nested
    // types, so the two aren't inverse for all messages.
    CHECK(Messages::TypeName<BiEventCommon::SessionEvent>() == "SessionEvent");

    // Each of these has to give null: names in the wrong case, nested types, map entries, enums,
    // names with a package and messages of other packages.
    for (const char* name : {"", "slogin", "SLogin.Region", "SLogin.AbtestsEntry", "ErrorCode", "ColorCard",
                             "Ferrunkit.Network.API.Protocol.SLogin", "google.protobuf.Any"})
        CHECK_MESSAGE(!Messages::Create(name), name);
}

// A name is split at its underscores, and each part gets a capital first letter and small ones
// after it: NOT_EQUAL becomes NotEqual. A leading copy of the enum's own name is dropped, as in
// PLATFORM_WP8, which gives Wp8. GAME_EVENT_FTE_PASS_1_15 belongs to GameEventType and doesn't
// start with GAME_EVENT_TYPE, so it keeps all its parts. A value without a name gives its number.
TEST_CASE("enum values have their code names") {
    using Game = BiEventZastrohaus;
    using Common = BiEventCommon;
    struct {
        std::string Name;
        const char* Expected;
    } cases[] = {
        {Messages::EnumName(PLATFORM_GOOGLE), "Google"},
        {Messages::EnumName(PLATFORM_WP8), "Wp8"},
        {Messages::EnumName(SERVER_MAINTAINING_ERROR), "ServerMaintainingError"},
        {Messages::EnumName(static_cast<ErrorCode>(12345)), "12345"},
        {Messages::EnumName(SLogin::PREPARE_MAINTAINING), "PrepareMaintaining"},
        {Messages::EnumName(NOT_EQUAL), "NotEqual"},
        {Messages::EnumName(Game::GAME_EVENT_FTE_PASS_1_15), "GameEventFtePass115"},
        {Messages::EnumName(Game::GAME_EVENT_FTE_ACT_GET_MAP1_GOLD), "GameEventFteActGetMap1Gold"},
        {Messages::EnumName(Game::GAME_EVENT_TYPE_CHALLENGE_CUP_RANDOM_HOTEL), "ChallengeCupRandomHotel"},
        {Messages::EnumName(Game::ITEM_CHANGE_REASON__MAP_PORDUCE), "MapPorduce"},
        {Messages::EnumName(Game::ITEM_COIN_2), "Coin2"},
        {Messages::EnumName(Game::OPS_EVENT_TYPE_WIN_STREAK2), "WinStreak2"},
        {Messages::EnumName(Game::OPS_EVENT_TYPE_XMAS_2019_1), "Xmas20191"},
        {Messages::EnumName(Game::COMMON_OPS_EVENT_ACTION_SHOW_ENTRY), "CommonOpsEventActionShowEntry"},
        {Messages::EnumName(Common::COMMON_GAME_EVENT_LAUNCH_APP), "CommonGameEventLaunchApp"},
        {Messages::EnumName(Common::MONETIZATION_AD_EVENT_PLACEMENT_I_BACKGROUND_BACK),
         "MonetizationAdEventPlacementIBackgroundBack"},
        {Messages::EnumName(ColorSchema::ColorCard::COLOR_CARD_FLAG_SUBSCRIPTION_REQUIRED_COLOR_IOS),
         "UbscriptionRequiredColorIos"},
    };
    for (const auto& [name, expected] : cases) CHECK(name == expected);

    // The way back takes a code name or a number as text. Case matters, and an empty text gives no
    // value rather than the one numbered zero.
    CHECK(Messages::EnumValue<Game::ItemChangeReason>("MapPorduce") == Game::ITEM_CHANGE_REASON__MAP_PORDUCE);
    CHECK(Messages::EnumValue<Game::GameEventType>("300") == static_cast<Game::GameEventType>(300));
    CHECK_FALSE(Messages::EnumValue<Game::GameEventType>("gameeventupgrade"));
    CHECK_FALSE(Messages::EnumValue<Game::GameEventType>(""));
}

TEST_CASE("an event is wrapped, and read again, by the names of its properties") {
    BiEventZastrohaus::GameEvent event;
    event.set_game_event_type(BiEventZastrohaus::GAME_EVENT_FTE_PASS_1_15);
    BiEventZastrohaus wrapper;
    // The wrapper starts with another payload. Payloads share a oneof, so setting the GameEvent
    // has to push the ItemChange out, and asking for that one then gives null.
    wrapper.mutable_item_change()->set_amount(-1);
    REQUIRE(Messages::SetMessage(wrapper, Messages::TypeName(event), event));
    CHECK(wrapper.payload_case() == BiEventZastrohaus::kGameEvent);
    CHECK_FALSE(Messages::GetMessage(wrapper, "ItemChange"));
    const auto* found = Messages::GetMessage(wrapper, "GameEvent");
    REQUIRE(found);
    CHECK(Messages::GetEnumName(*found, "GameEventType") == "GameEventFtePass115");

    BiEventCommon common;
    CHECK(Messages::SetMessage(common, "CommonMonetizationIAPEvent", BiEventCommon::CommonMonetizationIAPEvent()));
    // Two refusals: an event under a name that isn't its own, and one that this wrapper has no
    // place for. Neither may disturb the payload set before, as the last check shows.
    CHECK_FALSE(Messages::SetMessage(common, "ErrorEvent", event));
    CHECK_FALSE(Messages::SetMessage(common, "GameEvent", event));
    CHECK_FALSE(Messages::GetMessage(common, "GameEvent"));
    CHECK_FALSE(Messages::GetEnumName(*found, "Status"));
    CHECK(common.payload_case() == BiEventCommon::kCommonMonetizationIAPEvent);
}

TEST_CASE("a message is kept as JSON with the names of its properties") {
    SGetResActivities list;
    auto& activity = *list.add_activities();
    activity.set_activity_id("7");
    // The largest 64-bit number. It has to appear digit for digit; on the way through a double it
    // would be rounded.
    activity.set_start_time(18446744073709551615u);
    activity.set_activity_mode(CUSTOM_MODE);
    activity.add_resource_path("a");
    std::string json = Messages::ToJson(list);
    // Fields at their defaults are written too, and the enum goes in as its number.
    CHECK(json == R"({"Activities":[{"ActivityId":"7","ActivityType":"","StartTime":18446744073709551615,"EndTime":0,)"
                  R"("RewardEndTime":0,"Config":"","ManualEnd":false,"ResourcePath":["a"],"ActivitySubType":"",)"
                  R"("ActivityMode":1,"UserData":"","IsTest":false}]})");

    // Sends a message to JSON and back and compares the two. The parameter is a const reference,
    // so its type has to be stripped before a second message can be declared with it.
    auto checkBack = [](const auto& message) {
        std::remove_cvref_t<decltype(message)> back;
        REQUIRE(Messages::FromJson(Messages::ToJson(message), back));
        CHECK_MESSAGE(google::protobuf::util::MessageDifferencer::Equals(back, message), Messages::ToJson(message));
    };
    checkBack(list);
    Personas personas;
    // 0.1 has no exact binary form, so the JSON needs enough digits to give the same float again.
    personas.set_marketing_cpi(0.1f);
    (*personas.mutable_abtest_config())["test"].set_group_id(-3);
    checkBack(personas);
    Mail mail;
    // The length is passed because the data contains a zero byte, where a C string would end. 0xFF
    // isn't valid UTF-8 either, so JSON can't hold these bytes as they are.
    mail.set_item_list("\xff\0", 2);
    checkBack(mail);
    SLogin login;
    checkBack(login);
    // An empty region differs from none at all, and the comparison notices it, so JSON has to keep
    // the two apart.
    login.mutable_region();
    checkBack(login);
    // JSON keys are texts, so the number -1 has to survive being turned into one.
    ColorSchema::ByNumberRegionFile picture;
    (*picture.mutable_color_stat())[-1] = 5;
    checkBack(picture);

    for (const char* text : {"", "{", "[]", R"({"Activities":{}})", R"({"Activities":[1]})",
                             R"({"Activities":[{"StartTime":"soon"}]})", R"({"Activities":[{"ResourcePath":[1]}]})"}) {
        // A text can fail deep inside, after a part of it has been read. The list still holds its
        // one activity each time, so a failed FromJson() leaves the target alone.
        CHECK_FALSE_MESSAGE(Messages::FromJson(text, list), text);
        CHECK(list.activities_size() == 1);
    }
    // Null counts as an empty list, and the unknown "News" is passed over. The old activity is
    // gone: a successful read replaces the content and doesn't add to it.
    CHECK(Messages::FromJson(R"({"Activities":null,"News":1})", list));
    CHECK(list.activities_size() == 0);
}

TEST_CASE("no word of a message gets into a log") {
    CLogin login;
    login.set_refresh_token("secret");
    CHECK(Messages::LogText(&login).find("secret") == std::string::npos);
    CHECK(Messages::LogText(nullptr).empty());
}
