/*
 * Plays a round's eggs: opening, closing, shuffling and the click that picks one. _layout ties
 * places to child indices, with the prize at place 0 and the empty egg at place 3. Open rebuilds
 * it through Arrange, so it has to run before the other animations. AskForPick lets one click
 * through to _onPick, and a later Open with that egg swaps the drawn outcome under it: the draw
 * decides, not the click.
 */
#include "events/egghunt/EggGroup.h"

#include <algorithm>
#include <numeric>

#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "events/egghunt/ItemCell.h"
#include "events/egghunt/Model.h"

namespace Easter2022 {

void EggGroup::OnCreate() {
    for (int egg = 0; egg < int(Host().ChildCount()); ++egg) {
        Host().Child(egg).Get<Button>()->Clicked.Add({this, [this, egg] { OnClickEgg(egg); }});
    }
}

void EggGroup::OnClickEgg(int egg) {
    if (!_canClickEgg) return Ferrunkit::DebugUtil::Log("Easter2022 EasterEgg Click Repeat！");
    // In a revive child 3 isn't in the layout; a click on it is ignored and doesn't use up the
    // pick.
    if (std::ranges::count(_layout, egg) == 0) return;
    _canClickEgg = false;
    _onPick(egg);
}

void EggGroup::Arrange(int picked) {
    Model& model = Model::Instance();
    // SettleRound rewrites IsFaildView, so the number of eggs depends on whether the round has
    // been settled yet.
    _layout.resize(model.GetData().IsFaildView ? RewardsInRound : RewardsInRound + 1);
    std::iota(_layout.begin(), _layout.end(), 0);
    Random::Instance().Shuffle(_layout);
    if (picked != NoPick) {
        size_t place = model.GetData().IsFaild ? _layout.size() - 1 : PrizePlace;
        // With {1, 3, 2, 0} and egg 2 picked, a win gives {2, 3, 1, 0} and a failure {1, 3, 0, 2}.
        // The picked egg must be in the layout, which OnClickEgg ensures.
        std::swap(*std::ranges::find(_layout, picked), _layout[place]);
    }
    auto rewards = model.RoundRewards();
    for (size_t place = 0; place < rewards.size(); ++place) ShowItem(*AnchorAt(place), rewards[place]);
}

Ref<Node> EggGroup::AnchorAt(size_t place) const {
    return place < _layout.size() ? EggAt(place).Find("RewardItem") : nullptr;
}

void EggGroup::PlayShells(const char* filled, const char* empty, bool loop) {
    for (size_t place = 0; place < _layout.size(); ++place) {
        // Three eggs have no place 3, so in a revive they all play the filled state.
        EggAt(place).Get<FigureGraphic>("Root")->Play(place == EmptyPlace ? empty : filled, loop);
    }
}

void EggGroup::PlayRewards(const char* state) {
    for (size_t place = 0; place < RewardsInRound; ++place) {
        AnchorAt(place)->SetActive(true);
        AnchorAt(place)->Get<Animator>()->Play(state);
    }
}

void EggGroup::ShowOnEach(const char* part, bool shown) {
    // Goes over the children and not the layout, so the egg left out of a revive is reset too.
    for (const Ref<Node>& egg : Host().Children()) egg->Find(part)->SetActive(shown);
}

Routine EggGroup::Open(int picked) {
    constexpr float crackSeconds = 0.6f, riseSeconds = 0.2f, lookSeconds = 0.4f;
    Host().SetActive(true);
    Arrange(picked);
    for (const char* part : {"arrowTip", "RewardItem", "vfx_BG"}) ShowOnEach(part, false);
    GetComponent<Animator>()->JumpToEnd("GiftBonus" + std::to_string(_layout.size()));
    if (picked != NoPick && !Model::Instance().GetData().IsFaild) EggAt(PrizePlace).Find("vfx_BG")->SetActive(true);
    PlayShells("open_empty", "open", false);
    co_await Seconds(crackSeconds);

    PlayRewards("appear");
    co_await Seconds(riseSeconds);
    PlayShells("idle_empty", "idle2", true);
    co_await Seconds(lookSeconds);
}

Routine EggGroup::Close() {
    constexpr float leadSeconds = 0.1f, shutSeconds = 0.8f;
    ShowOnEach("vfx_BG", false);
    PlayShells("close_empty", "close", false);
    co_await Seconds(leadSeconds);
    PlayRewards("disappear");
    co_await Seconds(shutSeconds);
}

Routine EggGroup::Shuffle() {
    constexpr float restSeconds = 0.1f, seconds = 1.5f;
    co_await Seconds(restSeconds);
    // The same state for both kinds, so the empty egg doesn't stand out.
    PlayShells("idle", "idle", true);
    GetComponent<Animator>()->Play("random" + std::to_string(_layout.size()));
    co_await Seconds(seconds);
}

void EggGroup::AskForPick() {
    ShowOnEach("arrowTip", true);
    _canClickEgg = true;
}

Routine EggGroup::Disappear() {
    constexpr float seconds = 0.5f;
    PlayShells("disappear", "disappear", false);
    co_await Seconds(seconds);
    Host().SetActive(false);
}

}  // namespace Easter2022
