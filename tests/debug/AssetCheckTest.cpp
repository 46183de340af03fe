#include "debug/AssetCheck.h"

#include "PackedContent.h"
#include "TestEngine.h"
#include "TestFolder.h"
#include "assets/versions/AssetConfigController.h"
#include "engine/content/Content.h"
#include "engine/data/Files.h"

using namespace Ferrunkit::Asset;

TEST_CASE("the check of all content finds what is damaged, and goes on") {
    TestEngine engine;
    PackedContent source;
    TestFolder downloads(Folder::Downloads);
    Log::SetSink([](LogLevel, std::string_view) {});
    source.Write("Settings/AssetConfigPrototype.json", R"({"Groups": [
        {"GroupName": "CommonRes", "UpdateWholeAB": true, "Paths": []},
        {"GroupName": "MapRes", "Paths": [{"Path": "UI\\/.*Map2"}]}]})");
    source.Write("UI/Home/Door.xml", "<Door size=\"10 20\" active=\"no\"><Bell/></Door>");
    source.Write("UI/Maps/Map2/Hill.json", "[12]");
    auto check = [&] {
        Files::Write(Folder::Downloads, "old.txt", "");
        AssetCheck all;
        auto routine = Routines::Start(all.Check());
        for (int i = 0; i < 200 && routine.Running(); ++i) engine.Frames(1);
        CHECK_FALSE(routine.Running());
        CHECK_FALSE(Files::Has(Folder::Downloads, "old.txt"));
        CHECK(Files::Has(Folder::Downloads, "ui/maps/map2.ab"));
        return std::pair(all.Text(), all.HasFailed());
    };
    auto pack = [&] {
        REQUIRE(source.Pack());
        Content::Instance().SetFolder(source.Packed());
        ReadFields(ReadSettingsText(AssetConfigController::Path), AssetConfigController::Instance());
    };
    pack();
    auto [text, hasFailed] = check();
    CHECK_FALSE(hasFailed);
    CHECK(text ==
          "init version done\nclean initpackage done\ncopy progress: 100.0%\ncopy initpackage done\n"
          "object progress: 100.0%\ncheck initpackage done\ndownload progress: 100.0%\ndownload all asset done\n"
          "object progress: 100.0%\ncheck all asset done\n<color=#00FF00FF>success!!!</color>\n");

    source.Write("UI/Maps/Map2/Hill.json", "[12");
    source.Write("UI/Home/Door.xml", "<Door add=\"NobodyKnowsIt\"/>");
    pack();
    auto [broken, isBroken] = check();
    CHECK(isBroken);
    CHECK(broken.find("hill.json can't be used, in bundle: ui/maps/map2.ab") != broken.npos);
    CHECK(broken.find("door.xml can't be used, in bundle: ui/home.ab") != broken.npos);
    CHECK(broken.ends_with("fail!!!</color>\n"));
}
