/*
 * Runs the interface over the tank. Opening clears the selection, shows the reward progress the
 * player last saw and counts it up to the present one, and offers a guide once no cutscene plays.
 * After that events drive it: Select stores the item in _selected, from which the bottom bar, the
 * floating name and the decoration buttons take their state, while item changes and tank switches
 * refresh the fill and may drop the selection. AnimHide and AnimShow slide its groups out and
 * back, and EffectManager gets a function that tells where flying items should land.
 */
#include "meta/aquarium/window/FishPoolMainWindow.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/aquarium/FishPoolBI.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/FishPoolRewardManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/Deco.h"
#include "meta/aquarium/tank/FishPool.h"
#include "meta/aquarium/tank/TankUtils.h"
#include "meta/aquarium/window/FishPoolChoiceWindow.h"
#include "meta/aquarium/window/UIFishPoolAtlasWindow.h"
#include "meta/aquarium/window/UIFishPoolCollectReward.h"
#include "meta/present/tips/TipBox.h"
#include "player/flights/EffectManager.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

namespace FishAndDeco {

using Main = FishPoolMainWindow;
WINDOW_CLASS_AT(FishPoolMainWindow, FishPoolMainWindow::Path)

static constexpr float SlideSeconds = 0.3f, TrailSeconds = 0.7f;

// GetItemScreenPos gives points on the screen, but trails and interface nodes are placed in the
// canvas's world, so such points pass through here first.
static Vec2 InInterface(Vec2 screen) { return UIRoot::Instance().mRootCanvas->ScreenToWorld(screen); }

static void FlyTrail(Vec2 from, Vec2 to) {
    constexpr const char* Trail = "UI/Fish/vfx_FlyTrail_Fish";
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    CommonEvent::DispatchEvent(EventEnum::OnFlyStarAudio);
    EffectManager::Instance().FlyObject(resources.LoadResource<Template>(Trail), nullptr, from, to, TrailSeconds,
                                        [] { CommonEvent::DispatchEvent(EventEnum::OnFlyStarOverAudio); });
    resources.ReleaseRes(Trail);
}

void FishPoolMainWindow::PrivateAwake() {
    _bottomBar = FindObj("Root/BottomBar");
    _itemName = FindObj("Root/ItemName");
    _poolFill = FindObj("Root/TopGroup/ChoosePoolButton")->Add<PoolFill>();
    _rewardProgress.emplace(*RewardProgressRect(), "Progressbar", "Text");
    // Each group keeps the height at which it stands now as its shown place, so this must run
    // before any slide. The offsets push the top group up and the two others down: a bar at 50
    // hides at 50 - 200 = -150.
    for (auto [path, hidesBy] :
         {std::pair("Root/TopGroup", 100.f), {"Root/AtlasGroup", -200}, {"Root/BottomBar", -200}}) {
        _groups.push_back({FindObj(path), FindObj(path)->AnchoredPosition().Y, hidesBy, {}});
    }

    BindClick("Root/TopGroup/CloseButton", {this, &Main::OnCloseClick});
    BindClick("Root/TopGroup/HelpButton", [](Node&) { UIManager::Instance().OpenWindow(FishPoolHelpWindow::Path); });
    BindClick("Root/TopGroup/RewardProgress/Background01", {this, &Main::OnRewardProgressClick});
    BindClick("Root/TopGroup/RewardProgress/RewardIcon", {this, &Main::OnRewardProgressClick});
    BindClick("Root/TopGroup/RewardProgress/Node01", {this, &Main::OnRewardBoxClick});
    BindClick("Root/TopGroup/ChoosePoolButton/Button", {this, &Main::OnChoosePoolClick});
    BindClick(PoolIconRect(), {this, &Main::OnChoosePoolClick});
    BindClick(AtlasBtnRect(), {this, &Main::OnAtlasClick});
    BindDecoButton("PlusButton", &Deco::ScaleBig, FishPoolBI::ACTION_PLUS);
    BindDecoButton("ReduceButton", &Deco::ScaleSmall, FishPoolBI::ACTION_REDUCE);
    BindDecoButton("InteractiveButton", &Deco::Flip, FishPoolBI::ACTION_FLIP);
    BindClick("Root/BottomBar/PickButton", {this, &Main::OnPickClick}, nullptr, false);

    FishPoolManager::BindRedPoint(AtlasBtnRect()->Find("CountGroup"), FishPoolManager::RedPointKey_FishPool_Atlas);
    FishPoolManager::BindRedPoint(RewardProgressRect()->Find("Reminder"), FishPoolManager::RedPointKey_FishPool_Reward);
}

void FishPoolMainWindow::AddEventListener() {
    AddEvent(EventEnum::SELECT_FISH_POOL_ITEM, {this, &Main::OnItemSelected});
    AddEvent(EventEnum::FISH_POOL_ITEM_CHANGE, {this, &Main::OnItemChanged});
    AddEvent(EventEnum::FISH_POOL_SWITCH_POOL, {this, &Main::OnPoolSwitched});
}

void FishPoolMainWindow::OnOpenWindow(const Args&) {
    HotelWorldGuideManager::Instance().SaveStep(HotelWorldGuideStepEnum::WorldGuide_FishPool_1);
    // Scaled to nothing first, so that the Select(nullptr) within OnPoolSwitched doesn't show the
    // bar shrinking from full size.
    _bottomBar->SetLocalScale(0);
    OnPoolSwitched();
    // The function holds its own reference to the window and gives no destination when that is
    // empty.
    EffectManager::Instance().SetInjectFlyDestFunc(
        [window = Ref(*this)](int itemId) { return window ? std::optional(window->GetFlyPos(itemId)) : std::nullopt; });
    RefreshRewardProgress();
    StartRoutine(OfferGuides());
    FishPoolBI::SendMainUIShowBI();
}

void FishPoolMainWindow::OnCloseWindow(bool destroy) {
    EffectManager::Instance().ClearInjectFlyDestFunc();
    FishPoolUIWindow::OnCloseWindow(destroy);
}

Routine FishPoolMainWindow::OfferGuides() {
    using enum HotelWorldGuideStepEnum;
    co_await TaskUtil::WaitWhenParamIsFalse(&CutSceneCtrl::IsPlaying);
    HotelWorldGuideManager& guides = HotelWorldGuideManager::Instance();
    // Guide 2 is offered until it is finished, then guide 3.
    guides.CheckGuide(guides.IsFinished(WorldGuide_FishPool_2) ? WorldGuide_FishPool_3 : WorldGuide_FishPool_2,
                      ClientMgr::Instance().CurLevelId(), Host());
}

void FishPoolMainWindow::AnimHide() {
    if (auto window = Get()) window->Slide(true);
}

void FishPoolMainWindow::AnimShow() {
    if (auto window = Get()) window->Slide(false);
}

void FishPoolMainWindow::Slide(bool out) {
    for (SlidingGroup& group : _groups) {
        // The running slide is killed lest two move the same node. The new target comes from
        // ShownY and not from where the group is, so hiding twice or turning back halfway doesn't
        // add up.
        group.Slide.Kill();
        group.Slide =
            Tween::MoveAnchored(*group.Group, {0, group.ShownY + (out ? group.HidesBy : 0)}, SlideSeconds, {0, 1});
    }
}

// Items for the tank land on the album button, tanks on the tank icon, and everything else on the
// close button.
Vec2 FishPoolMainWindow::GetFlyPos(int itemId) const {
    switch (HotelItemModel::GetItemTypeById(itemId)) {
        case eBoosterType::FishPoolItem: return AtlasBtnRect()->Position().Flat();
        case eBoosterType::FishPool: return PoolIconRect()->Position().Flat();
        default: return FindObj("Root/TopGroup/CloseButton")->Position().Flat();
    }
}

void FishPoolMainWindow::OnCloseClick() { SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Home, {}); }

