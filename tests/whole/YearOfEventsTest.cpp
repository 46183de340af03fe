// The game as it is shipped, played evening after evening through the built-in calendar.
#include <functional>
#include <map>
#include <set>

#include "LongRun.h"
#include "SentReports.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/Utils.h"
#include "events/common/offers/Event.h"
#include "events/common/views/EventWindow.h"
#include "net/Messages.h"
#include "net/server/EventCalendar.h"
#include "save/StorageManager.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIRoot.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Regular.h"
#include "zastro_haus_bi.pb.h"

namespace {

using Activity::EventBase;

constexpr std::string_view TypePrefix = "OPS_EVENT_TYPE_";

// For which reason an event pays, as analytics hear it.
ItemChangeReason ReasonOfPrizes(std::string_view name) {
    using enum ItemChangeReason;
    static const std::map<std::string_view, ItemChangeReason> reasons = {
        {"MARCHCOOKING2022", CookingRace},
        {"EASTER_2022", Easter2022Giveup},
        {"EVENTCOLOR", ColorReward},
        {"HALLOWEEN2022", HallowmasReward},
        {"XMAS_2022", Christmas2022Reward},
        {"THANKSGIVING", ThanksGivingFeatherUse},
        {"LEVELRUSH", ActivityReward},
        {"GARDEN", GardenReward},
        {"WIN_STREAK2", Winstreak2},
        {"SIMPLE_PASS", SimplePass},
        {"WINSTREAK_PLUS", WinsteakPlus},
        {"SPEEDRACE", Speedrun},
        {"AMBASSADOR", Fashionrun},
        {"CONSUME_BOOSTER", ConsumptionReward},
        {"CONSUME_CURRENCY", ConsumptionReward},
        {"COLLECT_FISH", FishcollcetReward},
        {"NEW_PIGGY_BANK", Iap},
        {"MAGIC_GIFT", Iap},
        {"CORSAIR_GIFT", Iap},
        {"STAGE_GIFT", Iap},
        {"INDEPENDENCEDAY", Iap},
        {"FASHION_GIFT", Iap},
    };
    if (name.starts_with("BP_")) return BattlepassBp;
    REQUIRE_MESSAGE(reasons.contains(name), name, " has no row in ReasonOfPrizes");
    return reasons.at(name);
}

// Hears at the server for which reasons something has come into the wallet.
struct Income {
    static constexpr double Delay = 17;  // seconds until a report has been sent
    std::set<ItemChangeReason> Reasons;

    void Listen() {
        HttpClient::Instance().AddResponder([this](auto& request, auto&) { return Hear(request), false; });
    }

    void Hear(const HttpRequest& request) {
        using namespace Ferrunkit::Network::API::Protocol;
        auto batch = ReportsIn(request);
        if (!batch) return;
        for (const BiEvent& event : batch->bi_events()) {
            BiEventZastrohaus report;
            if (event.payload_type() != Messages::TypeName<BiEventZastrohaus>()) continue;
            REQUIRE(report.ParseFromString(event.payload()));
            if (report.item_change().amount() > 0) Reasons.insert(::ItemChangeReason(report.item_change().reason()));
        }
    }
};

// One type of event, and what has become of its runs, each of which is known by its start.
struct Chronicle {
    std::string Name;
    std::set<uint64_t> Opened, Played, Paid, Closed;

    EventBase& Event() const {
        return static_cast<EventBase&>(*Activity::Model::Instance().Find(std::string(TypePrefix) + Name));
    }
    uint64_t Run() const { return Event().StartTime(); }
    bool IsRunning() const {
        const Activity::State state = Event().GetState();
        return state == Activity::State::Open || state == Activity::State::InReward;
    }
    bool IsSold() const { return ReasonOfPrizes(Name) == ItemChangeReason::Iap; }
};

// A player who comes every evening an hour before midnight, when events end and begin, and stays until after it.
class Year {
public:
    Year() : _game(FirstLevel, {.BeforeEachStart = [this] { _income.Listen(); }, .Seed = LongRun::Seed()}) {
        for (const Json& row : std::as_const(Ferrunkit::Network::EventCalendar::Instance().Rows)) {
            Events.push_back({row["ActivityType"].Text().substr(TypePrefix.size())});
        }
        _player.OnAction = [this] { CheckLevelIsLeftAlone(); };
    }

