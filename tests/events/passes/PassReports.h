#pragma once
#include "SentReports.h"
#include "TestGame.h"
#include "net/Messages.h"
#include "zastro_haus_bi.pb.h"

// What reaches the server of a pass, each event as a line.
struct PassReports {
    using Lines = std::vector<std::string>;
    std::vector<const char*> Topics = {"Battlepass", "Grade"};  // parts of the names that it listens for
    Lines Heard;

    TestStart Start() {
        return {.BeforeEachStart = [this] {
            HttpClient::Instance().AddResponder([this](auto& request, auto&) { return Hear(request), false; });
        }};
    }

    void Hear(const HttpRequest& request) {
        using namespace Ferrunkit::Network::API::Protocol;
        auto batch = ReportsIn(request);
        if (!batch) return;
        for (const BiEvent& event : batch->bi_events()) {
            if (event.payload_type() == Messages::TypeName<BiEventZastrohaus>()) HearOfGame(event.payload());
            if (event.payload_type() == Messages::TypeName<BiEventCommon>()) HearOfEvent(event.payload());
        }
    }

    void HearOfGame(const std::string& payload) {
        Ferrunkit::Network::API::Protocol::BiEventZastrohaus message;
        REQUIRE(message.ParseFromString(payload));
        const auto& event = message.game_event();
        std::string name = Messages::EnumName(event.game_event_type());
        if (std::ranges::none_of(Topics, [&](const char* topic) { return name.find(topic) != name.npos; })) return;
        Heard.push_back(Format("{0} {1} {2}", name.substr(strlen("GameEvent")), event.data1(), event.data2()));
    }

    void HearOfEvent(const std::string& payload) {
        Ferrunkit::Network::API::Protocol::BiEventCommon message;
        REQUIRE(message.ParseFromString(payload));
        const auto& event = message.common_ops_event();
        if (event.params_size() == 1)
            Heard.push_back(Format("ops {0} {1}", int(event.event_action()), event.params(0)));
    }

    Lines AllAfter(TestGame& game) {
        game.Run(17);
        return std::exchange(Heard, {});
    }

    Lines After(TestGame& game) {  // whether or not the main window has opened
        Lines lines = AllAfter(game);
        std::erase_if(lines, [](auto& line) { return line.find("ShowMainui") != line.npos; });
        return lines;
    }
};
