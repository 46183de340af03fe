// The way to the window, and then a guide to each of its tabs.
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/GuideSteps.h"
#include "services/leaderboard/window/EntryCell.h"
#include "services/leaderboard/window/UIEntrance.h"
#include "services/leaderboard/window/UIMain.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace Leaderboard {

namespace {

// Most tabs have two guides: the first opens the tab, and its end starts the second, which
// explains what is there. Splitting them lets the second be refused when the board has nothing to
// show.
constexpr GuideId ToWindow = GuideId::WorldGuide_Leaderboard_1;
constexpr GuideId NewPlayerTab = GuideId::WorldGuide_Leaderboard_2, NewPlayerTime = GuideId::WorldGuide_Leaderboard_2_2;
constexpr GuideId OverallTab = GuideId::WorldGuide_Leaderboard_3, OverallWords = GuideId::WorldGuide_Leaderboard_3_2;
constexpr GuideId SeasonTab = GuideId::WorldGuide_Leaderboard_4, SeasonPrize = GuideId::WorldGuide_Leaderboard_4_2;
constexpr float HoleRadius = 0.65f, SecondsBetweenGuides = 0.2f;

bool IsWindowOpen() { return bool(UIMain::Instance()); }

// An open window is not enough: the board must have been fetched at least once, and the notice
// about a missing network must not be in its place.
bool ShowsBoard() {
    auto window = UIMain::Instance();
    auto board = window ? window->GetCurrentLeaderboard() : nullptr;
    return board && board->ServerDataTime != 0 && !window->IsCurrentShowNoNet();
}

// Looked up afresh at each call and null while there is no such row, so no guide holds on to a
// cell that the list has since replaced.
Ref<EntryCell> FirstRow() { return ShowsBoard() ? UIMain::Instance()->GetLeaderboardEntryCell(0) : nullptr; }

GuideStep Ring(int tip, GuideStep::Finder target) { return Highlight(tip, std::move(target)).Radius(HoleRadius); }

GuideStep OpenTab(int tip, const GuideStep::Finder& cell) {
    // The finder is asked again at the moment of the click, so the button pressed belongs to the
    // cell that exists then.
    return Ring(tip, cell).Does([cell] { cell()->Get<Button>("Button")->Clicked(); });
}

GuideStep ChooseTab(int tip, ShowType tab) {
    return OpenTab(tip, In(&UIMain::Instance, [tab](UIMain& window) { return window.GetTabCell(tab); }));
}

GuideStep ChooseLevels(int tip) {
    auto cell = [](UIMain& window) { return window.GetSubTabCell(CategoryType::Level); };
    return OpenTab(tip, In(&UIMain::Instance, cell));
}

GuideStep ShowTimer(int tip) { return Ring(tip, In(&UIMain::Instance, &UIMain::GetTimerRect)); }

GuideStep PressEntrance(int tip) {
    // Null as long as there is no entrance on the screen.
    auto entrance = []() -> Ref<Node> { return UIEntrance::Instance() ? &UIEntrance::Instance()->Host() : nullptr; };
    return Press(tip, entrance).Radius(HoleRadius).Does(&UIEntrance::OnClick);
}

GuideStep ShowFirstPrize(int tip) {
    auto chest = []() -> Ref<Node> { return FirstRow() ? &FirstRow()->GetRewardScenode() : nullptr; };
    // The chest's tip is opened before the step is shown. FirstRow is not tested here; that is
    // left to the Accepts of the guide this step belongs to.
    return Ring(tip, chest).Prepares([] { FirstRow()->OnRewardClick(); });
}

template <GuideId Next>
void GoOnWith() {
    // Starts one particular guide after the pause. GoOnWithNextTab names none and leaves the
    // choice to CheckGuide.
    UIMain::Instance()->DelayCheckGuide(Next, SecondsBetweenGuides);
}
void GoOnWithNextTab() { UIMain::Instance()->DelayCheckGuide(); }

void GoOnWithPrize() {
    // The next guide points at the first row, which may be scrolled out of sight and then have no
    // cell.
    UIMain::Instance()->LeaderboardScrollTo(0);
    GoOnWith<SeasonPrize>();
}

// Without a board there is no time to show. One that is over hands out its prize now, and goes.
bool HasTimeToShow() {
    bool hasTime = ShowsBoard() && !UIMain::Instance()->GetCurrentLeaderboard()->IsOutOfDate();
    // A refusal would otherwise end the chain here, so this test itself passes the turn to the
    // next tab. With the window closed there is nothing to go on with.
    if (IsWindowOpen() && !hasTime) GoOnWithNextTab();
    return hasTime;
}

const Registered<WorldGuide> NAMELESS{{.GuideStep = ToWindow, .Steps = {PressEntrance(840901)}}};
// Tab, then its level boards, and after 0.2 s the guide to the timer, if HasTimeToShow accepts it.
const Registered<WorldGuide> NAMELESS{
    {.GuideStep = NewPlayerTab,
     .Steps = {ChooseTab(840902, ShowType::NewPlayer), ChooseLevels(840903).Then(&GoOnWith<NewPlayerTime>)}}};
const Registered<WorldGuide> NAMELESS{
    {.GuideStep = NewPlayerTime, .Accepts = &HasTimeToShow, .Steps = {ShowTimer(840904).Does(&GoOnWithNextTab)}}};
const Registered<WorldGuide> NAMELESS{
    {.GuideStep = OverallTab,
     .Steps = {ChooseTab(840905, ShowType::Main), ChooseLevels(840906).Then(&GoOnWith<OverallWords>)}}};
// Nothing follows these words, so the guide to the season tab waits until CheckGuide is called
// again.
const Registered<WorldGuide> NAMELESS{
    {.GuideStep = OverallWords, .Accepts = &ShowsBoard, .Steps = {Tip(840907).CountsAs(3)}}};
// This tab goes straight to the prize, without choosing among sub-tabs first.
const Registered<WorldGuide> NAMELESS{
    {.GuideStep = SeasonTab, .Steps = {ChooseTab(840908, ShowType::Season).Then(&GoOnWithPrize)}}};
const Registered<WorldGuide> NAMELESS{{.GuideStep = SeasonPrize,
                                       .Accepts = [] { return bool(FirstRow()); },
                                       .Steps = {ShowFirstPrize(840909), ShowTimer(840910)}}};

}  // namespace

