#include "events/passes/home/HomePass.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"
#include "events/passes/home/HomeGuides.h"
#include "events/passes/home/UIHomePassMain.h"
#include "events/passes/home/UIMainHome.h"
#include "events/passes/views/PassNotices.h"
#include "events/passes/views/shop/OfferWidgets.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/home/entrances/UIEntrance.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/visits/RoomDownloads.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"

namespace Passes {

using Gameplay::RoomManager;

// The newer passes keep their time of rewards for players who have seen their notice.
bool HomePass::IsActivityInReward() {
    if (!PassEvent::IsActivityInReward()) return false;
    int64_t noticed = GetData().LastAutoOpenTime;
    return Traits.IsOlder || (noticed >= int64_t(StartTime()) && noticed <= int64_t(EndTime()));
}

DownloadUtils::FileList HomePass::GetOtherResFiles() {
    DownloadUtils::FileList files = PassEvent::GetOtherResFiles();
    if (!IsActivityActive()) return files;
    auto rooms = ActivityRoomModel::GetResAll({RoomList().begin(), RoomList().end()});
    files.insert(files.end(), rooms.begin(), rooms.end());
    return files;
}

// --- How it meets the game ------------------------------------------------------------------------------------------

void HomePass::MeetGame() {
    PassEvent::MeetGame();
    MeetHome();
    MeetLevels();
    for (Guide& guide : GuidesOf(*this)) Offer(std::move(guide));
}

void HomePass::MeetHome() {
    auto enter = [this] {
        ReportEntranceClick();
        HomeModel.EnterRoom();
    };
    Offer(Entrance{
        .Id = Descriptor.Name,
        .Template = Descriptor.EntranceTemplate(),
        .Opens = enter,
        .Time = [this] { return IsActivityOpened() ? GetActivityLeftTimeString() : GetActivityRewardLeftTimeString(); },
        .IsLit = {this, &HomePass::UpdateRedPoint}});

    int offerButton = ControlCenterModel::RegisterEntrance(
        Descriptor.BundleEntrance(), {this, &HomePass::HasSpecialOffer},
        {this, [this](Node& parent) { return BattlePass::BPComSpecialOffer::Create(parent, BP); }});
    AtDispose([this, offerButton] { ControlCenterModel::LogoutEntrance(Descriptor.BundleEntrance(), offerButton); });

    OfferNotice([this] { UINotice::Open(*this, {this, &HomePass::OnNoticeConfirmed}); });
    OfferSpecialOffer();
}

void HomePass::MeetLevels() {
    auto showHearts = [this](const BaseEvent&) {
        HotelLevelCollection::Instance().IsOnValentineActivity = IsActivityOpened();
    };
    if (Traits.LikesAreHearts) AddEvent(EventEnum::HotelLevelStart, {this, showHearts});

    constexpr int turnsBeforeOnQuit = 2, turnsBeforeOnDecline = 5;
    auto icon = [this] { return HotelItemModel::GetItemSprite(CurrencyId()); };
    auto pay = [this](int count, int) {
        HotelItemModel::Instance().AddItem(CurrencyId(), count, ItemChangeReason::PassLevel);
    };
    Offer(MarkedOrders{.Mark = Traits.Mark,
                       .Count = {this, &HomePass::GetLevelCoinCnt},
                       .Icon = icon,
                       .Pays = pay,
                       .PaysWhenOver = true});
    Offer(QuitWarning{.OnQuit = turnsBeforeOnQuit + Traits.WarningTurn,
                      .OnDecline = turnsBeforeOnDecline + Traits.WarningTurn,
                      .Window = Descriptor.Path("UIWarning"),
                      .Count = [this] { return OrdersServed(); },
                      .Icon = icon});

    auto text = [this](int count) {
        int goal = WayToNextPlace().Goal;
        return count >= goal ? Localized("UI_map_finished") : Format("{0}/{1}", count, goal);
    };
    auto stillOnResult = [](Node& widget, const LevelVisit& visit) {
        widget.Get<Button>("Root/ScheduleButton")->SetEnabled(!visit.IsResult);
    };
    Offer(LevelWidget{.Kind = Traits.Widget,
                      .Template = Descriptor.Path("UISchedule"),
                      .When = {this, &HomePass::HasWidgetFor},
                      .Shows = [this](const LevelVisit&) { return WayToNextPlace(); },
                      .Text = text,
                      .Icon = icon,
                      .Tip = "UI_summerEventHangerTip_popup",
                      .TipSeconds = 0,
                      .Adds = stillOnResult,
                      .GoalSound = "sfx_mysterybox_turn",
                      .JumpsAtEnd = true,
                      .InsistsOnGoal = true});
}

// The older passes explain themselves in their main window.
void HomePass::OnNoticeConfirmed() {
    HomeModel.EnterRoom(Traits.IsOlder && !HotelWorldGuideManager::Instance().IsFinished(Descriptor.Guide(2)));
}

bool HomePass::UpdateRedPoint() {
    if (Traits.IsOlder) return false;
    int count = GetCurrencyCanBuyBubbleCount();
    bool isLit = count > 1;
    auto& points = Tamberlo::RedPointCenter::Instance();
    if (points.Get(Descriptor.Name) != int(isLit)) {
        Ferrunkit::DebugUtil::Log("RedPointCfgModel.RedPointType_{0}:{1}", Descriptor.Name, count);
        points.Set(Descriptor.Name, isLit);
    }
    return isLit;
}

void HomePass::ShowPurchase() {
    if (HomeModel.IsInRoom()) {
        if (!UIHomePassMain::Get(*this)) UIHomePassMain::Open(*this);
    } else {
        HomeModel.EnterRoom(true);
    }
}

Vec2 HomePass::GetFlyPos(eBoosterType kind) {
    Ref<UIMainHome> window = HomeModel.Window();
    Ref<Node> counter = window ? window->CounterOf(kind) : nullptr;
    return counter ? counter->Position().Flat() : Vec2();
}

// --- A run ----------------------------------------------------------------------------------------------------------

void HomePass::CheckTables() const {
    Require(!RoomList().empty(), "there is no room");
    Require(bool(HotelItemModel::GetItemConfigByID(CurrencyId())), "its token is no item");
}

void HomePass::LoadRun() {
    RefreshCurrentRoom();
    if (!HomeModel.IsInRoom()) HomeModel.InitRoomId(_currentRoom);
    Adverts.ResetAd();
}

void HomePass::ForgetRun() {
    PassEvent::ForgetRun();
    UIEntranceUpdate{{Descriptor.BundleEntrance()}}.Dispatch();
}

void HomePass::OnActivityStateUpdate(Activity::State from, Activity::State to) {
    PassEvent::OnActivityStateUpdate(from, to);
    UIEntranceUpdate{{Descriptor.BundleEntrance()}}.Dispatch();
}

// --- Rooms ----------------------------------------------------------------------------------------------------------

void HomePass::RefreshCurrentRoom() {
    _unlockedRooms.clear();
    _currentRoom = RoomList().back();
    for (int roomId : RoomList()) {
        Ref<Room> room = RoomManager::Instance().GetRoom(roomId);
        if (!room) continue;
        _unlockedRooms.push_back(roomId);
        if (room->OwnNodeCount() >= room->NodeCount()) continue;
        _currentRoom = roomId;
        return;
    }
}

bool HomePass::IsRoomUnLock(int roomId) const {
    return roomId == _currentRoom || std::ranges::count(_unlockedRooms, roomId) > 0;
}

bool HomePass::IsFurnished() const {
    return std::ranges::all_of(RoomList(), [](int roomId) {
        Ref<Room> room = RoomManager::Instance().GetRoom(roomId);
        return room && room->OwnNodeCount() >= room->NodeCount();
    });
}

static int FurnishedPlacesOf(Room& room) {
    return int(std::ranges::count_if(room.Data().GetAllNode(), [&](const auto& entry) {
        const auto& [id, place] = entry;
        return !place->Node_Count && room.Data().GetNodeStatus(id) >= RoomNode::HaveItemPurchased;
    }));
}

void HomePass::CatchUpWithRooms() {
    int places = 0;
    for (int roomId : RoomList()) {
        if (Ref<Room> room = RoomManager::Instance().GetRoom(roomId)) places += FurnishedPlacesOf(*room);
    }
    if (int missed = places - std::max(BP.GetCurrentLevel(), 0); missed > 0) BP.AddLevel(missed, false);
}

// --- Tokens and levels ----------------------------------------------------------------------------------------------

int HomePass::CurrencyId() const { return ConfigMgr().BaseList.empty() ? 0 : ConfigBase().CurrencyTypeId; }

int HomePass::Tokens() const { return HotelItemModel::Instance().ItemNumber(CurrencyId()); }

bool HomePass::CanShowLevelStartTip() {
    return (!Traits.OpensOnlyWithFiles || IsActivityOpenedWithRes()) && PassEvent::CanShowLevelStartTip();
}

int HomePass::GetCurrencyCanBuyBubbleCount() const {
    Ref<Room> room = RoomManager::Instance().GetRoom(_currentRoom);
    if (!room) return 0;
    std::vector<int> prices;
    for (const auto& [id, node] : room->Data().GetAllNode()) {
        if (!room->Data().IsNodeOwned(id)) prices.push_back(ItemData::Parse(node->Unlock_Cost).Count);
    }
    std::ranges::sort(prices);
    int count = 0, left = Tokens();
    for (int price : prices) {
        if (price > left) break;
        left -= price;
        ++count;
    }
    return count;
}

int HomePass::GetLevelRewardCount() {
    using namespace BattlePass;
    if (!IsActivityActive()) return 0;
    return int(std::ranges::count_if(BP.Routes(), [this](const Row<BPRoute>& route) {
        return RouteType(route->Type) == RouteType::Level &&
               (BP.IsRouteCanRecieve(route->Id, BpStatus::Normal) || BP.IsRouteCanRecieve(route->Id, BpStatus::Golden));
    }));
}

// The level whose win has opened the pass brought no tokens yet.
bool HomePass::HasWidgetFor(const LevelVisit& visit) {
    return PassEvent::PaysTokensIn(visit.LevelId) &&
           !HasJustOpened(visit, ConfigBase().OpenType, ConfigBase().OpenTypeParam);
}

HomePass::WidgetProgress HomePass::WayToNextPlace() const {
    int price = ClientMgr::Instance().DecorCurrentBuyNodeMinNeed(_currentRoom);
    if (price == 0) return {.IsOver = true};
    return {.Now = Tokens(), .Goal = price, .Gained = OrdersServed()};
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

std::vector<DebugCfg> HomePass::GetDebugCfg() {
    auto repeatGuides = [this](auto&) {
        RepeatGuides();
        UIHomePassMain::Close(*this);
        return "ok";
    };
    auto addTokens = [this](const std::string& arg) {
        HotelItemModel::Instance().AddItem(CurrencyId(), ToNumber<int>(arg).value_or(0));
        CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency);
        return "ok";
    };
    auto share = [this](auto&) {
        if (!HomeModel.IsInRoom()) return "not in its room";
        HomeModel.OnRoomCompleteShowOver();
        return "ok";
    };

    std::vector<DebugCfg> cheats{Cheat("重置活动", "Reset", [this](auto&) { return Debug_ClearRooms(); })};
    if (!Traits.IsOlder) cheats.push_back(Cheat("重置引导", "Repeat its guides", repeatGuides));
    cheats.push_back(Cheat("加BP经验", "Add points (1: count)", [this](auto& arg) { return BP.Debug_AddExp(arg); }));
    cheats.push_back(Cheat("加BP等级", "Add levels (1: count)", [this](auto& arg) { return BP.Debug_AddLevel(arg); }));
    cheats.push_back(
        Cheat("购买礼包", "Grant a bundle (1: id)", [this](auto& arg) { return BP.Debug_BuyBundle(arg); }));
    if (!Traits.IsOlder) cheats.push_back(Cheat("增加装修币", "Add tokens (1: count)", addTokens));
    cheats.push_back(Cheat("分享房间", "Share the room", share));
    return cheats;
}

std::string HomePass::Debug_ClearRooms() {
    UIHomePassMain::Close(*this);
    HomeModel.ClearCurrency();
    if (!IsActivityActive()) return Debug_Clear();
    ClientMgr& client = ClientMgr::Instance();
    for (int roomId : RoomList()) {
        if (Ref<Room> room = RoomManager::Instance().GetRoom(roomId)) room->Reset();
        client.SetDecorCurrentBuyNodeMinNeed(roomId, client.OriginDecorNodePrice(roomId));
    }
    if (HomeModel.IsInRoom()) HomeModel.ReturnNormalRoom();
    return Debug_Clear();
}

}  // namespace Passes
