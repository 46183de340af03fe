#pragma once
#include "meta/postcards/PostCardModel.h"
#include "meta/rooms/visits/FeatureRoomMode.h"

// The rooms of a post card whose event isn't running: they are furnished for diamonds.
class PostCardRoomModel : public Singleton<PostCardRoomModel>, public FeatureRoomMode {
public:
    PostCardRoomModel();
    static PostCardRoomModel& I() { return Instance(); }

    int PostCardRoomId = -1;
    void Init(int roomId) { PostCardRoomId = roomId; }
    bool IsInited() const { return PostCardRoomId != -1; }

    void EntryPostCardRoom(Row<PostCardModel::PostCard> card, Action onRoomInitOver = nullptr);

private:
    ItemData PriceOf(const RoomNode& node) const override;
    void InitInjector(DecorationHooks& hooks) override;
    void OpenWindow() override;
    void OnHomeUIReady() override;
};
