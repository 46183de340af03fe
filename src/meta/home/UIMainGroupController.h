#pragma once
#include "meta/home/HomeRows.h"
#include "ui/window/UIWindow.h"

class CupSigns;
class DeliveryColumn;
class HomeMenu;
class PlayButton;
class ReputationButton;
class TakingsButton;
struct SlidingPart;

// The buttons around the room at home, and around the map of a world. They aren't closed for other windows, but slide
// out of their way. Features add theirs by the rows of HomeRows.h.
class UIMainGroupController : public UIWindow {
public:
    enum class AnimateType { show, hide, previewRoom };

    static Ref<UIMainGroupController> Show();
    static void Close();
    static Ref<UIMainGroupController> Instance();  // none unless it is open; it may have slid out
    static void RefreshUI();
    static void RefreshUpdateItem();  // the parcel on the play button

    // --- Making way -------------------------------------------------------------------------------------------------
    // Opens it if need be, and slides it in. False in a level, while a level's reward waits, while the room is
    // previewed or a style chosen, and while one of the windows that take the whole screen is open; a window that is
    // just closing names itself.
    static bool TryAnimShow(Ref<UIWindow> noCheckWindow = nullptr, bool currencyUpdate = true,
                            bool withShowCurrency = true);
    static void HideOtherUIForPopPanel(bool withoutCurrency = false);
    void PlayMainUIAnimation(AnimateType type);
    void SetAllUIToOut();  // at once
    bool IsUIOut() const { return _isOut; }
    void DeliveryAnimShow(bool isIn);

    // --- What it shows ----------------------------------------------------------------------------------------------
    void UpdateButtons();  // the entrances, and what events put on the play button
    void UpdateBtn4Map(bool inMap);
    void ShowPageArrows(bool hasPrevious, bool hasNext);  // over the map of a world
    void ResetStartButtonDisplay();
    void PlayCurMapBgm() const;
    // The picture of a button that is new flies to its place; meanwhile nothing can be clicked.
    void ShowBtnUnlockAnimation(Ref<Node> target, Action onEnd);
    void ShowReputationTip(int earned, float delay);
    void AnimShowReputationBtn(float stayTime, float speed);

    // --- What its buttons do ----------------------------------------------------------------------------------------
    void ClickOnGotoGame();
    void ClickOnUpgrade(bool freeSpeedUp = false);
    void ClickOnReputation();
    void ClickOnFashion();
    void ClickOnIntegrationButton();
    void OnClickSetting();
    void ClickGoToMainList();
    void ClickOn(HomeSlot slot);

    Delegate<void(int pages)> TurnPage;  // the map of a world sets it: -1 or 1
    void InitDisplayAllEntry();          // a badge on the preview's button, until its first use of the day

    // --- Its parts, for guides and flights --------------------------------------------------------------------------
    Ref<Node> GoTinyGame() const;  // the play button
    Ref<Node> ChapterViewBtn() const;
    Ref<Node> UpgradeBtn() const;
    Ref<Node> FashionTrans() const;
    Ref<Node> ReputationTrans() const;
    Ref<Node> IntegrationBtn() const;  // opens the menu
    Ref<Node> SettingBtn() const;
    Ref<Node> Entrance() const;  // holds the areas of entrances
    Ref<Node> ButtonOf(HomeSlot slot) const;
    void FitBottomBar();                          // after one of its buttons has come or gone
    Vec2 RestingPlaceOf(const Node& part) const;  // in the world: where it is whenever the buttons are in
    void RememberPlaces() const;                  // for rewards that are won while it isn't open

    bool IsUsedInTaskChokedEvent() const override { return false; }
    bool LeavesHomeFree() const override { return !_isOut; }

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool) override;
    void Tick(float seconds) override;
    void BindButtons();
    Routine BlockBriefly();
    Routine FlyNewButton(Ref<Node> target, Action onEnd);

    static void ShowCurrencies(bool animate, bool update);
    void Refresh(bool withCurrency);
    void RefreshFeatureButtons();
    void RefreshReputationBtnState();
    void RefreshFashionBtnState();
    void RefreshUpgradeRedPoint();
    void RefreshContactUsRedPoint();
    void CheckDecotip();
    Routine TellOfTrialsEnd();

    bool LeaveScreenToRoom();
    void InitOriginUIPos();
    void SlideParts(bool isIn, float seconds);
    void Slide(const SlidingPart& part, bool isIn, float seconds);
    void SlideReturnButton(bool isIn);
    void MakeWay() { HideOtherUIForPopPanel(); }
    void ComeBack();
    void OnCloseShop();
    void ComeBackWhenFree(float seconds);

    void CloseMapClicked();
    void OnClickDisplayAll();
    void OnDisplayReturn();
    void OnUnlockMap();
    void OnDebugUnlockMap(const BaseEvent& event);

    Ref<PlayButton> _play;
    Ref<ReputationButton> _reputation;
    Ref<DeliveryColumn> _deliveries;
    Ref<HomeMenu> _menu;
    Ref<TakingsButton> _takings;
    Ref<CupSigns> _cup;
    Ref<Node> _decorateTip;
    RoutineHandle _blocking;
    float _sinceTick = 0, _outInVain = 0;
    bool _isOut = false, _isAwaited = false;
};
