/*
 * Decides whether a chain's rule fits a condition, by the type of offer: a win, a number of
 * defeats or the age of the installation. It changes no state; StartChain asks it when looking for
 * a chain to begin. TriggerType changes its meaning with the type: a level id, a kind or place of
 * map, or seconds.
 */
#include "events/specialoffers/Triggers.h"

#include "level/ClientMgr.h"
#include "net/APIManager.h"
#include "save/Save.h"

namespace SpecialOffer {

constexpr int OnFirstMap = -1, OnOddMaps = 1, OnEvenMaps = 2;  // as a TriggerType

static bool FitsWin(const BundleChain& rule, const Condition& condition) {
    int map = condition.MapId();
    // The first map is tested before parity, so it counts as neither odd nor even.
    int kindOfMap = map == ClientMgr::FirstMapId ? OnFirstMap : map % 2 != 0 ? OnOddMaps : OnEvenMaps;
    return condition.isWin && rule.TriggerLevel == condition.LevelNumber() && rule.TriggerType == kindOfMap;
}

// Its TriggerType may also be the place of a hotel in its world.
static bool FitsDefeat(const BundleChain& rule, const Condition& condition) {
    int map = condition.MapId();
    // Map 23 has place 3.
    bool fitsMap = rule.TriggerType == map % 10 || (rule.TriggerType == OnFirstMap && map == ClientMgr::FirstMapId);
    // With TriggerParam 3 just the third defeat fits; below 1 any count does.
    bool fitsCount = rule.TriggerParam < 1 || rule.TriggerParam == condition.args;
    return !condition.isWin && fitsMap && fitsCount && IsForDefeatsInThisMode(rule);
}

static bool FitsAgeOfInstallation(const BundleChain& rule) {
    uint64_t installedAt = Save::Common().InstalledAt;
    if (installedAt == 0 || rule.TriggerType < 0) return false;
    int64_t seconds = int64_t(Ferrunkit::Network::API::APIManager::Instance().GetServerTime() - installedAt) / 1000;
    // With 86400 and 172800 it fits from second 86401 to second 172800.
    return seconds > rule.TriggerType && (rule.TriggerLevel < 1 || seconds <= rule.TriggerLevel);
}

bool IsTriggered(const BundleChain& rule, const Condition& condition, const StorageSpecialOfferTypeData& saved) {
    using enum SpecialOfferType;
    switch (SpecialOfferType(rule.OfferType)) {
        case NewPlayer: return condition.isWin && rule.TriggerType == condition.Id;
        case Level: return FitsWin(rule, condition);
        case NormalLevelFailed:
        case SpecialLevelFailed: return FitsDefeat(rule, condition);
        // Age fits throughout its window, so the log stops a repeat.
        case NewCreatePlayer: return FitsAgeOfInstallation(rule) && !saved.ChainLogs.Has(rule.Id);
        default: return false;
    }
}

bool IsForDefeatsInThisMode(const BundleChain& rule) {
    using enum SpecialOfferType;
    bool isExtreme = ClientMgr::Instance().CurMapMode == eMapMode::Extreme;
    return SpecialOfferType(rule.OfferType) == (isExtreme ? SpecialLevelFailed : NormalLevelFailed);
}

}  // namespace SpecialOffer