void FishPoolMainWindow::OnChoosePoolClick() {
    UIManager::Instance().OpenWindow(FishPoolChoiceWindow::Path, UIWindowType::Normal);
    FishPoolBI::SendMainUIClickBI(FishPoolBI::BUTTON_NAME_POOL);
}

void FishPoolMainWindow::OnAtlasClick() {
    UIManager::Instance().OpenWindow(UIFishPoolAtlasWindow::Path);
    FishPoolBI::SendMainUIClickBI(FishPoolBI::BUTTON_NAME_ATLAS);
}

// --- The collection's progress --------------------------------------------------------------------------------------

void FishPoolMainWindow::RefreshRewardProgress() {
    // The new value is saved before the count starts, so closing the window halfway doesn't play
    // it again. With 4 viewed and 6 reached it shows 4, saves 6 and counts from 4 to 6.
    auto& save = StorageFishMainManager::Instance();
    int viewed = save.GetViewedRewardProgress(), progress = FishPoolRewardManager::Instance().GetCurrentProgress();
    ShowProgress(viewed);
    if (viewed == progress) return;
    save.SetViewedRewardProgress(progress);
    StartRoutine(CountUp(viewed, progress));
}

Routine FishPoolMainWindow::CountUp(int from, int to) {
    constexpr float Seconds = 0.5f;
    co_await TaskUtil::WaitWhenParamIsFalse(&CutSceneCtrl::IsPlaying);
    FlyTrail(AtlasBtnRect()->Position().Flat(), _rewardProgress->GetTransform()->Position().Flat());
    // The count starts when the trail lands. The :: is needed because the constant above hides the
    // global Seconds.
    co_await ::Seconds(TrailSeconds);
    // The tween passes through fractions, which are rounded. Each step goes through ShowProgress,
    // so a count that crosses one reward's mark goes on toward the next.
    Tween::Change(this, float(from), float(to), Seconds,
                  [this](float count) { ShowProgress(int(std::lround(count))); });
}

