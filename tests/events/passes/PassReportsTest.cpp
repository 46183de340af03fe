#include "app/platform/Settings.h"
#include "bi.pb.h"
#include "engine/data/Codec.h"
#include "engine/net/HttpClient.h"
#include "events/passes/PassGame.h"
#include "net/Messages.h"
#include "zastro_haus_bi.pb.h"

namespace {

using namespace Ferrunkit::Network::API::Protocol;
using Lines = std::vector<std::string>;

// What reaches the server of a pass, each event as a line.
struct PassReports {
    Lines Heard;

    TestStart Start() {
        return {.BeforeEachStart = [this] {
            HttpClient::Instance().AddResponder([this](auto& request, auto&) { return Hear(request), false; });
        }};
    }

    void Hear(const HttpRequest& request) {
        if (!request.Url.ends_with("/bi")) return;
        std::string bytes = Codec::Rc4(request.Body, ConfigurationController::Instance().ApiServerSecret());
        CSendEvents batch;
        REQUIRE(batch.ParseFromString(Codec::Gunzip(bytes).value_or(bytes)));
        for (const BiEvent& event : batch.bi_events()) {
            if (event.payload_type() == Messages::TypeName<BiEventZastrohaus>()) HearOfGame(event.payload());
            if (event.payload_type() == Messages::TypeName<BiEventCommon>()) HearOfEvent(event.payload());
        }
    }

    void HearOfGame(const std::string& payload) {
        BiEventZastrohaus message;
        REQUIRE(message.ParseFromString(payload));
        const auto& event = message.game_event();
        std::string name = Messages::EnumName(event.game_event_type());
        if (name.find("Battlepass") == name.npos && name.find("Grade") == name.npos) return;
        Heard.push_back(Format("{0} {1} {2}", name.substr(strlen("GameEvent")), event.data1(), event.data2()));
    }

    void HearOfEvent(const std::string& payload) {
        BiEventCommon message;
        REQUIRE(message.ParseFromString(payload));
        const auto& event = message.common_ops_event();
        if (event.params_size() == 1)
            Heard.push_back(Format("ops {0} {1}", int(event.event_action()), event.params(0)));
    }

    Lines After(TestGame& game) {
        game.Run(17);
        std::erase_if(Heard, [](auto& line) { return line.find("ShowMainui") != line.npos; });
        return std::exchange(Heard, {});
    }
};

}  // namespace

TEST_CASE("analytics hear of a pass's tasks, new levels and purchases") {
    const std::string type = "OPS_EVENT_TYPE_BP_CHRISTMAS_2022";
    PassReports reports;
    PassGame game(reports.Start());
    auto isCreation = [](const std::string& line) { return line.starts_with("BattlepassTaskCreate"); };
    CHECK(std::ranges::count_if(reports.After(game), isCreation) == 6);

    game.GiveTables({});
    game.BP().AddExp(1, true, true);
    CHECK(reports.After(game).empty());

    game.BP().AddExp(game.BP().GetExpNeeded(0), true, true);
    CHECK(reports.After(game) == Lines{"ops 3 1", "ActivityGrade " + type + " 1"});

    game.BT().GetTaskData(51, false)->CurValue = 2;
    game.BT().ApplyUpdate(game.BT().GetUpdateInfo());
    CHECK(reports.After(game) == Lines{"BattlepassTaskFinish 51 " + type, "BattlepassTaskCreate 51 " + type, "ops 3 2",
                                       "ActivityGrade " + type + " 2"});

    StoreModel::Instance().ForRewards(*StoreModel::GetShopConfigById(74), ItemChangeReason::Iap);
    CHECK(reports.After(game) ==
          Lines{"BattlepassBuyBpLvGift 2 Iap", "ops 6 74", "ops 3 12", "BattlepassShowBpLvGift pop 4"});
}
