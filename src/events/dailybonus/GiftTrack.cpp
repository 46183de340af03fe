/*
 * Shows the progress through the thirty steps and answers clicks on the boxes with a bubble of
 * their contents. Show sets everything at once from the model, while a new step is played by the
 * window as SendTrail, Grow, Glitter if a box was paid, and Settle. The model must take the step
 * between SendTrail and Grow, because the first counts it in advance and the second reads it back.
 * The progress kept here serves the bubble and the bar, while the check marks are read from the
 * model.
 */
#include "events/dailybonus/GiftTrack.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "events/dailybonus/DailyBonusModel.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/Rewards.h"
#include "player/flights/EffectFly.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace DailyBonus {

// Ascending steps whose index names the scene node: step 15 is at index 2 and so belongs to
// Node02. A change here needs matching nodes, and boxes in the config for the same steps.
static constexpr int BoxSteps[] = {2, 8, 15, 22, 30};

static float PartOfTrack(int step) { return float(step) / DailyBonusModel::DailyDays; }

// Gives null for a step without a box. That includes the 0 with which NextGift says that no box is
// left, so callers can pass its answer straight in.
Ref<Node> GiftTrack::NodeAt(int step) const {
    auto found = std::ranges::find(BoxSteps, step);
    return found == std::end(BoxSteps) ? nullptr : Host().Find(Format("Node0{0}", int(found - BoxSteps)));
}

void GiftTrack::OnCreate() {
    for (int step : BoxSteps) _window.BindClick(NodeAt(step), {this, [this, step](Node&) { ShowTip(step); }}, false);
}

void GiftTrack::Show() {
    _realProgress = DailyBonusModel::GiftProgress();
    Host().Get<Slider>("Progressbar")->SetValue(PartOfTrack(_realProgress));
    BarEffect().SetActive(false);
    Bubble().SetActive(false);
    MarkBoxes();
}

void GiftTrack::MarkBoxes() {
    for (int step : BoxSteps) {
        // The second step's box can be behind the progress and yet unpaid. At progress 9 with that
        // gift outstanding, box 8 gets its check mark while box 2 keeps its day count.
        bool isOwed = step == DailyBonusModel::SecondDay && !DailyBonusModel::SecondeDayGift();
        bool isGot = step <= DailyBonusModel::GiftProgress() && !isOwed;
        NodeAt(step)->Find("CheckMark")->SetActive(isGot);
        NodeAt(step)->Find("DayCountGroup")->SetActive(!isGot);
    }
}

// --- What a box holds -----------------------------------------------------------------------------------------------

Node& GiftTrack::RewardCell(size_t index) {
    // Cells are kept and reused from one tip to the next, and the list grows by one at most, so
    // indices must be asked for in order from 0.
    if (index == _rewardCells.size()) _rewardCells.push_back(Bubble().Find("RewardCell")->CopyTo(Bubble()));
    return *_rewardCells[index];
}

void GiftTrack::ShowTip(int step) {
    constexpr float tailOffset = 36, seconds = 5;
    Ref<Node> node = NodeAt(step);
    if (!node) return;
    PlayClickSound();
    auto box = DailyBonusModel::BoxAt(step);
    if (!box) return;
    // A box already reached has no tip. Past this line the difference is at least 1: with progress
    // 7, box 8 is announced as 1 day away.
    if (_realProgress >= step) return Ferrunkit::DebugUtil::Log("Day30>> 点击无效{0}/{1}", _realProgress, step);

    Node& bubble = Bubble();
    bubble.SetActive(true);
    bubble.SetLocalPosition({node->LocalPosition().X - tailOffset, bubble.LocalPosition().Y, 0});
    bubble.Get<Label>("TitleText")->SetText(Localized("UI_dailybonus_tips", step - _realProgress));

    // A previous box may have held more rewards, so all cells go off before the needed ones come
    // back on.
    for (auto& cell : _rewardCells) cell->SetActive(false);
    size_t shown = 0;
    for (auto [item, count] : Rewards::Of(box->Bonus, box->BonusNum)) {
        Node& cell = RewardCell(shown++);
        cell.SetActive(true);
        cell.Get<Image>("IconImage")->SetSprite(HotelItemModel::GetItemSprite(item));
        cell.Get<Label>("CountText")->SetText(CommonUtils::GetItemText(item, count));
    }
    // The timer of an earlier tip has to go, or it would hide this one too soon: after clicks at 0
    // and 4 seconds the bubble should close at 9, not at 5.
    _bubbleGoes.Kill();
    _bubbleGoes = Tween::Call(seconds, {this, [this] { Bubble().SetActive(false); }});
}

// --- A step ---------------------------------------------------------------------------------------------------------

void GiftTrack::SendTrail(Vec2 from) {
    constexpr float scatter = 0.5f;
    // The model takes the step only after the flight, so it is counted here already. With 7 steps
    // taken, a click on box 15 during the flight says 7 days, not 8. It is set before the effect
    // is loaded, so a missing effect doesn't lose it.
    _realProgress = DailyBonusModel::GiftProgress() + 1;
    auto trail =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/HotelEffects/vfx_Trail_30Bouns_0");
    if (!trail) return;

    Random& random = Random::Instance();
    Vec2 to = BarEffect().Position().Flat(), way = to - from;
    Vec2 start = from + Vec2{random.Range(-scatter, scatter), random.Range(-scatter, scatter)};
    // The middle point of the curve is a random share of the way, added to the origin. For a way
    // of (10, 4) it lies -6 to 6 across and 0.8 to 3.6 along the height.
    Vec2 bend = from + Vec2{way.X * random.Range(-0.6f, 0.6f), way.Y * random.Range(0.2f, 0.9f)};
    EffectFly& flight = trail->MakeIn(_window.Host()).Add<EffectFly>();
    flight.FeedbackEffectRes = "vfx_Feedback_003";
    flight.FeedBackSound = "sfx_ui_Common_Item_down";
    flight.InitData(nullptr, {start, bend, to, FlightSeconds}, {});
}

Tween GiftTrack::Grow() {
    constexpr float seconds = 1;
    BarEffect().SetActive(true);
    BarEffect().Get<Animator>()->Play("vfx_Progressbar_01_appear");
    // This needs the model to have taken the step already. The bar still holds the old value, so
    // from step 14 to 15 it runs from about 0.47 to 0.5.
    _realProgress = DailyBonusModel::GiftProgress();
    Slider& bar = *Host().Get<Slider>("Progressbar");
    return CommonUtils::DoProgressJump(bar, bar.Value(), PartOfTrack(_realProgress), seconds);
}

void GiftTrack::Glitter(int step) {
    if (!NodeAt(step)) return;
    Node& glitter = *NodeAt(step)->Find("RewardBox/vfx_glitter");
    // Switching it off first makes the switch-on a real change even when the effect was left on by
    // an earlier box.
    glitter.SetActive(false);
    glitter.SetActive(true);
}

void GiftTrack::Settle() {
    BarEffect().Get<Animator>()->Play("vfx_Progressbar_01_disappear");
    if (auto next = NodeAt(DailyBonusModel::NextGift())) {
        next->Get<Animator>("RewardBox")->Play("30Bouns_RewardBox_shake");
    }
}

}  // namespace DailyBonus
