/*
 * Tests the records, their containers and their JSON form by themselves, without manager or files.
 * Fields enter themselves in the record that holds them, and a change to one raises the version
 * and sets the flags in the one SaveState of the process. The tests read that state to see whether
 * a change counted and how urgent it was. Others write a record to text and read it into another,
 * set its times right after a clock error, or hold on to a record that its container has dropped.
 */
#include <doctest/doctest.h>

#include <functional>

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "save/StorageContainers.h"
#include "save/StorageJson.h"

namespace {

// The small record that is nested, listed and keyed in Pool. Fields get their owner, their JSON
// name and, where it matters, how urgently a change is to be saved.
struct Fish : StorageBase {
    Saved<int> Kind{this, "kind"};
    Saved<std::string> Name{this, "name", SaveNow};
};

// Has one field of each kind that the tests need. The order of declaration is the order in the
// JSON text.
struct Pool : StorageBase {
    Saved<bool> Open{this, "open"};
    // NoMoment marks a number that isn't a time, although its type and size would allow one.
    Saved<uint64_t> Since{this, "since", NoMoment};
    Saved<float> Depth{this, "depth"};
    Saved<std::optional<std::string>> Note{this, "note"};
    Saved<Fish> King{this, "king"};
    StorageList<int> Visits{this, "visits"};
    StorageList<Fish> Guests{this, "guests"};
    StorageDictionary<int, Fish> Fishes{this, "fishes", SaveNow};
    StorageDictionary<std::string, std::string> Signs{this, "signs", SaveAndSendNow};
};

// Shows that the fields of a derived record follow those of its base, so "floor" is written last.
struct DeepPool : Pool {
    Saved<int64_t> Floor{this, "floor", NoMoment};
};

// Keeps the game's log quiet and counts its warnings.
struct Warnings {
    Warnings() {
        // The sink holds a pointer to this object, so the destructor has to take it out again.
        Log::SetSink([this](LogLevel level, std::string_view) { Count += level == LogLevel::Warning; });
    }
    ~Warnings() {
        Log::SetSink(nullptr);
        EndGame();
    }
    int Count = 0;
};

// Fields that are null are left out unless withNulls is set.
std::string Write(const StorageBase& record, bool withNulls = false) {
    std::string text;
    StorageJson::Write(text, record, withNulls);
    return text;
}

}  // namespace

// The containers are filled before the loop, which resets the counters ahead of each case, so this
// filling isn't counted.
TEST_CASE("each change of a record counts once, and as urgently as its field says") {
    Warnings warnings;
    Pool pool;
    auto fish = Shared<Fish>::New();
    pool.Visits.AddRange({3, 5, 5});
    pool.Guests.Add(fish);
    pool.Fishes.Add(7, fish);
    pool.Signs.Add("gate", "open");

    // Versions is by how much the version must rise. A case that names no haste expects neither of
    // the two urgent flags.
    struct Case {
        const char* What;
        std::function<void()> Change;
        int Versions;
        SaveHaste Haste = SaveSoon;
        int Warnings = 0;
    };
    // The cases share one pool and depend on their order. Visits goes from 3, 5, 5 to 3, 4, 5,
    // loses the 4, and then the rule takes the 5 and returns 1. Removing from a container counts
    // as a change and warns even if nothing was there to remove. Emptying does so too, which is
    // why an empty record still yields 4 versions, one for each container.
    const Case cases[] = {
        {"a new number", [&] { pool.Since = 4; }, 1},
        {"the same number", [&] { pool.Since = 4; }, 0},
        {"adding to a number", [&] { pool.King.Kind += 2; }, 1},
        {"a text that is written at once", [&] { pool.King.Name = "Otto"; }, 1, SaveNow},
        {"the same text", [&] { pool.King.Name = "Otto"; }, 0},
        {"an item in place of an equal one", [&] { pool.Visits.Set(1, 5); }, 0},
        {"an item in place of another", [&] { pool.Visits.Set(1, 4); }, 1},
        {"removing what isn't there", [&] { CHECK_FALSE(pool.Visits.Remove(99)); }, 1, SaveSoon, 1},
        {"removing what is", [&] { CHECK(pool.Visits.Remove(4)); }, 1, SaveSoon, 1},
        {"removing by rule", [&] { CHECK(pool.Visits.RemoveAll([](int v) { return v > 3; }) == 1); }, 1, SaveSoon, 1},
        {"sorting", [&] { pool.Visits.Sort(std::less<int>()); }, 1, SaveSoon, 1},
        {"a missing place", [&] { CHECK_THROWS(pool.Visits.RemoveAt(9)); }, 0, SaveSoon, 1},
        {"the record that the key has", [&] { pool.Fishes.Set(7, fish); }, 0},
        {"another record like it", [&] { pool.Fishes.Set(7, Shared<Fish>::New()); }, 1, SaveNow},
        {"a taken key", [&] { CHECK_THROWS(pool.Fishes.Add(7, fish)); }, 0},
        {"no record", [&] { CHECK_THROWS(pool.Fishes.Set(8, {})); }, 0},
        {"a known record by its key", [&] { pool.Fishes.GetOrAdd(7); }, 0},
        {"a record made for its key", [&] { pool.Fishes.GetOrAdd(8); }, 1, SaveNow},
        {"a missing key", [&] { CHECK_FALSE(pool.Fishes.Remove(99)); }, 1, SaveNow, 1},
        {"reading a missing key", [&] { CHECK_THROWS(pool.Fishes[99]); }, 0},
        {"what the server has to know", [&] { pool.Signs.Set("gate", "shut"); }, 1, SaveAndSendNow},
        {"emptying a record: 4 values, 4 containers", [&] { pool.Clear(); }, 8, SaveAndSendNow, 4},
        {"emptying an empty record", [&] { pool.Clear(); }, 4, SaveAndSendNow, 4},
    };
    for (const Case& one : cases) {
        CAPTURE(one.What);
        SaveState& state = SaveState::Instance();
        // Without this reset, the versions and flags of earlier cases would add to this one.
        state = {};
        warnings.Count = 0;
        one.Change();
        CHECK(state.LocalVersion == uint64_t(one.Versions));
        // Relies on the order of the values: what is to be sent at once is also to be saved at
        // once.
        CHECK(state.SyncForce == (one.Haste >= SaveNow));
        CHECK(state.SyncForceRemote == (one.Haste == SaveAndSendNow));
        CHECK(warnings.Count == one.Warnings);
    }
}

