#include "PackedContent.h"
#include "TestEngine.h"
#include "engine/content/Content.h"

static std::string Drawing(const char* rest) {
    return std::string("<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10' ") + rest + "</svg>";
}

TEST_CASE("drawings come out of the packer as sprites, all else as it was") {
    TestEngine engine;
    PackedContent folder;
    folder.Write("art/Icons/Box.svg", Drawing("data-pivot='0.5 0' data-slices='1 2 3 4'>"
                                              "<rect x='5' y='6' width='10' height='4' fill='#f00'/>"));
    folder.Write("art/Icons/full.svg", Drawing("><rect width='20' height='10' fill='#0000ff'/>"));
    folder.Write("art/Backgrounds/sea.svg", Drawing("><rect width='20' height='10' fill='#00ff00'/>"));
    folder.Write("Texts/Hello.txt", "hello");
    REQUIRE(folder.Pack());
    Content& content = Content::Instance();
    content.SetFolder(folder.Packed());

    CHECK(content.Text("TEXTS//hello.TXT") == "hello");
    CHECK_FALSE(content.Has("texts/../texts/hello.txt"));
    SpritePtr box = content.FindSprite("icons//box");
    REQUIRE(box);
    CHECK(box->Size == Vec2(20, 10));
    CHECK(box->Pivot == Vec2(0.5f, 0));
    CHECK(box->Border.Bottom == 4);
    CHECK(box->Inset == Rect{4.5f, 0, 11, 4.5f});  // with half a unit of clear edge
    Pixels page = box->Picture->Read();
    CHECK(page.At(int(box->Part.X) + 10, int(box->Part.Y) + 4)[0] == 255);
    SpritePtr full = content.FindSprite("Icons/full");
    CHECK(full->Picture == box->Picture);
    CHECK(page.At(int(full->Part.X) - 2, int(full->Part.Y) - 2)[2] == 255);  // its edge goes on around it
    CHECK(content.FindTexture("Backgrounds/sea")->Width() == 30);
    CHECK_FALSE(content.FindSprite("Icons/none"));
    CHECK_FALSE(content.FindTexture("Icons/full"));

    // What is in use is found again; what has changed is packed again, and what has gone goes.
    content.Forget();
    CHECK(content.FindSprite("Icons/full")->Picture == full->Picture);
    folder.Write("Texts/Hello.txt", "bye");
    std::filesystem::remove(folder.Folder / "source/art/Icons/Box.svg");
    REQUIRE(folder.Pack());
    content.Forget();
    CHECK(content.Text("texts/hello.txt") == "bye");
    CHECK_FALSE(content.FindSprite("icons/box"));
    folder.Write("art/Icons/broken.svg", "<svg");
    CHECK_FALSE(folder.Pack());
}

TEST_CASE("a source of the game's own comes before the packed files") {
    TestEngine engine;
    Content& content = Content::Instance();
    content.AddSource([](const std::string& path, std::string& bytes) {
        bytes = "old";
        return path == "some/file.txt" || path == "other.txt";
    });
    content.AddSource([](const std::string& path, std::string& bytes) {
        if (path != "some/file.txt") return false;
        bytes = "new";
        return true;
    });
    CHECK(content.Text("Some/File.txt") == "new");
    CHECK(content.Text("other.txt") == "old");
    CHECK(content.Text("missing.txt") == "");
}

TEST_CASE("a picture whose damaged head tells an impossible size isn't taken for one") {
    TestEngine engine;
    Pixels pixels{2, 3, std::vector<uint8_t>(2 * 3 * 4, 200)};
    std::string file = pixels.EncodePng();
    const struct {
        size_t At;
        char Byte;
        bool IsThere;
    } heads[] = {{0, file[0], true}, {16, '\xe7', false}, {17, 9, false}, {19, 0, false}};
    for (const auto& head : heads) {
        CAPTURE(head.At);
        Content::Instance().AddSource([=](const std::string& path, std::string& bytes) {
            bytes = file;
            bytes[head.At] = head.Byte;
            return path == "picture" + std::to_string(head.At);
        });
        TexturePtr texture = Content::Instance().FindTexture("picture" + std::to_string(head.At));
        CHECK(bool(texture) == head.IsThere);
    }
}
