#pragma once
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "events/common/offers/OnceADay.h"
#include "guide/world/WorldGuide.h"
#include "level/orders/OrderAttrType.h"
#include "player/progress/ControlCenterModel.h"

// The ways in which a live event can meet the game. It names only what it needs, in the order of the members.
namespace Activity {

// When something is there: always with the event's files.
enum class Phase { Play, Reward, Both };

// Its button at home.
struct Entrance {
    std::string Id;        // its row in the table "mainuientrance"
    std::string Template;  // below UI/EventButton
    Action Opens;
    Delegate<bool()> When;          // none: while the event is open or in reward
    Delegate<std::string()> Time;   // none: the event's TimeLeftText
    Delegate<bool()> IsLit;         // shows its Reminder
    Delegate<int()> TakeGain;       // what the last level has brought: rises from it as "+5", once
    Delegate<void(Node&)> Refresh;  // parts of its own; when it is made, each second and at RefreshEntrances
    Delegate<void(Node&)> Adds;     // a component of its own, when it is made
    bool ReportsShown = true;       // to analytics, once in a run of the game
    bool HidesDownload = false;     // out of sight until the event's files have come
};

// A task of home's queue. It is asked outside of levels.
struct Popup {
    enum class Maps { Main, AllButCup, All };

    std::string Task;  // its row in the table "maintasknode"
    Action Opens;
    Delegate<bool()> When;
    Delegate<OnceADay()> Daily;  // at most once a day; marked when it opens
    Phase During = Phase::Play;
    Maps On = Maps::Main;
};

// Tells what leaving the level would cost, and lets the player think again.
struct QuitWarning {
    int OnQuit = 0, OnDecline = 0;  // its turn when the level is quit, or the offer to go on declined; 0: none
    std::string Window;
    bool ClosesFirst = false;  // before the answer counts; its cross and "Leave" sound like closing, too
    Delegate<int()> Count;     // what would be lost, shown as "x3"
    Delegate<bool()> When;     // none: while Count is above 0
    Delegate<SpritePtr()> Icon;
    Action OnGiveUp;
    Delegate<void(Action giveUp, Action goOn)> Opens;  // a window of its own, in place of Window
    Phase During = Phase::Play;
};

// The window that asks for a widget: the one before this level, or its result.
struct LevelVisit {
    int LevelId = 0;
    bool IsResult = false;
};

struct WidgetProgress {
    int Now = 0;
    int Goal = 0;         // 0: a count without a bar
    int Gained = 0;       // of Now, in the level; a result counts it up
    bool IsOver = false;  // nothing is left to reach: the bar is full
};

// Its place beside the goal of a level, and beside the result.
struct LevelWidget {
    eSchedule Kind{};
    std::string Template;  // below UI
    Delegate<bool(const LevelVisit&)> When;
    Delegate<WidgetProgress(const LevelVisit&)> Shows;  // none: all is up to Adds
    Delegate<std::string(int count)> Text;              // none: "3/10"
    Delegate<SpritePtr()> Icon;
    Delegate<bool()> IsLit;                         // glows when it has counted; none: at the goal
    std::string Tip;                                // a text's key, shown at a tap
    float TipSeconds = 3;                           // 0: the tip stays until the next touch
    Delegate<void(Node& button)> OnTap;             // in place of that
    Delegate<void(Node&, const LevelVisit&)> Adds;  // a component of its own
    float Wait = 0;                                 // seconds before it counts
    float Seconds = 1.4f;                           // that counting takes
    float SecondsEach = 0;                          // in place of that, for each one gained
    std::string GoalSound;                          // then only the goal is celebrated, with this sound
    bool JumpsAtEnd = false;                        // the bar fills first, and then the count changes
    bool InsistsOnGoal = false;  // celebrates it after each level, gain or none, before the count changes
    Phase During = Phase::Play;
    Action IfClosed;  // a level has asked for it at another time
};

// Where a marked order shows its token. The shared one goes on any order but a lover's. The other two are for the main
// map, keep out of the way of guides, and are lost with the order.
enum class OrderBadge { Shared, LevelRush, Thanksgiving };

// Tokens on some orders of a level, collected by serving them.
struct MarkedOrders {
    OrderAttrType Mark{};
    Delegate<int(int levelId)> Count;  // of this level; asked at its start while the event is open
    Delegate<SpritePtr()> Icon;
    Delegate<void(int count, int levelId)> Pays;  // once a level, when any were served and the event is still open
    bool PaysWhenLost = false;                    // or quit
    bool PaysWhenOver = false;                    // also when the event has ended during the level
    OrderBadge Badge = OrderBadge::Shared;
    Delegate<void(int count)> OnServed;
    bool GoesOnInReward = false;  // the time of rewards counts as open
};

// Some orders of a level on the main map, for which the guest waits for ever.
struct GoldenOrders {
    OrderAttrType Mark{};
    Delegate<int(int levelId)> Count;  // of this level; asked at its start while the event is open
};

// Shows the player around, with the steps of guide/world/GuideSteps.h.
struct Guide {
    HotelWorldGuideStepEnum Id{};
    std::string Window;  // it begins when this one has come up; "": by BeginGuide
    Delegate<bool()> When;
    std::vector<MakeStep> Steps;
    Action AfterEnd;
    Phase During = Phase::Play;
};

}  // namespace Activity
