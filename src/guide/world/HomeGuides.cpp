// The guides of the first visits at home: playing, cleaning, furnishing, upgrading, the shop.
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIBubble.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/decoration/panel/UIItemGroup.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/currency/UICurrencyGroupController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "meta/upgrades/window/HotelDeliveryController.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

namespace {

using Decoration = UIDecorationMainController;

constexpr int SofaNode = 300101, TableNode = 300107, WallNode = 300118;
constexpr int Trolley = 101, CoffeeBar = 102;

// --- Playing --------------------------------------------------------------------------------------------------------

GuideStep StartLevel(int tip) { return PressPlayAtHome(tip).Does(&BaseHotelWorldGuide::DirectStartGame); }
GuideStep BackToGuests() { return StartLevel(6002).OrAnywhere().After(0.6f); }

const Registered<WorldGuide> NAMELESS{
    {GuideId::FirstEnterGame, GuideWhen::ArrivedLevel, 11001, nullptr, {StartLevel(107)}}};

// --- The room -------------------------------------------------------------------------------------------------------

Ref<Room> RoomAtHome() { return Gameplay::RoomManager::Instance().CurrentInRoom(); }
bool IsRoomClean() { return RoomAtHome() && RoomAtHome()->Data().GetStorageRoom().AlreadyClean; }
bool IsRoomDirty() { return RoomAtHome() && !IsRoomClean(); }

template <int NodeId>
bool IsForSale() {
    return IsRoomClean() && RoomAtHome()->Data().GetNodeStatus(NodeId) == RoomNode::Unlock;
}

GuideStep PressClean(int tip) {
    return Press(tip, In(&Decoration::Opened, &Decoration::CleanBtn)).Does([] {
        AudioManager::PlaySound("sfx_ui_Common_ClickButton");
        Decoration::Opened()->OnClickCleanBtn();
    });
}

GuideStep PressBubble(int tip, int nodeId) {
    auto bubble = [=](Decoration& window) { return window.GetBubbleTransform(nodeId); };
    return Press(tip, In(&Decoration::Opened, bubble)).Does([=] {
        Decoration::Opened()->GetBubble(nodeId)->onClick();
    });
}

// The first tap shows the price, the second pays it; then there are styles to choose from.
std::vector<MakeStep> Furnish(int nodeId, int firstTip, int secondTip, Vec2 bubble, Vec2 price) {
    auto styles = In(&Decoration::Opened, [](Decoration& window) { return window.SelectPanel().Scenode(); });
    auto piece = [nodeId] {
        Ref<RoomNode> node = RoomAtHome() ? RoomAtHome()->FindNode(nodeId) : nullptr;
        return node && node->CurrentItem() ? node->CurrentItem()->Graphic().ScreenArea() : Rect();
    };
    auto teachStyles = [] { Decoration::Opened()->SelectPanel().ShowGuide = true; };
    return {PressBubble(firstTip, nodeId).Radius(0.7f).Shifted(bubble).HandShifted({0.45f, -0.5f}),
            PressBubble(secondTip, nodeId)
                .Radius(1.2f)
                .Shifted(price)
                .HandShifted({0.9f, -0.5f})
                .Prepares(teachStyles)
                .WaitsForWindow(),
            Tip(6102).SpeaksOf(styles).SpeaksOf(piece)};
}

const Registered<WorldGuide> NAMELESS{
    {GuideId::CleanRoom,
     GuideWhen::ArrivedLevel,
     11002,
     &IsRoomDirty,
     {PressClean(6001).Radius(0.3f), PressClean(6003).Radius(0.6f).Shifted({50, 0}).HandShifted({0.6f, -0.1f})}}};
const Registered<WorldGuide> NAMELESS{
    {GuideId::AfterCleanRoomGoToGame, GuideWhen::ArrivedLevel, 11002, &IsRoomClean, {BackToGuests()}}};
const Registered<WorldGuide> NAMELESS{{GuideId::DecoGuide, GuideWhen::ArrivedLevel, 11003, &IsForSale<SofaNode>,
                                       Furnish(SofaNode, 6101, 6104, {-10, 10}, {50, 0})}};
const Registered<WorldGuide> NAMELESS{
    {GuideId::AfterDecoGuide, GuideWhen::ArrivedLevel, 11003, [] { return !IsForSale<SofaNode>(); }, {BackToGuests()}}};
const Registered<WorldGuide> NAMELESS{{GuideId::DecoGuide2, GuideWhen::ArrivedLevel, 11004, &IsForSale<TableNode>,
                                       Furnish(TableNode, 6601, 6602, {5, 20}, {55, 5})}};
const Registered<WorldGuide> NAMELESS{
    {GuideId::ChangeBGGoToGame, GuideWhen::UnlockDecoNode, WallNode, nullptr, {PressPlayAtHome(6002).After(0.5f)}}};

// --- Upgrades -------------------------------------------------------------------------------------------------------

HotelUpgradeModel& UpgradesOfMap() { return *ClientMgr::Instance().UpgradeModel; }

// One that is on its way or too dear would leave the guide with a button that does nothing.
bool AwaitsFirstUpgrade(int facilityId) {
    auto facility = ClientMgr::Instance().UpgradeModel ? UpgradesOfMap().GetUpgradeItemByID(facilityId) : nullptr;
    return facility && facility->Level() == 0 && !facility->IsUpgrading() && facility->CanUpgrade();
}

GuideStep OpenUpgrades(int tip, bool freeSpeedUp) {
    return Press(tip, AtHome(&UIMainGroupController::UpgradeBtn))
        .Does([=] { UIMainGroupController::Instance()->ClickOnUpgrade(freeSpeedUp); })
        .Radius(0.7f)
        .HandShifted({0.4f, -0.4f})
        .After(0.5f)
        .WaitsForWindow();
}

GuideStep OrderUpgrade(int tip, int facilityId) {
    return Press(tip, In(&UpgradeWindow::Get, &UpgradeWindow::BtnUpgrade)).Wider(-61).Prepares([=] {
        UpgradeWindow::Get()->SelectItem(facilityId);
    });
}

Ref<HotelDeliveryController> OpenDelivery() {
    return UIManager::Instance().GetOpenedWindowByPath<HotelDeliveryController>(UINameConst::DeliveryUI);
}

void EndFreeSpeedUp() {
    if (!ClientMgr::Instance().UpgradeModel) return;
    UpgradesOfMap().Pause = false;
    UpgradesOfMap().CanShowArrive = true;
    if (auto window = UpgradeWindow::Get()) window->EndSpeedUpGuide();
}

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::Upgrade1,
    .Condition = GuideWhen::ArrivedLevel,
    .Value = 11004,
    .Accepts = [] { return AwaitsFirstUpgrade(Trolley) && !IsForSale<TableNode>(); },
    .Steps = {Tip(301), Tip(302), OpenUpgrades(303, false),
              OrderUpgrade(304, Trolley).Then([] { UpgradesOfMap().CanShowArrive = true; }).WaitsForWindow(),
              Press(GuideStep::Silent, In(&OpenDelivery, &HotelDeliveryController::BtnContinue)).Radius(0.3f),
              Press(305, In(&UpgradeWindow::Get, &UpgradeWindow::CloseTrans))
                  .Radius(0.7f)
                  .HandShifted({0.2f, -0.3f})
                  .LeftOutIf([] { return !UpgradeWindow::Get(); }),
              PressPlayAtHome(306).After(0.7f)},
}};

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::Upgrade2,
    .Condition = GuideWhen::ArrivedLevel,
    .Value = 11005,
    .Accepts = [] { return AwaitsFirstUpgrade(CoffeeBar); },
    .Steps = {Tip(501), OpenUpgrades(502, true),
              OrderUpgrade(503, CoffeeBar).Then([] { UpgradesOfMap().Pause = true; }), Tip(505),
              Press(506, In(&UpgradeWindow::Get, &UpgradeWindow::SpeedUpRect))
                  .Wider(-40)
                  .HandShifted({-0.5f, 0})
                  .Then(&EndFreeSpeedUp)
                  .CountsAs(4)},
    .AfterBreakOff = &EndFreeSpeedUp,
}};

// --- The shop -------------------------------------------------------------------------------------------------------

Ref<Node> DiamondCounter(UICurrencyGroupController& bar) { return bar.ButtonOf(TopCurrencyType::Diamond); }

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::Shop1,
    .Condition = GuideWhen::ArrivedLevel,
    .Value = 11008,
    .Accepts = [] { return bool(UICurrencyGroupController::Instance()); },
    .Steps = {Press(901, In(&UICurrencyGroupController::Instance, &DiamondCounter))
                  .Radius(0.6f)
                  .Wider(-40)
                  .HandShifted({0, -0.25f}),
              Tip(902), Tip(903)},
}};

}  // namespace
