#include "events/passes/PassEvent.h"

#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "config/hub/PassModules.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "events/common/frame/Model.h"
#include "events/passes/views/PassViews.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/home/entrances/UIEntrance.h"
#include "player/analytics/ZovuzAD.h"
#include "player/scene/SceneFsm.h"
#include "ui/common/BlockInput.h"

namespace Passes {

Ref<PassEvent> PassEvent::Find(const PassDescriptor& descriptor) {
    return dynamic_cast<PassEvent*>(Activity::Model::Instance().Find(descriptor.ActivityType).Get());
}

// --- How it meets the game ------------------------------------------------------------------------------------------

void PassEvent::MeetGame() {
    AddEvent(EventEnum::HotelLevelStart, {this, &PassEvent::OnLevelStart});
    AddEvent(EventEnum::BattlePassOnExpChangedBI, {this, &PassEvent::OnExpChangedBI});
    AddEvent(EventEnum::BattlePassOnLevelChangedBI, {this, &PassEvent::OnLevelChangedBI});
    AddEvent(EventEnum::BattlePassOnPurchaseSuccess, {this, &PassEvent::OnPurchaseSuccess});
    AddEvent(EventEnum::BattlePassOnSpecialOffer, {this, &PassEvent::OnSpecialOffer});
}

void PassEvent::OfferNotice(Action opens) {
    Offer(Popup{.Task = PopBPNotice,
                .Opens = std::move(opens),
                .Daily = [this] { return OnceADay(GetData().LastAutoOpenTime); },
                .On = Descriptor.Kind == PassKind::Home ? Popup::Maps::AllButCup : Popup::Maps::All});
}

void PassEvent::OfferSpecialOffer() {
    Offer(Popup{.Task = PopBPSpecialOffer,
                .Opens = {this, &PassEvent::AutoPopSpecialOffer},
                .When = {this, &PassEvent::CheckAutoPopSpecialOffer},
                .During = Phase::Both,
                .On = Popup::Maps::All});
}

bool PassEvent::CheckAutoPopSpecialOffer() {
    return !_isGuideComing && !HotelWorldGuideManager::Instance().IsRunning() && BP.CheckAutoPopSpecialOffer();
}

void PassEvent::AutoPopSpecialOffer() {
    Views::PopSpecialOffer(*this);
    BP.AutoPopSpecialOffer();
}

Routine PassEvent::DoGuide(int number, float seconds) {
    const auto& guides = HotelWorldGuideManager::Instance();
    HotelWorldGuideStepEnum guide = Descriptor.Guide(number);
    if (guides.AnyMarked() || !guides.CanDoGuide(guide, 0)) co_return;
    _isGuideComing = true;
    Hold coming([pass = Ref(this)] {
        if (pass) pass->_isGuideComing = false;
    });
    Hold input = BlockInput();
    co_await Seconds(seconds);
    input.Release();
    BeginGuide(guide);
}

void PassEvent::OnSpecialOffer(const BaseEvent& event) {
    if (BP.HasRaised(event)) UIEntranceUpdate{{Descriptor.BundleEntrance()}}.Dispatch();
}

// --- A run ----------------------------------------------------------------------------------------------------------

void PassEvent::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    if (!Entity()) return;
    bool isChanged = std::exchange(_configJson, record.ConfigJson) != record.ConfigJson;
    if (isChanged && IsLoaded()) Ended();  // its windows show tables that are no more

    ConfigMgr().InitConfig(record.ConfigJson);
    Require(!ConfigMgr().BaseList.empty(), "there is no base row");
    const char* fault = BP.FaultOf(ConfigMgr().BPConfig);
    Require(!fault, fault);
    CheckTables();

    if (!HasData()) StartAfresh();
    _run = Shared<StorageBPHome>(Descriptor.Run(StorageKey(), true));
    _loadedKey = StorageKey();
    Load();
}

std::vector<Activity::OwedReward> PassEvent::Owes() {
    return IsLoaded() && IsVisited(0) ? BP.Owes(0) : std::vector<Activity::OwedReward>();
}

// The rewards of the lowest level, and of the last rank, welcome whoever comes for them.
bool PassEvent::IsVisited(int expToCome) const { return BP.HasBegun(expToCome) || HasBeenShown(); }

void PassEvent::StartAfresh() {
    RepeatGuides();
    HotelEnergyModel::Instance().UpperLimitClear(int(Descriptor.EnergySlot));
}

void PassEvent::Load() {
    BP.Load(ConfigMgr().BPConfig, _run);
    LoadRun();
}

// A run that the server takes back changes its state no more.
void PassEvent::ForgetRun() {
    if (_run) BP.UpdateExtraEnergy(false);
}

BattlePass::ActivityInfo PassEvent::GetActivityInfo() {
    const auto& bases = ConfigMgr().BaseList;
    return {.activityType = Descriptor.NamesItsType() ? ActivityType() : "",
            .guid = Descriptor.Name,
            .opened = IsActivityOpened(),
            .inReward = IsActivityInReward(),
            .leftTime = GetActivityLeftTime(),
            .canBuyLevel = false,
            .tokenItemId = bases.empty() ? 0 : bases.front()->CurrencyTypeId};
}

