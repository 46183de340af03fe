#include "events/consume/UIMain.h"

#include "events/common/views/CommonWindows.h"
#include "events/consume/ConsumeCell.h"
#include "save/Save.h"

namespace EventConsume {

Model& UIMain::Spending() const { return static_cast<Model&>(Event()); }

void UIMain::Bind() {
    OnButton("Root/HelpButton", [this] { Activity::HelpWindow::Open(Event(), Spending().WindowPath("UIHelp")); });
}

void UIMain::Show(const Args&) {
    Spending().SendBI("GAME_EVENT_ACTIVITY_POP_SHOW");
    if (_cells.empty()) MakeCells();
    RefreshUI();
    AddEvent(EventEnum::EventConsumeRefresh, {this, &UIMain::RefreshUI});
}

void UIMain::OnAppeared() { Spending().BeginGuide(Spending().Kind.GuideStep); }

void UIMain::MakeCells() {
    constexpr float cellsThatFit = 3;
    Node &group = *FindObj("Root/MidGroup"), &pattern = *group.Find("Task");
    for (int itemId : Spending().GetData().Info.Keys()) {
        Node& cell = pattern.CopyTo(group);
        cell.Name += std::to_string(_cells.size());
        _cells.push_back(cell.Add<ConsumeCell>(Spending(), itemId, Action{this, &UIMain::OnClickCellGo}));
    }
    pattern.SetActive(false);
    group.SetLocalScale(cellsThatFit / std::max(float(_cells.size()), cellsThatFit));
}

void UIMain::RefreshUI() {
    for (const Ref<ConsumeCell>& cell : _cells) cell->Refresh();
}

void UIMain::OnClickCellGo() {
    PlayClickSound();
    Spending().Kind.Go();
    DismissNow();
}

}  // namespace EventConsume
