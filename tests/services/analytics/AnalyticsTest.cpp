#include <thread>

#include "SentReports.h"
#include "engine/content/Content.h"
#include "engine/data/Preferences.h"
#include "guide/queue/RewardSendCenter.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "net/APIManager.h"
#include "net/BIManager.h"
#include "net/TestServer.h"
#include "net/analytics/EventQueue.h"
#include "net/analytics/ThirdPartyTracking.h"
#include "player/analytics/ZovuzAD.h"
#include "zastro_haus_bi.pb.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::Network::API::DeviceNetwork;
using Ferrunkit::Network::BI::BIManager;
using Ferrunkit::Network::BI::EventQueue;

namespace {

// Listens on the line to the server, and may cut it.
struct Wire {
    struct Upload {
        CSendEvents Batch;
        float At;
    };
    std::vector<Upload> Uploads;
    bool Fails = false;

    TestStart Start() {
        return {.BeforeEachStart = [this] {
            HttpClient::Instance().AddResponder([this](auto& request, auto& reply) { return Hear(request, reply); });
        }};
    }

    bool Hear(const HttpRequest& request, HttpReply& reply) {
        auto batch = ReportsIn(request);
        if (!batch) return false;
        Uploads.push_back({*batch, Clock::Instance().Time()});
        if (Fails) reply = {.End = HttpEnd::Finished, .Status = 503};
        return Fails;
    }

    template <class Payload>
    std::vector<Payload> All(const std::function<bool(const Payload&)>& counts) const {
        std::vector<Payload> found;
        for (const Upload& upload : Uploads) {
            for (const BiEvent& event : upload.Batch.bi_events()) {
                Payload payload;
                if (event.payload_type() != Messages::TypeName<Payload>()) continue;
                if (payload.ParseFromString(event.payload()) && counts(payload)) found.push_back(payload);
            }
        }
        return found;
    }

    std::vector<std::string> Numbers() const {
        std::vector<std::string> numbers;
        for (const Upload& upload : Uploads) {
            for (const BiEvent& event : upload.Batch.bi_events()) {
                if (event.payload_type() == "Number") numbers.push_back(event.payload());
            }
        }
        return numbers;
    }

    void Drain(TestGame& game) {
        game.Run(40);
        Uploads.clear();
    }
};

void SendNumbers(int from, int end) {
    for (int number = from; number < end; ++number) BIManager::Instance().SendEvent("Number", std::to_string(number));
}

}  // namespace

TEST_CASE("analytics events leave in order, in batches of 128 every 16 seconds, with the player as they are then") {
    Wire wire;
    TestGame game(wire.Start());
    wire.Drain(game);
    std::thread([] { SendNumbers(0, 300); }).join();
    Save::Common().Name = "Mia";
    Save::Common().AdsPredictUserGroup = -1;
    game.Run(35);
    REQUIRE(wire.Uploads.size() == 3);
    CHECK(wire.Uploads[0].Batch.bi_events_size() == 128);
    CHECK(wire.Uploads[2].At - wire.Uploads[1].At == doctest::Approx(16).epsilon(0.01));
    REQUIRE(wire.Numbers().size() == 300);
    CHECK(wire.Numbers()[299] == "299");

    const BiEvent::Common& header = wire.Uploads[0].Batch.bi_events(1).common();
    CHECK(header.player_id() == Save::Common().PlayerId);
    CHECK(header.player_name() == "Mia");
    CHECK(header.sequence() == wire.Uploads[0].Batch.bi_events(0).common().sequence() + 1);
    CHECK(header.user_group_ad() == 0xFFFFFFFF);  // widened without its sign
    CHECK(header.user_groups_size() > 10);
    CHECK_FALSE(Preferences::Instance().Has(EventQueue::LOCAL_BI_LOG_KEY));
}