    void PlayDays(int days, int levelsADay) {
        INFO(_player.LastSteps());
        for (const int last = _day + days; _day < last; ++_day) {
            CAPTURE(_day);
            const int64_t midnight = (Now() / Day + 1) * Day;
            _player.GoHome();
            Chronicle* contest = ContestToBeWon();
            if (contest) TakePartIn(*contest);  // enters it
            _player.PlayLevels(contest ? LevelsOfContest : levelsADay);
            for (Chronicle& event : Events) TakePartIn(event);
            StayUpUntil(midnight);
            _game.Restart(midnight + Day - Hour - Now());
        }
        _player.GoHome();
    }

    Chronicle& Of(std::string_view name) { return *std::ranges::find(Events, name, &Chronicle::Name); }

    std::vector<Chronicle> Events;

private:
    static constexpr int FirstLevel = 53001;   // of the last hotel: soon only events add to the save
    static constexpr int LevelsOfContest = 6;  // a race's first chest takes five wins in a day
    static constexpr int64_t Hour = 3600, Day = 24 * Hour, LongestLevel = Hour / 4;
    static int64_t Now() { return Clock::Instance().UtcMilliseconds() / 1000; }

    // These ask for more than a few levels a day, and get them until they have paid once.
    Chronicle* ContestToBeWon() {
        for (const char* name : {"SPEEDRACE", "AMBASSADOR", "LEVELRUSH", "MARCHCOOKING2022"}) {
            if (Of(name).IsRunning() && Of(name).Paid.empty()) return &Of(name);
        }
        return nullptr;
    }

    // The player looks around thoroughly until the run has paid.
    void TakePartIn(Chronicle& event) {
        constexpr int Thoroughly = 24, Briefly = 3;
        if (!event.IsRunning()) return;
        const uint64_t run = event.Run();
        const int purchases = _player.Purchases;
        event.Opened.insert(run);
        if (!_player.Open(event.Event())) return;
        event.Played.insert(run);
        _player.Explore(event.Paid.contains(run) ? Briefly : Thoroughly);
        if (_player.Purchases == purchases) return;
        _player.Wait(Income::Delay);
        _player.GoHome();
        if (_income.Reasons.erase(ItemChangeReason::Iap) && event.IsSold()) event.Paid.insert(run);
    }

    void NotePrizes() {
        _player.Wait(Income::Delay);
        _player.GoHome();
        for (Chronicle& event : Events) {
            if (event.IsSold() || !event.IsRunning()) continue;
            if (_income.Reasons.contains(ReasonOfPrizes(event.Name))) event.Paid.insert(event.Run());
        }
        _income.Reasons.clear();
    }

    // One of the events that end then, by turns, ends under the player's eyes.
    void StayUpUntil(int64_t midnight) {
        NotePrizes();
        std::vector<Chronicle*> ending;
        for (Chronicle& event : Events) {
            if (!event.IsRunning()) continue;
            if (int64_t(event.Event().RewardEndTime()) <= midnight * 1000) ending.push_back(&event);
        }
        if (!ending.empty() && _player.Open(ending[size_t(_day) % ending.size()]->Event())) _player.Wait(2);
        const auto windows = UIRoot::Instance().mRoot->GetAll<Activity::EventWindow>(false);
        if (Now() < midnight) _game.SkipSeconds(midnight - Now());
        _player.Wait(2);
        for (const auto& window : windows) {
            if (window) CHECK_MESSAGE(!window->Host().IsActive(), window->WindowName << " outlasts its event");
        }
        _player.GoHome();

        CHECK(UIMask::MaskCount() == 0);
        for (const Chronicle* event : ending) CHECK_MESSAGE(!event->IsRunning(), event->Name << " doesn't end");
        for (Chronicle& event : Events) {
            if (event.IsRunning()) continue;
            CheckHomeIsLeftAlone(event);
            if (!event.Opened.empty()) event.Closed.insert(*event.Opened.rbegin());
        }
    }

    void CheckHomeIsLeftAlone(const Chronicle& closed) const {
        CAPTURE(closed.Name);
        CHECK_FALSE(closed.Event().EntranceNode());
        for (const std::string& name : closed.Event().CheckTaskList()) {
            auto hasItToo = [&](const Chronicle& other) {
                return other.IsRunning() && std::ranges::count(other.Event().CheckTaskList(), name) > 0;
            };
            auto* task = TaskSystem::Model::Instance().GetTaskComponent(name);
            if (task && std::ranges::none_of(Events, hasItToo)) CHECK_MESSAGE(!task->Entity.TaskCondition(), name);
        }
    }

