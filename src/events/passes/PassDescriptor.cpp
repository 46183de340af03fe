#include "events/passes/PassDescriptor.h"

#include "config/hub/PassModules.h"
#include "engine/data/Text.h"
#include "events/common/frame/Utils.h"
#include "save/records/StorageHotelActivity.h"

namespace Passes {

template <auto Runs>
static SharedRecord RunIn(std::string_view storageKey, bool create) {
    auto& runs = Activity::Configure::GetData().*Runs;
    return create ? runs.GetOrAdd(storageKey) : runs.Get(storageKey);
}

// The columns that follow from the name.
#define PASS(name, type, kind)                                                                               \
    .Name = #name, .ActivityType = "OPS_EVENT_TYPE_BP_" type, .Kind = PassKind::kind,                        \
    .Product = StoreModel::eProductType::name, .FirstGuide = HotelWorldGuideStepEnum::WorldGuide_##name##_1, \
    .Run = &RunIn<&StorageHotelActivity::Activity##name>

using EnergySlot = HotelEnergyModel::eUpperLimit;

static constexpr WindowTraits SimpleWindows(bool popsForTasks = true) {
    return {.IsPlain = true,
            .EntranceNamesType = false,
            .HelpClosesAtOnce = false,
            .NoticeHasCountdown = false,
            .PopsForTasks = popsForTasks};
}

static constexpr WindowTraits HomeWindows{.HelpClosesAtOnce = false, .NoticeHasCountdown = false};

// clang-format off
static constexpr PassDescriptor s_passes[] = {
    {PASS(BPValentine2022, "VALENTINE2022", Home), .BundlesSince = {43, 40},
     .Cheats = {46, "情人节战令活动", "Valentine pass"},
     .EnergySlot = EnergySlot::BPValentine2022,
     .Windows = HomeWindows,
     .Home = {.Mark = OrderAttrType::BPValentine2022, .Widget = eSchedule::BPValentine2022,
              .Token = eBoosterType::TokenBPValentine2022, .TokenFlightId = 159, .DecorationStatus = 4, .PostCard = 7,
              .Advert = eAdReward::BPValentine2022Currency, .WarningTurn = 1, .Music = "bg_activity/bg_Valentine2022",
              .IsOlder = true, .LikesAreHearts = true, .IsLinkedFromFashion = true}},

    {PASS(BPMarch2022, "MARCH2022", Home), .BundlesSince = {47, 44},
     .Cheats = {45, "樱花节战令活动", "Blossom pass"},
     .EnergySlot = EnergySlot::BPMarch2022,
     .Windows = HomeWindows,
     .Home = {.Mark = OrderAttrType::BPMarch2022, .Widget = eSchedule::BPMarch2022,
              .Token = eBoosterType::TokenBPMarch2022, .TokenFlightId = 160, .DecorationStatus = 5, .PostCard = 8,
              .Advert = eAdReward::BPMarch2022Currency, .WarningTurn = 2, .Music = "bg_activity/bg_March2022",
              .IsOlder = true}},

    {PASS(BPEaster2022, "EASTER2022", Home), .BundlesSince = {52, 49},
     .Cheats = {35, "复活节战令活动", "Easter pass"},
     .EnergySlot = EnergySlot::BPEaster2022,
     .Windows = HomeWindows,
     .Home = {.Mark = OrderAttrType::BPEaster2022, .Widget = eSchedule::BPEaster2022,
              .Token = eBoosterType::TokenBPEaster2022, .TokenFlightId = 163, .DecorationStatus = 7, .PostCard = 9,
              .Advert = eAdReward::BPEaster2022Currency, .GuideNode = 401601, .WarningTurn = 3,
              .Music = "bg_activity/bg_BPEaster2022"}},

    {PASS(BPMayParty2022, "MAYPARTY2022", Home), .BundlesSince = {53, 50},
     .Cheats = {36, "五月派对战令", "May party pass"},
     .Windows = HomeWindows,
     .Home = {.Mark = OrderAttrType::BPMayParty2022, .Widget = eSchedule::BPMayParty2022,
              .Token = eBoosterType::TokenBP, .TokenFlightId = 166, .DecorationStatus = 8, .PostCard = 10,
              .Advert = eAdReward::BPCommonCurrency, .GuideNode = 400201, .WarningTurn = 4,
              .HidesInDialogues = true, .OpensOnlyWithFiles = false, .AdvertsPayAsAds = true}},

    {PASS(BPFarm2022, "FARM_2022", Simple), .BundlesSince = {56, 53},
     .Cheats = {37, "农场战令", "Farm pass"},
     .Windows = SimpleWindows(/*popsForTasks=*/false)},

    {PASS(BPCamp2022, "CAMP_2022", Simple), .BundlesSince = {57, 54},
     .Cheats = {28, "露营战令", "Camp pass"},
     .Windows = SimpleWindows()},

    {PASS(BPForest2022, "FOREST_2022", Simple), .BundlesSince = {59, 56},
     .Cheats = {38, "森林战令", "Forest pass"},
     .Windows = SimpleWindows()},

    {PASS(BPParis2022, "PARIS_2022", Rank), .BundlesSince = {61, 58},
     .Cheats = {70, "巴黎战令", "Paris pass"},
     .Windows = {.IsPlain = true, .EntranceNamesType = false, .HelpClosesAtOnce = false, .NoticeHasCountdown = false},
     .Board = {.IsPlain = true, .AtBuild = BoardStop::InAnyState, .ReportsScore = true,
               .RewardReason = ItemChangeReason::RewardCenter}},

    {PASS(BPCircus2022, "CIRCUS_2022", Rank), .BundlesSince = {63, 60},
     .Cheats = {19, "马戏团战令", "Circus pass"},
     .Windows = {.EntranceNamesType = false, .HelpClosesAtOnce = false, .NoticeHasCountdown = false},
     .Board = {.AtBuild = BoardStop::InAnyState, .AtUpdate = BoardStop::WhileActive, .ReportsScore = true}},

    {PASS(BPHalloween2022, "HALLOWEEN_2022", Rank), .BundlesSince = {65, 62},
     .Cheats = {21, "万圣节战令", "Halloween pass"},
     .Windows = {.EntranceNamesType = false, .NoticeHasCountdown = false},
     .Board = {.ReportsScore = true}},

    {PASS(BPAnimal2022, "ANIMAL_2022", Rank), .BundlesSince = {66, 63},
     .Cheats = {20, "2022动物季战令", "Animal pass"},
     .Windows = {.NoticeHasCountdown = false},
     .Board = {.ReportsScore = true}},

    {PASS(BPChristmas2022, "CHRISTMAS_2022", Rank), .BundlesSince = {68, 66},
     .Cheats = {17, "2022圣诞节战令", "Christmas pass"}},

    {PASS(BPFashionprom2023, "FASHIONPROM_2023", Rank), .BundlesSince = {70, 68},
     .Cheats = {16, "2023时尚舞会战令", "Fashion prom pass"}},

    {PASS(BPSuperBowl2023, "SUPERBOWL_2023", Rank), .BundlesSince = {72, 70},
     .Cheats = {15, "2023超级碗战令", "Football pass"}},

    {PASS(BPSpringStage2023, "SPRINGSTAGE_2023", Rank), .BundlesSince = {73, 71},
     .Cheats = {14, "2023春日舞台战令", "Spring stage pass"}},
};
// clang-format on
#undef PASS

static const bool NAMELESS = [] {
    for (const PassDescriptor& pass : s_passes) {
        Registered<Tamberlo::Config::BP::KnownPass>({pass.Name, pass.Kind});
        Tamberlo::ConfigHub::BundleBP::OfferBundlesOf(pass.Name, pass.BundlesSince.IOS, pass.BundlesSince.Android);
    }
    return true;
}();

std::span<const PassDescriptor, PassDescriptor::Count> PassDescriptor::All() { return s_passes; }

const PassDescriptor& PassDescriptor::Of(std::string_view name) {
    for (const PassDescriptor& pass : s_passes) {
        if (pass.Name == name) return pass;
    }
    throw std::out_of_range(Format("there is no pass {0}", name));
}

HotelWorldGuideStepEnum PassDescriptor::Guide(int number) const {
    return HotelWorldGuideStepEnum(int(FirstGuide) + number - 1);
}

std::string PassDescriptor::Path(std::string_view window) const { return Format("Event{0}/{1}", Name, window); }
std::string PassDescriptor::EntranceTemplate() const { return Format("Event{0}_UIEntrance", Name); }
std::string PassDescriptor::BundleEntrance() const { return Format("{0}Bundle", Name); }

}  // namespace Passes
