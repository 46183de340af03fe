#include <map>

#include "engine/data/Json.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/OwedRewards.h"
#include "events/garden/GardenModel.h"
#include "events/simplepass/SimplePassModel.h"
#include "events/winstreak/WinStreak2Model.h"
#include "events/winstreakplus/WinStreakPlusModel.h"
#include "guide/queue/RewardSendCenter.h"
#include "meta/wallet/HotelItemModel.h"
#include "net/server/EventCalendar.h"
#include "whole/Visitor.h"

namespace {

// An event, and how its player comes to have reached something there.
struct Owing {
    const char* Type;
    void (*Reach)();
};

const std::vector<Owing> AllOwing = {
    {"OPS_EVENT_TYPE_SIMPLE_PASS", [] { SimplePass::Model::Instance().GetData().Progress = 11; }},
    {"OPS_EVENT_TYPE_GARDEN",
     [] {
         for (int wins = 0; wins < 18; ++wins) EventGarden::Model::Instance().SetCurNode(false);
     }},
    {"OPS_EVENT_TYPE_WIN_STREAK2",
     [] { WinStreak2::WinStreak2Model::Instance().GetStorageActivityData().WinLevelContinuousAmount = 6; }},
    {"OPS_EVENT_TYPE_WINSTREAK_PLUS", [] {
         WinStreakPlus::Model::Instance().GetData().Round = 3;
         WinStreakPlus::Model::Instance().GetData().Progress = 5;
     }}};

std::vector<std::string> TypesOf(const std::vector<Owing>& events) {
    std::vector<std::string> types;
    for (const Owing& event : events) types.emplace_back(event.Type);
    return types;
}

// All of them on one day, each owing something that levels don't pay: diamonds and boosters.
struct BusyDay : TestEvents {
    BusyDay() : TestEvents({.Types = TypesOf(AllOwing)}) {
        UIManager::Instance().CloseAllOpenWindows(true);
        for (int item : {101, 601, 602, 603, 604, 605}) Due[item] = HotelItemModel::Instance().ItemNumber(item);
        for (size_t i = 0; i < AllOwing.size(); ++i) {
            INFO(std::string(AllOwing[i].Type));
            AllOwing[i].Reach();
            int owed = 0;
            for (const Activity::OwedReward& reward : Event(i).Owes()) {
                for (const ItemData& item : reward.Items) {
                    if (Due.contains(item.Id)) owed += item.Count, Due[item.Id] += item.Count;
                }
            }
            CHECK(owed > 0);
        }
    }

    // At home until nothing comes up any more. Whatever does is tapped away.
    void ComeHome() {
        Visitor(*this).GoHome();
        for (int visit = 0; visit < 12 && IsAnythingOwed(); ++visit) {
            Restart();
            FetchList();
            Visitor(*this).GoHome();
        }
    }
    static bool IsAnythingOwed() {
        auto owes = [](Activity::Debtor* event) { return !event->RunKey().empty() && !event->Owes().empty(); };
        return !RewardSendCenter::Model::Instance().AllData().empty() ||
               std::ranges::any_of(Activity::Model::Instance().Debtors(), owes);
    }
    void CheckPaid() const {
        for (auto [item, count] : Due) {
            INFO("item " << item);
            CHECK(HotelItemModel::Instance().ItemNumber(item) == count);
        }
    }

    std::map<int, int> Due;
};

void LoseLevel(BusyDay& game) {
    EventLevels::Enter(game);
    EventLevels::Lose(game);
    EventLevels::GoHome(game);
}

void DieInLevel(BusyDay& game) {
    EventLevels::Enter(game);
    game.Run(1.5);
    game.CutOff();
    game.FetchList();
}

void ForgetThem(BusyDay& game) {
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
                {"an update knows of none of them", &ForgetThem}};
    for (auto& one : ends) {
        INFO(std::string(one.Name));
        BusyDay game;
        one.End(game);
        game.ComeHome();
        game.CheckPaid();
        game.Restart(86'400);
        game.ComeHome();
        game.CheckPaid();
    }
}
