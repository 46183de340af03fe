#pragma once
#include "engine/scene/Component.h"
#include "events/common/offers/Offers.h"

namespace Activity {

// The widget that a LevelWidget describes, on a template made from UI/EventLooks/Widget. Beside a result it counts up
// what the level has brought.
class ProgressWidget : public Component {
public:
    ProgressWidget(LevelWidget widget, LevelVisit visit) : _widget(std::move(widget)), _visit(visit) {}

private:
    void OnCreate() override;
    void OnEnable() override;
    Routine CountUp();
    bool IsAtGoal() const { return _progress.IsOver || (_progress.Goal > 0 && _progress.Now >= _progress.Goal); }
    void ShowText(int count);
    void ShowCount(double count);
    void ShowBar(double part);
    void ShowEnd();
    void OnTap();

    LevelWidget _widget;
    LevelVisit _visit;
    WidgetProgress _progress;
    bool _counts = false;  // it hasn't yet
};

}  // namespace Activity
