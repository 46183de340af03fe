#include "app/util/StringUtils.h"

#include "TestEngine.h"
#include "app/unused/DictionaryExtensions.h"

using namespace Framework::StringUtils;

TEST_CASE("texts of settings give their values, or an error and a value to go on with") {
    TestEngine engine;
    int errors = 0;
    Log::SetSink([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
    CHECK(StringToIntList(" 3,+5,-8") == std::vector{3, 5, -8});
    CHECK(StringToIntList("").empty());
    CHECK(StringToUInt("4000000000") == 4'000'000'000);
    CHECK(StringToColor("0xff8000") == Color::Hex(0xff8000));
    CHECK(GetStartAndEndValue("[3, 7]") == std::pair(3, 7));
    CHECK(UPPER_UNDERLINE_2_UpperCamelCase("HOTEL__LEVEL_PASS") == "HotelLevelPass");
    CameraPose pose;
    CHECK(ParsePosAndRot("1,2,3.5;0,90,0;60", pose));
    CHECK(pose.Position == Vec3(1, 2, 3.5f));
    CHECK(pose.Rotation == Quat::Euler({0, 90, 0}));
    CHECK(pose.FieldOfView == 60);
    CHECK(errors == 0);

    CHECK(StringToIntList("1,2x,4000000000") == std::vector{1, 0, 0});
    CHECK(StringToUInt("-1") == 0);
    CHECK(StringToVector3("1,2") == Vec3());
    CHECK(StringToColor("red") == Color::Hex(0xffffff));
    CHECK(errors == 5);
    CHECK_THROWS(GetStartAndEndValue("[3]"));
    for (const char* text : {"", "1,2,3;0,90,0", "1,2,3;0,90,0;wide"}) {
        CHECK_FALSE(ParsePosAndRot(text, pose));
        CHECK(pose.FieldOfView == 55);
    }
    Log::SetSink([](LogLevel, std::string_view) {});
}

TEST_CASE("of equal values in a map the last one is found and removed") {
    using namespace DictionaryExtensions;
    OrderedMap<int, int> map = RewardDoubleListToDictionary({1, 2, 3, 2}, {7, 8, 7, 9});
    Merge(map, {{2, 7}, {4, 5}});
    CHECK(map.Get(2) == 9);
    CHECK(FindKeyByValue(map, 5) == 4);
    CHECK(RemoveByValue(map, 7));
    CHECK(FindKeyByValue(map, 7) == 1);
    CHECK_FALSE(RemoveByValue(map, 8));
}
