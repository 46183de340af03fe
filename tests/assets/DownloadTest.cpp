
#include "TestEngine.h"
#include "TestFolder.h"
#include "app/platform/Settings.h"
#include "assets/TestContentServer.h"
#include "assets/download/AssetEvents.h"
#include "assets/download/CustomDownloadSubsystem.h"
#include "assets/download/DownloadManager.h"
#include "assets/download/DownloadRecorder.h"
#include "assets/versions/VersionManager.h"
#include "engine/data/Codec.h"
#include "engine/net/HttpClient.h"

using namespace Ferrunkit;
using namespace Ferrunkit::Asset;
using Mood = TestContentServer::Mood;

namespace {
struct DownloadGame : TestEngine {
    TestContentServer Server;
    TestFolder Downloads{Folder::Downloads};
    DownloadManager& Manager = DownloadManager::Instance();
    std::string Heard;  // "a.ab finish;"

    DownloadGame() {
        Log::SetSink([](LogLevel, std::string_view) {});  // much goes wrong on purpose
        ConfigurationController::Instance().ResServerUrlBeta = Server.Address;
        EventManager::Instance().Subscribe<SDKEvents::DownloadFileEvent>(
            [this](const SDKEvents::DownloadFileEvent& event) { Heard += event.Name + ' ' + event.Stage + ';'; });
    }

    static std::string Md5(const std::string& bytes) { return Codec::Hex(Codec::Md5(bytes)); }
    DownloadPtr Download(const std::string& file, const std::string& md5) {
        return Manager.DownloadInSeconds("v1", file, md5, [this](auto& info) { Heard += info.FileName + " ended;"; },
                                         {});
    }
    std::string Read(const std::string& name) {
        std::string bytes;
        return Files::Read(Folder::Downloads, name, bytes) == FileResult::Done ? bytes : "none";
    }
};
}  // namespace

TEST_CASE("a download gets its file whole or not at all, whatever the server does") {
    DownloadGame game;
    const std::string file = "0123456789", md5 = DownloadGame::Md5(file), all = "GET 0-10;";
    game.Server.Files["/android/v1/a.ab"] = file;
    const DownloadResult good = DownloadResult::Success;
    struct {
        const char* name;
        std::deque<Mood> moods;
        std::string partial;  // from another time
        DownloadResult result;
        int retriesLeft;
        std::string asked, partialLeft = "none";
    } cases[] = {
        {"nothing special", {}, "", good, 3, all},
        {"some of it is there", {}, "0123", good, 3, "GET 4-10;"},
        {"all of it is there", {}, file, good, 3, ""},
        {"more is there than belongs to it", {}, file + "?", good, 3, all},
        {"cut off", {Mood::CutOff}, "", good, 2, all + "GET 3-10;"},
        {"the server can't send parts", {Mood::NoRanges}, "0123", good, 3, "GET 4-10;"},
        {"the server doesn't like the range", {Mood::BadRange}, "0123", good, 2, "GET 4-10;" + all},
        {"what was there is of another file", {}, "abcd", good, 2, "GET 4-10;" + all},
        {"always another file", std::deque(4, Mood::WrongBody), "", DownloadResult::Md5Error, 0, all + all + all + all},
        {"out of order", std::deque(4, Mood::Broken), "012", DownloadResult::Failed, 0,
         "GET 3-10;GET 3-10;GET 3-10;GET 3-10;", "012"},
        {"out of order once", {Mood::Broken}, "", good, 2, all + all},
        {"no size", {Mood::NoLength}, "", DownloadResult::Failed, 0, ""},
        {"nobody there", std::deque(4, Mood::Gone), "", DownloadResult::ServerUnreachable, 0, ""},
    };
    for (auto& test : cases) {
        CAPTURE(test.name);
        game.Server.Set(test.moods);
        if (!test.partial.empty()) Files::Write(Folder::Downloads, "a.ab.temp", test.partial);
        DownloadPtr download = game.Download("a.ab", md5 + "\n");
        CHECK(game.WaitUntil([&] { return download->IsFinished; }));
        CHECK(download->Result == test.result);
        CHECK(download->Retry == test.retriesLeft);
        CHECK(game.Read("a.ab") == (test.result == good ? file : "none"));
        CHECK(game.Read("a.ab.temp") == test.partialLeft);
        std::string asked, seen = game.Server.Seen();
        for (size_t start = 0, end; (end = seen.find(';', start)) != seen.npos; start = end + 1) {
            if (seen.compare(start, 3, "GET") == 0) asked += "GET " + seen.substr(end - 4, 5);
        }
        CHECK(asked == test.asked);
        Files::Remove(Folder::Downloads, "a.ab");
        Files::Remove(Folder::Downloads, "a.ab.temp");
    }
    game.Server.Set({});
    for (const char* name : {"../out.ab", "/out.ab", "not/there.ab"}) {
        DownloadPtr download = game.Download(name, md5);
        CHECK(game.WaitUntil([&] { return download->IsFinished; }));
        CHECK(download->Result == DownloadResult::Failed);
    }
}