static bool IsPrizeShown() { return UIManager::Instance().IsWindowOpen(UINameConst::ListGiftBagWindow); }

// At most one guide starts per call: new player first, then overall, then season. For a player who
// is due all three, each later call gets one tab further as the earlier ones cease to be due.
void UIMain::CheckGuide() {
    if (IsPrizeShown() || (_leaderboard && _leaderboard->IsRewardDue())) return;  // the end of that asks again
    auto& guides = HotelWorldGuideManager::Instance();
    // A tab that is not in the window is passed over, so its guide does not hold up those after
    // it.
    auto isDue = [&](GuideId guide, ShowType tab) { return GetTabCell(tab) && guides.CanDoGuide(guide, 0); };
    if (isDue(NewPlayerTab, ShowType::NewPlayer)) return guides.CheckGuide(NewPlayerTab, 0, Host());
    if (isDue(OverallTab, ShowType::Main)) return guides.CheckGuide(OverallTab, 0, Host());
    if (isDue(SeasonTab, ShowType::Season) && Model::IsSeasonUnlocked()) guides.CheckGuide(SeasonTab, 0, Host());
}

void UIMain::DelayCheckGuide() { Tween::Call(SecondsBetweenGuides, {this, &UIMain::CheckGuide}); }

void UIMain::DelayCheckGuide(GuideId step, float seconds) {
    Tween::Call(seconds, {this, [=, this] {
                              // While the prize window is open the same wait starts again, so with
                              // 0.2 s it is looked for five times a second and the guide is put
                              // off, not lost.
                              if (IsPrizeShown()) return DelayCheckGuide(step, seconds);
                              HotelWorldGuideManager::Instance().CheckGuide(step, 0, Host());
                          }});
}

}  // namespace Leaderboard
