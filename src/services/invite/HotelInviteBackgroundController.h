#pragma once
#include <map>
#include <string>

#include "ui/window/UIWindow.h"

class InviteChestTrack;

// The window of friends: who can still be sent a gift today, who can be asked for one, and how to invite more.
class HotelInviteBackgroundController : public UIWindow {
public:
    enum class TabType { None, Send, Ask, Invite };

    // Without a binding to the social network it opens on Invite in any case.
    static Ref<HotelInviteBackgroundController> Open(TabType tab = TabType::Send);
    static bool OpenFromLobby();  // on Invite; false when it can't be opened

    TabType SelectTabType() const { return _tab; }
    void SelectTab(TabType tab);
    void Refresh();

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;
    void OnPause(bool paused) override;
    std::vector<std::string> TaskCheckNameList() const override { return {"CheckOpenFbShare"}; }

    Node& Part(std::string_view path) const;
    void ShowInviteReward();
    void SetButtonListUI();
    void AddFriendCells();
    void RemoveCells(TabType list, const BaseEvent& event);
    void PickHint();
    Routine RotateHints();

    void OnClickAll();
    void OnClickSystemInvite();
    void OnClickFacebookInvite();
    void OnClickClose();

    TabType _tab = TabType::None;
    std::map<std::string, Ref<Node>> _cells;  // by the friend's id
    Ref<InviteChestTrack> _track;
    int _talkIndex = 0;
    bool _isAwayToInvite = false;
};
