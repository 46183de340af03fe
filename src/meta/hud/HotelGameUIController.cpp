/*
 * Runs the screen over a level: goal, rules, guests, clock, hands, boosters and side bars.
 * PrivateAwake finds the nodes and binds clicks and tips, and must come before the listeners,
 * which need the hands it creates. From then on events and Refresh bring in the counts, while Tick
 * keeps the clock and the corners right. Clicks go out to the staff, the wallet or other windows,
 * and the main ones are ignored once the level is ending.
 */
#include "meta/hud/HotelGameUIController.h"

#include "app/platform/DeviceHelper.h"
#include "app/util/TimeUtils.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/ItemIds.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Layout.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/UILoveProgressbarController.h"
#include "level/run/BoosterTIpController.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "level/themes/lovers/LoverComponent.h"
#include "level/themes/robots/CleanerRobot.h"
#include "level/themes/robots/UICleanerRobotEnergyBarController.h"
#include "meta/hud/HandItems.h"
#include "meta/hud/LevelPauseController.h"
#include "meta/levelui/GoalRows.h"
#include "meta/levelui/PurchaseItemController.h"
#include "meta/present/numbers/UITweenNumber.h"
#include "meta/present/tips/TipBox.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelUnlockModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(HotelGameUIController)

using Hud = HotelGameUIController;
static constexpr float ProgressSeconds = 0.3f, HeartFlightSeconds = 0.8f;
static constexpr float HurryShare = 0.3f;  // of the time: from here on the clock is red
// Stays below the largest int, about 2.147e9, so any time not taken for endless can be cast to
// whole seconds.
static constexpr float EndlessTime = 2e9f;

// On long screens the corners move inwards, out of notches and curves.
static constexpr float LongScreen = 2;
// The insets are added to x, so the groups on the left have positive ones and those on the right
// negative ones.
static constexpr std::pair<const char*, float> s_corners[] = {
    {"TopLeft", 45},
    {"HandsIndicator", 45},
    {"TopRight", -30},
    {"LoveProgressbarRoot", -30},
};

// One function for each button, named by its member. The place is read when a flight asks for it,
// so it follows the corners; without an open HUD there is none.
template <Ref<Node> Hud::* button>
static std::optional<Vec2> ButtonPlace() {
    auto hud = Hud::Get();
    if (!hud) return std::nullopt;
    return ((*hud).*button)->Position().Flat();
}
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::GameBooster1, &ButtonPlace<&Hud::Booster1Btn>}};
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::GameBooster2, &ButtonPlace<&Hud::Booster2Btn>}};

static bool IsLevelEnding() { return HotelLevelCollection::Instance().IsEnding; }

// Who puts the game aside finds the level paused, but for a guide's, which waits by itself.
void Hud::OnPause(bool paused) {
    auto level = ClientMgr::Instance().LevelCollection;
    // Coming back opens nothing, and a level not yet started or already paused gets no second
    // window.
    bool isPlayed = ClientMgr::Instance().IsInTheGame && level && level->IsStart && !level->IsPause;
    if (!paused || !isPlayed || LevelTeacher::Now().IsRunning()) return;
    LevelPauseController::Open(UIWindowType::PopupTip, {ClientMgr::Instance().CurLevel(), false});
}

// --- Life -----------------------------------------------------------------------------------------------------------

Ref<Hud> Hud::Open() { return UIManager::Instance().OpenWindow<Hud>(UINameConst::HotelGameUI, UIWindowType::Fixed); }
Ref<Hud> Hud::Get() { return UIManager::Instance().GetUIWindow<Hud>(UINameConst::HotelGameUI); }

void Hud::PrivateAwake() {
    _objective = FindObj("TopLeft/TopCenterGroup/LevelObjective");
    _rules = FindObj("TopLeft/TopCenterGroup/MinorGoals");
    _time = GetItem<Label>("TopLeft/Timer/Time");
    _clockGreen = GetItem<Image>("TopLeft/Timer/FillAreaGreen");
    _clockRed = GetItem<Image>("TopLeft/Timer/FillAreaRed");
    _mask = FindObj("Mask");
    HandsIndicator = FindObj("HandsIndicator");
    _hands = HandsIndicator->Add<HandItems>();
    ObjectiveIcon = _objective->Get<Image>("ObjectiveIcon");
    TsObjective = _objective->Find("CurrentCount");
    TsPeople = FindObj("TopLeft/GuestCount/Count");
    for (auto [path, inset] : s_corners) {
        // The place is noted before any inset is applied. Later moves start from it, so insets
        // never add up.
        _corners.push_back({FindObj(path), FindObj(path)->AnchoredPosition(), inset});
    }
    BindButtons();
    BindTips();

    // The level must be set up before this window awakes, since its goal and rules are read here
    // once.
    auto& level = HotelLevelCollection::Instance();
    ShowSprite(ObjectiveIcon, level.GetMainObjectiveSprite());
    GoalRows(nullptr, _rules).ShowRules(level.FaildConditions);
    TryShowLoveProgressbar();
    TryShowCleanerRobotEnergyBar();
}

