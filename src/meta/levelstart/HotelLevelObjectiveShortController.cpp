/*
 * Shows the goal and the rules of a level for a moment, then sends their icons to the HUD and
 * closes. OnOpenWindow hides the HUD, blocks taps on the map and fills _icons through
 * ShowObjective and ShowRules. StayAndLeave then works through that list and undoes both: it opens
 * the HUD again and allows the taps. CloseCallback runs as the window closes.
 */
#include "meta/levelstart/HotelLevelObjectiveShortController.h"

#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/hud/HotelGameUIController.h"
#include "player/fashion/EmployeeType.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelMapUtils.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

using Banner = HotelLevelObjectiveShortController;
// The flight time is used for both the move and the change of size in FlyToHud, so the two run for
// the same time.
static constexpr float BannerSeconds = 2, IconFlightSeconds = 0.8f;
static constexpr const char* BannerLeaves = "LevelObjectiveShort_disappear";

static void AllowMapTaps(bool allow) {
    if (auto map = ClientMgr::Instance().MapBaseController) map->SetAllowClickAndDoubleClickMap(allow);
}

Ref<Banner> Banner::Open(UIWindowType type, const Args& args) {
    return HotelMapUtils::OpenThemeWindow<Banner>(UINameConst::LevelObjShort, type, args);
}

Ref<Banner> Banner::Get() { return HotelMapUtils::GetThemeWindow<Banner>(UINameConst::LevelObjShort); }

void Banner::PrivateAwake() {
    isPlayDefaultOpenAudio = false;
    _goals = GoalRows(FindObj("Root/MainObjective"), FindObj("Root/MinorGoals"));
    PlayerMask = FindObj("Root/PlayerMask");
    auto theme = HotelMapUtils::GetCurMapTheme();
    // Such a theme gets no waiter from here; PlayerMask is set all the same.
    if (theme && theme->UseSpecifiedCharacter) return;
    HotelFashionModel::Instance().CreateCurCharacter(EmployeeType::WAITER, PlayerMask, "onehand");
}

// The order counts: _icons is emptied before ShowObjective and ShowRules add to it, and old
// routines stop before a new StayAndLeave starts, or a banner opened again could be closed early
// by the earlier one.
void Banner::OnOpenWindow(const Args&) {
    auto& client = ClientMgr::Instance();
    auto level = HotelConfigManager::Instance().GetHotelLevelConfigById(client.CurLevelId());
    bool isTopSpeed = (level && level->LevelType == LevelType::TopSpeed) || client.Debug_AllLevelIsTopspeed();
    if (auto normal = Host().Find("Root/BannerModel/Normal")) normal->SetActive(!isTopSpeed);
    if (auto fast = Host().Find("Root/BannerModel/TopSpeed")) fast->SetActive(isTopSpeed);
    if (auto hud = HotelGameUIController::Get()) hud->Hide();
    AllowMapTaps(false);

    _icons.clear();
    ShowObjective();
    ShowRules();
    StopRoutines();
    StartRoutine(StayAndLeave());
    AudioManager::PlaySound("sfx_Level_Start");
}

// CloseCallback is emptied before the call, so it is not run again at a later close, and a new one
// set from inside the callback is kept.
void Banner::OnCloseWindow(bool) { std::exchange(CloseCallback, nullptr)(); }

void Banner::ShowObjective() {
    auto& level = HotelLevelCollection::Instance();
    auto cell = _goals.ShowObjective(level.CompleteCondition);
    // Without a cell for this goal no icon is added, and the title is not looked up.
    if (!cell) return;
    const char* title = ObjectiveKind::Of(level.CompleteCondition)->Title;
    cell->Get<Label>("Text")->SetText(Localized(title, level.CompleteTarget));
    // The main goal goes by the number 0 when FlyToHud asks the HUD for a landing place; the rules
    // go by the number of their type.
    _icons.push_back({cell->Get<Image>("Icon"), 0});
}

void Banner::ShowRules() {
    auto& level = HotelLevelCollection::Instance();
    _goals.ShowRules(level.FaildConditions);
    for (auto& kind : FailKind::WithCell()) {
        auto cell = _goals.Rule(kind.Type);
        // Only cells that are switched on add an icon, so a rule that this level does not show
        // sends nothing to the HUD.
        if (cell->IsOn()) _icons.push_back({cell->Get<Image>("Icon"), int(kind.Type)});
    }
}

// The icons set off before the leaving animation starts, since FlyToHud takes its start from their
// place and size on the banner. The wait then lasts as long as that clip, and the window closes
// last.
Routine Banner::StayAndLeave() {
    co_await Seconds(BannerSeconds);
    for (const Icon& icon : _icons) FlyToHud(icon);
    Ref<Animator> animator = GetComponent<Animator>();
    animator->Play(BannerLeaves);
    co_await Seconds(CommonUtils::GetAnimTime(*animator, BannerLeaves));
    if (HotelGameUIController::Get()) HotelGameUIController::Open();
    AllowMapTaps(true);
    CloseWindowWithinUIMgr(true);
}

// The HUD's own icon stays dark until this one has landed on it, in its size.
void Banner::FlyToHud(const Icon& icon) {
    auto hud = HotelGameUIController::Get();
    auto landing = hud ? hud->GetFailDataByCondi(icon.Goal) : std::nullopt;
    // With no HUD, or no place in it for this goal, the icon simply stays on the banner and leaves
    // with it.
    if (!landing) return;
    Node& start = icon.Picture->Host();
    Ref<Image> twin = landing->EndTrans->Get<Image>();
    auto effect = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/HotelEffects/SpriteFly");
    // An icon 60 wide whose picture prefers 120 starts at a scale of 0.5. If the landing place is
    // 90 wide, the tween below runs to 90 / 60 = 1.5.
    FlightOptions how{
        .Scale = start.Size().X / icon.Picture->PreferredSize().X, .DelayDestroy = 0, .PlayFeedback = false};
    Action land{twin.Get(), [twin] { twin->SetEnabled(true); }};
    auto flight = EffectManager::Instance().FlyObject(effect, icon.Picture->Picture(), start.Position().Flat(),
                                                      landing->EndTrans, IconFlightSeconds, land, how);
    // Both icons are switched off only once a flight exists. Done earlier, a flight that failed to
    // start would leave the HUD's icon dark, as the landing action is what switches it on again.
    if (!flight) return;
    Tween::Scale(flight->Host(), landing->EndTrans->Size().X / start.Size().X, IconFlightSeconds);
    twin->SetEnabled(false);
    icon.Picture->SetEnabled(false);
}
