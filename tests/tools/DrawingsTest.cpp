#include "../../tools/pack/pictures/Drawings.h"

#include <doctest/doctest.h>

#include "../../tools/pack/Rooms.h"
#include "../../tools/pack/pictures/Picture.h"
#include "TestFolder.h"
#include "engine/data/Json.h"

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

    art.Draw("photo.svg", "width='80' height='60'", "<image href='9/9_2.svg'/>");
    CHECK_THROWS_WITH_AS(ReadDrawing(art.Path / "photo.svg"), doctest::Contains("9_2.svg"), std::runtime_error);
}

TEST_CASE("a room's icons, small picture and the places of its bubbles follow its drawings") {
    Drawings art;
    const std::string whole = "width='1625' height='966'";
    art.Draw("art/9/background.svg", whole, art.Painted("red", "M0 0h1625v966H0z"));
    art.Draw("art/9/91_0.svg", "width='100' height='100' viewBox='900 500 100 100'",
             art.Painted("grey", "M900 500h100v100H900z"));
    art.Draw("art/9/91_1.svg", whole, art.Painted("blue", "M600 400h400v200H600z"));
    WriteWhole(art.Path / "Configs/home/room.json", R"([{"id": 1, "RoomRes_id": 9, "icon": "nine"}, {"id": 2}])");
    WriteWhole(art.Path / "Configs/home/room_node.json", R"([{"id": 91, "Nod_Room_ID": 1}])");
    std::map<std::string, fs::path> sources;
    for (auto& entry : fs::recursive_directory_iterator(art.Path)) {
        if (entry.is_regular_file()) sources[entry.path().lexically_relative(art.Path)] = entry.path();
    }
    const std::string ownFile = "RoomRes/Configs/Room/Room9/Anim.json";
    sources[ownFile] = "by hand";

    auto made = WriteRooms(sources, art.Path / "cache");
    CHECK_FALSE(made.contains(ownFile));
    CHECK_FALSE(made.contains("art/Icon9/91_0_2d_256.svg"));
    fs::path icon = made.at("art/Icon9/91_1_2d_256.svg"), small = made.at("art/WorldRoomIcon/nine.svg");
    CHECK(art.ColourAt(icon, 8, 64) == "blue");
    CHECK(art.ColourAt(icon, 64, 20) == "");
    CHECK(art.ColourAt(small, 100, 80) == "blue");
    CHECK(art.ColourAt(small, 100, 30) == "red");

    Json styles = Json::Parse(ReadWhole(made.at("RoomRes/Configs/Room/Room9/Offset.json")))["nodes"][0]["items"];
    for (auto [style, x, y] : {std::tuple(0, 137.5f, -67.f), {1, -12.5f, -17.f}}) {
        CHECK(std::abs(styles[style]["pos"][0]["value"]["x"].Float() - x) <= 1);
        CHECK(std::abs(styles[style]["pos"][0]["value"]["y"].Float() - y) <= 1);
    }
}
