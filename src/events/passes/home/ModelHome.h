#pragma once
#include "meta/rooms/visits/FeatureRoomMode.h"

namespace Passes {

class HomePass;
class UIMainHome;

// The stay in the rooms of a pass. Places cost its tokens, and diamonds buy those that are missing; the first style of
// each is a level of the pass. A furnished room is photographed, and leads on to the next.
class ModelHome : public FeatureRoomMode {
public:
    explicit ModelHome(HomePass& pass);

    int RoomId() const { return _roomId; }  // that is shown, or about to be
    void InitRoomId(int roomId) { _roomId = roomId; }
    Ref<UIMainHome> Window() const;  // none outside of its rooms
    bool IsBusy() const;             // with a cover, a story or a celebration

    // popBP: the main window opens over it.
    void EnterRoom(bool popBP = false, Action onRoomInitOver = nullptr);
    void EnterRoomNoEffect();
    void ChangeRoom(int roomId, bool popBP = false, Action onRoomInitOver = nullptr);
    void ChangeNextRoom();
    void OnRoomCompleteShowOver();

    void AddCurrency(int count, ItemChangeReason reason);  // the wallet has it at once, the counter when it has landed
    void ClearCurrency();

    struct Lack {
        int Tokens = 0, Diamonds = 0;
    };
    Lack LackFor(int price) const;  // no diamonds where the pass sells no tokens

private:
    ItemData PriceOf(const RoomNode& node) const override;
    void InitInjector(DecorationHooks& hooks) override;
    void ListenToRoom();
    void OpenWindow() override;
    void OnHomeUIReady() override;
    void OnDecorBackToMainUIState() override;
    void OnStayEnded() override;

    void OnEnterRoomInit(bool popBP, const Action& onRoomInitOver);
    void PlayMusic() const;
    bool TellOfNewRoom(Action afterwards) const;
    void BuyNodeLackRes(int price, const Action& buyNode);
    void AddRoomItemExp(RoomItem& style);
    void OnCompleteShow();
    void OnShareOver(bool isShared);
    void CompleteDialogueTest(const BaseEvent& pause);

    HomePass& _pass;
    int _roomId = 0;
    bool _isFirst = false;  // the style that is being bought, of its place
    bool _isDialog = false, _isCelebrating = false;
    bool _shareOK = false;  // the photo of the room that was finished last has been put away
};

}  // namespace Passes
