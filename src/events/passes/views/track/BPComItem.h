#pragma once
#include "events/passes/views/PassWidget.h"

namespace BattlePass {

// One reward of one route on one track: its picture, its status, its tip and its claim. The list binds it anew as it
// scrolls, so whatever outlasts a tap remembers the route, not the widget.
class BPComItem : public PassWidget {
public:
    using PassWidget::PassWidget;

    void Init(Row<BPRoute> route, BpStatus track, bool hideStatus = false);
    void GetReward(bool byAd);
    Routine OnStatusChangeToGolden();
    Routine OnStatusChangeByLevel();

private:
    void OnCreate() override;
    void UpdateInfo();
    void ShowPreset();
    void ShowReward();
    void Play(const std::string& state);
    RouteStatus Status(bool viewedStatus, bool viewedLevel) const;

    void OnClick();
    void ClaimByAdvert();
    void ShowTip(const char* key);
    void OnClaimed(const BaseEvent& event);

    Row<BPRoute> _route;
    BpStatus _track = BpStatus::Normal;
    bool _hideStatus = false;
    RouteItemInfo _reward;
    Color _countColor;  // the template's
};

}  // namespace BattlePass
