// The guides on the way into a level: its rules, boosters, and levels of a special kind.
#include "config/core/HotelConfigManager.h"
#include "config/core/ItemIds.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIManager.h"

namespace {

// A window that exists but is switched off counts as closed, so callers have a single null to test
// for.
Ref<LevelObjWindow> OpenGoals() {
    Ref<LevelObjWindow> window = LevelObjWindow::Get();
    return window && window->Host().IsActive() ? window : nullptr;
}

// Asked anew at each call, because the window may open or close between two steps; null while the
// goals aren't shown.
Ref<Node> Boosters() { return OpenGoals() ? OpenGoals()->Host().FindDeep("BoostersGroup") : nullptr; }

// The finder is bound to the window's getter rather than to a node, so the button is looked up
// when the step is due and not when the guides are registered.
GuideStep PressPlay(int tip) { return Press(tip, In(&OpenGoals, &LevelObjWindow::PlayBtnTrans)).Radius(0.3f); }

// --- Rules ----------------------------------------------------------------------------------------------------------

// A level without that rule has no sign to point at.
template <eFaildConditionType Rule>
WorldGuide RuleGuide(GuideId guide, int levelId, int firstTip, int lastTip, Vec2 shift) {
    // Static, so that the condition below can use it without a capture. Since the function is a
    // template, each rule has its own finder.
    static const GuideStep::Finder sign =
        In(&OpenGoals, [](auto& window) { return window.GetFailConditionTrans(Rule); });
    std::vector<MakeStep> steps{Highlight(firstTip, sign).Wider(20).Shifted(shift)};
    // The first tip goes with the sign and the last with the play button; those between are plain
    // speech. With 2001 to 2004 the sign gets 2001, speech follows with 2002 and 2003, and the
    // button gets 2004.
    for (int tip = firstTip + 1; tip < lastTip; ++tip) steps.emplace_back(Tip(tip));
    steps.emplace_back(PressPlay(lastTip));
    // The sign has to exist and be switched on, else the guide doesn't begin at all.
    return {guide, GuideWhen::ArrivedLevel, levelId, [] { return sign() && sign()->IsActive(); }, steps};
}

const Registered<WorldGuide> NAMELESS{
    RuleGuide<eFaildConditionType::Drop>(GuideId::DropFoodCondition, 11011, 1601, 1603, {-5, 2})};
const Registered<WorldGuide> NAMELESS{
    RuleGuide<eFaildConditionType::MissGuest>(GuideId::MissGuestCondition, 11018, 2001, 2004, {-5, 2})};
const Registered<WorldGuide> NAMELESS{
    RuleGuide<eFaildConditionType::MissOrder>(GuideId::MissOrderCondition, 11028, 2501, 2504, {-5, 5})};

// --- Boosters -------------------------------------------------------------------------------------------------------

Ref<GiftBagOpenController> OpenChest() {
    return UIManager::Instance().GetOpenedWindowByPath<GiftBagOpenController>(UINameConst::GiftBagWindow);
}

// The booster is captured by value, as the finder is called long after this function has returned.
GuideStep::Finder CellOf(int booster) {
    return In(&OpenChest, [=](auto& chest) { return chest.GetRectByItemID(booster); });
}

// The speech tells how to go on; once is enough.
void HideHintOfChest() {
    // Calls straight into the chest, so it may only run while that window is open.
    for (const char* hint : {"TapToOpen", "TapToOpenBG"}) OpenChest()->FindObj(hint)->SetActive(false);
}

GuideStep ShowInChest(int tip, int booster) {
    return Highlight(tip, CellOf(booster)).Radius(0.6f).Prepares(&HideHintOfChest);
}

GuideStep CloseChest(int tip, int booster, bool withGuideCheck) {
    // The speech asks for an open chest because its callback calls into that window. The booster's
    // cell is named as a spot that the words should leave free.
    return Tip(tip).Needs([] { return bool(OpenChest()); }).SpeaksOf(CellOf(booster)).Does([=] {
        OpenChest()->OnClickClose(withGuideCheck);
    });
}

GuideStep ChooseBooster(int tip, int booster) {
    return Press(tip, In(&OpenGoals, [=](auto& window) { return window.RectBooster(booster); }));
}

// The booster that the guide has the player take along is a present: it is given once the level is entered.
GuideStep PlayWithPresent(int tip, int booster) {
    // The window is fetched before the click, since afterwards OpenGoals might no longer find it.
    // If it is still open and not closing after the click, the level wasn't entered and no present
    // is given; so a refused start can be repeated without handing out a booster each time.
    return PressPlay(tip).Does([=] {
        Ref<LevelObjWindow> goals = OpenGoals();
        goals->OnClickPlay();
        if (!goals || goals->IsClosing()) {
            HotelItemModel::Instance().AddItem(booster, 1, ItemChangeReason::Fte, false);
        }
    });
}

// Takes two tips in a row, the given one and the next. Sandglass uses 2401 and 2402 here, and
// UseBooster goes on with 2403 and 2404 for the same level, so a new pair of guides needs four
// free numbers.
WorldGuide NewBooster(GuideId guide, int levelId, int booster, int tip) {
    return {guide,
            GuideWhen::ArrivedLevel,
            levelId,
            nullptr,
            {ShowInChest(tip, booster), CloseChest(tip + 1, booster, false)}};
}

// Choosing one that the player doesn't have would open the window that sells it.
template <int Booster>
WorldGuide UseBooster(GuideId guide, int levelId, int tip) {
    // Booster is a template parameter, so the lambda needs no capture. The number is read when the
    // guide is offered, not when it is registered.
    auto hasOne = [] { return HotelItemModel::Instance().ItemNumber(Booster) > 0; };
    return {guide,
            GuideWhen::ArrivedLevel,
            levelId,
            hasOne,
            {ChooseBooster(tip, Booster), PlayWithPresent(tip + 1, Booster)}};
}

// Leads through three places in one guide: the chest, home, and the goals. It closes the chest
// with the guide check switched on, where the guides made by NewBooster end with the chest and
// pass false.
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::Booster601,
    .Condition = GuideWhen::ArrivedLevel,
    .Value = 11007,
    .Steps = {ShowInChest(1201, ItemId::FlyShoes), CloseChest(1202, ItemId::FlyShoes, true),
              PressPlayAtHome(1203).After(0.6f).WaitsForWindow(), ChooseBooster(1204, ItemId::FlyShoes),
              PlayWithPresent(GuideStep::Silent, ItemId::FlyShoes)},
}};
const Registered<WorldGuide> NAMELESS{NewBooster(GuideId::Booster602, 11024, ItemId::Sandglass, 2401)};
const Registered<WorldGuide> NAMELESS{NewBooster(GuideId::Booster603, 12006, ItemId::DoubleCoins, 3001)};
const Registered<WorldGuide> NAMELESS{NewBooster(GuideId::Booster604, 11010, ItemId::Phonograph, 2101)};
const Registered<WorldGuide> NAMELESS{NewBooster(GuideId::Booster605, 11020, ItemId::MagicWand, 1401)};
const Registered<WorldGuide> NAMELESS{UseBooster<ItemId::Sandglass>(GuideId::UseBooster602, 11024, 2403)};
const Registered<WorldGuide> NAMELESS{UseBooster<ItemId::DoubleCoins>(GuideId::UseBooster603, 12006, 3003)};
const Registered<WorldGuide> NAMELESS{{GuideId::ItemFlyShoe, GuideWhen::ArrivedLevel, 11007, nullptr, {Tip(1301)}}};
// Without a Condition the offered number isn't compared, so this guide isn't tied to a level.
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::WorldGuide_PropsDescription,
    .Steps = {Highlight(840801, In(&OpenGoals, &LevelObjWindow::HelpBtn)).Radius(1).SpeaksOf(&Boosters)},
}};

