/*
 * Puts every home button that can be made onto the screen and checks that each red point shows
 * exactly when its key is lit. WithAllPoints starts the events and offers that bring buttons of
 * their own, AllButtons adds the entrances and switches the buttons on, and Light sets all keys at
 * once. The test then compares the key's number in the centre with what is visible on the button.
 */
#include <set>

#include "events/TestEvents.h"
#include "meta/home/UIMainGroupController.h"
#include "player/progress/ControlCenterModel.h"
#include "services/growth/GrowthModel.h"
#include "services/store/cards/PrivilegeCardModel.h"
#include "ui/redpoints/RedPointController.h"

namespace {

using Tamberlo::RedPointCenter, Tamberlo::RedPointConfig, Tamberlo::RedPointController;

TestEventsStart WithAllPoints() {
    TestEventsStart start{.Types = {"OPS_EVENT_TYPE_XMAS_2022", "OPS_EVENT_TYPE_MARCHCOOKING2022",
                                    "OPS_EVENT_TYPE_CONSUME_BOOSTER", "OPS_EVENT_TYPE_CONSUME_CURRENCY"}};
    start.Game.Prepare = [] { Growth::Model::GetData().IsBuy = true; };
    start.Game.BeforeEachStart = [] {
        Growth::Model::Instance().IsOffered = PrivilegeCardModel::Instance().ShowsAtHome = true;
    };
    return start;
}

// Home's screen with every button that can have a red point, whether its feature has opened or not.
struct AllButtons : TestEvents {
    AllButtons() : TestEvents(WithAllPoints()) {
        Run(1);  // the films' ladder begins
        for (int area : {1, 2, 3}) {
            // Calls the entrance's maker directly, without asking whether its feature is open.
            for (auto& entrance : ControlCenterModel::GetEntranceInfosByArea(area)) MakeButton(entrance);
        }
        for (auto& button : Screen().GetAll<Button>()) {
            // Switches on the button and what lies above it, up to the screen. What lies below
            // stays as it is, since that is what the test judges.
            for (Ref<Node> node = &button->Host(); node != &Screen(); node = node->Parent()) node->SetActive(true);
        }
        Frames(2);
    }

    static Node& Screen() { return UIMainGroupController::Instance()->Host(); }

    // An event that doesn't run has no tables to make it from.
    static void MakeButton(const ControlCenterModel::EntranceInfo& entrance) {
        try {
            entrance.funcCreate(Screen());
        } catch (const std::exception&) {
        }
    }

    void Light(int value) {
        for (auto& point : Screen().GetAll<RedPointController>()) {
            RedPointConfig* key = RedPointCenter::Instance().FindKey(point->RedPointKey);
            while (!key->Leaf) key = key->Children.front();
            RedPointCenter::Instance().Set(key->Key, value);
        }
        Frames(3);
    }
};

// Checks the nodes from the point up to the button, without the button itself. The point must have
// a button above it, or the walk wouldn't end.
bool IsSeenOnButton(const RedPointController& point) {
    for (Ref<Node> node = &point.Host(); !node->Get<Button>(); node = node->Parent()) {
        if (!node->IsOn()) return false;
    }
    return true;
}

}  // namespace

TEST_CASE("a red point that is lit is seen on its button, whichever of home's buttons that is") {
    AllButtons game;
    std::set<std::string> seen;
    // The second 1 shows that a point can be lit again after it went dark.
    for (int value : {1, 0, 1}) {
        game.Light(value);
        for (auto& point : game.Screen().GetAll<RedPointController>()) {
            // Asks the centre and not value, because a group can still be lit by another leaf
            // after Light(0).
            auto isLit = [&] { return RedPointCenter::Instance().Get(point->RedPointKey) > 0; };
            auto tellsTheTruth = [&] { return IsSeenOnButton(*point) == isLit(); };
            CHECK_MESSAGE(game.RunUntil(tellsTheTruth, 0.1), point->Host().Path());  // features light some themselves
            if (isLit()) seen.insert(point->RedPointKey);
        }
    }
    // Counts different keys, as several points may share one. It also notices buttons that
    // MakeButton failed to make, since that passes over the exception in silence.
    CHECK(seen.size() == 23);
}
