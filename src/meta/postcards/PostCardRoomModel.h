#pragma once
#include "meta/postcards/PostCardModel.h"
#include "meta/rooms/MethodInjector.h"

// The way into the room of a post card and out again. Such a room is furnished for diamonds and brings no reputation.
class PostCardRoomModel : public Singleton<PostCardRoomModel>, public Object, public IHomeInjectModule {
public:
    static PostCardRoomModel& I() { return Instance(); }

    int PostCardRoomId = -1;
    void Init(int roomId) { PostCardRoomId = roomId; }
    bool IsInited() const { return PostCardRoomId != -1; }

    void EntryPostCardRoom(Row<PostCardModel::PostCard> card, Action onRoomInitOver = nullptr);
    void ReturnNormalRoom();
    void DeInit();  // rooms are furnished in the usual way again

    static void BehindCover(Action change);

private:
    bool NodeAffordCheck(RoomNode& node, bool& afford) override;
    bool BuyNodeCost(RoomNode& node) override;
    bool ReplaceCurrencyIcon(RoomNode& node, Node& star) override;
    bool SetCurrencyCount(RoomNode& node, Node& text) override;
    bool ShouldShowDecoTip(bool& show) override;

    void Enter(Action onRoomInitOver);
    void InitInjector();
    void ListenToDecoration(bool listen);
    void OnDecorationReady();
    void OnShowSelectPanel();
    void OnBackToMainUIState();

    Hold _hooks;
};
