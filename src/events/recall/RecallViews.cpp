#include "events/recall/RecallViews.h"

#include "app/core/DebugUtil.h"
#include "engine/ui/Graphic.h"
#include "events/recall/RecallModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/widgets/Countdown.h"

namespace RecallViews {

static void ShowItem(Node& cell, const ItemData& item) {
    if (!HotelItemModel::GetItemConfigByID(item.Id)) {
        return Ferrunkit::DebugUtil::LogError("the config of item:{0} cannot be found", item.Id);
    }
    cell.Get<Image>("Image")->SetSprite(HotelItemModel::GetItemSprite(item.Id));
    cell.Get<Label>("Text")->SetText(CommonUtils::GetItemText(item.Id, item.Count));
}

void ShowItems(Node& cells, const Rewards::Items& items) {
    for (const Ref<Node>& cell : cells.Children()) {
        cell->SetActive(cell->Index() < items.size());
        if (cell->IsOn()) ShowItem(*cell, items[cell->Index()]);
    }
}

void FlyItems(Node& cells, const Rewards::Items& items) {
    RewardFlight flight{.From = cells.Position().Flat()};
    for (const Ref<Node>& cell : cells.Children()) flight.FromEach.push_back(cell->Position().Flat());
    Rewards::Fly(items, flight);
}

void KeepTimeLeft(Label& label) {
    Countdown::Start(label, [] { return RecallModel::Instance().GetEventLeftTime(); });
}

}  // namespace RecallViews