TEST_CASE("a record becomes JSON in the order of its fields, and comes back the same") {
    Warnings warnings;
    DeepPool pool;
    // This and the smallest signed number below would lose digits on the way through a double.
    pool.Since = UINT64_MAX;
    // The product is the float 1677721.5, and it has to be written with just these digits.
    pool.Depth = 16777215 * 0.1f;
    pool.Floor = INT64_MIN;
    // Quotes, the backslash and the line break must be escaped, while the umlaut and the ß go into
    // the text as they are.
    pool.King.Name = "\"Größe\"\\\n";
    pool.Visits.AddRange({-3, 0});
    // Key 101 comes before 7 to show that a dictionary keeps the order of adding and sorts neither
    // by number nor by text.
    pool.Fishes.GetOrAdd(101)->Kind = 2;
    pool.Fishes.GetOrAdd(7);
    pool.Signs.Set("a \"gate\"", "");
    const std::string text =
        R"({"open":false,"since":18446744073709551615,"depth":1677721.5,"king":{"kind":0,"name":"\"Größe\"\\\u000a"},)"
        R"("visits":[-3,0],"guests":[],"fishes":{"101":{"kind":2,"name":""},"7":{"kind":0,"name":""}},)"
        R"("signs":{"a \"gate\"":""},"floor":-9223372036854775808})";
    CHECK(Write(pool) == text);
    CHECK(Write(pool, true).find(R"("note":null)") != std::string::npos);
    pool.Note = "x";

    DeepPool read;
    std::vector<std::string> misfits;
    uint64_t version = SaveState::Instance().LocalVersion;
    CHECK(StorageJson::Read(Json::Parse(text), read, misfits));
    // Reading isn't a change. Otherwise each load would at once call for another save.
    CHECK(SaveState::Instance().LocalVersion == version);
    CHECK(misfits.empty());
    CHECK(Write(read) == text);
    CHECK(read.Fishes.Keys() == std::vector{101, 7});

    // Read once more: lists grow, keys are set again, and what isn't named or is null stays.
    CHECK(StorageJson::Read(Json::Parse(R"({"visits":[9],"fishes":{"7":{"kind":5}},"since":null,"unknown":{}})"), read,
                            misfits));
    // The old -3 and 0 are still there and the 9 was added behind them, which doubled gives -6, 0
    // and 18.
    CHECK(read.Visits.ConvertAll([](int visit) { return visit * 2; }) == std::vector{-6, 0, 18});
    CHECK(read.Fishes[7]->Kind == 5);
    CHECK(read.Fishes.size() == 2);
    CHECK(read.Since == UINT64_MAX);
    // A name that the record doesn't know and a null are passed over without being told as
    // misfits.
    CHECK(misfits.empty());
}