TEST_CASE("a slow line needs more attempts, but doesn't end a download that grows") {
    DownloadGame game;
    const std::string file = "0123456789";
    int stillToCome = 10;
    HttpClient::Instance().AddResponder([&](const HttpRequest& request, HttpReply& reply) {
        reply.Headers["content-length"] = {"10"};
        if (request.Method == HttpMethod::Head) return true;
        reply.Status = 206;
        reply.End = HttpEnd::Timeout;
        if (stillToCome > 0) reply.Body = file[size_t(10 - stillToCome--)];
        if (stillToCome == 0) reply.End = HttpEnd::Finished;
        return true;
    });
    DownloadPtr slow = game.Download("a.ab", DownloadGame::Md5(file));
    CHECK(game.RunUntil([&] { return slow->IsFinished; }));
    CHECK(slow->Result == DownloadResult::Success);
    CHECK(game.Read("a.ab") == file);

    stillToCome = -1;  // nothing comes any more
    DownloadPtr stuck = game.Download("b.ab", DownloadGame::Md5(file));
    CHECK(game.RunUntil([&] { return stuck->IsFinished; }));
    CHECK(stuck->Result == DownloadResult::ServerUnreachable);
}

TEST_CASE("a file that never ends is given up, by its size or by its pace") {
    DownloadGame game;
    int attempts = 0;
    std::string size;
    HttpClient::Instance().AddResponder([&](const HttpRequest& request, HttpReply& reply) {
        reply.Headers["content-length"] = {size};
        if (request.Method == HttpMethod::Head) return true;
        ++attempts;
        reply.Status = 206;
        reply.End = HttpEnd::Timeout;
        reply.Body = "12345";
        return true;
    });
    for (auto [announced, most] : {std::pair("99999999999", 0), std::pair("300", 4)}) {
        CAPTURE(announced);
        size = announced;
        attempts = 0;
        DownloadPtr endless = game.Download("a.ab", DownloadGame::Md5(""));
        CHECK(game.RunUntil([&] { return endless->IsFinished; }));
        CHECK(endless->Result != DownloadResult::Success);
        CHECK(attempts == most);
    }
}

