/*
 * Lets the player browse the pictures of the current group and start one. SetUp reads the group,
 * fills the row of chests and picks a layout, and SetLevelData then shows the picture at _index.
 * Tick keeps the clocks going and runs SetUp again when the event closes or the group runs out.
 * SetUp can therefore run many times on one window, and its steps reuse the nodes and records that
 * they find.
 */
#include "events/coloring/views/UIMainSelectLevel.h"

#include "engine/ui/Graphic.h"
#include "events/coloring/Model.h"
#include "events/coloring/views/Popups.h"
#include "events/coloring/views/Studio.h"
#include "events/coloring/views/UIColorLevelReward.h"
#include "events/coloring/views/UIColorRendering.h"
#include "events/coloring/views/UIMainGaming.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace EventColor {

constexpr const char* RewardRow = "Root/BottomGroup/Awards";

WINDOW_CLASS_AT(UIMainSelectLevel, UIMainSelectLevel::Path)

void UIMainSelectLevel::Open() {
    if (!Model::Instance().IsActivityActive()) return Studio::Leave();
    Studio::Enter();
    Model::Instance().Open<UIMainSelectLevel>(Path);
}

Ref<UIMainSelectLevel> UIMainSelectLevel::Get() { return UIManager::Instance().GetUIWindow<UIMainSelectLevel>(Path); }

// The guide's target is the first chest of the row; without pictures there is none, as the row is
// then hidden or not yet filled.
Ref<Node> UIMainSelectLevel::GetFristRewardBox() const {
    return _groupLevel.empty() ? nullptr : Ref<Node>(FindObj(RewardRow)->Child(0));
}

void UIMainSelectLevel::Bind() {
    BindTopBar();
    Part("PicBG/GameImage").Add<UIColorRendering>();
    OnButton("Root/BottomGroup/CloseButton", {this, &UIMainSelectLevel::GoHome});
    OnButton("Root/ContentGroup/TabLeft", [this] { Turn(-1); });
    OnButton("Root/ContentGroup/TabRight", [this] { Turn(1); });
    OnButton("Root/ContentGroup/btnSelect", {this, &UIMainSelectLevel::OnStartLevel});
}

void UIMainSelectLevel::Show(const Args&) {
    _model.ReportFirst(BIType::PopMain);
    ShowPigment();
    // SetUp may return early to wait for files, and the window then keeps this layout, which has
    // no picture, tabs or start button.
    SetLayout(Layout::Waiting);
    SetUp();
}

// On false the caller has to stop. When the files have come, the callback begins SetUp again from
// the start.
bool UIMainSelectLevel::HasFiles() {
    if (_model.IsActivityResAllDownloaded()) return true;
    auto onFinish = [this](bool haveCome) {
        if (haveCome) SetUp();
    };
    UIDownload::Open(&Studio::Leave, {this, onFinish});
    return false;
}

void UIMainSelectLevel::SetUp() {
    _groupLevel = Model::GetGroupLevel(_model.GetCurrentGroup());
    // Once the event is no longer open, the window is set up without asking for files;
    // OnStartLevel still asks for them.
    if (_model.IsActivityOpened() && !HasFiles()) return;
    // The order matters: SetLayout leads to SetLevelData, which needs the index from ReadGroup and
    // marks the chosen chest among those that SetRewardGroup has made.
    ReadGroup();
    SetRewardGroup();
    SetLayout(LayoutNow());
    if (_groupLevel.empty()) return;
    TopUpForGuide();
    StartRoutine(Model::CheckDoGuide(Model::Guide2));
}

// The cases are tried in order, so a closed event is Finished even if its group could still run.
// When the group has ended, RunOut needs another group to come and no picture left; one picture
// left gives Finished.
UIMainSelectLevel::Layout UIMainSelectLevel::LayoutNow() const {
    if (_groupLevel.empty() || !_model.IsActivityOpened()) return Layout::Finished;
    if (_model.IsSubActivityOpen) return Layout::Running;
    return _model.HasNextGroup() && !_model.HasPicturesLeft() ? Layout::RunOut : Layout::Finished;
}

void UIMainSelectLevel::TopUpForGuide() {
    const Base& base = *Model::ConfigBase();
    // Only raises the stock: with a default of 100, 30 becomes 100, while 120 stays.
    if (!Model::CanDoGuide(Model::Guide2) || _model.Pigment() >= base.DefaultPigments) return;
    HotelItemModel::Instance().SetItemNumber(base.CurrencyTypeId, base.DefaultPigments);
    ShowPigment();
}

// The first picture is always open, and the one that the player is on is shown.
void UIMainSelectLevel::ReadGroup() {
    if (_groupLevel.empty()) return;
    StorageEventColor& record = _model.GetData();
    auto current = std::ranges::find(_groupLevel, record.CurrentLevel.Get(), [](auto& level) { return level->Id; });
    // With ids 11, 12 and 13, a stored 12 gives index 1. A stored id from another group isn't
    // found, so the index is 0 and the record becomes 11.
    _index = current == _groupLevel.end() ? 0 : int(current - _groupLevel.begin());
    record.CurrentLevel = _groupLevel[_index]->Id;
    // Looked up first, as SetUp comes here repeatedly and would add the id again.
    if (!record.UnLockLevel.Contains(_groupLevel[0]->Id)) record.UnLockLevel.Add(_groupLevel[0]->Id);
}