TEST_CASE("what doesn't fit a field is left out and told; the rest is read") {
    Warnings warnings;
    // Each text is paired with the name that must be told. A misfit inside a nested record bears
    // the inner name, "kind" and not "king". Numbers one past the range count as misfits, such as
    // 2147483648 for an int. The key "07" is refused too, since the number 7 would be written back
    // as "7".
    const std::pair<const char*, const char*> cases[] = {
        {R"("open":1)", "open"},
        {R"("since":-1)", "since"},
        {R"("since":18446744073709551616)", "since"},
        {R"("depth":"deep")", "depth"},
        {R"("king":[])", "king"},
        {R"("king":{"kind":2147483648})", "kind"},
        {R"("visits":{})", "visits"},
        {R"("visits":[1,"x",2])", "visits"},
        {R"("guests":[7])", "guests"},
        {R"("fishes":{"07":{}})", "fishes"},
        {R"("fishes":{"99999999999":{}})", "fishes"},
        {R"("signs":{"a":1})", "signs"},
    };
    for (const auto& [member, misfit] : cases) {
        CAPTURE(member);
        Pool pool;
        std::vector<std::string> misfits;
        // Read still returns true, and the note that follows the misfit shows that reading went on
        // behind it.
        CHECK(StorageJson::Read(Json::Parse("{" + std::string(member) + R"(,"note":"kept"})"), pool, misfits));
        CHECK(misfits == std::vector<std::string>{misfit});
        CHECK(pool.Note.Get() == "kept");
        // An entry with a refused key must not leave an empty record behind.
        CHECK(pool.Fishes.empty());
    }
}

TEST_CASE("when a clock that was ahead is set right, what it wrote goes back with it") {
    // The kinds differ in two ways: which clock the time came from, and whether it tells since
    // when or until when something holds.
    struct Diary : StorageBase {
        Saved<int64_t> Eaten{this, "eaten", DeviceSince};
        Saved<uint64_t> Hungry{this, "hungry", DeviceUntil};
        Saved<int64_t> Paid{this, "paid", ServerSince};
        Saved<std::string> Owed{this, "owed", ServerUntil};
        StorageDictionary<int, int64_t> Baths{this, "baths", DeviceSince};
    };
    Warnings warnings;
    constexpr int64_t Hour = 3'600'000, Now = 1'700'000'000'000, Ahead = Now + 8760 * Hour;
    struct Case {
        const char* What;
        int64_t Value, Since, Until;
    };
    // Here the clock was 8760 hours ahead. An hour before its time becomes an hour before now for
    // a since, but now for an until. An hour after it becomes now for a since, which can't lie in
    // the future, and an hour from now for an until. 0 and -1 aren't times and stay, and a value
    // in seconds is corrected in seconds.
    const Case cases[] = {
        {"never", 0, 0, 0},
        {"for ever", -1, -1, -1},
        {"before the clock was ahead", Now - Hour, Now - Hour, Now - Hour},
        {"lately, by the clock that was ahead", Ahead - Hour, Now - Hour, Now},
        {"soon, by that clock", Ahead + Hour, Now, Now + Hour},
        {"soon, from before", Now + Hour, Now, Now + Hour},
        {"in seconds", (Ahead + Hour) / 1000, Now / 1000, (Now + Hour) / 1000},
    };
    for (const Case& one : cases) {
        CAPTURE(one.What);
        for (bool isServer : {false, true}) {
            // Correct changes the record in place, so each pass needs a fresh one.
            auto diary = Shared<Diary>::New();
            diary->Eaten = diary->Paid = one.Value;
            // For -1 the cast gives the greatest unsigned number, and the cast back in the check
            // makes it -1 again.
            diary->Hungry = uint64_t(one.Value);
            diary->Owed = std::to_string(one.Value);
            diary->Baths.Set(3, one.Value);
            // Only the fields that follow the named clock are moved; those of the other clock must
            // keep their value.
            diary->Correct({.IsServer = isServer, .Shown = Ahead, .Now = Now});
            CHECK(diary->Eaten == (isServer ? one.Value : one.Since));
            CHECK(diary->Baths[3] == (isServer ? one.Value : one.Since));
            CHECK(int64_t(diary->Hungry.Get()) == (isServer ? one.Value : one.Until));
            CHECK(diary->Paid == (isServer ? one.Since : one.Value));
            CHECK(diary->Owed == std::to_string(isServer ? one.Until : one.Value));
        }
    }
}

TEST_CASE("records are shared: under two keys, and with those who hold one after its container let it go") {
    Warnings warnings;
    Pool pool;
    auto fish = pool.Fishes.GetOrAdd(1);
    // Stores the same record a second time, not a copy, so the change made through fish shows
    // under key 2.
    pool.Fishes.Set(2, fish);
    fish->Kind = 6;
    CHECK(pool.Fishes[2]->Kind == 6);
    pool.Guests.Add(pool.Fishes[1]);
    CHECK(pool.Guests.Contains(fish));
    pool.Clear();
    // Clear lets the records go but doesn't empty them, so whoever still holds one keeps its
    // values.
    CHECK(fish->Kind == 6);
    // The key is gone, and reaching for a field through it throws instead of reading from nothing.
    CHECK_THROWS_AS(pool.Fishes.Get(1)->Kind.Get(), MissingObject);
}
