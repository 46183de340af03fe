#pragma once
#include "engine/scene/Component.h"
#include "events/fashiongift/FashionGiftModel.h"

namespace EventFashionGift {

// One pack in the carousel: its outfits on the staff, and what comes with them.
class UIGiftCell : public Component {
public:
    void Init(Row<Gift> gift);
    const Gift& GetGift() const { return *_gift; }

private:
    void InitFashions(const std::vector<int>& items);
    void InitPictures(const char* area, const std::vector<int>& items);
    void InitDiamond(const Rewards::Items& others);
    void InitDiscount();

    Row<Gift> _gift;
};

}  // namespace EventFashionGift
