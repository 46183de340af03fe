#pragma once
#include "events/common/rank/BoardWindow.h"
#include "events/cooking/CookingModel.h"

namespace MarchCooking2022 {

class UIRankProgress;

// The board of the cooks. The chests of the goals that the player has reached since the last visit open one by one.
class UIRankComMain : public Activity::BoardWindow {
public:
    static constexpr const char* Path = "EventMarchCooking2022/UIRank";
    static void Open() { Model::Instance().Open<UIRankComMain>(Path); }

private:
    using Entries = std::vector<::Rank::AIRuntimeProperty>;

    void Bind() override;
    void Show(const Args& args) override;

    int RowCount() const override { return int(_rows.size()); }
    int OwnIndex() const override;
    int CurrentIndex() const override;
    void ShowRow(RankedCell& cell, int index) override;
    void AcceptRank() override;
    Routine PayRewards() override;
    void OnPresented() override { Model::Instance().OnRankChanged(); }

    Ref<UIRankProgress> _progress;
    Entries _rows;  // as they are shown
    Entries _live;  // as they were when it opened
};

}  // namespace MarchCooking2022
