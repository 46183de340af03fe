#pragma once
#include <optional>

#include "engine/ui/Layout.h"
#include "player/flights/EffectFly.h"
#include "player/flights/TransformFly.h"
#include "ui/window/UIWindow.h"

// Which currencies a display shows or a flight is for; they can be joined by |.
enum class TopCurrencyType : int {
    None = 0,
    Energy = 1,
    Coin = 2,
    Diamond = 4,
    Star = 8,
    Item = 16,
    MagicWand = 32,
    DecoCoin = 64,
    AllExceptWand = 15,
    AllExceptDecoCoin = 63,
    AllExceptStar = 119,
    All = -1,
};
constexpr TopCurrencyType operator|(TopCurrencyType a, TopCurrencyType b) { return TopCurrencyType(int(a) | int(b)); }
constexpr TopCurrencyType operator&(TopCurrencyType a, TopCurrencyType b) { return TopCurrencyType(int(a) & int(b)); }

// What a window wants of the currency bar while it is open. What it leaves out stays as the windows below want it.
struct UICurrencyLayoutInfo {
    std::optional<TopCurrencyType> CurrencyType;
    std::optional<int> LayoutSortingOrder;
    std::optional<float> LayoutSpacing;
    std::optional<LayoutGroup::Edges> CurrencyPadding;
    std::optional<Vec2> CurrencyChildAlignment;
    const void* Owner = nullptr;  // who may take it back; has one at a time
};

// The bar along the top of the screen, as other windows use it. Home has the window itself.
class CurrencyBar : public UIWindowController {
public:
    using Seconds = std::optional<float>;  // none: the usual time
    virtual float Show(const UICurrencyLayoutInfo& layout, bool animate, bool updateNumbers) = 0;
    virtual float Push(const UICurrencyLayoutInfo& layout, bool animate, bool updateNumbers, Seconds duration) = 0;
    virtual float Pop(Seconds duration) = 0;
    virtual void TakeBack(const void* owner) = 0;
    virtual float Refresh(Seconds duration) = 0;
    virtual void Append(TopCurrencyType types) = 0;
    virtual void UpdateText(TopCurrencyType types, float duration, Action onFinish = nullptr, bool force = false) = 0;
    virtual Ref<Node> GetIconTransform(TopCurrencyType type) = 0;
    virtual void PlayEffect(TopCurrencyType types) = 0;
};

// A few counters that a window has for itself.
class CurrencyWidget : public Component {
public:
    virtual Ref<Node> GetIconTransform(TopCurrencyType type) = 0;
};

// How everyone talks to the currency displays. What needs the bar opens it.
class CurrencyUtils {
public:
    using Seconds = CurrencyBar::Seconds;

    static Ref<CurrencyBar> InsUi();  // none while there is no bar
    static void SetInsUi(Ref<CurrencyBar> bar);
    static void OpenWindow();
    static float Show(const UICurrencyLayoutInfo& layout, bool animate = false, bool updateNumbers = true);
    static float Show(TopCurrencyType types, bool animate = false, bool updateNumbers = true);
    static float Push(const UICurrencyLayoutInfo& layout, bool animate = false, bool updateNumbers = true,
                      Seconds duration = {});
    static float Push(TopCurrencyType types, bool animate = false, bool updateNumbers = true, Seconds duration = {});
    static float Pop(Seconds duration = {});
    static void TakeBack(const void* owner);  // that owner's layout, wherever it lies; nothing if it has gone
    static float RefreshByLayoutInfoStack(Seconds duration = {});
    static void Append(TopCurrencyType types, Action then = nullptr);

    // Numbers as the wallet has them now. Only the second opens the bar.
    static void StaticUpdate();
    static void OpenAndStaticUpdate();
    static void AnimateUpdate(TopCurrencyType types, float duration);

    // --- Displays that windows have for themselves ------------------------------------------------------------------
    static void AddCurrencyController(Ref<CurrencyWidget> widget);
    static void RemoveCurrencyController(Ref<CurrencyWidget> widget);
    static Ref<CurrencyWidget> GetTopCurrencyController();  // the latest that is seen
    static Ref<CurrencyWidget> UiCurrencyController() { return GetTopCurrencyController(); }

    // --- Where currencies fly to ------------------------------------------------------------------------------------
    static Ref<Node> GetActivtyTransform(TopCurrencyType type);  // on such a display, or none
    static Ref<Node> GetTransform(TopCurrencyType type);         // else on the bar
    // Counters that also take flights while there is no bar; the latest goes first.
    static void RegisterCurrencyRect(TopCurrencyType type, Ref<Node> rect);
    static void UnregisterCurrencyRect(TopCurrencyType type, Ref<Node> rect);
    static Ref<Node> GetCurrencyRect(TopCurrencyType type);

    static TopCurrencyType ResourceId2TopCurrencyType(int resourceId);
    static void PlayEffectAudio(int resourceId);
    static Ref<Node> CreateFlyTemplet(int resourceId);  // hidden, to be flown; the caller destroys it
    // Flies the object to the counter, which then counts.
    static void FlyCurrencyItem(int resourceId, Ref<Node> flyObj, Vec3 from, Ref<Node> to,
                                const TransformFly::FlyData& data, Action onFinish = nullptr);

    // Whether the bar changes when the player chooses a style for a piece of furniture.
    static bool EnableOnShowSelectPanelListener();
    static void SetOnShowSelectPanelListenerEnable(bool enabled);
};
