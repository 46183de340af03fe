/*
 * Turns the upgrade rows of a facility into the lines that compare its present level with the
 * next. Of walks a table of attribute kinds, reads the values of each at up to four levels, drops
 * the kinds that the facility lacks or may not show, and makes texts and bars of the rest. The
 * results keep the order of the table. Without a current world or a config row there are no lines.
 */
#include "meta/upgrades/window/UpgradeAttributes.h"

#include <algorithm>
#include <cmath>

#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/texts/LocalizationManager.h"

namespace {

using Step = HotelUpgradeConfig;
using WorldRow = Tamberlo::ConfigHub::World::Worlds;

// Decides the text and the direction of the bars, and for Percent and FlyOrWalk also when an
// attribute applies.
enum class Unit { Plain, Duration, WorkTime, Percent, FlyOrWalk };

struct AttributeKind {
    const char* NameKey;
    float (*Read)(const Step&);
    Unit In = Unit::Plain;
    std::string WorldRow::* WorldIcon = nullptr;
    const char* Icon = "";                      // where the world has no say
    bool ToolsAreaConfig::* ShownIf = nullptr;  // none: for every facility that has it
    bool MayBeProducts = false;                 // what the facility's rows leave out is read from what it makes
};

// Taking the field as a template argument makes each reader a plain function, which the Read
// pointers of a constexpr table can hold.
template <auto field>
float Number(const Step& step) {
    return float(step.*field);
}

// Takes the first price listed. An empty list reads as 0, which counts as not having the
// attribute.
template <auto field>
float BestPrice(const Step& step) {
    return (step.*field).empty() ? 0 : float((step.*field)[0]);
}

constexpr AttributeKind s_attributeKinds[] = {
    {"UI_attribute_bath", Number<&Step::HotWaterTime>, Unit::Duration, nullptr, "icon_bath"},
    {"UI_attribute_patience", Number<&Step::Patience>, Unit::Duration, &WorldRow::UpgradePatienceImage},
    {"UI_attribute_price", BestPrice<&Step::Cost>, Unit::Plain, &WorldRow::UpgradeCoinIconImage, "", nullptr, true},
    {"UI_attribute_checkin_price", BestPrice<&Step::Cost1>, Unit::Plain, &WorldRow::UpgradeCoinIconImage1},
    {"UI_attribute_checkout_price", BestPrice<&Step::Cost2>, Unit::Plain, &WorldRow::UpgradeCoinIconImage2},
    {"UI_attribute_produce_time", Number<&Step::TimeCost>, Unit::WorkTime, &WorldRow::UpgradeTimeCostImage, "",
     &ToolsAreaConfig::ShowTimeCost},
    {"UI_attribute_clean_time", Number<&Step::TimeClean>, Unit::WorkTime, &WorldRow::UpgradeTimeCleanImage},
    {"UI_attribute_broom_move", Number<&Step::IsFlyingBroom>, Unit::FlyOrWalk, nullptr, "icon_upgradeTimeBroomHolder"},
    {"UI_attribute_slot", Number<&Step::Slots>, Unit::Plain, &WorldRow::UpgradeSlotImage, "",
     &ToolsAreaConfig::ShowOutput},
    {"UI_attribute_slot", Number<&Step::SlotsUpgradeShow>, Unit::Plain, &WorldRow::UpgradeSlotImage},
    {"UI_attribute_time", Number<&Step::TimeLast>, Unit::Duration, &WorldRow::UpgradeTimeCostImage, "",
     &ToolsAreaConfig::ShowTimeLast},
    {"UI_attribute_count", Number<&Step::ToolCount>, Unit::Plain, &WorldRow::UpgradeCountImage},
    {"UI_attribute_love", Number<&Step::LoveBonus>, Unit::Plain, &WorldRow::UpgradeLoveImage, "",
     &ToolsAreaConfig::ShowLove, true},
    {"UI_attribute_electirc", Number<&Step::RobotEnergy>, Unit::Plain, &WorldRow::UpgradeEnergyImage},
    {"UI_attribute_water", Number<&Step::WaterVolume>, Unit::Plain, nullptr, "icon_attribute_water"},
    {"UI_attribute_slot", Number<&Step::FeedPortVolume>, Unit::Plain, nullptr, "icon_attribute_fruit"},
    {"UI_attribute_staff_speed", Number<&Step::MoveSpeed>, Unit::Percent, nullptr, "booster_shoes"},
};

// An attribute at the levels that the player compares.
struct Course {
    float First = 0, Cur = 0, Next = 0, Max = 0;
};

Course CourseOf(const AttributeKind& kind, const Rows<Step>& steps, int level) {
    if (steps.empty()) return {};
    // A level without a row falls back to the last row. With levels 0, 1 and 2, a facility at 2
    // finds no level 3, so Next equals Cur. This and Max need the highest level to come last.
    auto at = [&](int wanted) {
        auto step = steps.First(&Step::Level, wanted);
        return kind.Read(*(step ? step : steps.back()));
    };
    return {at(0), at(level), at(level + 1), kind.Read(*steps.back())};
}

// The first product that goes by this facility's level; 0 when there is none.
int ProductOf(int facilityId) {
    for (auto& area : HotelConfigManager::Instance().ToolsAreaConfigs) {
        // Output and RelateID are read in pairs, and the shorter one sets the end.
        for (size_t i = 0; i < std::min(area->Output.size(), area->RelateID.size()); ++i) {
            if (area->RelateID[i] == facilityId) return area->Output[i];
        }
    }
    return 0;
}

bool IsShownFor(const AttributeKind& kind, int facilityId) {
    if (!kind.ShownIf) return true;
    auto& areas = HotelConfigManager::Instance().ToolsAreaConfigs;
    // A kind with a condition needs an area of this id with the flag set; a facility without an
    // area doesn't show it.
    return std::ranges::any_of(areas, [&](auto& area) { return area->Id == facilityId && (*area).*kind.ShownIf; });
}

std::string AsNumber(float value) {
    std::string number = Format("{0}", value);
    if (size_t point = number.find('.'); point != number.npos) number.replace(point, 1, Localized("UI_common_decimal"));
    return number;
}

std::string InWords(float value, Unit unit) {
    switch (unit) {
        case Unit::Plain: return AsNumber(value);
        // A value of 1.25 becomes 125%.
        case Unit::Percent: return Format("{0}%", std::lround(value * 100));
        case Unit::FlyOrWalk: return Localized(value ? "UI_attribute_broom_move_fly" : "UI_attribute_broom_move_walk");
        default: return AsNumber(value) + Localized("UI_common_time_second");
    }
}

std::pair<float, float> BarsOf(const Course& course, Unit unit) {
    auto share = [](float part, float whole) { return whole > 0 ? part / whole : 0; };
    if (unit == Unit::FlyOrWalk) return {1, 1};
    // Less work time is better, so the next level has the shorter bar, measured against level 0:
    // from 10, now 8 and then 6 give 0.6 and 0.8. Otherwise more is better, measured against the
    // last row: 20 and then 30 of 40 give 0.5 and 0.75.
    if (unit == Unit::WorkTime) return {share(course.Next, course.First), share(course.Cur, course.First)};
    return {share(course.Cur, course.Max), share(course.Next, course.Max)};
}

}  // namespace

