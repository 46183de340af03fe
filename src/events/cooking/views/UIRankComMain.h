#pragma once
#include "events/common/views/EventWindow.h"
#include "events/cooking/CookingModel.h"
#include "ui/lists/RankedList.h"

namespace MarchCooking2022 {

class UIRankProgress;

// The board. The player's row moves from where they saw it last, the chests of the goals that they have reached since
// open one by one; only then can it be closed.
class UIRankComMain : public Activity::EventWindow, private RankAdaptor {
public:
    static constexpr const char* Path = "EventMarchCooking2022/UIRank";
    static void Open() { Model::Instance().Open<UIRankComMain>(Path); }

    UIRankComMain() : EventWindow(Model::Instance()) {}

private:
    using Entries = std::vector<::Rank::AIRuntimeProperty>;

    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override { StartRoutine(Present()); }
    void OnEventEnd() override;

    int RowCount() const override { return int(_rows.size()); }
    int OwnIndex() const override;
    void ShowRow(RankedCell& cell, int index) override;

    Routine Present();
    Routine MoveOwnRow();
    void AcceptRank();
    void CloseTips();

    Ref<RankedList> _list;
    Ref<UIRankProgress> _progress;
    Ref<Node> _close;
    Entries _rows;  // as they are shown
    Entries _live;  // as they were when it opened
};

}  // namespace MarchCooking2022
