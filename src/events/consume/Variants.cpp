#include "events/consume/Variants.h"

#include "events/consume/UIMain.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "ui/cheats/Cheat.h"
#include "ui/redpoints/RedPointCenter.h"

namespace EventConsume {

template <class Manager>
static Variant::Tables TablesOf(const std::string& configJson) {
    Manager& tables = Manager::Instance();
    tables.InitConfig(configJson);
    return {tables.BaseList, tables.RewardList};
}

constexpr Variant OfCurrency{
    .ActivityType = "OPS_EVENT_TYPE_CONSUME_CURRENCY",
    .Name = "EventConsumeCurrency",
    .Task = "CheckConsumeCurrencyPop",
    .AnalyticsKey = "token_consumption",
    .GuideStep = HotelWorldGuideStepEnum::WorldGuide_EventConsumeCurrency,
    .ReadTables = &TablesOf<Tamberlo::Config::EventConsumeCurrency::EventConsumeCurrencyConfigManager>,
    .Go = [] { UpgradeWindow::Open(); }};

constexpr Variant OfBoosters{
    .ActivityType = "OPS_EVENT_TYPE_CONSUME_BOOSTER",
    .Name = "EventConsumeBooster",
    .Task = "CheckConsumeBoosterPop",
    .AnalyticsKey = "boost_consumption",
    .GuideStep = HotelWorldGuideStepEnum::WorldGuide_EventConsumeBooster,
    .ReadTables = &TablesOf<Tamberlo::Config::EventConsumeBooster::EventConsumeBoosterConfigManager>,
    .Go = [] { LevelObjWindow::TryOpen(UIWindowType::PopupTip); }};

Currency::Model::Model() : ModelBase(OfCurrency) {}
Booster::Model::Model() : ModelBase(OfBoosters) {}

static const Activity::LiveEvent<Currency::Model> NAMELESS;
static const Activity::LiveEvent<Booster::Model> NAMELESS;
WINDOW_CLASS_AT(UIMain, "EventConsumeCurrency/UIMain")
WINDOW_CLASS_AT(UIMain, "EventConsumeBooster/UIMain")
static const Registered<CheatTab> NAMELESS{
    {3, "消耗活动-货币", "Spending money", [] { return Currency::Model::Instance().GetDebugCfg(); }}};
static const Registered<CheatTab> NAMELESS{
    {4, "消耗活动-道具", "Spending boosters", [] { return Booster::Model::Instance().GetDebugCfg(); }}};

template <class Event>
static bool HasNews() {
    return Event::HasInstance() && Event::Instance().WantsAttention();
}

void RefreshRedPoint() {
    bool isLit = HasNews<Currency::Model>() || HasNews<Booster::Model>();
    Tamberlo::RedPointCenter::Instance().Set(Tamberlo::RedPointKeys::RedPointType_EventConsumeCurrency, isLit);
}

}  // namespace EventConsume
