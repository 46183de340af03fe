#pragma once
#include <map>

#include "ui/window/UIWindow.h"

// Lies over the room of a post card: the ways back and to the album, and a tag for each room of the card.
class PostCardRoomMainUIController : public UIWindow {
public:
    void SetRoomGroup();
    void RefreshRoomTag(int roomId, bool full, bool showProgress);
    void AnimShow(bool show);
    void OnClickChangeRoomCall(int roomId);

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override { SetRoomGroup(); }
    void OnClickReturnBtn();
    void OnBuyDecoItemCall();

    Ref<Node> _selectedRoomGroup;        // none for a card of one room
    std::map<int, Ref<Node>> _roomTags;  // by room
    int _currentRoomId = 0;
    bool _allRoomComplete = false;
};