void Hud::BindButtons() {
    auto bind = [this](const char* path, void (Hud::*click)()) {
        return BindClick(path, {this, click}, nullptr, false);
    };
    PauseBtn = bind("TopRight/PauseButton", &Hud::OnClickPauseBtn);
    Booster1Btn = bind("TopRight/Boost1", &Hud::OnClickBooster1);
    Booster2Btn = bind("TopRight/Boost2", &Hud::OnClickBooster2);
    LeftHandBtn = bind("HandsIndicator/LeftHand", &Hud::OnClickLeftHandBtn);
    RightHandBtn = bind("HandsIndicator/RightHand", &Hud::OnClickRightHandBtn);
    ClearStepBtn = bind("HandsIndicator/ClearStep", &Hud::OnClickClearStepBtn);
    DebugBtn = bind("DebugButton", &Hud::OnClickDebugBtn);
}

void Hud::BindTips() {
    BindTip(TsPeople->Parent(), "UI_prop5");
    auto* objective = ObjectiveKind::Of(HotelLevelCollection::Instance().CompleteCondition);
    if (objective) BindTip(_objective, objective->Description);
    // Goes by the kinds of rule and not by the rules of this level, so every kind with a cell gets
    // its tip.
    for (auto& rule : FailKind::WithCell()) BindTip(_rules->Find(rule.Cell), rule.Description);
}

// The key is kept as a bare pointer until the click, so it must outlive the button, as literals
// do.
void Hud::BindTip(Ref<Node> button, const char* key) {
    auto explain = [key](Node& clicked) {
        constexpr float seconds = 3;
        TipBoxWithRewardController::ShowTip(Localized(key), std::vector<TipBoxItemInfo>(), clicked, {},
                                            TipBoxWithRewardController::TipBoxArrow::Top, seconds);
    };
    BindClick(button, explain, false);
}

void Hud::AddEventListener() {
    AddEvent(EventEnum::CHANGE_ITEM, {this, &Hud::ShowBoosterCounts});
    AddEvent(EventEnum::GAMEDATA_CHANGE, {this, &Hud::OnGameDataChanged});
    // These two go straight to the hands, without passing through this window.
    AddEvent(EventEnum::TAKE_GOODS, {_hands.Get(), &HandItems::OnTaken});
    AddEvent(EventEnum::USE_GOODS, {_hands.Get(), &HandItems::OnUsed});
}

void Hud::OnOpenWindow(const Args&) {
    // The window may have been used for an earlier level, whose items must not remain in the
    // hands.
    _hands->Clear();
    Booster1Btn->SetActive(HotelItemModel::IsUnlock(ItemId::MagicWand));
    Booster2Btn->SetActive(HotelItemModel::IsUnlock(ItemId::Phonograph));
    ClearStepBtn->SetActive(HotelUnlockModel::Instance().IsCancelMoveUnlock());
    ShowBoosterCounts();
    // Sets the values at once, as there is no earlier state worth counting up from.
    Refresh(false);
    Layout::Rebuild(*_rules);
    if (CleanerRobotEnergyBar) CleanerRobotEnergyBar->OnOpenWindow();
    PlaceCorners();
    _boosterTips = BoosterTIpController::Load(Booster1Btn, Booster2Btn);
}

// The tips hang on the booster buttons and live only while the window is open.
void Hud::OnCloseWindow(bool) { _boosterTips.reset(); }

// In contrast to opening, this leaves the hands and the booster buttons as they are.
void Hud::OnReloadWindow() {
    ClientMgr::Instance().MapBaseController->InHotelView();
    Refresh(false);
    PlaceCorners();
}

void Hud::Tick(float) {
    auto level = ClientMgr::Instance().LevelCollection;
    if (!level) return;
    if (level->IsStart) ShowClock();  // it stays as it was when the player leaves
    PlaceCorners();                   // the player may change the window's shape
}

// --- What it shows --------------------------------------------------------------------------------------------------

