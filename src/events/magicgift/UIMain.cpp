/*
 * Shows the growing gift with its bar, contents and price, and plays the progress made since the
 * player last looked. Show first draws the progress seen before, then PrepareAnimationData splits
 * the way to the present one into steps, a step for each gift level crossed and one for the rest.
 * PlaySliderAnimation takes these from _steps one by one and redraws the gift after each. A
 * successful purchase closes the window through an event.
 */
#include "events/magicgift/UIMain.h"

#include "engine/motion/Figure.h"
#include "engine/scene/Clock.h"
#include "events/magicgift/MagicGiftModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/widgets/CountTo.h"

namespace Activity::MagicGift {

WINDOW_CLASS_AT(UIMain, UIMain::Path)

UIMain::UIMain() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

void UIMain::Open() { Model::Instance().Open<UIMain>(Path); }
void UIMain::Close() { UIManager::Instance().CloseWindow(Path, true); }

void UIMain::Bind() {
    _bar = GetItem<Slider>("Root/Left/SliderProgress");
    _barText = GetItem<Label>("Root/Left/SliderProgress/Text");
    _gift = GetItem<FigureGraphic>("Root/Left/GiftLevel/Giftossa");
    // The cell already in the layout is the first one and the pattern that ShowRewards copies, so
    // _cells must not become empty.
    _cells = {FindObj("Root/Right/AwardGroup/UIMagicGiftBundleCell")};
    OnButton("Root/Right/btnBuy", {this, &UIMain::OnBuyClick});
}

void UIMain::AddEventListener() {
    AddEvent(EventEnum::MagicGiftPurchaseSuccess, {this, [this](const BaseEvent&) { DismissNow(); }});
}

void UIMain::Show(const Args&) {
    GetItem<Label>("Root/Right/btnBuy/Text")->SetText(_model.PriceString());
    // The order matters: the old progress is drawn and the steps are worked out from it before
    // Shown replaces it. With Shown first, seen and present progress would be equal and nothing
    // would climb.
    RefreshProgress(_model.ProgressViewed());
    PrepareAnimationData();
    // A climb still running from an earlier Show would take steps from the same queue.
    _climb.Stop();
    _climb = StartRoutine(PlaySliderAnimation());
    _model.Shown();
    _model.Report(OpsAction::Play);
}

void UIMain::OnBuyClick() {
    constexpr double pause = 1;  // seconds between two purchases
    double now = Clock::Instance().Time();
    // Taps are ignored while steps are still waiting, and for a second after a purchase was
    // started.
    if (now < _nextBuyTime || !_steps.empty()) return;
    _nextBuyTime = now + pause;
    _model.Purchase();
}

// --- The gift at some progress --------------------------------------------------------------------------------------

void UIMain::RefreshProgress(int progress) {
    int level = _model.GetGiftLevel(progress);
    bool isGrown = _model.IsMaxLevel(level);
    if (isGrown) {
        _bar->SetValue(1);
        _barText->SetText("");
    } else {
        ShowBar(_model.GetProgressForShow(progress), _model.GetMaxProgress(progress));
    }
    FindObj("Root/Left/Growing")->SetActive(!isGrown);
    FindObj("Root/Left/Grown")->SetActive(isGrown);
    _gift->Play(Format("Lv{0}_Idle", level), true);
    ShowRewards(progress);
}

void UIMain::ShowBar(double points, int max) {
    // Points may be fractions while the bar is counting: 2.6 of 4 fills it to 0.65, while the text
    // cuts it to 2/4.
    _bar->SetValue(float(points / max));
    _barText->SetText(Format("{0}/{1}", int(points), max));
}

void UIMain::ShowRewards(int progress) {
    const RewardRow& row = _model.GetRewards(progress);
    GetItem<Label>("Root/Right/Discount/Text")->SetText(row.Discount);
    GetItem<Label>("Root/Right/Count/Text")->SetText(Format("x{0}", row.ItemCount[0]));

    // The first item is shown by the large count, the others in cells. Four items need three
    // cells; if two items follow, the spare cells are hidden and kept. ReadTables has made sure
    // that there is a first item.
    size_t others = row.ItemId.size() - 1;
    while (_cells.size() < others) _cells.push_back(_cells[0]->CopyTo(*FindObj("Root/Right/AwardGroup")));
    for (size_t i = 0; i < _cells.size(); ++i) {
        _cells[i]->SetActive(i < others);
        if (i >= others) continue;
        int id = row.ItemId[i + 1];
        _cells[i]->Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(id));
        _cells[i]->Get<Label>("Text")->SetText(CommonUtils::GetItemText(id, row.ItemCount[i + 1]));
    }
}

// --- Its climb ------------------------------------------------------------------------------------------------------

void UIMain::PrepareAnimationData() {
    _steps.clear();
    int seen = _model.ProgressViewed(), now = _model.GameProgress();
    if (seen >= now) return;
    int start = _model.GetProgressForShow(seen);
    for (int level = _model.GetGiftLevel(seen); level < _model.GiftLevel(); ++level) {
        int max = _model.GetMaxProgressByLevel(level);
        // With thresholds 0, 3, 7, going from 1 to 5 gives the step 1 to 3 of 3, then 0 to 2 of 4.
        // The exchange makes every step after the first start at 0.
        _steps.push_back({std::exchange(start, 0), max, max, _model.GetProgressByLevel(level)});
    }
    _steps.push_back({start, _model.GetProgressForShow(now), _model.GetMaxProgress(now), now});
}

Routine UIMain::PlaySliderAnimation() {
    constexpr float pointsPerSecond = 1;
    while (!_steps.empty()) {
        // A copy, because the entry is removed from the queue before the routine waits and the
        // values are needed afterwards.
        const AnimationData step = _steps.front();
        _steps.pop_front();
        Delegate<void(double)> show = [this, max = step.Max](double points) { ShowBar(points, max); };
        // The last step has no length when the progress stands exactly on a threshold; it then
        // only redraws the gift.
        if (step.End > step.Start) {
            co_await CountTo(step.Start, step.End, float(step.End - step.Start) / pointsPerSecond, show);
        }
        // A full bar means a climb. The step's progress is the threshold itself, so it already
        // yields the new level: 3 gives level 2 and the animation Lv1_Lv2.
        if (step.End == step.Max) {
            int level = _model.GetGiftLevel(step.Progress);
            std::string growing = Format("Lv{0}_Lv{1}", level - 1, level);
            show(step.End);
            _gift->Play(growing, false);
            co_await Seconds(_gift->Length(growing));
        }
        // Only now do the rewards and the idle animation change to the new level, after the growth
        // has played out.
        RefreshProgress(step.Progress);
    }
}

}  // namespace Activity::MagicGift
