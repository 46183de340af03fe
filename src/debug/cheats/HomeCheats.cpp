/*
 * Fills two tabs of the debug panel, one for decorating rooms and one for the post card album. An
 * entry pairs its labels with a function that reads the input fields where it needs them and acts
 * through the game's managers, windows or events. Where a precondition is checked, a failure
 * throws CheatRefused before anything is changed. No state is kept here; it lives in the
 * singletons, the save and the preferences.
 */
#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "config/features/HomeConfigs.h"
#include "config/home_tables/DataVisiter.h"
#include "debug/cheats/DebugModel.h"
#include "engine/core/Random.h"
#include "engine/data/Preferences.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/postcards/PostCardModel.h"
#include "meta/postcards/UIPostCardController.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/visits/FeatureRoomMode.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/UserData.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace HomeCheats {

using Gameplay::UserData;
using In = const CheatInput&;

static Gameplay::RoomManager& Rooms() { return Gameplay::RoomManager::Instance(); }

// For what can be done only while a room is shown.
static Gameplay::RoomManager& InRoom() {
    // Throwing here lets callers chain straight onto the result, as in
    // InRoom().CurrentInRoom()->Id(), without a null check of their own.
    if (!Rooms().CurrentInRoom()) throw CheatRefused("No room is shown.");
    return Rooms();
}

static void TakePhoto(In) {
    InRoom().CaptureRoom({}, [](bool) { Ferrunkit::DebugUtil::Log("On Capture show !"); });
}

// Those of a pass or of the cup take no press from then on until what follows, and nothing does here.
static void ShowCelebration(In) {
    if (FeatureRoomMode::Current()) throw CheatRefused("Only a hotel's own room shows it alone.");
    InRoom().ManualOnCompleteRoom();
}

static void EnterRoom(In input) {
    // The second field wins if it is filled: with 7 and 12 entered, room 12 is opened; with 7
    // alone, room 7.
    int roomId = input.Number(input.Text(2).empty() ? 1 : 2);
    auto room = Rooms().GetRoom(roomId);
    // A room still to be continued does exist, but is refused like an unknown id before the unlock
    // can touch it.
    if (!room || room->IsToBeContinuedRoomLevel()) throw CheatRefused(Format("There is no room {0}.", roomId));
    Rooms().UnLockRoom(roomId);
    // The room's id is set before the scene changes, since the scene change itself is handed only
    // the room's map.
    Rooms().SetEnterRoomId(roomId);
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Home, {.BgMapId = room->Data().MapId()});
}

static void BuyAllFurniture(In) {
    auto panel = UIManager::Instance().GetUIWindow<UIDecorationMainController>(UINameConst::UIDecorationMain);
    // The purchase is carried out by the decoration window, so that window must exist as well as a
    // current room.
    if (!panel || !Rooms().CurrentInRoom()) throw CheatRefused("No room is shown.");
    panel->DebugBuyAllItem();
}

static void UnlockStyle(In input) {
    int styleId = input.Number();
    if (!DataVisiter::Instance().GetItemConfig(styleId)) throw CheatRefused(Format("There is no style {0}.", styleId));
    // Nothing is granted here directly: the style's id is passed on to the listeners of this
    // event, and the check above keeps unknown ids from reaching them.
    CommonEvent::DispatchEvent(EventEnum::OnRewardRoomItem, styleId);
}

static void GrantFragments(In) {
    Random& random = Random::Instance();
    std::vector<int> itemIds{801, 802, 803, 804, 805}, counts;
    random.Shuffle(itemIds);
    // Cutting a shuffled list leaves a random choice without repeats. The size must not pass five,
    // as resize would then append items with id 0.
    itemIds.resize(size_t(random.Range(2, 5)));
    for (int itemId : itemIds) {
        counts.push_back(random.Range(3, 9));
        HotelItemModel::Instance().AddItem(itemId, counts.back());
    }
    GiftBagOpenController::Open(ChestType::Green, itemIds, counts);
}

