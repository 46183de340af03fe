/*
 * Checks that rewards a player has reached arrive in full and just once, however the event's run
 * is cut short. BusyDay starts the events in AllOwing together, brings each to where it owes
 * something, and sums stock and debts into Due before anything is paid. A test then ends the runs
 * in one of several ways, lets ComeHome visit until nothing more comes up, and compares the items
 * held with Due. The second test starts the whole calendar with nothing reached and expects no
 * debts.
 */
#include <map>

#include "debug/cheats/DebugModel.h"
#include "engine/data/Json.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/OwedRewards.h"
#include "events/consume/Variants.h"
#include "events/egghunt/Model.h"
#include "events/garden/GardenModel.h"
#include "events/levelrush/LevelRushActivityModel.h"
#include "events/nodemap/Model.h"
#include "events/passes/TaskPass.h"
#include "events/recall/RecallModel.h"
#include "events/simplepass/SimplePassModel.h"
#include "events/winstreak/WinStreak2Model.h"
#include "events/winstreakplus/WinStreakPlusModel.h"
#include "guide/queue/RewardSendCenter.h"
#include "net/server/EventCalendar.h"
#include "player/progress/ControlCenterModel.h"
#include "player/wallet/HotelItemModel.h"
#include "whole/Visitor.h"

namespace {

// Who may owe something, and how the player comes to have reached it. What comes up by itself is paid at home at once;
// the rest waits for a tap on the event's button, and nobody taps.
struct Owing {
    const char* Type;  // "": no live event
    Activity::Debtor& (*Who)();
    void (*Reach)();
    // ComeHome waits for those marked true. The others are left until their run is over, which is
    // why the test lets 14 days go by before it counts.
    bool ComesUp = true;
};

// Wraps Instance so that all models fit the one pointer type of Who, whatever type of reference
// their own Instance returns.
template <class Model>
Activity::Debtor& The() {
    return Model::Instance();
}

using CampPass = Passes::Model<Passes::TaskPass, "BPCamp2022">;

const std::vector<Owing> AllOwing = {
    {"OPS_EVENT_TYPE_SIMPLE_PASS", &The<SimplePass::Model>,
     [] { SimplePass::Model::Instance().GetData().Progress = 12; }, false},
    {"OPS_EVENT_TYPE_GARDEN", &The<EventGarden::Model>,
     [] {
         for (int wins = 0; wins < 18; ++wins) EventGarden::Model::Instance().SetCurNode(false);
     }},
    {"OPS_EVENT_TYPE_WIN_STREAK2", &The<WinStreak2::WinStreak2Model>,
     [] { WinStreak2::WinStreak2Model::Instance().GetStorageActivityData().WinLevelContinuousAmount = 6; }},
    {"OPS_EVENT_TYPE_WINSTREAK_PLUS", &The<WinStreakPlus::Model>,
     [] {
         WinStreakPlus::Model::Instance().GetData().Round = 3;
         WinStreakPlus::Model::Instance().GetData().Progress = 5;
     },
     false},
    {"OPS_EVENT_TYPE_LEVELRUSH", &The<LevelRushActivityModel>,
     [] { LevelRushActivityModel::Instance().GetCurTask()->AddTarget(1000); }},
    {"OPS_EVENT_TYPE_CONSUME_BOOSTER", &The<EventConsume::Booster::Model>,
     [] {
         // task is a pointer, so the change reaches the stored task although the pair itself is
         // copied.
         for (auto [item, task] : EventConsume::Booster::Model::Instance().GetData().Info) task->ConsumeCount = 1000;
     },
     false},
    {"OPS_EVENT_TYPE_EASTER_2022", &The<Easter2022::Model>,
     [] {
         auto& hunt = Easter2022::Model::Instance();
         hunt.GetData().Progress = hunt.Tables().Chests().front()->Level + 1;  // the basket is on its way to the next
         hunt.GetData().CumulativeRewards.Set(101, 7);
     },
     false},
    {"OPS_EVENT_TYPE_HALLOWEEN2022", &The<EventHalloween2022::Model>,
     [] {
         EventHalloween2022::Model::Instance().GetData().Level = 10;
         EventHalloween2022::Model::Instance().GetData().Status = 1;
     },
     false},
    {"OPS_EVENT_TYPE_BP_CAMP_2022", &The<CampPass>, [] { CampPass::Instance().BP.AddExp(600, true, false); }, false},
    {"", &The<RecallModel>, [] { RecallModel::Instance().GetDataTask(0)->TaskProgress = 1'000'000; }}};

std::vector<std::string> AllTypes() {
    std::vector<std::string> types;
    for (const Owing& owing : AllOwing) {
        // A type of "" begins with its closing zero and is left out, as there is no event to start
        // for it.
        if (*owing.Type) types.emplace_back(owing.Type);
    }
    return types;
}

// All of them on one day, each owing something that levels don't pay: diamonds and boosters.
struct BusyDay : TestEvents {
    BusyDay() : TestEvents({.Types = AllTypes()}) {
        Run(1.5);
        RunCheat("Welcome back/Open it anew");
        // This gift is taken before the stock is read below, so it is part of the starting numbers
        // and not counted as a debt.
        RecallModel::Instance().LoginGetReward(*RecallModel::Instance().DueLoginGift());
        CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS_CONTINUE);  // the level rush begins
        Frames(2);
        UIManager::Instance().CloseAllOpenWindows(true);
        // Due starts from what the player holds. With 10 of an item held and 5 owed, it comes to
        // 15.
        for (int item : {101, 601, 602, 603, 604, 605}) Due[item] = HotelItemModel::Instance().ItemNumber(item);
        for (const Owing& owing : AllOwing) {
            INFO(owing.Who().DebtorType());
            owing.Reach();
            int owed = 0;
            for (const Activity::OwedReward& reward : owing.Who().Owes()) {
                for (const ItemData& item : reward.Items) {
                    // Items outside Due are passed over, since playing levels may change how many
                    // of them there are.
                    if (Due.contains(item.Id)) owed += item.Count, Due[item.Id] += item.Count;
                }
            }
            // An event that owed nothing here would pass CheckPaid without having been tested.
            CHECK(owed > 0);
        }
    }

