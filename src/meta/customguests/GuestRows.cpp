// How the custom guests meet the rest of the game: their button at home, their guides and their cheats.
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "meta/customguests/UIMain.h"
#include "meta/home/HomeRows.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/TaskEntity.h"

namespace Module::CustomGuest {
namespace {

// On the button at home: tells analytics when that has really been seen.
class UIEntrance : public Component {
public:
    static void OnClick() {
        // The tap is reported before the window opens, so it counts even if opening then fails.
        BiUtils::SendIconClick();
        UIMain::Open();
    }

private:
    // In seconds. A button hidden again sooner than this is not reported as seen.
    static constexpr float SeenAfter = 0.3f;

    // Starts afresh on each enable, so a button that comes back is reported again; OnDisable stops
    // a wait that has not run out.
    void OnEnable() override { _report = StartRoutine(CommonUtils::DelayWork(SeenAfter, &BiUtils::SendIconShow)); }
    void OnDisable() override { _report.Stop(); }

    RoutineHandle _report;
};

// GetOrAdd keeps a button that is set up twice from carrying two UIEntrance components, which
// would report each showing twice.
const Registered<HomeButton> NAMELESS{{HomeSlot::CustomGuest, &Model::IsUnlock, &UIEntrance::OnClick,
                                       [](Node& button) { button.GetOrAdd<UIEntrance>(); }}};

// --- Guides ---------------------------------------------------------------------------------------------------------

constexpr GuideId WayGuide = GuideId::WorldGuide_CustomGuest_1;
constexpr float Ring = 0.65f;

bool IsOnMainMap() { return ClientMgr::Instance().IsMapMain(); }

const Registered<TaskSystem::TaskEntity> NAMELESS{
    WayTask(Model::CheckCustomGuestGuide, WayGuide, HomeSlot::CustomGuest)};
// UIMain::OnOpenWindow saves this step, so opening the window by any route completes it.
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = WayGuide,
    .Accepts = &IsOnMainMap,
    .Steps = {Press(840401, AtHome(HomeSlot::CustomGuest)).Radius(Ring)},
}};

// UIMain::RefreshContent asks for this guide once the offers are laid out. The targets are given
// as getters because the window does not exist yet when this row is registered.
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::WorldGuide_CustomGuest_2,
    .Accepts = &IsOnMainMap,
    .Steps = {Highlight(840402, In(&UIMain::Get, &UIMain::GuideGetCurrencyTransform)).Radius(Ring),
              Highlight(840403, In(&UIMain::Get, &UIMain::GuideGetMyGuestTab)).Radius(Ring).CountsAs(1),
              Tip(840404).Needs([] { return bool(UIMain::Get()); }).CountsAs(1)},
}};

// --- Cheats ---------------------------------------------------------------------------------------------------------

void ForgetGuides(const CheatInput&) {
    for (GuideId guide : {WayGuide, GuideId::WorldGuide_CustomGuest_2})
        HotelWorldGuideManager::Instance().ClearStep(guide);
}

// The unlock flag goes too, but Model::IsUnlock sets it again on its next call if the level and
// the time since install suffice.
void ForgetGuests(const CheatInput& in) {
    Model::GetStorage().Clear();
    ForgetGuides(in);
}

void AddMaterial(const CheatInput& in) {
    HotelItemModel::Instance().AddItem(Model::CustomGuestMaterialId(), in.Number());
}

// The value is a template parameter so that both cheats are plain functions of the signature the
// table takes.
template <bool only>
void LetOnlyCustomGuestsCome(const CheatInput&) {
    ClientMgr::Instance().Debug_OnlyCreateCustomGuestAvatar = only;
}

std::vector<DebugCfg> GetDebugCfg() {
    using enum CheatPanel;
    return {
        {"重置自定义客人", "Forget all custom guests", &ForgetGuests, Closes},
        {"强制解锁", "Unlock them", [](auto&) { Model::ForceUnlock(); }, Closes},
        {"添加客人碎片", "Add invitations (1: count)", &AddMaterial, Closes},
        {"重置引导", "Forget their guides", &ForgetGuides, Closes},
        {"锁定只出新客人", "Only custom guests come", &LetOnlyCustomGuestsCome<true>, Closes},
        {"解除只出新客人", "All guests come again", &LetOnlyCustomGuestsCome<false>, Closes},
    };
}

const Registered<CheatTab> NAMELESS{{18, "自定义客人", "Custom guests", &GetDebugCfg}};

}  // namespace
}  // namespace Module::CustomGuest