void Hud::PlaceCorners() {
    using Ferrunkit::DeviceHelper;
    // A ratio of 2.1 counts as long, 16:9 with its 1.78 doesn't, unless the device says so by
    // itself.
    bool isLong = DeviceHelper::IsFullScreenIOS() || DeviceHelper::GetScreenWHRate() >= LongScreen;
    // Called each frame, so it moves the groups only when the answer changes. TopRight then goes
    // 30 to the left of its origin, or back onto it.
    if (std::exchange(_isInset, isLong) == isLong) return;
    for (auto& corner : _corners) corner.Group->SetAnchoredPosition(corner.Origin + Vec2(isLong ? corner.Inset : 0, 0));
}

void Hud::Refresh(bool animated) {
    auto level = ClientMgr::Instance().LevelCollection;
    if (!level) return;
    TsPeople->Get<Label>()->SetText(std::to_string(level->RemainGuestCount));
    _objective->Get<Label>("TotalCount")->SetText(std::to_string(level->CompleteTarget));
    // An inactive window takes its values at once, even if an animation was asked for.
    ShowProgress(level->GetCurrent(), level->CompleteTarget, animated && Host().IsActive());
    ShowClock();

    Node& finished = *_objective->Find("Finished");
    // Must be asked before the mark is switched: the sound belongs to the moment of reaching the
    // goal, not to each later refresh.
    if (level->IsComplete() && !finished.IsOn()) AudioManager::PlaySound("sfx_Level_ReachGoal");
    finished.SetActive(level->IsComplete());
}

void Hud::ShowProgress(int current, int target, bool animated) {
    Ref<Slider> bar = _objective->Get<Slider>("ProgressSlider");
    auto fill = [bar](float share) {
        bar->SetValue(share);
        bar->FillPart->SetActive(share > 0);
    };
    // 3 of 12 gives 0.25, and more than the target stays at 1. A target of zero counts as reached,
    // which also avoids the division.
    float share = target > 0 ? Clamp01(float(current) / float(target)) : 1;
    _filling.Kill();
    // Counting or filling left over from the last change would go on and overwrite the new values.
    if (auto counting = TsObjective->Get<UITweenNumber>()) counting->Kill();
    if (animated) {
        UITweenNumber::Create(TsObjective->Get<Label>(), current, {.Duration = ProgressSeconds});
        // Starts from where the bar stands, so a change in the middle of a filling doesn't make it
        // jump.
        _filling = Tween::Change(bar, bar->Value(), share, ProgressSeconds, fill).SetEase(Ease::Linear);
    } else {
        TsObjective->Get<Label>()->SetText(std::to_string(current));
        fill(share);
    }
}

void Hud::ShowClock() {
    auto& level = HotelLevelCollection::Instance();
    bool isEndless = level.LastTime > EndlessTime;
    int seconds = isEndless ? std::numeric_limits<int>::max() : int(level.LastTime);
    // The text is made anew only when the whole second changes: 59.9 and 59.1 both show 59.
    if (std::exchange(_shownSeconds, seconds) != seconds) {
        _time->SetText(isEndless ? "Infinite" : Ferrunkit::Utils::GetTimeString("%mm:%ss", seconds));
    }
    // A level without a time limit has a full clock, which also keeps it from turning red.
    float share = level.LevelTime > 0 ? level.LastTime / level.LevelTime : 1;
    _clockGreen->SetFillAmount(share);
    // Both are filled though one is hidden, so the other is already right when they change places.
    _clockRed->SetFillAmount(share);
    bool hurries = share <= HurryShare;
    // Goes on only at the change, or the animation would be started again in each frame. A level
    // of 120 seconds turns red with 36 left.
    if (hurries == _clockRed->Host().IsOn()) return;
    _clockRed->Host().SetActive(hurries);
    _clockGreen->Host().SetActive(!hurries);
    GetItem<Animator>("TopLeft/Timer/Icon")->Play(hurries ? "hurry" : "calm");
}

void Hud::ShowBoosterCounts() {
    for (auto [button, itemId] : {std::pair(Booster1Btn, ItemId::MagicWand), {Booster2Btn, ItemId::Phonograph}}) {
        int count = HotelItemModel::Instance().ItemNumber(itemId);
        // Zero is also the count at which a click leads to the purchase instead of spending.
        button->Find("AddButton")->SetActive(count == 0);
        button->Get<Label>("BuyButton/Count")->SetText(std::to_string(count));
    }
}

void Hud::ShowMask() { _mask->SetActive(true); }
void Hud::HideMask() { _mask->SetActive(false); }

// Type 0 stands for the main objective, and other values are taken as kinds of failure. The result
// is empty when the rule has no node to fly to.
std::optional<EffectData> Hud::GetFailDataByCondi(int type) const {
    auto icon =
        type == 0 ? Ref<Node>(ObjectiveIcon->Host()) : GoalRows(nullptr, _rules).Rule(eFaildConditionType(type));
    if (!icon) return std::nullopt;
    return EffectData{.DestPos = icon->Position().Flat(), .EndTrans = icon};
}

