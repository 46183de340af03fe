#pragma once
#include "events/common/views/EventWindow.h"
#include "events/giftchains/GiftChain.h"

namespace Activity {

class GiftCard;
class GiftEvent;

// The packs of a chain side by side. It shows what is granted while it is open, and takes the free pack that has been
// earned, where the chain says so.
class GiftWindow : public EventWindow {
public:
    static Ref<GiftWindow> Of(const GiftChain& chain);  // none unless it is open
    void PlayGainGift(size_t place, Rewards::Items items);

private:
    void Show(const Args&) override;
    void OnAppeared() override;
    void OnClose() override;
    void Disappear(Action onDone) override;

    GiftEvent& Gifts() const;
    void OnCardClick(size_t place);
    void ShowCards();
    Routine Present(size_t place, Rewards::Items items);
    Routine PlayGainWithLocks(size_t place);
    Routine OpenLocks();
    Routine FreeBuy(float wait);

    std::vector<Ref<GiftCard>> _cards;
    bool _isPresenting = false;
    double _nextBuyTime = 0;  // of the game's clock
};

}  // namespace Activity
