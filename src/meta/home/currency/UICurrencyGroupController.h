#pragma once
#include <array>

#include "engine/motion/Tween.h"
#include "meta/present/numbers/UINumberText.h"
#include "player/flights/CurrencyUtils.h"

// The counters along the top of the screen. Windows say through CurrencyUtils which of them they want to see, and
// where; the latest wish holds.
class UICurrencyGroupController : public CurrencyBar {
public:
    static Ref<UICurrencyGroupController> Instance();  // none while there is no bar

    float Show(const UICurrencyLayoutInfo& layout, bool animate, bool updateNumbers) override;
    float Push(const UICurrencyLayoutInfo& layout, bool animate, bool updateNumbers, Seconds duration) override;
    float Pop(Seconds duration) override;
    void TakeBack(const void* owner) override;
    float Refresh(Seconds duration) override;
    void Append(TopCurrencyType types) override;
    // A change of the layout before the numbers have arrived drops onFinish.
    void UpdateText(TopCurrencyType types, float duration, Action onFinish = nullptr, bool force = false) override;
    Ref<Node> GetIconTransform(TopCurrencyType type) override;
    void PlayEffect(TopCurrencyType types) override;

    void ChangeWorldCoin(int worldId);
    void SetButtonEnabled(bool enable) { _isEnergyButtonEnabled = enable; }
    Ref<Node> ButtonOf(TopCurrencyType type);
    Ref<Label> GetText(TopCurrencyType type);

    bool IsUsedInTaskChokedEvent() const override { return false; }
    bool LeavesHomeFree() const override { return true; }

private:
    struct Counter {
        TopCurrencyType Type = TopCurrencyType::None;
        Ref<Node> Button, Icon;
        std::optional<UINumberText> Number;
        Tween Sliding;
        bool IsIn = false;  // or on its way there
    };

    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;
    void Tick(float seconds) override;

    Counter* Find(TopCurrencyType type);
    template <class T>
    T Wanted(std::optional<T> UICurrencyLayoutInfo::* field) const;
    float ApplyLayouts(bool animate, bool updateNumbers, Seconds duration);
    void SlideOutUnwanted(Seconds duration);
    static void Slide(Counter& counter, bool isIn, Seconds duration);

    int Balance(TopCurrencyType type) const;
    void ShowEnergy();
    void ShowShopTips();
    void OnClickEnergy();
    void OnShowSelectPanel();

    std::array<Counter, 5> _counters;
    std::vector<UICurrencyLayoutInfo> _layouts;
    UICurrencyLayoutInfo _standard;
    TopCurrencyType _shown = TopCurrencyType::None;
    int _worldId = 0;
    float _untilLook = 0;  // at the energy's clock and the shop's tips
    bool _isEnergyButtonEnabled = true, _showsEnergyCount = false;
};
