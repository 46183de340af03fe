/*
 * Tests the way of a file from a pretended net, over the disk and the memory, to whoever asked for
 * it. NetGame answers requests from a map and notes each one in Asked, so a test can compare what
 * was delivered with what was asked of the net. The tests start their loads, run some frames and
 * then look at what was heard. Two cases fill WebCache and the memory cache directly, to see what
 * is dropped first.
 */
#include "TestEngine.h"
#include "TestFolder.h"
#include "assets/download/CustomDownloadSubsystem.h"
#include "assets/download/NetworkFileIOManager.h"
#include "assets/unused/OnlineImgManager.h"
#include "engine/net/HttpClient.h"

using namespace Ferrunkit;

namespace {
// A game in whose net there are the files that the test puts there. Their first byte names their state.
struct NetGame : TestEngine {
    std::map<std::string, std::string> Files;
    std::string Asked;  // "a.png b.png(1) ": the second with the state that is known

    NetGame() {
        Log::SetSink([](LogLevel, std::string_view) {});
        HttpClient::Instance().AddResponder([this](const HttpRequest& request, HttpReply& reply) {
            Asked += request.Url;
            std::string known;
            for (auto& [name, value] : request.Headers) {
                // The state is noted and kept in one step. Without the header, known stays empty.
                if (name == "If-None-Match") Asked += '(' + (known = value) + ')';
            }
            Asked += ' ';
            auto file = Files.find(request.Url);
            // For "1 sun" a known state of 1 gives 304, and for "2 moon" it gives 200. A file here
            // must not be empty: its state would equal that of a request without the header and
            // give 304.
            reply.Status = file == Files.end() ? 404 : file->second.substr(0, 1) == known ? 304 : 200;
            if (reply.Status == 404) reply.Body = "nothing here";
            // A 304 goes out without a body, so the bytes must come from what the game has kept. A
            // 404 has a body, which its listeners hear.
            if (reply.Status != 200) return true;
            reply.Body = file->second;
            reply.Headers["etag"] = {file->second.substr(0, 1)};
            return true;
        });
    }
};
}  // namespace

TEST_CASE("a file is fetched once for all who want it, and again when it has changed") {
    TestFolder downloads(Folder::Downloads);
    struct Screen {
        std::string Heard;
        void Hear(bool isThere, const std::string& bytes, int status) {
            Heard += (isThere ? "" : "no ") + bytes + ' ' + std::to_string(status) + ';';
        }
    };
    // One start of the game. The folder stays the same for all three calls, so a later start finds
    // on disk what an earlier one has fetched.
    auto start = [&](const char* state, const char* asked, const char* heard) {
        CAPTURE(state);
        Files::SetFolder(Folder::Downloads, downloads.Path);  // that of the game before is forgotten
        NetGame game;
        game.Files["a.png"] = state;
        auto& files = NetworkFileIOManager::Instance();
        Screen first, second, gone;
        for (Screen* screen : {&first, &gone, &second}) {
            CHECK_FALSE(files.GetFileBytesWithUrl("a.png", {screen, &Screen::Hear}));
        }
        CHECK_FALSE(files.IsImageDownloaded("a.png"));
        // The listener in the middle leaves before the answer. The other two must still be served,
        // by the one request.
        files.RemoveGetFileBytesResponse("a.png", &gone);
        game.Frames(3);
        CHECK(game.Asked == asked);
        CHECK(first.Heard == heard);
        CHECK(second.Heard == heard);
        CHECK(gone.Heard == "");
        // Now the bytes are returned at once. The callback has also run by the next line, without
        // a frame, and its status is 0 because nothing was asked.
        CHECK(*files.GetFileBytesWithUrl("a.png", {&gone, &Screen::Hear}) == state);
        CHECK(gone.Heard == std::string(state) + " 0;");
    };
    start("1 sun", "a.png ", "1 sun 200;");
    start("1 sun", "a.png(1) ", "1 sun 304;");
    start("2 moon", "a.png(1) ", "2 moon 200;");

    NetGame game;
    auto& files = NetworkFileIOManager::Instance();
    Screen screen;
    // An empty address gives nothing, and its listener isn't called either: the text checked at
    // the end has no trace of it.
    CHECK_FALSE(files.GetFileBytesWithUrl("", {&screen, &Screen::Hear}));
    // Whoever hears of a failure may try again at once.
    files.GetFileBytesWithUrl("b.png", [&](bool, const std::string&, int) {
        game.Files["b.png"] = "1 star";
        files.GetFileBytesWithUrl("b.png", {&screen, &Screen::Hear});
    });
    files.GetFileBytesWithUrl("none.png", {&screen, &Screen::Hear});
    game.Frames(5);
    // The first failure of b.png goes to the lambda and isn't in this text. Its second request
    // starts only then, so the failure of none.png is heard before it.
    CHECK(screen.Heard == "no nothing here 404;1 star 200;");
}

