#pragma once
#include <memory>

#include "config/home_tables/HomeTables.h"
#include "meta/decoration/DecorationPanel.h"
#include "meta/rooms/DecoStatus.h"
#include "player/flights/DecorationEvent.h"
#include "player/wallet/ItemData.h"
#include "ui/window/UIWindow.h"

class CleanButton;
class Room;
class RoomNode;
class UIBubble;
class UIItemGroup;

// Lies over the room at home: a bubble on each place that can be furnished, the panel of its styles, and in a dirty
// room the button that cleans it. Costs go through MethodInjector, so the rooms of events use it as it is.
class UIDecorationMainController : public UIWindowController {
public:
    using DecoStatus = ::DecoStatus;

    UIDecorationMainController();
    ~UIDecorationMainController() override;

    static Ref<UIDecorationMainController> I();       // also while it is hidden; may be none
    static Ref<UIDecorationMainController> Opened();  // none unless it is shown
    static DecoStatus CurrentStatus();
    static bool IsFurnishing();  // something is being chosen, paid or shown in the room
    static Ref<Room> CurrentRoom();
    static bool ShouldShowDecoTip();  // the hand that points new players at it: no other tip beside that

    // Nobody sets it: it follows from what is open and what plays.
    DecoStatus Status() const;
    // Whatever plays keeps the answer until it is over: a price or an experience that flies, or a style that is put up.
    [[nodiscard]] Hold Play(DecoStatus what);
    void EnterPreviewMode() { _isPreviewing = true; }    // all places of the room show their bubbles
    void ExitPreviewMode() { _isPreviewing = false; }    // home's buttons come back with the next TryAnimShow
    bool IsPreviewing() const { return _isPreviewing; }  // also while something else plays
    bool InPreviewMode() const { return Status() == DecoStatus::Preview; }
    static ActivityStatus& CurActivityStatus() { return DecorationEvent::Instance().CurActivityStatus; }

    // --- Bubbles ----------------------------------------------------------------------------------------------------
    void UpdateBubbles();
    void ShowAllBubbles(bool show);
    void UpdateBubblePos();  // moves those apart that overlap
    void ShowNewBubble(int64_t nodeId);
    Ref<UIBubble> GetBubble(int nodeId) const;
    Ref<Node> GetBubbleTransform(int nodeId) const;
    int CurSelectBubbleId = -1;
    bool isBubbleBoardShowing = false;

    // --- Buying a place, and choosing its style ---------------------------------------------------------------------
    void OnBubbleClick(UIBubble& bubble);
    void ClickToBuyNode(UIBubble& bubble);
    Ref<Node> CurrencyTrans() const;  // where the price flies from
    void SetCurrencyTrans(Ref<Node> icon) { _currencyTrans = icon; }
    void SetCurrencyTypeForEffectFly(int resourceId) { _decorResType = resourceId; }
    UIItemGroup& SelectPanel() const { return *_selectPanel; }
    Ref<DecorationPanel> ExhibitionPanel() const { return _exhibitionPanel.get(); }
    void OnSelectionEvent(DecorationPanel::Event event);
    void CloseSelectPanel();
    void BackToMainUIState();
    void DebugBuyAllItem();

    // --- Cleaning (RoomCleaning.cpp) --------------------------------------------------------------------------------
    void DeployCleanState(bool isDirty);
    void HideCleanBtn();
    void OnClickCleanBtn();
    Ref<Node> CleanBtn() const;
    bool ShowingCleanBoard() const;
    void PlayFlyReputationExp(int exp, Action onEnd = nullptr);  // without reputation nothing happens, nor is called

    bool IsUsedInTaskChokedEvent() const override { return false; }
    bool LeavesHomeFree() const override { return true; }

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;
    void Tick(float seconds) override;
    void FollowScreen();

    void OnPointerUp(const BaseEvent& event);
    void TapRoom(Vec2 screen);
    void OnReset();
    void OnRoomCompleteShow();

    void ShowBubble(int nodeId);
    Ref<Node> SpaceForBubbles() const;
    bool ShouldNotShowBubbles();
    void HideAllBubbles() { ShowAllBubbles(false); }
    void HideBoards(std::optional<int> butThatOf);
    void OnBubbleShow();
    void HideDecoTip();

    void BuyNode(UIBubble& bubble);
    void OfferWayToPay(UIBubble& bubble);
    void OfferLevel();
    Routine FlyPriceAndSelect(Ref<UIBubble> bubble);
    void SelectNode(RoomNode& node, bool focus, bool onBuy);
    void PlaceSelectPanel(const RoomNode& node);
    void PreviewFirstStyle(RoomNode& node, bool onBuy);
    DecorationPanel& Panel() const;
    void OnPanelHidden();

    void InitCleanBtn();
    Routine ExecuteClean();
    void OnStatusChange(DecoStatus before, DecoStatus now);
    void OnCleanOver();

    std::vector<DecoStatus> _playing;
    Hold _cleaning;                                         // until the room is clean
    DecoStatus _lastStatus = DecoStatus::Unknown;           // in the frame before
    OrderedMap<int, std::unique_ptr<UIBubble>> _uiBubbles;  // by node
    std::unique_ptr<UIItemGroup> _selectPanel;
    std::unique_ptr<DecorationPanel> _exhibitionPanel;  // in the showroom alone
    std::unique_ptr<CleanButton> _cleanBtn;
    Ref<Node> _bubbleTemplate, _screenOrigin, _safeArea, _decorateTip, _currencyTrans;
    Ref<RoomNode> _selectedNode;
    int _decorResType;
    Vec2 _laidOutFor;  // the size of the screen
    bool _isShowingDecoTip = false, _isPreviewing = false;
};
