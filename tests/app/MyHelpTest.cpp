/*
 * Checks helpers for angles on the ground, quarter turns and the player's files against worked
 * values.
 */
#include "app/unused/myHelp.h"

#include "TestEngine.h"
#include "TestFolder.h"

TEST_CASE("angles on the ground go round the way that each says") {
    struct {
        Vec3 To;
        float FromZ, FromX;
    } ways[] = {{{1, 0, 1}, 45, 45}, {{1, 0, -1}, 135, -45}, {{-1, 0, -1}, 225, 225}, {{-1, 0, 1}, 315, 135}};
    // FromZ runs from +Z towards +X, FromX from +X towards +Z. For (1, 0, -1) that is 135 and -45,
    // not 315.
    for (auto [to, fromZ, fromX] : ways) {
        CHECK(myHelp::GetAngleY({}, to) == doctest::Approx(fromZ));
        CHECK(myHelp::angleAB({}, to) == doctest::Approx(fromZ * 3.14159265 / 180));
        CHECK(myHelp::GetAngle({}, to) == doctest::Approx(fromX));
    }
}

TEST_CASE("a building snaps to the nearest quarter turn") {
    TestEngine engine;
    Node& building = engine.Root("Building");
    for (auto [turned, snapped] : {std::pair(44.f, 0.f), {46.f, 90.f}, {224.f, 180.f}, {316.f, 0.f}}) {
        building.SetLocalTurn(Quat::Euler({0, turned, 0}));
        myHelp::AmendBuildingRotation(building);
        // The remainder makes whole turns vanish, so 360 or -360 passes for 0.
        CHECK(std::remainder(building.LocalTurn().ToEuler().Y - snapped, 360.f) == doctest::Approx(0).epsilon(0.01));
    }
}

TEST_CASE("a folder that is emptied stays, and its neighbour keeps its files") {
    TestFolder folder;
    // "ab" begins like "a", so comparing paths by their beginning alone would empty it too.
    // Reading drops the line break.
    for (const char* path : {"a", "a/deep", "ab"}) myHelp::CreateFile(Folder::Player, path, "Note.txt", "one\r\ntwo");
    myHelp::DelectDir(Folder::Player, "a");
    CHECK(std::filesystem::is_empty(folder.Path + "/a"));
    CHECK(myHelp::ReadTxt(Folder::Player, "ab/note.txt") == "onetwo");
}