    // Until nothing more comes up there by itself. What the player has left lying comes again the next day.
    void ComeHome() {
        auto comesUp = [](const Owing& one) {
            return one.ComesUp && !one.Who().RunKey().empty() && !one.Who().Owes().empty();
        };
        Visitor(*this).GoHome();
        for (int visit = 0; visit < 12; ++visit) {
            // A reward may have left its event and still lie in the send center, so both are asked
            // before the visits stop.
            bool isHomeOwing = !RewardSendCenter::Model::Instance().AllData().empty();
            if (!isHomeOwing && std::ranges::none_of(AllOwing, comesUp)) return;
            // Visits 0 to 5 stay on the same day. Visit 6 moves the clock on by 86,400 seconds,
            // one day, so that what was left lying can come again.
            Restart(visit == 6 ? 86'400 : 0);
            FetchList();
            // Has to come after the restart, when a new gift may be due, and before GoHome, where
            // it is handed over.
            ExpectGiftOfTheDay();
            Visitor(*this).GoHome();
        }
        std::string owing;
        for (const Owing& one : AllOwing) {
            if (comesUp(one)) owing += " " + one.Who().DebtorType();
        }
        CHECK_MESSAGE(false, "something is owed for ever:" << owing);
    }
    // Whoever has been away is greeted with one before all else.
    void ExpectGiftOfTheDay() {
        auto gift = RecallModel::Instance().DueLoginGift();
        if (!gift) return;
        for (const ItemData& item : Rewards::Of(gift->Config->ItemId, gift->Config->ItemCount)) {
            if (Due.contains(item.Id)) Due[item.Id] += item.Count;
        }
    }
    void CheckPaid() const {
        for (auto [item, count] : Due) {
            INFO("item " << item);
            // Equality works both ways: fewer items mean a lost reward, more mean one paid twice.
            CHECK(HotelItemModel::Instance().ItemNumber(item) == count);
        }
    }

    std::map<int, int> Due;
};

std::vector<std::string> WholeCalendar() {
    // This game is gone before the caller starts its own, so the names are copied out as strings.
    TestGame game;
    std::vector<std::string> types;
    for (const Json& row : std::as_const(Ferrunkit::Network::EventCalendar::Instance().Rows)) {
        types.push_back(row["ActivityType"].Text());
    }
    return types;
}

void LoseLevel(BusyDay& game) {
    EventLevels::Enter(game);
    EventLevels::Lose(game);
    EventLevels::GoHome(game);
}

void DieInLevel(BusyDay& game) {
    EventLevels::Enter(game);
    game.Run(1.5);
    // The game is cut off in the middle of the level, which is thus neither won nor lost.
    game.CutOff();
    game.FetchList();
}

void ForgetThem(BusyDay& game) {
    // With no rows in the calendar, the list fetched next names none of the running events.
    Ferrunkit::Network::EventCalendar::Instance().Rows = Json::Array();
    game.FetchList();
    game.PassDays(7);
}

}  // namespace

TEST_CASE("what is reached is owed: however the runs of a busy day end, all of it arrives, and once") {
    const struct {
        const char* Name;
        void (*End)(BusyDay&);
    } ends[] = {{"the player stays at home", [](BusyDay& game) { game.Restart(), game.FetchList(); }},
                {"a level is lost", &LoseLevel},
                {"the game dies in a level", &DieInLevel},
                {"the runs end", [](BusyDay& game) { game.ToEnd(); }},
                {"the player is away for months", [](BusyDay& game) { game.Run(1.5), game.CutOff(100 * 86'400); }},
                {"the next runs begin", [](BusyDay& game) { game.ToNextRound(); }},
                {"a clock that was ahead is set right",
                 [](BusyDay& game) { game.PassDays(20), game.ComeHome(), game.PassDays(-20); }},
                {"an update knows of none of them", &ForgetThem}};
    for (auto& one : ends) {
        INFO(std::string(one.Name));
        BusyDay game;
        one.End(game);
        game.ComeHome();
        game.PassDays(14);  // by then each of these runs is over
        game.ComeHome();
        game.CheckPaid();
        // One more day and visit, so that a reward paid a second time would show.
        game.Restart(86'400);
        game.ComeHome();
        game.CheckPaid();
    }
}

TEST_CASE("who has reached nothing is owed nothing, in any event") {
    const std::vector<std::string> types = WholeCalendar();
    for (int level : {11003, OpeningLevel()}) {
        CAPTURE(level);
        TestEvents game({.Types = types, .Level = level});
        game.Run(2);
        CHECK(RewardSendCenter::Model::Instance().AllData().empty());
        for (size_t i = 0; i < types.size(); ++i) {
            INFO(types[i]);
            // The id shows that the event is really there, so that finding no debts below means
            // something.
            CHECK_FALSE(game.Event(i).ActivityId().empty());
            CHECK(game.Event(i).Owes().empty());
            // By that name its chest says later where it comes from.
            CHECK(ControlCenterModel::Instance().GetConfigEntrance(game.Event(i).EntranceId()));
        }
    }
}