TEST_CASE("a batch that the server refuses is tried six times, each time after twice as long") {
    Wire wire;
    TestGame game(wire.Start());
    wire.Drain(game);
    wire.Fails = true;
    SendNumbers(0, 1);
    game.Run(200);
    std::erase_if(wire.Uploads, [](auto& upload) { return upload.Batch.bi_events(0).payload_type() != "Number"; });
    REQUIRE(wire.Uploads.size() == 6);
    for (size_t i = 1; i < 6; ++i) CHECK(std::abs(wire.Uploads[i].At - wire.Uploads[i - 1].At - float(1 << i)) < 0.2f);
}

TEST_CASE("without a network the newest 4096 events wait, outlive two cut-offs, and then arrive once each") {
    Wire wire;
    TestGame game(wire.Start());
    wire.Drain(game);
    DeviceNetwork::Instance().Status = DeviceNetwork::None;
    game.Run(2);
    SendNumbers(0, 5000);
    game.Run(60);
    CHECK(wire.Uploads.empty());
    game.CutOff();
    game.CutOff();
    game.Run(16.1 * 35);
    auto numbers = wire.Numbers();
    REQUIRE(numbers.size() > 4000);  // each start has pushed a few more out
    CHECK(numbers.size() <= 4096);
    for (size_t i = 0; i < numbers.size(); ++i) REQUIRE(numbers[i] == std::to_string(5000 - numbers.size() + i));
}

TEST_CASE("a backlog or a session that can't be read doesn't keep new events from arriving") {
    Wire wire;
    TestGame game(wire.Start());
    for (const char* backlog : {"no Base64!", "/////w=="}) {
        wire.Drain(game);
        Preferences::Instance().SetText(EventQueue::LOCAL_BI_LOG_KEY, backlog);
        Preferences::Instance().SetText("session_state", "{");
        Preferences::Instance().Flush();
        game.CutOff();
        SendNumbers(0, 3);
        game.Run(20);
        CHECK(wire.Numbers().size() == 3);
    }
}

TEST_CASE("a session ends after half an hour's rest, or when the clock is set back, and not by a quick restart") {
    Wire wire;
    TestGame game(wire.Start());
    auto sessionsEnded = [&] {
        game.Run(50);
        auto ended = wire.All<BiEventCommon>([](auto& event) { return event.has_session_event(); });
        wire.Uploads.clear();
        return ended.size();
    };
    sessionsEnded();
    game.Restart(25 * 60);
    CHECK(sessionsEnded() == 0);
    game.Restart(31 * 60);
    CHECK(sessionsEnded() == 1);
    game.ExpectError("时间前调");
    game.SkipSeconds(-120);
    CHECK(sessionsEnded() == 1);
}

TEST_CASE("a failure is reported with four of its causes, and no more than eleven in ten seconds") {
    Wire wire;
    TestGame game(wire.Start());
    wire.Drain(game);
    game.ExpectError("cause");
    int handedOver = 0;
    OutsideTrackers::Instance().CrashReports = [&](const std::exception&) { ++handedOver; };
    std::function<void(int)> fail = [&](int depth) {
        if (depth == 6) throw std::runtime_error("last cause");
        try {
            fail(depth + 1);
        } catch (const std::exception&) {
            std::throw_with_nested(std::runtime_error("cause " + std::to_string(depth)));
        }
    };
    for (const char* request : {"CLogin", "CSendEvents", "CLogin", "CLogin"}) {
        try {
            fail(0);
        } catch (const std::exception& error) {
            BIManager::Instance().SendException(error, request);
        }
    }
    game.Run(20);
    auto reports = wire.All<BiEventCommon>([](auto& event) { return event.has_error_event(); });
    REQUIRE(reports.size() == 11);
    CHECK(reports[4].error_event().errmsg() == "cause 4");
    CHECK(reports[5].error_event().errmsg() == "cause 0");
    CHECK(reports[0].error_event().errno_().find("runtime_error") != std::string::npos);
    CHECK(handedOver == 15);
}

