/*
 * Loads the event's tables and works out which banks a player gets. GetUserGroupConfig picks a
 * group from the payments in the common save and stores the choice under StorageKey; the group
 * names a link, and GetPiggyBankActivityConfigs follows the links to a list of banks that is kept
 * in _chain. ResetUserGroup drops that list but not the saved group, so new tables leave the
 * player in their group as long as its row exists. At the end, a content check reads the built-in
 * server's text into the same row types.
 */
#include "events/piggybank/PiggyBankConfigs.h"

#include <algorithm>
#include <limits>
#include <set>

#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "app/platform/DeviceHelper.h"
#include "config/ColumnCheck.h"
#include "config/ConfigText.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Text.h"
#include "save/Save.h"
#include "ui/texts/LocaleConfigManager.h"

using Ferrunkit::DebugUtil;

namespace Tamberlo::Config {

static constexpr double Cents = 100, Days = 24 * 60 * 60 * 1000;

// What is no number equals nothing, and is neither above nor below anything.
static double Number(const std::string& text) {
    return ToNumber<double>(text).value_or(std::numeric_limits<double>::quiet_NaN());
}

// The units turn the table's dollars and days into the cents and milliseconds of the save. With
// amounts from "0" to "5", 500 cents fit and 501 do not; nor do 0, since the lower bound is
// excluded. A bound that is no number fails its comparison, so such a group fits nobody.
bool UserGroupConfig::Fits(double total, double elapsed, double average) const {
    auto isBetween = [](double value, const std::string& least, const std::string& greatest, double unit) {
        return value > Number(least) * unit && value <= Number(greatest) * unit;
    };
    return Number(PaymentAmountMin) >= 0 && isBetween(total, PaymentAmountMin, PaymentAmountMax, Cents) &&
           isBetween(elapsed, LastPaymentTimeMin, LastPaymentTimeMax, Days) &&
           isBetween(average, AvgPaymentMin, AvgPaymentMax, Cents);
}

bool UserGroupConfig::IsForOthers() const { return Number(PaymentAmountMin) < 0; }

Row<HotelShopConfig> PiggyBankActivityConfig::GetShopConfig() const {
    return HotelConfigManager::Instance().GetShopConfig(ShopItemId);
}

void PiggyBankActivityConfigManager::InitConfigs(std::string_view configJson) {
    Rows<UserGroupConfig> groups;
    Rows<PiggyListConfig> links;
    Rows<AddedI18nConfig> texts;
    std::string error;
    ConfigTables tables{{"usergroup", groups, TableNeed::Optional},
                        {"piggylist", links, TableNeed::Optional},
                        {"activityconfig", _banks, TableNeed::Optional},
                        {"i18n", texts, TableNeed::Optional}};
    // A failure returns before ResetUserGroup, so a chain already worked out stays in use.
    if (!LoadTables(configJson, tables, {.IsOfEvent = true, .Error = &error})) {
        return DebugUtil::LogError("activity config error! {0}", error);
    }
    // Groups and links go through locals so that an absent table leaves the earlier one in place.
    if (!groups.IsNull()) _groups = groups;
    if (!links.IsNull()) _links = links;
    if (!texts.IsNull()) LocaleConfigManager::Instance().AddedI18nConfigs(texts);
    ResetUserGroup();
}

Row<UserGroupConfig> PiggyBankActivityConfigManager::GetUserGroupConfig() {
    if (_groups.empty()) return nullptr;
    auto& chosen = Save::Hotel().HotelActivityData.ActivityPiggyBankUserGroup;
    std::string event = StorageKey();
    if (chosen.Has(event)) {
        // A saved group whose row has gone from the table is chosen afresh below.
        if (auto group = _groups.First(&UserGroupConfig::Id, chosen[event])) return group;
    }

    StorageCommon& common = Save::Common();
    double total = double(common.RevenueUSDCents), count = common.RevenueCount;
    double elapsed = double(Ferrunkit::DeviceHelper::CurrentTimeMillis()) - double(common.LastRevenueTime);
    double average = count > 0 ? total / count : 0;
    DebugUtil::Log("GetUserGroupConfig: {0} {1} {2}", total, elapsed, average);
    // The first fitting row in table order wins, then the first group for others, then the first
    // row of all. A player with a total of 0 fits no row, as Fits wants the total above a minimum
    // that is itself at least 0.
    auto group = _groups.First([&](auto& one) { return one.Fits(total, elapsed, average); });
    if (!group) group = _groups.First([](auto& one) { return one.IsForOthers(); });
    if (!group) group = _groups[0];
    chosen.Set(event, group->Id);
    return group;
}

Row<PiggyListConfig> PiggyBankActivityConfigManager::GetPiggyListConfig() {
    auto group = _links.empty() ? nullptr : GetUserGroupConfig();
    return group ? _links.First(&PiggyListConfig::Id, group->PiggyListId) : nullptr;
}

Rows<PiggyBankActivityConfig> PiggyBankActivityConfigManager::GetPiggyBankActivityConfigs() {
    if (!_chain.IsNull()) return _chain;
    auto link = GetPiggyListConfig();
    _chain = link ? std::initializer_list<Row<PiggyBankActivityConfig>>() : _banks.Copy();
    std::set<int> seen;  // a chain that comes back to a link ends there
    while (link && seen.insert(link->Id).second) {
        // Bank ids are texts and links hold ints, so they are compared as numbers. A link without
        // a bank is passed over, and the chain goes on from it.
        auto bank = _banks.First([&](auto& one) { return Number(one.Id) == link->PiggyConfigId; });
        if (bank) _chain.push_back(bank);
        link = _links.First(&PiggyListConfig::Id, link->NextPiggyId);
    }
    return _chain;
}

// As texts, "10" comes before "2", so this need not be the order of the chain.
static std::vector<std::string> SortedIds(const Rows<PiggyBankActivityConfig>& banks) {
    std::vector<std::string> ids;
    for (auto& bank : banks) ids.push_back(bank->Id);
    std::ranges::sort(ids);
    return ids;
}

std::vector<std::string> PiggyBankActivityConfigManager::GetPiggyBankActivityConfigIDs() {
    return SortedIds(GetPiggyBankActivityConfigs());
}

std::vector<std::string> PiggyBankActivityConfigManager::PiggyBankIdList() const { return SortedIds(_banks); }

Row<PiggyBankActivityConfig> PiggyBankActivityConfigManager::GetConfig(std::string id) {
    if (_banks.empty()) return nullptr;
    // Searches all banks, not just those of the player's chain.
    return _banks.First(&PiggyBankActivityConfig::Id, id.empty() ? GetNowConfigId() : id);
}

// The text that the built-in server sends.
static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    // Read into locals, so the check leaves the manager's tables as they are.
    Rows<PiggyBankActivityConfig> banks;
    Rows<PiggyListConfig> links;
    Rows<UserGroupConfig> groups;
    ConfigTables tables{{"activityconfig", banks}, {"piggylist", links}, {"usergroup", groups}};
    const std::string path = "Server/Events/PiggyBank";
    LoadTables(LoadText(path), tables, {.ShippedAs = path});
    CheckColumns(check.In(path), tables);
    check.In(path)
        .Ids("piggy bank", "activityconfig.Id")
        .Ids("link of piggy banks", "piggylist.Id")
        .Lead("piggy bank", "piggylist.PiggyConfigId")
        .Lead("link of piggy banks", "piggylist.NextPiggyId usergroup.PiggyListId");
}};

}  // namespace Tamberlo::Config