std::vector<UpgradeAttribute> UpgradeAttribute::Of(int facilityId) {
    const ClientMgr& client = ClientMgr::Instance();
    const HotelUpgradeModel& model = *client.UpgradeModel;
    auto world = WorldConfigModel::GetConfigWorld(client.CurWorldId());
    auto current = model.GetConfigByID(facilityId);
    std::vector<UpgradeAttribute> found;
    if (!world || !current) return found;

    for (const AttributeKind& kind : s_attributeKinds) {
        if (kind.In == Unit::Percent && facilityId != HotelUpgradeModel::MoveSpeedItemId()) continue;
        Course course = CourseOf(kind, model.GetUpgradeLstByID(facilityId), current->Level);
        // A 0 in the last row counts as left out. The product is then read at the facility's own
        // level, since it is the facility that the product goes by.
        if (kind.MayBeProducts && course.Max == 0) {
            course = CourseOf(kind, model.GetUpgradeLstByID(ProductOf(facilityId)), current->Level);
        }
        // For FlyOrWalk 0 means walking, a value worth showing, so the line also appears when only
        // the last row flies.
        bool hasIt = course.Cur != 0 || course.Next != 0 || (kind.In == Unit::FlyOrWalk && course.Max != 0);
        if (!hasIt || !IsShownFor(kind, facilityId)) continue;
        auto [shortBar, longBar] = BarsOf(course, kind.In);
        found.push_back({kind.NameKey, kind.WorldIcon ? (*world).*kind.WorldIcon : kind.Icon, kind.In == Unit::WorkTime,
                         shortBar, longBar, InWords(course.Cur, kind.In), InWords(course.Next, kind.In)});
    }
    return found;
}
