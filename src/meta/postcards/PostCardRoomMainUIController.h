#pragma once
#include <map>

#include "ui/window/UIWindow.h"

// Lies over the room of a post card: the ways back and to the album, and a tag for each room of the card.
class PostCardRoomMainUIController : public UIWindow {
public:
    void SetRoomGroup();
    void RefreshRoomTag(int roomId, bool full, bool showProgress);
    void OnClickChangeRoomCall(int roomId);
    void AnimShow(bool show);  // the tags; the ways back and to the album stay

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override { SetRoomGroup(); }
    void Tick(float seconds) override;
    void OnClickReturnBtn();
    void OnBuyDecoItemCall();

    Ref<Node> _selectedRoomGroup;
    std::map<int, Ref<Node>> _roomTags;  // by room
    int _currentRoomId = 0;
    bool _allRoomComplete = false, _isShown = true;
};
