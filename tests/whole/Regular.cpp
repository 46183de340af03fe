/*
 * Plays the part of a player who wanders through the windows of events. Open goes from home to an
 * event's entrance, and Explore then looks again and again: it first deals with whatever is under
 * way, such as a payment, a video, a guide, a level or paint, and taps a target when there is
 * nothing of that kind. Two counts of taps, one for the visit and one for good, steer it to what
 * it has tried least. It ends by going home.
 */
#include "whole/Regular.h"

#include "TestAds.h"
#include "TestPayments.h"
#include "events/coloring/Model.h"
#include "events/coloring/paint/Model.h"
#include "events/coloring/views/UIMainGaming.h"
#include "events/common/frame/Model.h"
#include "events/common/offers/Event.h"
#include "level/ClientMgr.h"
#include "meta/home/entrances/UIEntranceAreaMerge.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "services/plugins/house/HouseAds.h"

static bool IsSpendingRewarded() {
    return std::ranges::any_of(std::array{"OPS_EVENT_TYPE_CONSUME_BOOSTER", "OPS_EVENT_TYPE_CONSUME_CURRENCY"},
                               [](auto type) { return Activity::Model::Instance().Find(type)->IsActivityOpened(); });
}

// The cells of a list have one path, and differ by their places.
static std::string NameOf(const Target& target) {
    // A cell at (250, 430) gets " 2 4" after its path. Cells within one square of 100 pixels share
    // a count, and a cell that has been scrolled elsewhere counts as a new target.
    constexpr float Cell = 100;  // pixels
    if (target.Path.find("Viewport") == target.Path.npos) return target.Path;
    return Format("{0} {1} {2}", target.Path, int(target.Point.X / Cell), int(target.Point.Y / Cell));
}

static bool LeadsAway(std::string_view path) {
    return path.find("UICurrencyGroup") != path.npos || path.ends_with("BtnNextGoToLevel");
}

Regular::Regular(TestGame& game) : Hotelier(game), _game(game) {
    BeforeLevel = [this] {
        if (IsSpendingRewarded()) TakeABooster();
    };
}

void Regular::PlayLevels(int count) {
    // The goal is fixed when the lambda is made: after 5 levels, a count of 3 stops at 8.
    PlayUntil([this, last = LevelsPlayed + count] { return LevelsPlayed >= last; });
}

void Regular::TakeABooster() {
    constexpr const char* Booster = "Booster1/Item/Booster1Button";
    if (Press(Booster, 2) && Press("ConfirmButton", 1)) Press(Booster, 2);  // there was none, so it is bought
}

bool Regular::Open(Activity::EventBase& event) {
    Ref<Node> entrance = event.EntranceNode();
    if (!entrance) return false;
    // Entrances may be folded away behind the merge button. Its result isn't decisive, as the
    // entrance itself is tried next in any case.
    if (entrance->GetAbove<UIEntranceAreaMerge>() && PressInList("MergeButton/Root")) Wait(1);
    if (!PressInList(entrance->Path())) GiveUp("a finger can't reach " + entrance->Path());
    return _game.RunUntil([this] { return !IsHomeFree(); }, 2);
}

void Regular::Explore(int taps) {
    constexpr double Glance = 0.7;
    constexpr int MostIdleGlances = 20;
    _tapsOfVisit.clear();
    // Twenty glances in a row without a target, about 14 seconds, end the visit; a tap starts that
    // count anew.
    for (int idle = 0; idle < MostIdleGlances;) {
        Wait(Glance);
        if (AttendToWhatGoesOn()) continue;
        // Asked after attending, so that what the last tap has brought up is still dealt with
        // before the way home.
        if (taps == 0 || HasStrayed() || IsHomeFree()) break;
        const bool hasTapped = TapSomething();
        taps -= hasTapped;
        idle = hasTapped ? 0 : idle + 1;
    }
    GoHome();
}

bool Regular::AttendToWhatGoesOn() {
    if (TestGame::Window(PaymentSheet::Path)) {
        Note("pays");
        Pay(_game);
        ++Purchases;
    } else if (Tivlet::HouseAds::Instance().IsShowing()) {
        Note("watches a video");
        HouseFilms::Watch(_game);
    } else {
        return FollowGuide() || PlayLevel() || Paint() || Cook();
    }
    return true;
}

// False when no region has taken paint.
bool Regular::Paint() {
    auto& studio = EventColor::Model::Instance();
    auto canPaint = [&] { return TestGame::Window(EventColor::UIMainGaming::Path) && studio.CanTouch(); };
    if (!canPaint()) return false;
    const int paint = studio.Pigment();
    const std::vector<int> painted = studio.GetStorageLevelData(studio.CurrentLevelId);
    // A tap may use up the paint or close the window, so both are asked again before every region.
    // Regions count from 1, and the first without a place ends the round.
    for (int region = 1; canPaint() && studio.Pigment() > 0; ++region) {
        auto place = studio.ColorSubModel->ScreenPlaceOf(region);
        if (!place) break;
        if (std::ranges::find(painted, region) == painted.end()) _game.TapAt(*place);
    }
    // Taps that used no paint must give false: with true, Explore would come back here at each
    // glance and not get to its other taps.
    return studio.Pigment() < paint;
}

// False when the ingredients are used up.
bool Regular::Cook() {
    return _game.Find("MiddleGroup/Cook") && Press("MiddleGroup/Cook") && Press("UIClaimFood/Root/CloseButton", 3);
}

// To the shop, or to the next level of the hotel.
bool Regular::HasStrayed() {
    return TestGame::Window("Store/UIStore") || (LevelObjWindow::Get() && ClientMgr::Instance().IsMapMain());
}

bool Regular::TapSomething() {
    auto isWayOut = [](std::string_view path) {
        const std::string_view name = path.substr(path.rfind('/'));
        return std::ranges::any_of(std::array{"Close", "Return", "Back", "Cancel", "Shade"},
                                   [=](const char* word) { return name.find(word) != name.npos; });
    };
    auto turnOf = [&](const Target& target) {
        // The least pair wins. A fresh way out scores 3, another target 0, then 2, then 4: so it
        // is tapped twice before the way out has its turn. Equal scores go to what has been tapped
        // less over all visits.
        return std::pair(2 * _tapsOfVisit[NameOf(target)] + (isWayOut(target.Path) ? 3 : 0), _tapsEver[NameOf(target)]);
    };
    std::vector<Target> targets = TargetsInReach(_game);
    std::erase_if(targets, [](const Target& one) { return LeadsAway(one.Path); });
    if (targets.empty()) return false;
    const Target& target = *std::ranges::min_element(targets, {}, turnOf);
    ++_tapsOfVisit[NameOf(target)];
    ++_tapsEver[NameOf(target)];
    Note("tries " + target.Path);
    _game.TapAt(target.Point);
    // The first tap on a place in a room has shown its price.
    if (target.Path.ends_with("PlaceBg_Rectangle") && Press(target.Path, 1)) Press("ConfirmSelectButton", 4);
    return true;
}
