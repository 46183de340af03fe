// Lets the tests' player play a level once as each of some people, with time enough, and prints a line of results for
// each. The level's own goal and time only decide whether that would have won.
//   measure 11015 0.4,0.8 101,2,102,1           two who see all at once; facilities and the levels of their upgrades
//   measure 11015 0.8/0.4/1.5/0.06/6 101,2 5 9  one as people are (see Person), who has lost five times; with seed 9
#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <cstdio>
#include <map>
#include <random>
#include <sstream>

#include "engine/core/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/Upgrades.h"
#include "level/facts/GameHelper.h"
#include "net/server/LocalServer.h"

template <class Number>
static std::vector<Number> Numbers(const std::string& text) {
    std::vector<Number> numbers;
    std::istringstream stream(text);
    for (Number number; stream >> number; stream.ignore()) numbers.push_back(number);
    return numbers;
}

struct Person {
    double SecondsPerTap;
    double NoticesFrom = 0, NoticesUntil = 0;  // seconds until something that wants a tap is seen
    double Overlooks = 0, OverlooksFor = 0;    // the share that isn't seen for so many seconds more
    bool IgnoresRoomTypes = false;
};

static std::vector<Person> People(const std::string& text) {
    std::vector<Person> people;
    std::istringstream stream(text);
    for (std::string one; std::getline(stream, one, ',');) {
        std::vector<double> is = Numbers<double>(one);
        is.resize(6);
        people.push_back({is[0], is[1], is[2], is[3], is[4], is[5] != 0});
    }
    return people;
}

// When a person sees what there is to do, and how evenly they tap.
class Attention {
public:
    Attention(const Person& person, uint64_t seed) : _person(person), _random(seed) {}

    double Haste() { return 0.7 + 0.6 * Any(); }
    bool HasYetToSee(const Chore& chore) {
        constexpr double Forgotten = 2.5;  // a chore that was away for so long is a new one
        double now = Clock::Instance().SinceStart();
        auto [known, isNew] = _chores.try_emplace({chore.Where->ID(), chore.ItemId});
        if (isNew || now - known->second.Last > Forgotten) known->second.SeenFrom = now + Delay();
        known->second.Last = now;
        return now < known->second.SeenFrom;
    }

private:
    struct Known {
        double SeenFrom = 0, Last = 0;
    };
    double Any() { return std::uniform_real_distribution<double>(0, 1)(_random); }
    double Delay() {
        double delay = _person.NoticesFrom + Any() * (_person.NoticesUntil - _person.NoticesFrom);
        return Any() < _person.Overlooks ? delay + _person.OverlooksFor : delay;
    }

    Person _person;
    std::mt19937_64 _random;
    std::map<std::pair<int, int>, Known> _chores;
};

constexpr int LongTime = 580;

static void Play(TestLevel& game, const Person& person, int timeOut, int goal, uint64_t seed) {
    Player player(game);
    Attention attention(person, seed * 1000003 + uint64_t(game.Level().HotelLevelConfig->LevelId));
    player.SecondsPerTap = person.SecondsPerTap;
    player.MindsRoomTypes = !person.IgnoresRoomTypes;
    if (person.NoticesUntil > 0) {
        player.Haste = [&] { return attention.Haste(); };
        player.Neglects = [&](const Chore& chore) { return attention.HasYetToSee(chore); };
    }
    const HotelLevelCollection& level = game.Level();
    int inTime = 0;
    float decided = 0;  // when the goal is reached
    bool keepsRules = true;
    std::string progress = "0, 0";  // towards the goal: after how many seconds it had come to what
    int counted = 0;
    int broken = 0;  // after how many seconds the first rule was
    player.PlayUntil([&] {
        int second = int(std::ceil(level.LevelPassTime));
        if (int now = level.GetCurrent(); now != counted) {
            progress += ", " + std::to_string(second) + ", " + std::to_string(now);
            counted = now;
        }
        if (broken == 0 && !level.FaildReason.empty()) broken = std::max(second, 1);
        if (level.LevelPassTime <= float(timeOut)) inTime = level.GetCurrent(), keepsRules = level.FaildReason.empty();
        if (decided == 0 && inTime >= goal) decided = level.LevelPassTime;
        return false;
    });
    player.Play();  // only asks whether it is over

    std::printf(
        R"({"coins": %d, "likes": %d, "smiles": %d, "matches": %d, "mistakes": %zu, "seconds": %.0f, "pay": %d, )"
        R"("won": %d, "goal": %d, "inTime": %d, "timeOut": %d, "decided": %.0f, "idle": %.0f, "longestIdle": %.0f, )"
        R"("progress": [%s], "broken": %d})"
        "\n",
        level.Money, level.LikeCount, level.SatisfactionCount, level.MathRoomCount, level.FaildReason.size(),
        std::ceil(level.LevelPassTime), ClientMgr::Instance().CalMoney(), keepsRules && inTime >= goal, goal, inTime,
        timeOut, double(decided), player.IdleSeconds, player.LongestIdle, progress.c_str(), broken);
}

// Starting the game takes as long as playing a level. So one process gets to the level's door, and each person goes in
// with a copy of it. A copy has no other threads: nothing may be left for them to do.
struct AllHavePlayed {};
static size_t GoInOneByOne(size_t people) {
    Preferences::Instance().WaitForDisk();
    Ferrunkit::Network::LocalServer::Instance().WaitForDisk();
    Files::SetFolder(Folder::Player, "");
    for (size_t person = 0; person < people; ++person) {
        pid_t copy = fork();
        if (copy == 0) return person;
        int status = 0;
        if (copy < 0 || waitpid(copy, &status, 0) != copy || status != 0) std::exit(1);
    }
    throw AllHavePlayed();
}

static void PlayAll(int levelId, const std::vector<Person>& people, const std::vector<int>& upgrades, int losses,
                    uint64_t seed) {
    int goal = 0, timeOut = 0;
    size_t now = 0;
    auto prepare = [&](HotelLevelConfig& level) {
        goal = std::exchange(level.ObjectiveValue, 0);
        timeOut = std::exchange(level.TimeOut, LongTime);
        Upgrades::Grant(upgrades);
        if (losses > 0) GameHelper::AddLevelFailureCount(levelId, losses);
        now = GoInOneByOne(people.size());
        Random::Instance().Seed(seed + now);
    };
    try {
        TestLevel game(levelId, {.Change = prepare});
        Play(game, people[now], timeOut, goal, seed + now);
        std::fflush(stdout);
        std::_Exit(0);
    } catch (AllHavePlayed) {
    }
}

int main(int count, char** words) {
    if (count < 4 || count > 6) return std::fputs("measure LEVEL PEOPLE UPGRADES [LOSSES [SEED]]\n", stderr), 2;
    doctest::Context checks;
    checks.setAsDefaultForAssertsOutOfTestCases();
    checks.setAssertHandler([](const doctest::AssertData& failed) {
        std::fprintf(stderr, "%s:%d: %s\n", failed.m_file, failed.m_line, failed.m_expr);
        std::_Exit(1);
    });
    int losses = count > 4 ? std::atoi(words[4]) : 0;
    uint64_t seed = count > 5 ? std::strtoull(words[5], nullptr, 10) : 1;
    PlayAll(std::atoi(words[1]), People(words[2]), Numbers<int>(words[3]), losses, seed);
}