// --- The bars at the side -------------------------------------------------------------------------------------------

bool Hud::TryShowLoveProgressbar() {
    auto table = ClientMgr::Instance().MapBaseController->LoverTable;
    // True means that this very call has made the bar; one that is already there gives false, as
    // does a locked table.
    if (LoveProgressbar || !table || !table->IsUnlock()) return false;
    LoveProgressbar = UILoveProgressbarController::Create(*FindObj("LoveProgressbarRoot"));
    if (LoveProgressbar) LoveProgressbar->Host().Name = "LoveProgressbar";
    return bool(LoveProgressbar);
}

bool Hud::TryShowCleanerRobotEnergyBar() {
    // Can be called again later: nothing happens until there is a robot, nor once the bar exists.
    if (CleanerRobotEnergyBar || !ClientMgr::Instance().CleanerRobot) return false;
    CleanerRobotEnergyBar = UICleanerRobotEnergyBarController::Create(*FindObj("LoveProgressbarRoot"));
    return bool(CleanerRobotEnergyBar);
}

void Hud::FlyLovingHeart(Ref<Node> guest, Action onArrival) {
    // Here onArrival isn't called at all, so nothing that must happen may hang on it alone.
    if (!LoveProgressbar || !guest) return;
    auto heart =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/HotelEffects/vfx_Trail_Heart_0");
    EffectManager::Instance().FlyObjects(heart, guest->Position().Flat(),
                                         LoveProgressbar->LoveHeartTrs->Position().Flat(), HeartFlightSeconds, 1,
                                         std::move(onArrival), {.EndTrans = LoveProgressbar->LoveHeartImageTrs});
}

// --- Buttons --------------------------------------------------------------------------------------------------------

void Hud::OnClickPauseBtn() {
    if (IsLevelEnding()) return;
    PlayClickSound();
    LevelPauseController::Open(UIWindowType::PopupTip, {ClientMgr::Instance().CurLevel()});
}

void Hud::OnClickLeftHandBtn() {
    if (!IsLevelEnding()) _hands->Throw(HandType::LeftHand);
}

void Hud::OnClickRightHandBtn() {
    if (!IsLevelEnding()) _hands->Throw(HandType::RithtHand);
}

static bool CancelJobs(const Ref<Employee>& employee) {
    // Passes on what CleanWork reports, and counts a missing employee or container as nothing
    // cancelled.
    return employee && employee->WorkContainer && employee->WorkContainer->CleanWork();
}

void Hud::OnClickClearStepBtn() {
    if (IsLevelEnding()) return;
    PlayCancelSound();
    auto& client = ClientMgr::Instance();
    bool anyCancelled = CancelJobs(client.Waiter);
    // Not a short-circuit: each of the three has to drop its work, even if an earlier one already
    // had some.
    anyCancelled |= CancelJobs(client.Receptionist);
    anyCancelled |= CleanerRobot::CleanWork();
    // One event for all of them, and none when there was nothing to cancel.
    if (anyCancelled) CommonEvent::DispatchEvent(EventEnum::ON_CANCEL_MOVE_STEP);
}

void Hud::OnClickBooster1() {
    ClickBooster(ItemId::MagicWand, ClientMgr::Instance().MapBaseController->HasCanFinishWork());
}

void Hud::OnClickBooster2() {
    // Either reason is enough, a patience to reset or a sobbing ghost on the map.
    bool isOfUse = ClientMgr::Instance().MapBaseController->HasNeedResetPatience() || HotelGhost::HasSobingGhostInMap();
    ClickBooster(ItemId::Phonograph, isOfUse);
}

// The level applies what the wallet has spent.
void Hud::ClickBooster(int itemId, bool hasUse) {
    if (IsLevelEnding()) return;
    auto& wallet = HotelItemModel::Instance();
    // The stock is checked before the use, so an empty booster offers the purchase even when it
    // would do nothing now.
    if (wallet.ItemNumber(itemId) < 1) {
        PlayClickSound();
        // The level must not run on behind the purchase window.
        HotelLevelCollection::Instance().Pause();
        PurchaseItemController::Open(itemId);
    } else if (hasUse) {
        PlayClickSound();
        // Takes one piece and notes the level as the reason.
        wallet.CostItem(itemId, 1, {ItemChangeReason::PlayLevel, std::to_string(ClientMgr::Instance().CurLevelId())});
    } else {
        // In stock but of no use at the moment: only a sound, and nothing is spent.
        AudioManager::PlaySound("sfx_Level_NoItem");
    }
}

void Hud::OnClickDebugBtn() { UIManager::Instance().OpenWindow("HotelUI/DebugUi"); }