TEST_CASE("a level that is won tells of itself and of its pay, with the player's progress") {
    Wire wire;
    TestLevel game(11001, {.Game = wire.Start()});
    REQUIRE(Player(game).Play());
    game.Run(40);
    auto levels = wire.All<BiEventZastrohaus>([](auto& event) { return event.has_level_info(); });
    REQUIRE(levels.size() == 1);
    CHECK(levels[0].level_info().level_id() == 11001);
    CHECK(levels[0].level_info().coin() >= levels[0].level_info().level_target());
    CHECK(levels[0].common().current_diamond() == uint64_t(Save::Hotel().DiamondData.GetValue()));

    auto pay = wire.All<BiEventZastrohaus>([](auto& event) {
        const auto& change = event.item_change();
        return change.item() == "ITEM_COIN" && change.reason() == BiEventZastrohaus::ITEM_CHANGE_REASON_PASS_LEVEL;
    });
    REQUIRE(pay.size() == 1);
    CHECK(pay[0].item_change().current() == 300 + uint64_t(pay[0].item_change().amount()));
    CHECK(pay[0].item_change().game_mode() == "Main");
}

TEST_CASE("what happens in a room is told as a decoration event") {
    Wire wire;
    TestGame game(wire.Start());
    CommonEvent::DispatchEvent(EventEnum::OnEnterRoom);
    CommonEvent::DispatchEvent(EventEnum::ONNodeFirstPurchased, 1, 1, "300101", "300101_2", 2);
    CommonEvent::DispatchEvent(EventEnum::OnPreviewRoomItem, 1, 1, int64_t(300102), "300102_1");
    game.Run(40);
    auto told = wire.All<BiEventZastrohaus>([](auto& event) { return event.has_decoration(); });
    REQUIRE(told.size() >= 3);
    auto entry = told.end()[-3].decoration(), purchase = told.end()[-2].decoration(),
         preview = told.back().decoration();
    CHECK(entry.feature() == "enter_room");
    CHECK(entry.room_enter_time() == 1);
    CHECK(entry.room_task_coin() > 10);
    CHECK(purchase.feature() == "purchase_style");
    CHECK(purchase.change_reason() == "DIAMOND");
    CHECK(purchase.room_item_id() == 300101);
    CHECK(preview.change_reason() == "");
    CHECK(preview.room_item_id() == 300102);
}

TEST_CASE("names of events and reasons are found in any letter case") {
    TestGame game;
    CHECK(ZovuzAD::GameEventNumber("game_event_fte_pass_1_15") == 137);
    CHECK(ZovuzAD::GameEventNumber("CHALLENGE_CUP_RANDOM_HOTEL") == 396);
    CHECK(ZovuzAD::GameEventNumber("40") == 40);
    CHECK(ZovuzAD::ParseItemChangeReason("item_change_reason_room_share") == ItemChangeReason::RoomShare);
    CHECK(ZovuzAD::ParseItemChangeReason("SAVE_DOG_MAP_REWARD") == ItemChangeReason::SaveDogMapReward);
    game.ExpectError("parse bi ItemChangeReason error: LUCK");
    CHECK(ZovuzAD::ParseItemChangeReason("LUCK") == ItemChangeReason::Debug);
}

