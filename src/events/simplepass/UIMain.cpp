/*
 * Draws the bar of wins with its chests and pays those that are due, one after another. Bind
 * repairs the saved state and builds the bar at the wins already paid; OnAppeared starts Present,
 * which moves the bar to each due chest, opens it and hands it over, then takes the bar on to the
 * present wins. While the window is open the model leaves it to Present to end the run.
 */
#include "events/simplepass/UIMain.h"

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "events/common/views/CommonWindows.h"
#include "level/ClientMgr.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/HotelUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/CountTo.h"

namespace SimplePass {

WINDOW_CLASS_AT(UIMain, UIMain::Path)

UIMain::UIMain() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

void UIMain::Open() { Model::Instance().Open<UIMain>(Path); }

void UIMain::Bind() {
    _bar = GetItem<Slider>("Root/ShowGroup/Slider");
    _cup = FindObj("Root/ShowGroup/CupGroup");
    OnButton("Root/ShowGroup/HelpButton",
             [this] { Activity::HelpWindow::Open(_model, "EventSimplePass/UISimplePassHelp"); });
    OnButton("Root/BottomGroup/PlayButton", {this, &UIMain::OnClickPlay});
    OnButton("Root/BottomGroup/OKButton", [this] { Dismiss(); });
    // Has to come before the layout, because the cups and the bar are set from the paid count.
    RepairProgress();
    LayOutBar();
    UpdatePlayButton();
    _model.Report(Activity::OpsAction::Play);
}

void UIMain::RepairProgress() {
    // A paid count above the wins, which the cheats can produce, would show chests as claimed that
    // were never reached.
    if (_model.WinsViewed() <= _model.Wins()) return;
    Ferrunkit::DebugUtil::LogError("领奖进度大于实际进度;ProgressViewed:{0},Progress:{1}", _model.WinsViewed(),
                                   _model.Wins());
    _model.SetProgressViewed(_model.Wins());
}

void UIMain::LayOutBar() {
    Node &lines = *_bar->Host().Find("LineGroup"), &line = *lines.Find("Line");
    // Line is the pattern for one mark per win, spread evenly along the bar: of 10 wins, the third
    // sits at 0.3. The pattern itself is hidden once the copies are made.
    for (int wins = 1; wins <= _model.MaxProgress(); ++wins) {
        Vec2 place{0.5f, float(wins) / float(_model.MaxProgress())};
        line.CopyTo(lines).SetAnchors(place, place);
    }
    line.SetActive(false);
    for (const Row<Box>& box : _model.Boxes()) {
        _cells[box->Id] = UIRewardCell::Create(box, *_bar->Host().Find("BounsGroup"));
        UpdateCup(box->Id);
    }
    // Starts at the wins paid and not at those made, which leaves Present a rise to show.
    _shownWins = _model.WinsViewed();
    ShowWins(_shownWins);
}

void UIMain::ShowWins(double wins) {
    _bar->SetValue(wins > 0 && _model.MaxProgress() > 0 ? float(wins / _model.MaxProgress()) : 0);
    GetItem<Label>("Root/ShowGroup/Wins/Text")
        ->SetText(Localized("UI_simple_pass_wins", int(wins), _model.MaxProgress()));
}

void UIMain::UpdatePlayButton() {
    _isComplete = _model.IsAllRewardClaimed();
    FindObj("Root/BottomGroup/OKButton")->SetActive(_isComplete);
    FindObj("Root/BottomGroup/PlayButton")->SetActive(!_isComplete);
    FindObj("Root/BottomGroup/Done")->SetActive(_isComplete);
    FindObj("Root/BottomGroup/Desc")->SetActive(!_isComplete);
}

void UIMain::UpdateCup(int id) {
    bool isClaimed = _model.GetRewardStatus(id) == RewardBoxState::Claimed;
    // Each chest can have a piece of the cup and a shadow in its place, found by the chest's id.
    // Either may be absent, and one shows while the other is hidden.
    if (auto piece = _cup->Find(Format("Level{0}", id))) piece->SetActive(isClaimed);
    if (auto shadow = _cup->Find(Format("Levelvirtual{0}", id))) shadow->SetActive(!isClaimed);
}

void UIMain::OnClickPlay() {
    Dismiss();
    if (HotelUtils::CanPlayLevel(ClientMgr::Instance().CurLevelId())) LevelObjWindow::Open(UIWindowType::PopupTip);
}

void UIMain::OnEventEnd() {
    // With all chests paid, Present ends the run itself, and the window stays until the player
    // closes it.
    if (_isComplete) return;
    StopRoutines();  // the record may be another run's from now on
    Dismiss();
}

void UIMain::OnCloseWindow(bool) { _model.RefreshEntrances(); }

// --- Paying ---------------------------------------------------------------------------------------------------------

void UIMain::OnAppeared() {
    // The flag keeps a second Present from starting if the window appears again while chests are
    // being opened.
    if (!_isPresenting && _model.Wins() > _model.WinsViewed()) StartRoutine(Present());
}

Routine UIMain::Present() {
    _isPresenting = true;
    EnableMask(true);
    while (Row<Box> box = _model.GetRewardFirst()) co_await OpenBox(box);
    // Wins past the last due chest move the bar too: with chests at 3 and 7 and 5 wins, it stops
    // at 3 for the chest and then goes on to 5.
    co_await MoveBarTo(_model.Wins());
    // Waits until no chest is due, because any chest up to this count passes for claimed
    // afterwards.
    _model.SetProgressViewed(_model.Wins());
    _isPresenting = false;
    EnableMask(false);
    // Comes last, since it may end the run whose record the steps above still use.
    _model.EndIfAllClaimed();
}

Routine UIMain::MoveBarTo(int wins) {
    constexpr float barsASecond = 0.14f;
    if (wins <= _shownWins || _model.MaxProgress() == 0) co_return;
    Node& spark = *_bar->Host().Find("FillArea/Fill/vfx_Progressbar");
    Delegate<void(double)> show{this, &UIMain::ShowWins};
    spark.SetActive(true);
    // The time follows the distance: from 3 to 5 of 10 is 0.2 of the bar, which takes about 1.4
    // seconds at 0.14 bars a second.
    co_await CountTo(_shownWins, wins, float(wins - _shownWins) / float(_model.MaxProgress()) / barsASecond, show);
    spark.SetActive(false);
    _shownWins = wins;
    ShowWins(wins);
}

Routine UIMain::OpenBox(Row<Box> box) {
    constexpr float shakeSeconds = 1.8f, secondsAfterChest = 0.6f;
    co_await MoveBarTo(box->WinTimes);
    Ref<UIRewardCell> cell = _cells.at(box->Id);
    cell->PlayAnim("shake");
    co_await Seconds(shakeSeconds);
    cell->PlayAnim("open");
    StepAside();
    // The loop in Present relies on this to settle the chest; while it stayed due, GetRewardFirst
    // would return it again.
    _model.HandOver(std::to_string(box->Id));
    while (UIManager::Instance().GetOpenedWindowByPath(UINameConst::GiftBagWindow)) co_await NextFrame();
    cell->UpdateStatus();
    co_await Seconds(secondsAfterChest);

    ComeBack();
    // Put on again after the return, as Present is still running and more chests may follow.
    EnableMask(true);
    UpdateCup(box->Id);
    // The animation is played only when the cup has a piece for this chest.
    if (_cup->Find(Format("Level{0}", box->Id))) _cup->Get<Animator>()->Play(Format("level{0}_appear", box->Id));
    UpdatePlayButton();
}

}  // namespace SimplePass
