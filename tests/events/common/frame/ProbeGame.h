#pragma once
#include <stdexcept>
#include <utility>

#include "TestTexts.h"
#include "activity.pb.h"
#include "events/TestEvents.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/Utils.h"
#include "net/server/EventCalendar.h"

// An event that only notes what the frame tells it. The game has those of the types "A" to "D".
class Probe : public Activity::EventModel {
public:
    static Probe& Of(const std::string& type) { return static_cast<Probe&>(*Activity::Model::Instance().Find(type)); }
    std::string Heard() { return std::exchange(_heard, ""); }

    void InitFromServerData(const Activity::Record& record) override {
        EventModel::InitFromServerData(record);
        if (record.ConfigJson == "broken") throw std::runtime_error("no tables");
        _heard += "init " + record.Guid() + ';';
    }
    bool IsJoinedActivity() override { return HasJoined; }
    void OnDownloadFinished() override { EventModel::OnDownloadFinished(), _heard += "files;"; }
    void OnDownloadResFailed() override { _heard += "no files;"; }
    bool HasJoined = true;

private:
    void OnActivityStateUpdate(Activity::State, Activity::State state) override {
        _heard += Format("{0};", ToText(state));
    }

    std::string _heard;
};

// The game with a table of its own for those events. Its server has a calendar for the types that are named.
class ProbeGame : public TestEvents {
public:
    explicit ProbeGame(TestEventsStart start = {}, const std::string& chains = R"("group": [], "entity": [])");

    // As if the server had sent it: "A 1 -2 5 6" is the run 1 of A, from 2 hours ago, playing for 5 more, claiming for
    // 6. After it may stand "test", "ended", "broken" or names of files. Runs are parted by commas.
    void List(const std::string& runs);

    uint64_t Began = Activity::Utils::GetServerTime();  // what those hours count from
};
