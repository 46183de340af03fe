#pragma once
#include "events/passes/views/PassWidget.h"

// The buttons that lead to what a pass sells.
namespace BattlePass {

// Leads to the shop of the pass, until the golden pass is bought or play is over.
class BPComBuyGolden : public PassWidget {
public:
    using PassWidget::PassWidget;

private:
    void OnCreate() override;
    void OnEnable() override { UpdateState(); }
    void UpdateState();
    void OnClick();
};

// The badge of the special offer. It is there only while one runs.
class BPComSpecialOffer : public PassWidget {
public:
    using PassWidget::PassWidget;
    static Ref<Node> Create(Node& parent, BattlePassModel& model);  // one by itself, as the first child

private:
    void OnCreate() override;
    void UpdateTime();
    void OnClick();
};

}  // namespace BattlePass
