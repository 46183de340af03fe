/*
 * Shows the buttons of a post card room and, for a card of several rooms, one tag per room to move
 * between them. SetRoomGroup picks the group on the left or at the bottom and fills _roomTags;
 * purchases then refresh the tag of the current room through that map. Tick fades the chosen group
 * out while the surroundings are busy showing something.
 */
#include "meta/postcards/PostCardRoomMainUIController.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/motion/Tween.h"
#include "meta/postcards/PostCardRoomModel.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomSurroundings.h"
#include "ui/window/UINameConst.h"

using Gameplay::RoomManager;

WINDOW_CLASS_AT(PostCardRoomMainUIController, UINameConst::PostCardMainUI)

void PostCardRoomMainUIController::PrivateAwake() {
    BindClick("LeftBottomGroup/BtnPostcards", [](Node&) { PostCardModel::I().OnClickPostCardEntry(); });
    BindClick("LeftBottomGroup/Return", {this, &PostCardRoomMainUIController::OnClickReturnBtn});
}

void PostCardRoomMainUIController::AddEventListener() {
    // The tags belong to the card that was current, so the window goes when another card's room is
    // entered.
    AddEvent(EventEnum::OnChangePostCardRoom, [this](const BaseEvent&) { CloseWindowWithinUIMgr(true); });
    AddEvent(EventEnum::BuyDecoItemSuccess, {this, &PostCardRoomMainUIController::OnBuyDecoItemCall});
}

void PostCardRoomMainUIController::OnClickReturnBtn() {
    PostCardRoomModel::I().ReturnNormalRoom();
    CloseWindowWithinUIMgr(true);
}

void PostCardRoomMainUIController::OnBuyDecoItemCall() {
    // Tags of a completed card show no progress, so there is nothing to bring up to date.
    if (!_allRoomComplete) RefreshRoomTag(_currentRoomId, false, true);
}

// Each room of a card says where the tags leave its furniture free.
static const char* GroupFor(const PostCardModel::PostCard& card, int roomId) {
    enum { Left = 1, Bottom };
    // A room that isn't on the card takes the side of the first one: with 3 rooms its position is
    // 3 % 3 = 0. The card must have a room, which the caller's size test ensures.
    size_t position = size_t(std::ranges::find(card.RoomId, roomId) - card.RoomId.begin()) % card.RoomId.size();
    int side = position < card.ShowBotton.size() ? card.ShowBotton[position] : 0;
    return side == Left ? "LeftRoomGroup" : side == Bottom ? "RoomGroup" : nullptr;
}

void PostCardRoomMainUIController::SetRoomGroup() {
    for (const char* group : {"RoomGroup", "LeftRoomGroup"}) FindObj(group)->SetActive(false);
    // Tags and group are forgotten before the early returns, so later refreshes and fades don't
    // touch those of a former card.
    _roomTags.clear();
    _selectedRoomGroup = nullptr;
    auto card = PostCardModel::I().CurrentPostCard;
    auto shown = RoomManager::Instance().CurrentInRoom();
    if (!card || !shown || card->RoomId.size() < 2) return;

    _currentRoomId = shown->Id();
    _allRoomComplete =
        std::ranges::all_of(card->RoomId, [](int id) { return RoomManager::Instance().GetRoom(id)->IsComplete(); });
    // With every room complete the bottom group is used, whatever side the card names.
    const char* name = _allRoomComplete ? "RoomGroup" : GroupFor(*card, _currentRoomId);
    if (!name) return;
    _selectedRoomGroup = FindObj(name);
    Node& group = *_selectedRoomGroup;
    group.SetActive(true);
    while (group.ChildCount() < card->RoomId.size()) group.Child(0).CopyTo(group);
    // The first child served as the pattern for missing tags. Surplus ones are hidden, not
    // destroyed: of 4 children 3 stay visible for 3 rooms.
    for (size_t i = 0; i < group.ChildCount(); ++i) group.Child(i).SetActive(i < card->RoomId.size());
    for (size_t i = 0; i < card->RoomId.size(); ++i) {
        _roomTags[card->RoomId[i]] = group.Child(i);
        RefreshRoomTag(card->RoomId[i], true, !_allRoomComplete);
    }
}

void PostCardRoomMainUIController::RefreshRoomTag(int roomId, bool full, bool showProgress) {
    auto room = RoomManager::Instance().GetRoom(roomId);
    if (!room || !_roomTags.contains(roomId)) return;
    Node& tag = *_roomTags[roomId];
    // Click, marker and icon are set once with the group; a purchase changes the progress alone.
    if (full) {
        BindClick(tag, [this, roomId](Node&) { OnClickChangeRoomCall(roomId); });
        tag.Find("Bg/Here")->SetActive(roomId == _currentRoomId);
        tag.Get<Image>("Bg/Image")
            ->SetSprite(Ferrunkit::Asset::ResourcesManager::Instance().GetSprite("WorldRoomIcon/WorldRoomIcon",
                                                                                 room->Data().RoomConfig().icon));
    }
    tag.Find("Progress")->SetActive(showProgress);
    // A room without nodes divides by 1 instead of 0. With 3 of 12 nodes the slider stands at
    // 0.25.
    tag.Get<Slider>("Progress")->SetValue(float(room->OwnNodeCount()) / float(std::max(room->NodeCount(), 1)));
    tag.Get<Label>("Progress/ProgressText")->SetText(Format("{0}/{1}", room->OwnNodeCount(), room->NodeCount()));
}

void PostCardRoomMainUIController::OnClickChangeRoomCall(int roomId) {
    // The new id is stored while the old one is compared, so a click on the room already shown
    // does nothing.
    if (std::exchange(_currentRoomId, roomId) == roomId) return;
    PostCardRoomModel::I().Enter(roomId);
}

void PostCardRoomMainUIController::Tick(float) {
    bool show = !RoomSurroundings::IsBusyShowing();
    // The fade starts only when the state changes, not in each frame.
    if (std::exchange(_isShown, show) != show) AnimShow(show);
}

void PostCardRoomMainUIController::AnimShow(bool show) {
    Ferrunkit::DebugUtil::LogTagged("todo ：显示/隐藏 主UI", "AnimShow");
    if (!_selectedRoomGroup) return;
    CanvasGroup& group = _selectedRoomGroup->GetOrAdd<CanvasGroup>();
    // Clicks are switched at once, ahead of the fade. The running fade is then ended, so that two
    // don't pull at the same group.
    group.BlocksHits = show;
    Tween::KillAll(group);
    Tween::Fade(group, show ? 1 : 0, 0.3f);
}
