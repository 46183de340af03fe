#include <set>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Codec.h"
#include "engine/data/Files.h"
#include "engine/net/HttpClient.h"
#include "events/common/frame/ActivityMusic.h"
#include "events/common/frame/ProbeGame.h"
#include "events/common/frame/UIEntranceBase.h"
#include "ui/notices/NoticeController.h"
#include "ui/sound/Audio.h"

namespace {

// The content server has every file of an event, unless it is told to fail.
struct EventFiles {
    bool Fails = false;
    std::set<std::string> Given;

    static std::string Name(const std::string& event) {
        return "ui_" + event + "_v1_" + Codec::Hex(Codec::Md5("bytes")) + ".ab";
    }
    TestEventsStart Start() {
        return {
            .Game = {.BeforeEachStart = [this] { HttpClient::Instance().AddResponder({this, &EventFiles::Answer}); }}};
    }
    bool Answer(const HttpRequest& request, HttpReply& reply) {
        if (request.Url.find("/activities/") == std::string::npos) return false;
        reply.Status = Fails ? 404 : 200;
        reply.Headers["content-length"] = {"5"};
        if (Fails || request.Method == HttpMethod::Head) return true;
        reply.Body = "bytes";
        Given.insert(request.Url);
        return true;
    }
};

struct ProbeEntrance : Activity::UIEntranceBase {
    int Opened = 0, Written = 0;
    std::string ActivityId() override { return Probe::Of("A").ActivityId(); }
    bool IsActivityResReady() override { return Probe::Of("A").IsActivityResAllDownloaded(); }
    bool IsActivityOpenedWithoutRes() override { return Probe::Of("A").IsActivityOpened(); }
    bool IsActivityInRewardWithoutRes() override { return Probe::Of("A").IsActivityInReward(); }
    float GetProgress() override { return 0.999f; }
    void UpdateTime() override { ++Written; }
    void OnClick() override { ++Opened; }
};

}  // namespace

TEST_CASE("events fetch their files once, and one that has failed when it is asked again") {
    EventFiles files;
    ProbeGame game(files.Start());
    auto& registry = Activity::Model::Instance();
    std::string list = "D 4 -1 5 6 " + files.Name("d");
    for (std::string type : {"A", "B", "C"}) list += Format(", {0} run{0} -1 5 6 {1}", type, files.Name(type));
    Probe::Of("B").Progress = Probe::Of("C").Progress = -1;
    game.List(list);
    REQUIRE(game.WaitUntil([] { return Probe::Of("B").Progress >= 0; }));
    CHECK(Probe::Of("C").Progress < 0);  // the fourth waits
    CHECK((Probe::Of("C").IsActivityOpened() && !Probe::Of("C").IsActivityOpenedWithRes()));
    CHECK(game.WaitUntil([&] { return !registry.IsDownloading(); }));
    CHECK(files.Given.size() == 4);
    CHECK(Probe::Of("C").Heard() == "init runC;files;");
    CHECK(Probe::Of("C").IsActivityOpenedWithRes());

    game.Restart();
    game.List(list);
    CHECK(!Activity::Model::Instance().IsDownloading());
    Probe& event = Probe::Of("A");
    CHECK(event.IsActivityOpenedWithRes());

    files.Fails = true;
    for (const char* error : {"404.Response is not ok", "can not download"}) game.ExpectError(error);
    game.List("A 2 -1 5 6 " + files.Name("new"));
    CHECK(game.WaitUntil([] { return !Activity::Model::Instance().IsDownloading(); }));
    CHECK(event.Heard().ends_with("no files;"));
    files.Fails = false;
    event.TryPullActivityRes();
    CHECK(game.WaitUntil([&] { return event.IsActivityOpenedWithRes(); }));
}

TEST_CASE("an entrance shows the download, then the time, and is there only while its event is") {
    EventFiles files{.Fails = true};
    ProbeGame game(files.Start());
    for (const char* error : {"404.Response is not ok", "can not download"}) game.ExpectError(error);
    std::string run = "A 1 -1 5 6 " + files.Name("a");
    game.List(run);
    Ref<Node> button = Template::Parse(R"(<Gate size="104 104" image="UICommon/row" button="">
        <TimeGroup><Timer><Text text=""/></Timer></TimeGroup>
        <ProgressGroup><Slider style="progress"><IntroduceText text=""/></Slider></ProgressGroup>
    </Gate>)",
                                       "gate")
                           ->MakeIn(*game.Find("UIMainGroup"));
    auto& entrance = button->Add<ProbeEntrance>();
    CHECK(game.WaitUntil([] { return !Activity::Model::Instance().IsDownloading(); }));
    CHECK(game.Text("Gate/ProgressGroup") == "99%");
    CHECK(!game.Find("Gate/TimeGroup"));

    game.List(run + " ended");
    game.Frames(2);
    CHECK(!button->IsActive());
    game.List(run);
    CHECK(game.WaitUntil([] { return !Activity::Model::Instance().IsDownloading(); }));
    game.Frames(2);

    files.Fails = false;
    game.Click("Gate");
    CHECK(game.RunUntil([] { return bool(TestGame::Window(UINoticeDownload::Path)); }));
    CHECK(game.WaitUntil([&] { return bool(game.Find("Gate/TimeGroup")); }));
    CHECK(!game.Find("Gate/ProgressGroup"));
    game.Click("YesButton");
    game.Run(2);
    game.Click("Gate");
    entrance.Written = 0;
    game.Run(3.2);
    CHECK(entrance.Written == 3);
    CHECK(entrance.Opened == 1);

    game.PassDays(1);
    CHECK(!button->IsActive());
}

TEST_CASE("music that is missing comes with an event, or by itself") {
    using ActivityBGMDownLoad::DownloadState;
    ProbeGame game;
    auto& music = ActivityBGMDownLoad::Model::Instance();
    auto loseMusic = [] { REQUIRE(Files::Remove(Folder::Downloads, "audios/bgmactivity.ab") == FileResult::Done); };
    CHECK(!music.TryDownload());

    loseMusic();
    CHECK(!Activity::Model::IsActivityBGMResourcesDownloaded("A"));
    CHECK(Activity::Model::IsActivityBGMResourcesDownloaded("B"));
    game.List("A 1 -1 5 6");
    CHECK(!Probe::Of("A").IsActivityOpenedWithRes());
    CHECK(game.WaitUntil([] { return Probe::Of("A").IsActivityOpenedWithRes(); }));

    loseMusic();
    CHECK(music.TryDownload());
    CHECK(game.WaitUntil([&] { return music.MyDownloadState() == DownloadState::Downloaded; }));
    CHECK(music.IsResReady());
}

TEST_CASE("only an event that has music changes what is heard") {
    ProbeGame game;
    auto tune =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<AudioClip>("Audios/BGMActivity/bg_Festival");
    REQUIRE(tune);
    for (auto [type, isHeard] : {std::pair{"B", false}, {"UNKNOWN", false}, {"A", true}, {"B", true}}) {
        ActivityBGMDownLoad::Model::PlayMusic(type);
        CHECK(bool(Ferrunkit::Audio::AudioManager::Instance().GetMusicAudio(tune)) == isHeard);
    }
}