TEST_CASE("outside services hear of the events that their rows name; attribution only with a token") {
    auto withToken = [] {
        Content::Instance().AddSource([](const std::string& path, std::string& bytes) {
            if (path != "settings/trackingsettings.json") return false;
            bytes = R"({"AttributionTokens": {"GAME_EVENT_FTE_PASS_1_15": "abc123", "purchase": "def456"}})";
            return true;
        });
    };
    TestGame game({.BeforeEachStart = withToken});
    std::string heard;
    OutsideTrackers::Instance().Analytics = [&](auto& event, auto&) { heard += "analytics " + event + "; "; };
    OutsideTrackers::Instance().Attribution = [&](auto&, auto& json) { heard += "attribution " + json + "; "; };
    auto take = [&] { return std::exchange(heard, ""); };

    ZovuzAD::SendGameEvent("GAME_EVENT_FTE_PASS_1_15");
    CHECK(take() == "analytics GameEventFtePass115; attribution {}; ");
    ZovuzAD::SendGameEvent("GAME_EVENT_FTE_PASS_1_28");
    CHECK(take() == "analytics GameEventFtePass128; ");
    ZovuzAD::SendGameEvent("GAME_EVENT_LOADING_START");
    CHECK(take() == "");

    struct {
        uint64_t Total;
        const char* Value;
    } purchases[] = {{900, nullptr}, {1550, "15.5"}, {2500, "6.5"}};
    for (auto [total, value] : purchases) {
        Save::Common().RevenueUSDCents = total;
        BIManager::Instance().TrackIAPLTV("purchase", 650, 1000, 1);
        CHECK(take() ==
              (value ? Format(R"(analytics purchase; attribution {{"value":{0},"currency":"USD"}}; )", value) : ""));
    }
}

TEST_CASE("the server of the tools shows the events that it has got by their types") {
    TestServer server;
    REQUIRE(server.Address != "");
    TestGame game({.BeforeEachStart = [&] { DeviceNetwork::Instance().Server = server.Address; }, .IsAtHome = false});
    ZovuzAD::SendItemChangeEvent("Diamond", -30, 0, {ItemChangeReason::Upgrade});
    game.Run(17);
    std::string page;
    bool isAsking = false;
    CHECK(game.WaitUntil([&] {
        auto read = [&](const HttpReply& reply) { page = reply.Body, isAsking = false; };
        if (!std::exchange(isAsking, true))
            HttpClient::Instance().Send({.Url = server.Address + "/analytics", .OnEnd = read});
        return page.find("1  itemChange ITEM_DIAMOND") != page.npos;
    }));
    game.WaitUntil([&] { return !isAsking; });
}

TEST_CASE("a player who takes a while to agree doesn't fill the queue with a loading bar that stands still") {
    Wire wire;
    TestStart start = wire.Start();
    start.IsAtHome = false;
    TestGame game(start);
    game.Run(30);
    game.Click("AgreeButton");
    REQUIRE(game.RunToHome());
    game.Run(40);
    auto ofProgress = wire.All<BiEventZastrohaus>([](const BiEventZastrohaus& event) {
        return event.game_event().game_event_type() == BiEventZastrohaus::GAME_EVENT_LOADING_PROGRESS;
    });
    CHECK(ofProgress.size() > 0);
    CHECK(ofProgress.size() < 100);
}

TEST_CASE("the prize of the cooking contest is reported as its end, with the rank; other owed rewards are not") {
    Wire wire;
    TestGame game(wire.Start());
    auto& center = RewardSendCenter::Model::Instance();
    for (const char* type : {"OPS_EVENT_TYPE_GARDEN", "OPS_EVENT_TYPE_MARCHCOOKING2022"}) {
        auto owed = RewardSendCenter::Model::Record::New();
        owed->EventType = type;
        owed->BiReason = "MAIL";
        owed->BiReasonParams.AddRange({"run", "2", "7"});
        owed->RewardIds.Add(101);
        owed->RewardCounts.Add(5);
        center.Resigter(type, owed);
        REQUIRE(center.AutoPop());
        game.Run(20);
    }
    auto reports = wire.All<BiEventCommon>([](auto& event) { return event.has_common_ops_event(); });
    REQUIRE(reports.size() == 1);
    const auto& report = reports[0].common_ops_event();
    CHECK(report.event_type() == "OPS_EVENT_TYPE_MARCHCOOKING2022");
    CHECK(report.event_action() == BiEventCommon::COMMON_OPS_EVENT_ACTION_FINISH);
    CHECK(report.params(0) == "7");
}
