#include <rapidjson/document.h>

#include "Bench.h"
#include "engine/data/Fields.h"
#include "engine/data/Format.h"

struct LevelRow {
    int LevelId = 0;
    int GuestCount = 0;
    float MoveSpeed = 0;
    bool IsHard = false;
    std::string Theme;
    NullableText Reward;
    List<int> RoomOrderCount;
    List<float> RoomStayTime;
    int64_t OpenTime = 0;
    int UserGroup = 0;
    FIELDS(LevelRow, LevelId, GuestCount, MoveSpeed, IsHard, Theme, Reward, RoomOrderCount, RoomStayTime, OpenTime,
           UserGroup)
};

// 10 MB of rows as the tables have them.
static const std::string& TableText() {
    static const std::string text = [] {
        std::string rows = "[";
        for (int i = 0; rows.size() < 10'000'000; i++) {
            rows += Format(
                R"({0}{{"LevelId":{1},"GuestCount":{2},"MoveSpeed":1.{3},"IsHard":{4},"Theme":"lobby with palms {1}",)"
                R"("Reward":"102,{1};110,5","RoomOrderCount":[1,0,2,0,1,{2}],"RoomStayTime":[6.5,8.25],)"
                R"("OpenTime":16500000{3},"UserGroup":{5}}})",
                i ? ",\n" : "", 11000 + i, i % 17, i % 90 + 10, i % 3 ? "false" : "true", i % 4);
        }
        return rows + "]";
    }();
    return text;
}

static void ParseOnly(benchmark::State& state) {
    for (auto _ : state) {
        rapidjson::Document document;
        document.Parse(TableText().data(), TableText().size());
        if (document.HasParseError()) state.SkipWithError("the text is no JSON");
    }
}

static void ReadRows(benchmark::State& state) {
    for (auto _ : state) {
        Rows<LevelRow> rows;
        std::string error;
        if (!ReadFields(TableText(), rows, {.Error = &error})) state.SkipWithError(error.c_str());
        benchmark::DoNotOptimize(rows.size());
    }
}

static const bool NAMELESS = Compare("reading 10 MB of table rows", 2, ParseOnly, ReadRows);