static void RefundHalfDoneRoom(In) {
    auto room = Rooms().CurrentStorageRoom();
    auto nodes = room->Data().GetAllNode();
    size_t bought = 0;
    int stars = 0;
    for (const auto& [nodeId, node] : nodes) {
        if (!room->Data().IsNodeOwned(nodeId)) continue;
        ++bought;
        // Only prices in stars are paid back. A node bought with anything else still counts as
        // bought but adds nothing to the sum.
        if (ItemData price = ItemData::Parse(node->Unlock_Cost); price.Id == UserData::Star) stars += price.Count;
    }
    // A room with nothing bought, or with everything bought, is not half done and stays as it is.
    if (bought == 0 || bought == nodes.size()) return;

    // The refund is summed before the reset, while the owned nodes can still be told apart. Three
    // nodes at 2 stars each give 6, and a room that needs cleaning after the reset makes it 7.
    room->Reset();
    if (room->NeedClean()) ++stars;
    StarModel::Instance().AddStar(stars, ItemChangeReason::Debug);
    HotelMapModel::Instance().AddGotStartNumber(ClientMgr::Instance().CurMapId(), stars);
}

static std::vector<DebugCfg> GetHomeCfgs() {
    using enum CheatPanel;
    constexpr auto Debug = ItemChangeReason::Debug;
    // The int(...) around its use makes a temporary, so the lambda needs no capture even if the
    // event takes its argument by reference.
    constexpr int CherryBlossoms = 1012;
    return {
        {"展示RoomComplete", "Announce the room as complete",
         [](In) { CommonEvent::DispatchEvent(EventEnum::OnCompleteRoom, InRoom().CurrentInRoom()->Id()); }, Closes},
        {"房间拍照截图", "Take a photo", &TakePhoto, Closes},
        {"进入room(房间ID)", "Enter a room (1 or 2: id)", &EnterRoom, Closes},
        {"设置星星", "Set stars (1: count)", [](In in) { UserData::SetRes(UserData::Star, in.Number(), Debug); },
         Closes},
        {"设置魔棒", "Set wands (1: count)", [](In in) { UserData::SetRes(UserData::MagicWand, in.Number(), Debug); },
         Closes},
        {"获取全屏樱花特效", "Get cherry blossoms",
         [](In) { CommonEvent::DispatchEvent(EventEnum::OnRewardDecoEffect, int(CherryBlossoms)); }, Closes},
        {"购买所有家具", "Buy all furniture", &BuyAllFurniture, Closes},
        {"解锁特殊RoomItem", "Unlock a style (1: id)", &UnlockStyle, Closes},
        {"Show明信片解锁动画", "Show the album's arrival",
         [](In) { PostCardModel::Instance().ShowPostCardUnlockAni(); }, Closes},
        {"执行清扫", "Show the cleaning", [](In) { InRoom().ManualExecuteClean(); }, Closes},
        {"播放完成动画", "Show the celebration", &ShowCelebration, Closes},
        {"随机获得道具碎片", "Get some fragments", &GrantFragments, Closes},
        {"恢复装修并返还星星（装修一半的）", "Refund a half-done room", &RefundHalfDoneRoom, Closes},
    };
}

static void ForgetChosenCard(In) {
    for (const char* key : {PostCardModel::ResetKey, PostCardModel::IndexKey}) Preferences::Instance().Delete(key);
}

static void ForgetSharedRooms(In) {
    for (const auto& card : Tamberlo::Config::PostCard::PostCardConfigManager::Instance().PostCardList) {
        for (int roomId : card->RoomId) {
            // A card may list a room that RoomManager does not return; it is passed over.
            if (auto room = Rooms().GetRoom(roomId)) room->Data().GetStorageRoom().AlreadyShare = false;
        }
    }
}

static std::vector<DebugCfg> GetPostcardCfgs() {
    using enum CheatPanel;
    auto showHelp = [](In) { UIPostCardHelpController::Show(); };
    return {
        {"打开明信片主界面", "Open the album", [](In) { UIPostCardController::Show(); }, Closes},
        {"分享明信片", "Share a photo", &TakePhoto, Closes},
        {"明信片帮助", "The album's help", showHelp, Closes},
        {"帮助界面", "Help", showHelp, Closes},
        {"清空当前选项记录", "Forget the chosen card", &ForgetChosenCard, Closes},
        {"房间分享", "Open the sharing window", OpensWindow(PostCardModel::ShareUIPath), Closes},
        {"重置房间奖励", "Forget shared rooms", &ForgetSharedRooms, Closes},
    };
}

static const Registered<CheatTab> NAMELESS{{13, "Home类", "Rooms", &GetHomeCfgs}};
static const Registered<CheatTab> NAMELESS{{57, "明信片", "Post cards", &GetPostcardCfgs}};

}  // namespace HomeCheats
