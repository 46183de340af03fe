#pragma once
#include "events/common/views/EventWindow.h"

namespace EventConsume {

class ConsumeCell;
class Model;

// The tasks of either event, side by side.
class UIMain : public Activity::EventWindow {
private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override;

    Model& Spending() const;
    void MakeCells();
    void RefreshUI();
    void OnClickCellGo();

    std::vector<Ref<ConsumeCell>> _cells;
};

}  // namespace EventConsume
