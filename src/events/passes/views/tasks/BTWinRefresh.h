#pragma once
#include "events/passes/engine/BattleTaskModel.h"
#include "events/passes/views/shop/PassPopups.h"

namespace BattleTask {

// Swaps a daily task for another, for diamonds or an advert.
class BTWinRefresh : public BattlePass::PassPopup {
public:
    static void Open(BattleTaskModel& model, int taskId);

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnClickConfirm();
    void OnClickAdvert();

    Ref<BattleTaskModel> _tasks;
    int _taskId = NoTask;
};

bool OffersVideo(int placement);  // analytics hear of a yes

}  // namespace BattleTask