int PassEvent::GetTutorialId(std::string_view type) const {
    return Tamberlo::Config::Events::FindTutorial(ConfigMgr().TutorialList, type);
}

void PassEvent::ReleaseRes() const {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    if (!ConfigMgr().BaseList.empty()) resources.UnloadSpriteAtlasImmediateExist(ConfigBase().Atlas);
    resources.UnLoadAllCache();
}

// --- Tokens in a level ----------------------------------------------------------------------------------------------

bool PassEvent::PaysTokensIn(int levelId) {
    return IsActivityOpened() && !HotelConfigManager::Instance().IsLoopLevelNotLastMap(levelId);
}

int PassEvent::GetLevelCoinCnt(int levelId) {
    if (!PaysTokensIn(levelId)) return 0;
    return Random::Instance().Range(ConfigBase().OrderCountMin, ConfigBase().OrderCountMax + 1);
}

bool PassEvent::CanShowLevelStartTip() {
    const ClientMgr& client = ClientMgr::Instance();
    if (client.CurMapMode == eMapMode::Extreme || client.CurMapMode == eMapMode::ChallengeCup) return false;
    return PaysTokensIn(client.CurLevelId()) && ConfigBase().OrderCountMax > 0;
}

bool PassEvent::NeedWarning(int levelId, int itemCnt) {
    return itemCnt > 0 && IsActivityOpenedWithRes() && PaysTokensIn(levelId);
}

// --- Purchases ------------------------------------------------------------------------------------------------------

std::optional<BattlePass::BundleInfo> PassEvent::GetBundleInfo(int id, bool isShopId) const {
    using namespace Tamberlo::ConfigHub;
    using BundleBP::Bundle;
    auto bundles = BundleBP::BundleBPConfigManager::Of(Descriptor.Name).GetConfig<Bundle>(CacheOperate::UseCache);
    Row<Bundle> bundle = bundles.First(isShopId ? &Bundle::ShopItemId : &Bundle::GroupId, id);
    if (!bundle) return std::nullopt;
    return BattlePass::BundleInfo{bundle->GroupId, bundle->ShopItemId};
}

void PassEvent::OnPaid(const Activity::NotedOrder& paid) {
    Row<HotelShopConfig> product = StoreModel::GetShopConfigById(paid.Mark);
    if (!product || !BP.OnPurchase(*product, ItemChangeReason::Iap)) {
        throw std::runtime_error(Format("no bundle has the product {0}", paid.Mark));
    }
    Report(OpsAction::Purchase, {std::to_string(paid.Mark)});
}

void PassEvent::OnPurchaseSuccess(const BaseEvent& event) {
    const SceneFsm& scenes = SceneFsm::Instance();
    bool isAtHome = scenes.GetCurrSceneType() == SceneType::Home && !scenes.IsChanging();
    if (BP.HasRaised(event) && IsActivityActiveWithRes() && isAtHome) ShowPurchase();
}

// --- Analytics ------------------------------------------------------------------------------------------------------

std::string PassEvent::GetBIInfo(std::string_view action) const {
    return Tamberlo::Config::Events::FindBi(ConfigMgr().BIList, action);
}

void PassEvent::ReportAs(std::string_view action, bool namesType) const {
    std::string name = GetBIInfo(action);
    if (!name.empty()) ZovuzAD::SendGameEvent(name, namesType ? ActivityType() : "");
}

void PassEvent::ReportEntranceClick() const {
    ReportAs("ClickEntrance", Descriptor.Kind != PassKind::Home && Descriptor.Windows.EntranceNamesType);
}

void PassEvent::ReportMainShown() const { ReportAs("ShowMainUI", Descriptor.NamesItsType()); }

void PassEvent::OnLevelStart() {
    if (IsActivityOpened()) Report(OpsAction::Play);
}

void PassEvent::OnExpChangedBI(const BaseEvent& event) {
    if (!BP.HasRaised(event) || event.Get<int>(1) == BP.GetCurrentLevel()) return;
    Report(OpsAction::Progress, {std::to_string(BP.GetCurrentLevel())});
    OnLevelByExp();
}

void PassEvent::OnLevelChangedBI(const BaseEvent& event) {
    int oldLevel = event.Get<int>(1), level = event.Get<int>(2);
    if (BP.HasRaised(event) && level != oldLevel) Report(OpsAction::Progress, {std::to_string(level)});
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

DebugCfg PassEvent::Cheat(std::string title, std::string english,
                          std::function<std::string(const std::string& arg)> run) {
    auto click = [this, run = std::move(run)](const CheatInput& input) {
        std::string answer = IsLoaded() ? run(input.Text()) : "not open";
        if (answer != "ok") throw CheatRefused(answer);
    };
    return {std::move(title), std::move(english), click, CheatPanel::Closes};
}

std::string PassEvent::Debug_Clear() {
    GetData().Clear();
    if (!IsActivityActive()) return "not open";
    StartAfresh();
    Load();
    RefreshEntrances();
    return "ok";
}

}  // namespace Passes