// --- Special levels -------------------------------------------------------------------------------------------------

bool IsTopSpeedNext() {
    // A level that the tables don't know counts as an ordinary one; the debug switch makes the
    // answer true whatever the level is.
    const ClientMgr& client = ClientMgr::Instance();
    auto level = HotelConfigManager::Instance().GetAnyHotelLevelConfigById(client.CurLevelId());
    return client.Debug_AllLevelIsTopspeed() || (level && level->LevelType == LevelType::TopSpeed);
}

// The first speech asks for home's main group, and the last one speaks of the boosters in the
// goals, so the press on play between them has to bring the player from one to the other.
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::ChallengeLevel,
    .Condition = GuideWhen::ArrivedLevel,
    .Value = 11015,
    .Steps = {Tip(1801).Needs([] { return bool(UIMainGroupController::Instance()); }), Tip(1802),
              PressPlayAtHome(1803).WaitsForWindow(), Tip(1804).SpeaksOf(&Boosters)},
}};
// Has no level number of its own: IsTopSpeedNext alone decides, by the type of the current level.
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::FirstArriveTopSpeedLevel,
    .Accepts = &IsTopSpeedNext,
    .Steps = {PressPlayAtHome(900101).WaitsForWindow(), Tip(900102), Tip(900103), Tip(900104)},
}};

}  // namespace