void UIMainSelectLevel::SetRewardGroup() {
    Node& row = *FindObj(RewardRow);
    row.SetActive(true);
    while (row.ChildCount() < _groupLevel.size()) row.Child(0).CopyTo(row);
    // Chests beyond the group are hidden, not removed: with five in the row and three pictures,
    // the last two are off until a larger group needs them.
    for (size_t i = 0; i < row.ChildCount(); ++i) {
        row.Child(i).SetActive(i < _groupLevel.size());
        if (i < _groupLevel.size()) row.Child(i).GetOrAdd<UIColorLevelReward>().Init(_groupLevel[i]);
    }
}

void UIMainSelectLevel::SetLayout(Layout layout) {
    _layout = layout;
    bool canBrowse = layout == Layout::Running || layout == Layout::RunOut;
    for (const char* button : {"TabLeft", "TabRight"}) Part(button).SetActive(canBrowse);
    Part("btnSelect").SetActive(layout != Layout::Waiting && !_groupLevel.empty());
    Part("CountDown").SetActive(layout == Layout::Running);
    // Off for every layout at first; SetLevelData turns it on again if the shown picture is
    // locked.
    Part("Lock").SetActive(false);
    Part("Lock/Next").SetActive(layout == Layout::RunOut);
    Part("AllFinished").SetActive(layout == Layout::Finished);
    const char* canPaint = _model.IsActivityOpened() ? "UI_color_still_open" : "UI_color_last_day";
    Part("AllFinished/Text")
        .Get<Label>()
        ->SetText(Localized(_model.HasPicturesLeft() ? canPaint : "UI_color_all_finished"));
    FindObj("Root/BottomGroup/Description")->SetActive(layout == Layout::Running && _model.HasUseForPigment());
    ShowTimeLeft();
    if (layout != Layout::Waiting && !_groupLevel.empty()) SetLevelData();
}

void UIMainSelectLevel::Turn(int by) {
    // Stops at both ends. The tabs are shown only in layouts that LayoutNow gives to a group with
    // pictures, so the upper bound isn't below zero.
    _index = std::clamp(_index + by, 0, int(_groupLevel.size()) - 1);
    SetLevelData();
}

void UIMainSelectLevel::SetLevelData() {
    int levelId = _groupLevel[_index]->Id;
    // RunOut locks every picture, even those unlocked before. In Finished a locked picture shows
    // no lock, but its start button is still off.
    bool isLocked = _layout == Layout::RunOut || !_model.GetData().UnLockLevel.Contains(levelId);
    Part("TabLeft").Get<Button>()->SetInteractable(_index > 0);
    Part("TabRight").Get<Button>()->SetInteractable(_index + 1 < int(_groupLevel.size()));
    // Each turn begins the replay of the newly shown picture, and Init stops the one before.
    Part("PicBG/GameImage").Get<UIColorRendering>()->Init(levelId);
    Part("Lock").SetActive(isLocked && _layout != Layout::Finished);
    Part("Lock/Text").SetActive(_layout == Layout::Running);
    Part("btnSelect").Get<Button>()->SetInteractable(!isLocked);
    Part("btnSelect/Text")
        .Get<Label>()
        ->SetText(Localized(_model.IsClaimed(levelId) ? "UI_color_view" : "UI_color_paint"));
    Node& row = *FindObj(RewardRow);
    for (size_t i = 0; i < row.ChildCount(); ++i) row.Child(i).Find("Chosen")->SetActive(int(i) == _index);
}

void UIMainSelectLevel::ShowTimeLeft() {
    Part("CountDown/TimerGroup/Time").Get<Label>()->SetText(CommonUtils::FormatLongToTimeStr(_model.GetLeftTime()));
    Part("Lock/Next/TimerGroup/Time").Get<Label>()->SetText(_model.GetActivityLeftTimeString());
}

void UIMainSelectLevel::Tick(float seconds) {
    constexpr float interval = 0.25f;  // so that no second is skipped
    // Time is added only in Running and RunOut, as the other layouts return before the sum. Frames
    // of 0.1 seconds give a check on the third.
    if (_layout == Layout::Waiting || _layout == Layout::Finished || (_sinceCheck += seconds) < interval) return;
    _sinceCheck = 0;
    ShowTimeLeft();
    if (!_model.IsActivityActive()) return;  // it is on its way home
    // After the event has closed, SetUp gives Finished, and the first test above then keeps this
    // from running again.
    if (!_model.IsActivityOpened() || (_layout == Layout::Running && _model.HasGroupRunOut())) SetUp();
}

void UIMainSelectLevel::OnStartLevel() {
    // The id is copied into the callback, which then needs nothing from this window.
    if (HasFiles()) MakeWayFor([levelId = _groupLevel[_index]->Id] { UIMainGaming::Open(levelId); });
}

}  // namespace EventColor