void FishPoolMainWindow::ShowProgress(int progress) {
    const auto& rewards = FishPoolRewardManager::Instance();
    // The bar covers just the stretch between two rewards: with the last at 5 and the next at 12,
    // progress 8 shows 3/7. Before the first reward the stretch starts at 0; after the last the
    // bar is full, with a fixed text, and the box is hidden.
    RewardRow next = rewards.GetNextRewardConfigByProgress(progress),
              last = rewards.GetLastRewardConfigByProgress(progress);
    RewardProgressRect()->Find("Node01")->SetActive(bool(next));
    if (!next) {
        _rewardProgress->SetData(1, 1);
        return _rewardProgress->ForceSetText(Localized("UI_Fishaward_Title6"));
    }
    int base = last ? last->CollectCount : 0;
    _rewardProgress->SetData(progress - base, next->CollectCount - base, "{0}/{1}");
}

void FishPoolMainWindow::OnRewardProgressClick() { UIManager::Instance().OpenWindow(UIFishPoolCollectReward::Path); }

void FishPoolMainWindow::OnRewardBoxClick(Node& box) {
    const auto& rewards = FishPoolRewardManager::Instance();
    // This counts from the present progress, not the viewed one: with 12 needed and 8 reached it
    // tells 4.
    RewardRow next = rewards.GetNextRewardConfig();
    if (!next) return;
    TipBoxWithRewardController::ShowTip(
        Localized("UI_Fishaward_Title4", next->CollectCount - rewards.GetCurrentProgress()), ItemsOf(*next), box, {},
        TipBoxWithRewardController::TipBoxArrow::Top);
}

// --- What is selected -----------------------------------------------------------------------------------------------

void FishPoolMainWindow::Select(Ref<FishPoolItemBase> item) {
    // A null item clears the selection: the bar shrinks and the name goes, while the buttons stay
    // as they were.
    _selected = item;
    _barScaling.Kill();
    _barScaling = Tween::Scale(*_bottomBar, item ? 1.f : 0.f, SlideSeconds);
    _itemName->SetActive(bool(item));
    if (!item) return;

    // Scaling and flipping are for decorations; for a fish these three are hidden.
    for (const char* name : {"PlusButton", "ReduceButton", "InteractiveButton"}) {
        _bottomBar->Find(name)->SetActive(SelectedDeco());
    }
    ShowScaleLimits();
    SetTerm(*_itemName->Get<Label>("NameText"), item->GetConfig()->DefaultNameKey);
}