TEST_CASE("downloads wait for each other, are shared, and end when nobody wants them any more") {
    DownloadGame game;
    const std::string file = "0123456789", md5 = DownloadGame::Md5(file);
    for (const char* name : {"a", "b", "c"}) game.Server.Files[std::string("/android/v1/") + name + ".ab"] = file;
    game.Manager.SetMaxDownloadsCount(1);
    game.Server.Set({Mood::CutOff});
    DownloadPtr first = game.Download("a.ab", md5), other = game.Download("b.ab", md5);
    DownloadPtr same = game.Download("a.ab", md5);
    CHECK(game.WaitUntil([&] { return first->IsFinished && other->IsFinished; }));
    // The one that was cut off goes to the end of the queue; whoever wants the same ends with it.
    CHECK(game.Heard == "b.ab ended;b.ab finish;a.ab ended;a.ab ended;a.ab finish;");
    CHECK(same->Result == DownloadResult::Success);
    CHECK(same->DownloadedSize == 10);

    game.Heard = "";
    Files::Write(Folder::Downloads, "c.ab.temp", "01");
    game.Download("c.ab", md5);
    game.Manager.DownloadInSeconds("a.ab", md5, [](auto&) { throw std::runtime_error("its window is gone"); });
    game.Download("b.ab", md5);
    game.Frames(1);
    game.Manager.AbortAllDownloadTask();
    CHECK(game.Heard == "");
    game.Frames(1);
    CHECK(game.Heard == "c.ab ended;b.ab ended;");
    game.Frames(20);
    CHECK(game.Heard == "c.ab ended;b.ab ended;");
    CHECK(game.Read("c.ab.temp") == "01");
    DownloadPtr again = game.Download("c.ab", md5);
    CHECK(game.WaitUntil([&] { return again->IsFinished; }));
    CHECK(game.Read("c.ab") == file);
}

TEST_CASE("a file of a live event is known by the name that the server gives") {
    struct {
        const char* name;
        const char* file;
        const char* md5;
    } cases[] = {
        {"A_B_C_V_M.ab", "A/B/C.ab", "M"},
        {"A_V_M.ab", "A.ab", "M"},
        {"V_M.ab", ".ab", "M"},
        {"M.ab", ".ab", "M"},
        {"x", ".ab", ""},
        {"", ".ab", ""},
    };
    for (auto& [name, file, md5] : cases) {
        CAPTURE(name);
        DownloadInfo info = DownloadInfo::ByServerName("event7", name, ActivityResType::Bundle);
        CHECK(info.FileName == file);
        CHECK(info.FileMd5 == md5);
        CHECK(info.Url.ends_with(std::string("android/bundles/event7/") + name));
    }
    CHECK(DownloadInfo::ByServerName("event7", "A_V_M.ab", ActivityResType::Non).Url == "");
}

TEST_CASE("any address can be fetched as it is, and the time it takes is told") {
    DownloadGame game;
    game.Server.Files["/text"] = "a text";
    CustomDownloadSubsystem downloads;
    Gameplay::DownloadRecorder times;
    std::string heard;
    times.Start("all");
    for (const char* name : {"text", "none", "text", "text", "text", "text"}) {
        downloads.Download(game.Server.Address + name,
                           [&](bool isThere, const HttpReply& reply) { heard += isThere ? reply.Body + ";" : "-;"; });
    }
    downloads.Download("", [&](bool isThere, const HttpReply&) { heard += isThere ? "" : "nowhere;"; });
    CHECK(game.WaitUntil([&] {
        static_cast<Framework::SubSystem&>(downloads).Update(0);
        return heard.size() >= 45;
    }));
    CHECK(heard.find("a text;-;") != heard.npos);
    CHECK(heard.find("nowhere;") != heard.npos);
    game.Run(3);
    CHECK(times.GetDownloadTime("all") >= 3);
    CHECK(times.End("all") >= 3);
    CHECK(times.GetDownloadTime("all") == 0);
}

TEST_CASE("the download of one file is ended for all who want it, and the others go on") {
    DownloadGame game;
    const std::string file = "0123456789", md5 = DownloadGame::Md5(file);
    game.Server.Files["/android/v1/a.ab"] = game.Server.Files["/android/v1/b.ab"] = file;
    DownloadPtr first = game.Download("a.ab", md5), other = game.Download("b.ab", md5);
    game.Frames(1);
    DownloadPtr same = game.Download("a.ab", md5);
    game.Manager.AbortDownloadTask("a.ab");
    CHECK(game.WaitUntil([&] { return other->IsFinished; }));
    CHECK(first->Result == DownloadResult::ForceAbort);
    CHECK(same->Result == DownloadResult::ForceAbort);
    CHECK(other->Result == DownloadResult::Success);
}
