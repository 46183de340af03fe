/*
 * Explains a lost level for a few seconds and then goes on by itself. OnOpenWindow shows either
 * the broken rule or the missed goal and, for a broken rule, lights up the place where it
 * happened. StayAndLeave then plays the band in and out, closes the window and either loses the
 * level or opens the offer to go on.
 */
#include "meta/levelend/LevelFailShortController.h"

#include "config/world/WorldConfigModel.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/levelend/LevelChanceController.h"
#include "player/HotelUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(LevelFailShortController)

Ref<LevelFailShortController> LevelFailShortController::Open() {
    auto& windows = UIManager::Instance();
    auto open = windows.GetOpenedWindowByPath<LevelFailShortController>(Path);
    return open ? open : windows.OpenWindow<LevelFailShortController>(Path, UIWindowType::Normal);
}

void LevelFailShortController::PrivateAwake() { _goals = GoalRows(FindObj("Place/Root/GoalGroup/Objectives")); }

void LevelFailShortController::OnOpenWindow(const Args&) {
    auto& level = HotelLevelCollection::Instance();
    const FailKind* broken = FailKind::Among(level.FaildReason);
    // A broken rule takes the place of the goal, so just one cause is shown.
    _goals.ShowObjective(broken ? eConditionType::None : level.CompleteCondition);
    _goals.ShowRules(level.FaildReason);

    Ref<Label> description = GetItem<Label>("Place/Root/DescribeText");
    SetTerm(*description, broken ? broken->Failure : "UI_level_fail_goal");
    if (broken && !broken->Cell) description->Host().SetLocalPosition(Vec3());  // nothing stands above it
    const FailData& mistake = level.TheFailData;
    // With a guest the spot is moved down by 60: a local height of 200 becomes 140.
    Vec2 belowBubble(0, mistake.FailGuest ? 60 : 0);
    if (broken) PointAt(Host().ToLocal(mistake.FailPosition).Flat() - belowBubble);
    // A timer left from an earlier opening would close this one too soon.
    StopRoutines();
    StartRoutine(StayAndLeave());
}

// From the first moment; the band then leaves it free.
void LevelFailShortController::PointAt(Vec2 mistake) {
    constexpr float radius = 100, halfOfBand = 150, apart = radius + halfOfBand;
    auto ring = FindObj("Mistake");
    ring->SetLocalPosition(mistake);
    ring->SetActive(true);
    auto shade = GetItem<Spotlight>("Shade");
    shade->Hole = Spotlight::Shape::Round;
    shade->HoleTakesHits = true;
    shade->Center = mistake;
    shade->HalfSize = {radius, radius};
    // The band moves when the ring, of radius 100, would touch its half height of 150, so nearer
    // than 250. A mistake at 100 sends it to -150 and one at -100 to 150, to the side with more
    // room; at 250 and beyond it stays.
    if (std::abs(mistake.Y) < apart)
        FindObj("Place")->SetLocalPosition(Vec2(0, mistake.Y > 0 ? mistake.Y - apart : mistake.Y + apart));
}

Routine LevelFailShortController::StayAndLeave() {
    constexpr float before = 0.5f, shown = 2.2f, leaving = 0.7f;
    co_await Seconds(before);
    GetComponent<Animator>()->Play("LevelFailShort_appear");
    AudioManager::PlaySound("sfx_ui_Failed");
    co_await Seconds(shown);
    GetComponent<Animator>()->Play("LevelFailShort_disappear");
    co_await Seconds(leaving);

    CloseWindowWithinUIMgr(true);
    // About 3.4 seconds have passed since the opening. If the level no longer waits for a
    // decision, going on would lose it or offer a chance out of place.
    if (!ClientMgr::Instance().IsBuyingChance()) co_return;  // it has been left meanwhile
    auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId());
    // Maps with this flag skip the offer; without a map row the offer is made.
    if (map && map->IsGiveUpLevelChance) {
        LevelChanceController::LoseLevel();
    } else {
        HotelUtils::OpenLevelChanceUI();
    }
}
