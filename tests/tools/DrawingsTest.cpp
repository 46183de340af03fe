#include "../../tools/pack/Drawings.h"

#include <doctest/doctest.h>

#include "../../tools/pack/Picture.h"
#include "TestFolder.h"

namespace fs = std::filesystem;

namespace {
struct Drawings {
    TestFolder Folder;
    fs::path Path = Folder.Path;

    void Draw(const char* file, const std::string& size, const std::string& parts) const {
        WriteWhole(Path / file, "<svg xmlns='http://www.w3.org/2000/svg' " + size + ">" + parts + "</svg>");
    }
    static std::string Painted(const std::string& colour, const std::string& path) {
        return "<linearGradient id='paint'><stop stop-color='" + colour + "'/></linearGradient>" +
               "<defs><path id='shape' d='" + path + "'/></defs><use href='#shape' fill='url(#paint)'/>";
    }
    // The colour that one sees there, "" for none.
    std::string ColourAt(const fs::path& drawing, int x, int y) const {
        std::vector<Picture> pictures{DescribePicture(drawing, 1)};
        RenderPictures(pictures, Path / "rendered");
        Pixels shown = Pixels::Decode(ReadWhole(pictures[0].File));
        const uint8_t* pixel = shown.At(x, y);
        return !pixel[3] ? "" : pixel[0] > 200 ? "red" : pixel[2] > 200 ? "blue" : "other";
    }
};
}  // namespace

TEST_CASE("a drawing takes in others, each in its place and with its own colours and shapes") {
    Drawings art;
    art.Draw("9/9_1.svg", "width='40' height='20' viewBox='100 50 40 20'", art.Painted("blue", "M100 50h40v20h-40z"));
    art.Draw("9/twin.svg", "width='40' height='20'", "<image href='9_1.svg' width='40' height='20'/>");
    art.Draw("photo.svg", "width='80' height='60'",
             art.Painted("red", "M40 0h40v60h-40z") + "<image href='9/twin.svg' x='4' y='6' width='20' height='10'/>");
    CHECK(art.ColourAt(art.Path / "photo.svg", 60, 30) == "red");
    CHECK(art.ColourAt(art.Path / "photo.svg", 5, 7) == "blue");
    CHECK(art.ColourAt(art.Path / "photo.svg", 23, 15) == "blue");
    CHECK(art.ColourAt(art.Path / "photo.svg", 25, 17) == "");

    auto icons = WriteIcons({{"art/9/9_1.svg", art.Path / "9/9_1.svg"}}, art.Path / "icons");
    fs::path icon = icons["art/Icon9/9_1_2d_256.svg"];
    CHECK(art.ColourAt(icon, 64, 64) == "blue");
    CHECK(art.ColourAt(icon, 64, 20) == "");

    art.Draw("photo.svg", "width='80' height='60'", "<image href='9/9_2.svg'/>");
    CHECK_THROWS_WITH_AS(ReadDrawing(art.Path / "photo.svg"), doctest::Contains("9_2.svg"), std::runtime_error);
}
