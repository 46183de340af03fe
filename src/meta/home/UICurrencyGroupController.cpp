/*
 * Draws the counters for energy, coins, diamonds and stars and keeps their numbers in step with
 * the wallet models. Two paths meet here: requests for what to show arrive as layouts on a stack,
 * which Refresh turns into visible buttons, sorting order and padding, while Tick reads the
 * balances and rewrites the texts. PrivateAwake has to build the counters first, since both paths
 * work on that one list.
 */
#include <cmath>

#include "app/util/TimeUtils.h"
#include "engine/motion/Animator.h"
#include "level/HotelUtils.h"
#include "meta/present/CurrencyUtils.h"
#include "meta/wallet/Currencies.h"
#include "meta/wallet/HotelCoinModel.h"
#include "meta/wallet/HotelEnergyModel.h"
#include "ui/window/UIManager.h"

namespace {

// The counters along the top of the screen. They follow the wallet by themselves; windows only say which of them they
// want to see, and where.
class UICurrencyGroupController : public CurrencyBar {
public:
    bool IsUsedInTaskChokedEvent() const override { return false; }
    // Home's IsCovered passes over windows that answer true, so this bar doesn't keep the buttons
    // from coming back.
    bool LeavesHomeFree() const override { return true; }

    // Drops all earlier requests first, so a Pop after it leaves an empty stack and the standards
    // apply.
    float Show(const UICurrencyLayoutInfo& layout, bool animate, bool updateNumbers) override {
        _layouts.clear();
        return Push(layout, animate, updateNumbers, {});
    }

    float Push(const UICurrencyLayoutInfo& layout, bool, bool, Seconds duration) override {
        _layouts.push_back(layout);
        return Refresh(duration);
    }

    // With an empty stack it still refreshes, falling back to the standard types, order and
    // padding.
    float Pop(Seconds duration) override {
        if (!_layouts.empty()) _layouts.pop_back();
        return Refresh(duration);
    }

    float Refresh(Seconds) override {
        NOT_BUILT("home: the counters slide in and out, hold a gain back while it flies, and lead to the shop");
        TopCurrencyType wanted = Wanted(&UICurrencyLayoutInfo::CurrencyType, TopCurrencyType::AllExceptWand);
        for (Counter& counter : _counters) counter.Button->SetActive(counter.IsOneOf(wanted));
        GetComponent<Canvas>()->SetOrder(Wanted(&UICurrencyLayoutInfo::LayoutSortingOrder, _ownOrder));
        GetItem<RowLayout>("Root")->Padding = Wanted(&UICurrencyLayoutInfo::CurrencyPadding, _ownPadding);
        return 0;
    }

    // Only adds to what is visible. The types aren't put on the stack, so the next Refresh hides
    // them again unless a layout asks for them.
    void Append(TopCurrencyType types) override {
        for (Counter& counter : _counters) {
            if (counter.IsOneOf(types)) counter.Button->SetActive(true);
        }
    }

    void UpdateText(TopCurrencyType, float, Action onFinish, bool) override { onFinish(); }

    // The type is compared as a whole, so a combination of types finds no counter and gets the
    // diamond's icon. The second call ends because PrivateAwake adds a Diamond counter.
    Ref<Node> GetIconTransform(TopCurrencyType type) override {
        auto counter = std::ranges::find(_counters, type, &Counter::Type);
        return counter != _counters.end() ? counter->Icon : GetIconTransform(TopCurrencyType::Diamond);
    }

    void PlayEffect(TopCurrencyType types) override {
        for (Counter& counter : _counters) {
            if (counter.IsOneOf(types)) counter.Button->Get<Animator>()->Play("gain");
        }
    }

private:
    struct Counter {
        TopCurrencyType Type;
        int (*Balance)();
        Ref<Node> Button, Icon;
        Ref<Label> Text;
        double Shown;

        // Types are bits: one shared bit is enough, and None matches nothing.
        bool IsOneOf(TopCurrencyType types) const { return (Type & types) != TopCurrencyType::None; }
    };