// The name follows what is selected: it floats over a fish's middle, and just over a decoration's top.
void FishPoolMainWindow::OnLateFrame() {
    constexpr float PlateFloats = 0.4f, FarthestUp = 0.8f;  // in the tank's units; of the screen's height
    if (!_selected) return;
    const Deco* deco = SelectedDeco();
    // For a decoration of height 2 the point lies 2 - 0.4 = 1.6 above its position. When no point
    // comes back, the name stays where it was.
    auto place = _selected->Pool().GetItemScreenPos(*_selected, {0, deco ? deco->Height() - PlateFloats : 0, 0});
    if (!place) return;
    // On a screen 1000 high the name stops at 800, however tall the decoration.
    place->Y = std::min(place->Y, Screen::Instance().Size().Y * FarthestUp);
    _itemName->SetPosition(InInterface(*place));
}

void FishPoolMainWindow::OnItemChanged(const BaseEvent& event) {
    _poolFill->Animate();
    // An empty _selected after a pick means there is nothing left to show, so the bar and the name
    // are put away; if another item was picked, the selection stays.
    if (event.Get<FishPoolItemChangeType>(0) == FishPoolItemChangeType::Pick && !_selected) Select(nullptr);
}

void FishPoolMainWindow::OnPoolSwitched() {
    _poolFill->Show();
    Select(nullptr);
}

// Null for a fish as well as for no selection, so callers need no separate test.
Deco* FishPoolMainWindow::SelectedDeco() const { return dynamic_cast<Deco*>(_selected.Get()); }

// The decoration is looked up at the click, not here, so one binding serves whatever is selected
// then.
void FishPoolMainWindow::BindDecoButton(const char* name, void (Deco::*change)(), const char* action) {
    BindClick(_bottomBar->Find(name), {this, [=, this](Node&) { ChangeDeco(change, action); }}, false);
}

void FishPoolMainWindow::ChangeDeco(void (Deco::*change)(), const char* action) {
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    Deco* deco = SelectedDeco();
    if (!deco) return;
    (deco->*change)();
    // The limits are asked after the change, since it may just have reached or left one.
    ShowScaleLimits();
    FishPoolBI::SendActionEventBI(deco->GetConfig()->Id, action);
}

void FishPoolMainWindow::ShowScaleLimits() {
    const Deco* deco = SelectedDeco();
    _bottomBar->Find("PlusButton/Gray")->SetActive(deco && deco->IsScaleMax());
    _bottomBar->Find("ReduceButton/Gray")->SetActive(deco && deco->IsScaleMin());
}

void FishPoolMainWindow::OnPickClick() {
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    if (!_selected) return;
    // The place and the ids are read before the pick, for the pick may empty _selected.
    if (auto place = _selected->Pool().GetItemScreenPos(*_selected))
        FlyTrail(InInterface(*place), AtlasBtnRect()->Position().Flat());
    FishPoolBI::SendActionEventBI(_selected->GetConfig()->Id, FishPoolBI::ACTION_PICK_MAIN);
    auto& pools = FishPoolManager::Instance();
    int instanceId = _selected->GetInstanceId();
    IsFish(*_selected->GetConfig()) ? pools.PickFish(instanceId) : pools.PickDeco(instanceId);
}

// --- For the guides -------------------------------------------------------------------------------------------------

Ref<Deco> FishPoolMainWindow::GuideDeco() {
    Ref<FishPool> tank = FishPoolManager::Instance().ShownPool();
    if (!tank || tank->Decos().empty()) return nullptr;
    // A decoration without a body counts as infinitely far, so it comes out only when none has
    // one, and then there is no answer. The empty list is turned away above because min_element
    // would give its end, which mustn't be dereferenced.
    auto distance = [](const auto& deco) { return deco->Body() ? deco->Body()->Position().Flat().Length() : INFINITY; };
    Deco& nearest = **std::ranges::min_element(tank->Decos(), {}, distance);
    return nearest.Body() ? &nearest : nullptr;
}

Ref<Node> FishPoolMainWindow::GetGuideDecoRectTransform() const {
    Ref<Deco> deco = GuideDeco();
    if (!deco) return nullptr;
    // The anchor is placed once, at the time of the call; it doesn't follow the decoration
    // afterwards.
    Ref<Node> anchor = FindObj("Root/Guide");
    anchor->SetPosition(InInterface(*deco->Pool().GetItemScreenPos(*deco)));
    return anchor;
}

}  // namespace FishAndDeco
