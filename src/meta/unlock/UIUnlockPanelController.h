#pragma once
#include "ui/window/UIWindow.h"

class RoomItem;

// Shows up to three pieces that can be had from now on, then sends a spark from each to its place in the room.
class UIUnlockPanelController : public UIWindowController {
public:
    using Items = std::vector<Ref<RoomItem>>;

    static void Show(const Items& items, Action onClosed = nullptr);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    Routine Present();
    void FlyToRoom(size_t index);
    Ref<Node> Cell(size_t index) const;

    Items _unlockList;
    Action _callback;
    bool _isTapped = false;
};
