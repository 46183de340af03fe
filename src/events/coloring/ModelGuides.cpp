// How the player is shown from the notice to the first painted region.
#include "events/coloring/Model.h"
#include "events/coloring/views/Popups.h"
#include "events/coloring/views/UIColorLevelReward.h"
#include "events/coloring/views/UIMainGaming.h"
#include "events/coloring/views/UIMainSelectLevel.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/GuideSteps.h"
#include "ui/common/BlockInput.h"

namespace EventColor {

// The text goes in as a function instead of an id, because the guides are offered before the
// tables are there to look it up in.
static GuideStep Saying(TutorialType text, GuideStep step) {
    return std::move(step).Says([text] { return Model::GetTutorialId(text); });
}

// Gives null while the selection window isn't open. The tip has to be shown before the search,
// since the arrow that is pointed at lies inside it.
static Ref<Node> ShowFirstRewards() {
    auto window = UIMainSelectLevel::Get();
    if (!window) return nullptr;
    window->GetFristRewardBox()->Get<UIColorLevelReward>()->ShowTip();
    return In("TarvikUI/TipBox/TipBoxItems", "ImageArrowRight")();  // between the rewards and their chest
}
static void StartShownPicture() { UIMainSelectLevel::Get()->OnStartLevel(); }

void Model::OfferGuides() {
    using enum TutorialType;
    using Selection = UIMainSelectLevel;
    constexpr int unset = GuideStep::Silent;  // the tables come later
    // The two aren't symmetrical: holding takes effect at once, while freeing goes through
    // DelayClickColor and takes about half a second.
    Action holdBrush = [this] { IsCanTouchColor = false; }, freeBrush{this, &Model::DelayClickColor};

    GuideStep confirm = Press(unset, In(UINotice::Path, "ConfirmButton"))
                            .SpeaksOf(In(UINotice::Path, "Desc"))
                            .Radius(0.45f)
                            .Rests(0.5f);
    Offer(Guide{.Id = Guide1, .Window = UINotice::Path, .Steps = {Saying(T1_1, confirm)}});

    GuideStep chest = Highlight(unset, &ShowFirstRewards).Radius(1).Wider(245).Shifted({-88, -40});
    GuideStep start = Press(unset, In(&Selection::Get, &Selection::GetStartBtn))
                          .OrAnywhere()
                          .Box({340, 130})
                          .HandShifted({0.6f, 0.7f})
                          .Does(&StartShownPicture);
    Offer(Guide{.Id = Guide2, .Steps = {Saying(T2_1, chest), Saying(T2_2, start)}, .During = Activity::Phase::Both});

    // Painting is held while the picture is highlighted and comes back once the step is done.
    GuideStep picture =
        Highlight(unset, In(UIMainGaming::Path, "Root")).Box({340, 340}).Prepares(holdBrush).Does(freeBrush);
    Offer(Guide{.Id = Guide3, .Steps = {Saying(T3_1, picture)}, .During = Activity::Phase::Both});

    // This step holds the brush and doesn't free it. The farewell does that for both, so the
    // farewell has to stay last in the guide.
    GuideStep help = Press(unset, In(&UIMainGaming::Get, &UIMainGaming::HelpeBtn))
                         .OrAnywhere()
                         .Radius(0.45f)
                         .HandShifted({0.2f, -0.45f})
                         .Prepares(holdBrush);
    GuideStep farewell = Tip(unset).Prepares(holdBrush).Does(freeBrush);
    Offer(Guide{.Id = Guide4, .Steps = {Saying(T4_1, help), Saying(T4_2, farewell)}, .During = Activity::Phase::Both});
}

bool Model::CanDoGuide(GuideStepId step) { return HotelWorldGuideManager::Instance().CanDoGuide(step, 0); }

// Asks first, so that a guide which can't run doesn't block the input for nothing. The block
// covers the half second before the guide, in which a tap could otherwise change the window under
// it. It is released before the guide begins, since the guide's own steps wait for presses.
Routine Model::CheckDoGuide(GuideStepId step) {
    constexpr float secondsBefore = 0.5f;
    if (!CanDoGuide(step)) co_return;
    Hold mask = BlockInput();
    co_await Seconds(secondsBefore);
    mask.Release();
    Instance().BeginGuide(step);
}

}  // namespace EventColor
