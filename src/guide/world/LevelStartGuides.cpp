// The guides on the way into a level: its rules, boosters, and levels of a special kind.
#include "config/core/HotelConfigManager.h"
#include "config/core/ItemIds.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIManager.h"

namespace {

Ref<LevelObjWindow> OpenGoals() {
    Ref<LevelObjWindow> window = LevelObjWindow::Get();
    return window && window->Host().IsActive() ? window : nullptr;
}

GuideStep PressPlay(int tip) { return Press(tip, In(&OpenGoals, &LevelObjWindow::PlayBtnTrans)).Radius(0.56f); }

// --- Rules ----------------------------------------------------------------------------------------------------------

// A level without that rule has no sign to point at.
template <eFaildConditionType Rule>
WorldGuide RuleGuide(GuideId guide, int levelId, int tip) {
    static const GuideStep::Finder sign =
        In(&OpenGoals, [](auto& window) { return window.GetFailConditionTrans(Rule); });
    return {
        guide, GuideWhen::ArrivedLevel, levelId, [] { return sign() && sign()->IsActive(); }, {Highlight(tip, sign)}};
}

const Registered<WorldGuide> NAMELESS{RuleGuide<eFaildConditionType::Drop>(GuideId::DropFoodCondition, 11011, 1601)};
const Registered<WorldGuide> NAMELESS{
    RuleGuide<eFaildConditionType::MissGuest>(GuideId::MissGuestCondition, 11018, 2001)};
const Registered<WorldGuide> NAMELESS{
    RuleGuide<eFaildConditionType::MissOrder>(GuideId::MissOrderCondition, 11028, 2501)};

// --- Boosters -------------------------------------------------------------------------------------------------------

Ref<GiftBagOpenController> OpenChest() {
    return UIManager::Instance().GetOpenedWindowByPath<GiftBagOpenController>(UINameConst::GiftBagWindow);
}

GuideStep ShowInChest(int tip, int booster, bool withGuideCheck) {
    return Highlight(tip, In(&OpenChest, [=](auto& chest) { return chest.GetRectByItemID(booster); })).Does([=] {
        OpenChest()->OnClickClose(withGuideCheck);
    });
}

GuideStep ChooseBooster(int tip, int booster) {
    return Press(tip, In(&OpenGoals, [=](auto& window) { return window.RectBooster(booster); }));
}

// The booster that the guide has the player take along is a present: it is given once the level is entered.
GuideStep PlayWithPresent(int tip, int booster) {
    return PressPlay(tip).Does([=] {
        Ref<LevelObjWindow> goals = OpenGoals();
        goals->OnClickPlay();
        if (!goals || goals->IsClosing()) {
            HotelItemModel::Instance().AddItem(booster, 1, ItemChangeReason::Fte, false);
        }
    });
}

WorldGuide NewBooster(GuideId guide, int levelId, int booster, int tip) {
    return {guide, GuideWhen::ArrivedLevel, levelId, nullptr, {ShowInChest(tip, booster, false)}};
}

// Choosing one that the player doesn't have would open the window that sells it.
template <int Booster>
WorldGuide UseBooster(GuideId guide, int levelId, int tip) {
    auto hasOne = [] { return HotelItemModel::Instance().ItemNumber(Booster) > 0; };
    return {guide,
            GuideWhen::ArrivedLevel,
            levelId,
            hasOne,
            {ChooseBooster(tip, Booster), PlayWithPresent(tip + 1, Booster)}};
}

void HaveSeenShoes() { HotelWorldGuideManager::Instance().SaveStep(GuideId::Booster601); }

// The new star comes first, so the way to the level may be left out; its window goes on with the next guide.
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::Booster601,
    .Condition = GuideWhen::ArrivedLevel,
    .Value = 11007,
    .Steps = {ShowInChest(1201, ItemId::FlyShoes, true).Then(&HaveSeenShoes),
              PressPlayAtHome(1203)
                  .Needs([] { return !UIDecorationMainController::ShouldShowDecoTip(); })
                  .OrLeftOut()
                  .After(0.6f)
                  .OrStaysHere()},
}};
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::ItemFlyShoe,
    .Condition = GuideWhen::ArrivedLevel,
    .Value = 11007,
    .Accepts = [] { return HotelItemModel::Instance().ItemNumber(ItemId::FlyShoes) > 0; },
    .Steps = {ChooseBooster(1204, ItemId::FlyShoes),
              PlayWithPresent(GuideStep::Silent, ItemId::FlyShoes).OrStaysHere()},
}};
const Registered<WorldGuide> NAMELESS{NewBooster(GuideId::Booster602, 11024, ItemId::Sandglass, 2401)};
const Registered<WorldGuide> NAMELESS{NewBooster(GuideId::Booster603, 12006, ItemId::DoubleCoins, 3001)};
const Registered<WorldGuide> NAMELESS{NewBooster(GuideId::Booster604, 11010, ItemId::Phonograph, 2101)};
const Registered<WorldGuide> NAMELESS{NewBooster(GuideId::Booster605, 11020, ItemId::MagicWand, 1401)};
const Registered<WorldGuide> NAMELESS{UseBooster<ItemId::Sandglass>(GuideId::UseBooster602, 11024, 2403)};
const Registered<WorldGuide> NAMELESS{UseBooster<ItemId::DoubleCoins>(GuideId::UseBooster603, 12006, 3003)};
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::WorldGuide_PropsDescription,
    .Steps = {Highlight(840801, In(&OpenGoals, &LevelObjWindow::HelpBtn)).Radius(1)},
}};

// --- Special levels -------------------------------------------------------------------------------------------------

bool IsTopSpeedNext() {
    const ClientMgr& client = ClientMgr::Instance();
    auto level = HotelConfigManager::Instance().GetAnyHotelLevelConfigById(client.CurLevelId());
    return client.Debug_AllLevelIsTopspeed() || (level && level->LevelType == LevelType::TopSpeed);
}

// Each only says that it comes: its window tells the rest.
const Registered<WorldGuide> NAMELESS{
    {GuideId::ChallengeLevel, GuideWhen::ArrivedLevel, 11015, nullptr, {PressPlayAtHome(1803).OrStaysHere()}}};
const Registered<WorldGuide> NAMELESS{{.GuideStep = GuideId::FirstArriveTopSpeedLevel,
                                       .Accepts = &IsTopSpeedNext,
                                       .Steps = {PressPlayAtHome(900101).OrStaysHere()}}};

}  // namespace