    // By the events that don't run: they mark no orders, and show nothing beside goal and result. A chain's run may end
    // in mid-level: what was served until then still counts there.
    void CheckLevelIsLeftAlone() const {
        if (!Activity::Model::HasInstance() || !Activity::Model::Instance().CustomProxy()) return;
        for (const Chronicle& event : Events) {
            if (event.IsRunning()) continue;
            const bool ranBefore = int64_t(event.Event().RewardEndTime()) / 1000 < Now() - LongestLevel;
            const bool marksOrders = ranBefore && event.Event().OrdersServed() > 0;
            if (marksOrders || event.Event().WidgetNode())
                FAIL_CHECK(event.Name << " is closed, and takes part in a level");
        }
    }

    Income _income;
    GameAlongTheWay _game;
    Regular _player{_game};
    int _day = 0;
};

// Without the pictures that the player has coloured: those stay theirs, and there are only so many.
size_t SizeOfSave() {
    size_t size = StorageManager::Instance().ToJson().size();
    for (const auto& [run, colors] : Activity::Configure::GetData().ActivityEventColor) {
        for (const auto& [picture, regions] : colors->ColorLevelData) size -= regions.size();
    }
    return size;
}

// The parts of the save that have grown most, for when it has grown too much.
std::string GrownMost(const Json& before, const Json& after, int depth = 4) {
    std::multimap<int, std::string> parts;
    std::function<void(const Json&, const Json&, const std::string&, int)> compare =
        [&](const Json& old, const Json& now, const std::string& path, int left) {
            const int growth = int(now.Write().size()) - int(old.Write().size());
            if (growth <= 100) return;
            if (left == 0 || !now.IsObject() || !old.IsObject()) return void(parts.emplace(-growth, path));
            for (const auto& [name, part] : now.Members())
                compare(old[name], part, path + "/" + std::string(name), left - 1);
        };
    compare(before, after, "", depth);
    std::string text;
    for (const auto& [growth, path] : parts) text += Format("\n  {0}: {1} more", path, -growth);
    return text;
}

}  // namespace

TEST_CASE("in a year every event opens, is played, pays and closes, and the save stops growing" *
          doctest::skip(!LongRun::IsOn())) {
    constexpr int LevelsADay = 2, Quarter = 90;  // the calendar repeats itself after one
    // Boards of passes that were joined this time make 3 %; one lost run a pass, 13 %.
    constexpr double MostGrowth = 1.04;
    Year year;
    year.PlayDays(365 - Quarter, LevelsADay);
    const size_t afterThree = SizeOfSave();
    const Json saveAfterThree = Json::Parse(StorageManager::Instance().ToJson());
    year.PlayDays(Quarter, LevelsADay);
    MESSAGE("the save has " << afterThree << " bytes after three quarters, and " << SizeOfSave() << " after four");
    CHECK_MESSAGE(double(SizeOfSave()) <= double(afterThree) * MostGrowth,
                  GrownMost(saveAfterThree, Json::Parse(StorageManager::Instance().ToJson())));

    CHECK(year.Events.size() == 37);
    for (const Chronicle& event : year.Events) {
        CAPTURE(event.Name);
        CHECK(event.Opened.size() >= 4);
        CHECK_FALSE(event.Played.empty());
        CHECK_FALSE(event.Paid.empty());
        CHECK(event.Closed.size() + event.IsRunning() >= event.Opened.size());
    }
}

TEST_CASE("on two evenings events are played side by side, one is bought, one closes and another opens") {
    Year year;
    year.PlayDays(2, 1);
    for (const char* name : {"BP_EASTER2022", "HALLOWEEN2022", "COLLECT_FISH", "FASHION_GIFT", "WINSTREAK_PLUS"}) {
        CHECK_MESSAGE(year.Of(name).Played.size() == 1, std::string(name));
    }
    CHECK(year.Of("FASHION_GIFT").Paid.size() == 1);
    CHECK(year.Of("SIMPLE_PASS").Closed.size() == 1);
}