    void PrivateAwake() override {
        using enum TopCurrencyType;
        AddCounter(Energy, "EnergyButton", "Image", [] { return HotelEnergyModel::Instance().DisplayEnergyNumber(); });
        AddCounter(Coin, "CoinButton", "Image", [] { return HotelCoinModel::Instance().CoinNumber(); });
        AddCounter(Diamond, "DiamondButton", "DiamondImage", [] { return HotelDiamondModel::Instance().DiamondNumber(); });
        AddCounter(Star, "StarButton", "Image", [] { return StarModel::Instance().StarNumber(); });
        BindClick("Root/EnergyButton", [](Node&) { HotelEnergyModel::Instance().ShowRefillEnergyUI(); });
        BindClick("Root/StarButton", [](Node&) { UIManager::Instance().OpenWindow(UINameConst::UILackOfStarHelp); });
        _ownPadding = GetItem<RowLayout>("Root")->Padding;
        isPlayDefaultOpenAudio = false;
    }

    void AddCounter(TopCurrencyType type, const std::string& name, const std::string& icon, int (*balance)()) {
        Ref<Node> button = FindObj("Root/" + name);
        // The displayed number starts at the balance, so nothing counts up from zero at opening.
        _counters.push_back(
            {type, balance, button, button->Find("Root/" + icon), button->Get<Label>("Root/CountText"), double(balance())});
    }

    void OnOpenWindow(const Args&) override {
        CurrencyUtils::SetInsUi(this);
        _ownOrder = GetComponent<Canvas>()->Order();
        Tick(0);
    }

    void OnCloseWindow(bool) override { CurrencyUtils::SetInsUi(nullptr); }

    // What the latest window that cares asks for.
    template <class T>
    T Wanted(std::optional<T> UICurrencyLayoutInfo::* field, T standard) const {
        // Runs from oldest to latest, and a layout without the field leaves the value as it was.
        // With a standard order of 5 and layouts asking for 10, nothing, 20 and nothing, the
        // result is 20.
        for (auto& layout : _layouts) standard = (layout.*field).value_or(standard);
        return standard;
    }

    void Tick(float seconds) override {
        constexpr float catchUp = 9;  // the gap shrinks by e to this power in a second
        for (Counter& counter : _counters) {
            int balance = counter.Balance();
            // The exponential makes the pace independent of the tick length: two ticks of 0.05 s
            // do the same as one of 0.1 s. With a balance of 200 and 100 shown, a tick of 0.1 s
            // leaves 0.41 of the gap, so 159 appears.
            counter.Shown = balance + (counter.Shown - balance) * std::exp(-catchUp * seconds);
            if (counter.Type == TopCurrencyType::Energy) {
                ShowEnergy(counter);
            } else {
                counter.Text->SetText(std::to_string(std::lround(counter.Shown)));
            }
        }
        // The exchange stores the new world and yields the old one, so the sprite is set only on a
        // change.
        if (int world = HotelUtils::ConvertWorldId(0); std::exchange(_coinWorld, world) != world) {
            GetItem<Image>("Root/CoinButton/Root/Image")->SetSprite(HotelUtils::GetCurCoinSprite());
        }
    }

    // Energy isn't eased: the text takes the balance itself, or the time left while it is
    // unlimited.
    void ShowEnergy(const Counter& counter) {
        const auto& energy = HotelEnergyModel::Instance();
        auto clock = [](const char* format, int64_t ms) { return Ferrunkit::Utils::GetTimeString(format, int(ms / 1000)); };
        bool isUnlimited = energy.IsEnergyUnlimited();
        counter.Text->SetText(isUnlimited ? clock("%hh:%mm:%ss", energy.EnergyUnlimitedLeftTime())
                                          : Format("{0}/{1}", counter.Balance(), energy.MaxEnergy()));
        counter.Button->Find("Root/Infinite")->SetActive(isUnlimited);
        Node& refill = *counter.Button->Find("Root/Refill");
        refill.SetActive(energy.IsEnergyNotFull());
        if (refill.IsOn()) refill.Get<Label>("Text")->SetText(clock("%mm:%ss", energy.LeftAutoAddEnergyTime()));
    }

    std::vector<Counter> _counters;
    std::vector<UICurrencyLayoutInfo> _layouts;
    LayoutGroup::Edges _ownPadding;
    int _ownOrder = 0, _coinWorld = 0;
};
WINDOW_CLASS(UICurrencyGroupController)

}  // namespace
