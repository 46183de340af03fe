/*
 * Shows on the running map what progress has changed: an old background that dissolves, facilities
 * that are upgraded or unlocked, and ladders that come and go. The event handlers note a change in
 * the saved record or in WaitShowUpgradeIds and refresh outputs and needs at once, while the new
 * look waits. A show method later takes the waiting ids, which empties their list, and plays the
 * animations. Code that has to follow a show is passed along as onEnd.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "level/map/MapView.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelLevelCollection.h"
#include "player/flights/EffectManager.h"
#include "player/flights/ParticalOrderInLayer.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "save/Save.h"
#include "ui/common/ExtendMethods.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

// Has to outlast the flight of one second in FlyUpgradeTo, which leaves about 1.5 seconds for the
// burst. With a shorter time EndUpgradeShow would run before the bursts exist and leave them on
// the map.
static constexpr float UpgradeShowSeconds = 2.5f;
static constexpr const char* UpgradeSound = "sfx_ui_Upgrade_Change";
// LandUpgrade names the burst so, and EndUpgradeShow finds it by this name to destroy it.
static constexpr const char* UpgradeBurstName = "upgradeVfx";

// --- A background that decorating has won ---------------------------------------------------------------------------

static void ShowDissolving(Node& background, bool dissolves) {
    // The two children take turns: while the effect is on, the plain picture is off. A background
    // may lack either.
    if (auto effect = background.Find("rongjie")) effect->SetActive(dissolves);
    if (auto picture = background.Find("BG")) picture->SetActive(!dissolves);
}

void HotelMapBaseController::OnUnlockNode(const BaseEvent& event) {
    auto nodeId = event.Get<int64_t>(1);
    DebugUtil::Log("解锁节点:{0},解锁局内背景节点:{1}", nodeId, CurMapConfig->UnlockBgNode);
    if (nodeId != CurMapConfig->UnlockBgNode) return;
    auto record = Save::Hotel().MapDecoData.GetOrAdd(CurMapConfig->MapId);
    // Has to be worked out before UnlockBg is set below, or the first half of the test could never
    // hold. The show is due if the background is newly unlocked or its animation hasn't been
    // played yet.
    _shouldShowChangeBg = !record->UnlockBg || !record->IsPlayChangeAnima;
    record->MapId = CurMapConfig->MapId;
    record->UnlockBg = true;
}

void HotelMapBaseController::TryChangeBg() {
    if (!_oldBg) return;
    // When no unlock has been noted since the map was made, the saved record decides. If its
    // animation is still due, the old background is prepared for dissolving; if it has been played
    // and UnlockBg is true, the old background is switched off. Without a record everything stays
    // as it is.
    if (!_shouldShowChangeBg) {
        auto record = Save::Hotel().MapDecoData.Get(CurMapConfig->MapId);
        if (!record) return;
        _shouldShowChangeBg = !record->IsPlayChangeAnima;
        if (!_shouldShowChangeBg) _oldBg->SetActive(!record->UnlockBg);
    }
    ShowDissolving(*_oldBg, _shouldShowChangeBg);
}

void HotelMapBaseController::TryShowChangeBgAnima(Action onEnd) {
    if (!_shouldShowChangeBg || !_oldBg) return onEnd();
    // The flag and the record are settled before the animation starts, so a second call goes
    // straight to onEnd and a show that is cut short isn't offered again.
    _shouldShowChangeBg = false;
    if (auto record = Save::Hotel().MapDecoData.Get(CurMapConfig->MapId)) record->IsPlayChangeAnima = true;
    ShowDissolving(*_oldBg, true);
    if (auto effects = _oldBg->Find("TX")) effects->SetActive(false);
    AudioManager::PlaySound("sfx_room_decor_selectedwall");

    Action end{this, [this, onEnd] {
                   _oldBg->SetActive(false);
                   onEnd();
               }};
    // If Play returns false, end is called here, so that the old background still goes and onEnd
    // is still reached.
    if (!ExtendMethods::Play(_oldBg->Get<Animator>(), "rongjie", end)) end();
}

// --- Upgrades, as they are bought -----------------------------------------------------------------------------------

static bool OutputFollows(const HotelBaseComponent& facility, int itemId) {
    auto& outputs = facility.Output();
    auto& related = facility.RelateID();
    // The size test is part of the loop condition, so lists of different lengths are never
    // compared and give false.
    for (size_t i = 0; outputs.size() == related.size() && i < outputs.size(); ++i) {
        if (outputs[i]->ItemId == related[i] || related[i] == itemId) return true;
    }
    return false;
}

// Needs and outputs are compared place by place: needs 3 and 5 match an Output of 4 and 5 through
// the second place. Lists of different lengths don't match.
static bool NeedsOutputOf(const HotelBaseComponent& facility, const ToolsAreaConfig& maker) {
    auto& needs = facility.ItemNeed();
    for (size_t i = 0; needs.size() == maker.Output.size() && i < needs.size(); ++i) {
        if (needs[i]->ItemCfg && needs[i]->ItemCfg->Id == maker.Output[i]) return true;
    }
    return false;
}

// One bought item can touch a facility in three ways, through its look, its output and its needs,
// so the three are tested separately. Needs are checked only if the item has a tools area row.
void HotelMapBaseController::OnUpgrade(const BaseEvent& event) {
    int itemId = event.Get<int>();
    auto tool = HotelConfigManager::Instance().GetToolsAreaConfigById(itemId);
    for (auto& facility : HotelComponents) {
        if (facility->ImageId() == itemId) FollowLook(*facility, itemId);
        if (OutputFollows(*facility, itemId)) {
            facility->UpgradeOutput();
            DebugUtil::Log("更新产出，关联上");
        }
        if (tool && NeedsOutputOf(*facility, *tool)) {
            facility->UpdateItemNeed();
            DebugUtil::Log("升级的工具有产出并且产出物和消耗品关联");
        }
    }
}

void HotelMapBaseController::FollowLook(HotelBaseComponent& facility, int itemId) {
    auto upgrades = ClientMgr::Instance().UpgradeModel;
    int id = facility.ID();
    if (!upgrades || !upgrades->IsUnlock(id)) return;
    // An id waits only once, and as an upgrade it no longer waits as an unlock, so the facility
    // isn't shown twice.
    if (!std::ranges::count(WaitShowUpgradeIds, id)) WaitShowUpgradeIds.push_back(id);
    std::erase(WaitShowUnlockIds, id);

    int level = facility.GetDisplayLevel();
    auto own = upgrades->GetUpgradeItemByID(id);
    // Where the level depends on the look and another item has changed that look, the facility's
    // own upgrade follows. If item 20 gives facility 12, now at level 2, a display level of 3,
    // facility 12 is upgraded to 3. The bought item itself is left out by id != itemId.
    if (facility.LevelDependImage() && id != itemId && facility.Level() != level && own) {
        own->UpgradeNow(level);
        DebugUtil::Log("ID={0}的工具等级依赖外观等级，升级到{1}级", id, level);
    }
    DebugUtil::Log("工具ID={0}升级到Level={1}，工具ID={2}外观等级与之联", itemId, level, id);
}

// --- Upgrades, as they are shown ------------------------------------------------------------------------------------

// One that isn't to be seen can't play the animation in the middle of which it changes.
static void ShowUpgradeOf(HotelBaseComponent& facility) {
    if (facility.Host().IsActive()) return facility.ShowUpgradeAnim();
    facility.Upgrade();
}

// The burst is an extra: without its template the upgrade is still shown. It stands at the
// response area if the facility has one.
static void LandUpgrade(HotelBaseComponent& facility) {
    if (auto pattern = Content::Instance().FindTemplate("UI/HotelEffects/vfx_level")) {
        Node& burst = pattern->MakeIn(facility.Host());
        burst.Name = UpgradeBurstName;
        burst.GetOrAdd<ParticalOrderInLayer>();
        if (facility.ResponseArea) burst.SetPosition(facility.ResponseArea->Position());
    }
    ShowUpgradeOf(facility);
}

static void FlyUpgradeTo(HotelBaseComponent& facility, const Ref<Node>& box) {
    constexpr Vec2 AboveBox{0, 0.65f};
    constexpr float FlightSeconds = 1;
    auto trail = Content::Instance().FindTemplate("UI/HotelEffects/vfx_FlyTrail_Light");
    // Without a trail or a box to start from, the upgrade lands at once instead of getting lost.
    if (!trail || !box) return LandUpgrade(facility);
    Node& target = facility.ResponseArea ? *facility.ResponseArea : facility.Host();
    // The facility changes only when the trail arrives, as LandUpgrade is the callback of the
    // flight.
    EffectManager::Instance().FlyObject(trail, nullptr, box->Position().Flat() + AboveBox, target.Position().Flat(),
                                        FlightSeconds, {&facility, [&facility] { LandUpgrade(facility); }},
                                        {.DelayDestroy = 0.5f, .PlayFeedback = false});
}

// The facilities of these ids, which wait no longer.
std::vector<Ref<HotelBaseComponent>> HotelMapBaseController::TakeWaiting(std::vector<int>& ids) {
    // Filtering a copy of HotelComponents gives the result in map order, not in the order in which
    // the ids came. The ids are cleared before anything is shown, so one added during a show waits
    // for the next, and an id without a facility is dropped.
    auto waiting = HotelComponents;
    std::erase_if(waiting, [&](const Facility& facility) { return !std::ranges::count(ids, facility->ID()); });
    ids.clear();
    return waiting;
}

void HotelMapBaseController::TryShowComponentUnlockAndUpgradeAnima(Action onEnd) {
    // Lowered even when nothing waits, since this call answers the request either way.
    ClientMgr::Instance().AnyUpgradeToDisplay = false;
    if (WaitShowUpgradeIds.empty() && WaitShowUnlockIds.empty()) return onEnd();
    if (!WaitShowUpgradeIds.empty()) {
        AudioManager::PlaySound(UpgradeSound);
        // If Deliver accepts, FlyUpgrades gets the box from which the trails start. If not, or if
        // only unlocks wait, it runs below without a box. The lambda copies onEnd because that
        // fallback still needs it.
        if (LevelScreens::Get().Deliver({this, [this, onEnd](Node& box) { FlyUpgrades(box, onEnd); }})) return;
    }
    FlyUpgrades(nullptr, std::move(onEnd));
}

void HotelMapBaseController::FlyUpgrades(Ref<Node> box, Action onEnd) {
    for (auto& facility : TakeWaiting(WaitShowUnlockIds)) ShowUpgradeOf(*facility);
    for (auto& facility : TakeWaiting(WaitShowUpgradeIds)) FlyUpgradeTo(*facility, box);
    // The flights run side by side, so one fixed wait covers them however many there are.
    Tween::Call(UpgradeShowSeconds, {this, [this, onEnd] { EndUpgradeShow(onEnd); }});
}

void HotelMapBaseController::EndUpgradeShow(Action onEnd) {
    for (auto& facility : HotelComponents) {
        if (auto burst = facility->Host().Find(UpgradeBurstName)) burst->Destroy();
    }
    onEnd();
}

void HotelMapBaseController::ShowComponetUnlockAnim() {
    if (WaitShowUnlockIds.empty()) return;
    AudioManager::PlaySound(UpgradeSound);
    for (auto& facility : TakeWaiting(WaitShowUnlockIds)) facility->ShowUnlockAnim();
}

void HotelMapBaseController::ShowComponetUpgradeAnim(Action onEnd) {
    if (!WaitShowUpgradeIds.empty()) Routines::Start(ShowUpgradesInView(std::move(onEnd)), nullptr, this);
}

// Closes the windows, changes the view, shows the upgrades, changes the view back and reopens the
// main window. The ids are taken only after the first view change, so an upgrade noted during it
// is shown too. If there was no main window, none is opened at the end.
Routine HotelMapBaseController::ShowUpgradesInView(Action onEnd) {
    auto& windows = UIManager::Instance();
    windows.CloseAllOpenWindows();
    auto mainWindow = windows.GetUIWindow<UIWindow>(UINameConst::UIMainGroup);
    if (mainWindow) mainWindow->CloseWindowWithinUIMgr();
    co_await _view->Change(true).Ended();

    for (auto& facility : TakeWaiting(WaitShowUpgradeIds)) ShowUpgradeOf(*facility);
    AudioManager::PlaySound(UpgradeSound);
    co_await RealSeconds(UpgradeShowSeconds);

    co_await _view->Change(false).Ended();
    if (mainWindow) windows.OpenWindow(mainWindow->WindowName, mainWindow->WindowType);
    onEnd();
}

// --- Magic ladders --------------------------------------------------------------------------------------------------

MagicLadderChanges HotelMapBaseController::GetMagicLaddersChangeList(const std::vector<int>& broken) const {
    // The list broken holds indexes into MagicLadders, and a ladder counts as gone if its current
    // animation is "disappear". Only differences are returned: with broken holding 1, a standing
    // ladder 1 goes into Disappear and a gone ladder 0 into Appear, while ladders already in the
    // right state are in neither.
    MagicLadderChanges changes;
    auto& ladders = MapResController->MagicLadders;
    for (size_t i = 0; i < ladders.size(); ++i) {
        if (!ladders[i]) continue;
        auto ladder = ladders[i]->Get<OssaController>();
        bool isBroken = std::ranges::count(broken, int(i)) > 0, isGone = ladder->CurrentAnimationName() == "disappear";
        if (isBroken && !isGone) changes.Disappear.push_back(ladder);
        if (!isBroken && isGone) changes.Appear.push_back(ladder);
    }
    return changes;
}

static void ChangeLadder(OssaController& ladder, const char* animation, const char* effectName) {
    ladder.PlayOnece(animation);
    auto effect = ladder.Host().Find(effectName);
    if (!effect) return;
    // Switching it off and on restarts an effect that is still active from an earlier change.
    effect->SetActive(false);
    effect->SetActive(true);
    // "appear" is the effect's own animation, played for vanishing ladders as well, and the effect
    // is hidden when it ends.
    ExtendMethods::Play(effect->Get<Animator>(), "appear", [effect] { effect->SetActive(false); });
}

void HotelMapBaseController::ChangeMagicLadders(const MagicLadderChanges& changes) {
    for (auto& ladder : changes.Disappear) ChangeLadder(*ladder, "disappear", "vfx_Floor_MagicDisappear");
    for (auto& ladder : changes.Appear) ChangeLadder(*ladder, "appear", "vfx_Floor_MagicAppear");
}
