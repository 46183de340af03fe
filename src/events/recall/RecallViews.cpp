/*
 * Starts the reward flights for the welcome's windows and keeps a label counting down to the
 * event's end.
 */
#include "events/recall/RecallViews.h"

#include "engine/ui/Graphic.h"
#include "events/recall/RecallModel.h"
#include "ui/widgets/Countdown.h"

namespace RecallViews {

void FlyItems(Node& cells, const Rewards::Items& items) {
    RewardFlight flight{.From = cells.Position().Flat()};
    // Read at once, so the cells must still be in place when this is called.
    for (const Ref<Node>& cell : cells.Children()) flight.FromEach.push_back(cell->Position().Flat());
    Rewards::Fly(items, flight);
}

void KeepTimeLeft(Label& label) {
    Countdown::Start(label, [] { return RecallModel::Instance().GetEventLeftTime(); });
}

}  // namespace RecallViews
