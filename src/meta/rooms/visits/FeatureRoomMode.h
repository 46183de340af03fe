#pragma once
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "player/analytics/ItemChangeReason.h"
#include "player/flights/DecorationEvent.h"

// A stay in the rooms of a feature: they have prices of their own, bring no reputation, and have the feature's window
// in place of home's. Its hooks and listeners last until another room is shown or none, whoever has brought that about.
class FeatureRoomMode : public Object, public IHomeInjectModule {
public:
    struct Terms {
        std::string Window;       // stands over its rooms; may be none
        std::string PriceIcon;    // the template that takes the star's place on a bubble, if any
        ItemChangeReason Reason;  // for which places are paid
        ActivityStatus Status = ActivityStatus::NoneActivity;
        float EnterStay = 0.5f, ChangeStay = 0.5f;  // seconds that the screen stays covered
        int CoverRoomId = -1;                       // the cover shows this room's photos; -1: it is black
        std::string ReasonDetail = "";
    };

    explicit FeatureRoomMode(Terms terms) : _terms(std::move(terms)) {}

    static Ref<FeatureRoomMode> Current();
    bool IsInRoom() const { return Current().Get() == this; }
    bool KeepsHomesButtons() const { return _terms.Window.empty(); }

    // Behind a cover: from home, the map or any other room. If the room can't be shown, onReady isn't called.
    void Enter(int roomId, Action onReady = nullptr);
    void ReturnNormalRoom();
    void DeInit();  // rooms are furnished in the usual way again

    static void OnRoomLeft();        // told by RoomManager
    static bool TakeWaitingEntry();  // home has been reached on the way from the map

protected:
    void Begin();  // prices and hooks alone, for a feature that gets to its room by way of home's own scene
    virtual bool OutlastsRoom() const { return false; }  // true: the stay goes on through changes of room and scene
    bool EnterAtOnce(int roomId, Action onReady);
    // Until the stay ends.
    void Listen(const char* event, EventListener listener) { _listening.Add(event, std::move(listener)); }
    const std::string& WindowPath() const { return _terms.Window; }

    virtual ItemData PriceOf(const RoomNode& node) const = 0;
    virtual void InitInjector(DecorationHooks& hooks) = 0;  // a stay begins; what all features share is set
    // Again after each change of room. The window is in sight unless RoomSurroundings::IsBusyShowing.
    virtual void OpenWindow() = 0;
    virtual void OnHomeUIReady() = 0;         // the decoration window lies over the room
    virtual void OnDecorBackToMainUIState();  // the panel of styles has gone
    virtual void OnStayEnded() {}

private:
    void BehindCover(float stay, Action change) const;
    void OnCovered(int roomId, Action onReady);
    void OnRoomReady(const Action& onReady);
    void GoHome();

    bool NodeAffordCheck(RoomNode& node, bool& afford) final;
    bool BuyNodeCost(RoomNode& node) final;
    bool ReplaceCurrencyIcon(RoomNode& node, Node& star) final;
    bool SetCurrencyCount(RoomNode& node, Node& text) final;
    bool ShouldShowDecoTip(bool& show) final;

    Terms _terms;
    Hold _hooks;
    Listening _listening;
    bool _isChangingRoom = false;
};
