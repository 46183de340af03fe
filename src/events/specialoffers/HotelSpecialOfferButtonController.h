#pragma once
#include "engine/scene/Component.h"
#include "events/specialoffers/SpecialOfferBundleItem.h"

namespace SpecialOffer {

// A bundle's button at home, with the time that it has left. It goes with the bundle's entrance.
class HotelSpecialOfferButtonController : public Component {
public:
    void Init(SharedBundle specialOffer);

private:
    int64_t TimeLeft();
    void Hide();
    void OnButtonClick();

    SharedBundle _specialOffer;
};

std::string ClockText(int64_t milliseconds);  // "25:01:01"

}  // namespace SpecialOffer