TEST_CASE("files that nobody wants any more leave the machine") {
    TestFolder downloads(Folder::Downloads);
    TestEngine engine;
    WebCache cache;
    HttpReply reply{.Status = 200, .Headers = {{"etag", {"1"}}}, .Body = "0123456789"};
    for (const char* key : {"a", "b", "c", "d"}) {
        cache.Take(key, reply);
        // A second between the files gives each another time of last use, which decides who goes
        // first.
        engine.Run(1);
    }
    auto left = [](int days, int64_t bytes) {
        WebCache().Maintain(days, bytes);
        std::string names;
        for (auto& file : Files::List(Folder::Downloads, "web")) names += file + ' ';
        return names;
    };
    // A 304 counts as a use. It makes "a" the newest, though it was written first.
    cache.Take("a", {.Status = 304});
    CHECK(left(1, 100) == "web/a web/b web/c web/d web/list.json ");
    // Each file has 10 bytes. Three would be 30, over the 29 allowed, so the two used last stay: a
    // and d.
    CHECK(left(1, 29) == "web/a web/d web/list.json ");
    // 25 hours are more than one day and less than two.
    Clock::Instance().SetUtc(Clock::Instance().UtcMilliseconds() + 25 * 60 * 60 * 1000);
    CHECK(left(2, 100) == "web/a web/d web/list.json ");
    CHECK(left(1, 100) == "web/list.json ");
}

TEST_CASE("the memory keeps the files that were in use last") {
    TestEngine engine;
    auto& cache = FileMemoryCacheManager::Instance();
    const size_t size = FileMemoryCacheManager::MaxSingleFileMemoryCacheSize - 1;
    auto large = std::make_shared<const std::string>(size, 'x');
    // Twelve additions, but ten different keys: adding a key again only makes it the latest in use
    // and doesn't count its bytes twice.
    for (const char* key : {"a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "a", "j"}) {
        cache.AddDataToMemoryCache(key, large);
    }
    CHECK(cache.CurrentMemoryCacheSize() == 10 * size);
    // Reading counts as use too. It saves b, so c is now the oldest and goes when k comes.
    CHECK(cache.GetDataFromMemoryCache("b") == large);
    cache.AddDataToMemoryCache("k", large);
    CHECK_FALSE(cache.GetDataFromMemoryCache("c"));
    CHECK(cache.GetDataFromMemoryCache("b"));
    CHECK(cache.CurrentMemoryCacheSize() == 10 * size);
    // One byte more is exactly the limit, which is already too large.
    cache.AddDataToMemoryCache("too large", std::make_shared<const std::string>(size + 1, 'x'));
    CHECK_FALSE(cache.GetDataFromMemoryCache("too large"));
}

TEST_CASE("pictures with the same ending of their addresses are different ones") {
    TestFolder downloads(Folder::Downloads);
    NetGame game;
    CustomDownloadSubsystem subsystem;
    subsystem.ToGlobal();
    for (int width : {1, 2}) {
        // The width tells the pictures apart when they are heard, as 1 or 2. Each pixel has four
        // bytes.
        Pixels pixels{width, 1, std::vector<uint8_t>(size_t(width) * 4, 255)};
        game.Files["http://" + std::to_string(width) + "/../me.png"] = pixels.EncodePng();
    }
    game.Files["text"] = "no picture";
    std::string heard;
    auto load = [&](const char* url, bool refresh = false) {
        auto hear = [&](SpritePtr picture) { heard += picture ? std::to_string(int(picture->Size.X)) : "-"; };
        OnlineImgManager::Instance().LoadImage(url, hear, refresh);
        for (int i = 0; i < 5; ++i) {
            // Nothing else updates the subsystem here, so each round does it by hand before the
            // frame.
            static_cast<Framework::SubSystem&>(subsystem).Update(0);
            game.Frames(1);
        }
    };
    for (int i = 0; i < 2; ++i) {
        for (const char* url : {"http://1/../me.png", "http://2/../me.png", "text", "none"}) load(url);
    }
    CHECK(heard == "12--12--");
    // In the second round both pictures come without a request. Failures aren't kept, so "text"
    // and "none" are asked for again.
    CHECK(game.Asked == "http://1/../me.png http://2/../me.png text none text none ");
    load("http://1/../me.png", true);
    CHECK(heard == "12--12--1");
    // A refresh asks the net although the picture is known, and sends no state: "(1)" would follow
    // the address otherwise.
    CHECK(game.Asked.ends_with("none http://1/../me.png "));
}
