/*
 * Answers small questions that the hotel's screens ask: how far a level is from the player's
 * progress, which picture or effect stands for a world's coin, what waiting time costs and which
 * event tells of a changed item. It keeps no state and reads the models, the configuration and the
 * save at each call, so a result holds only for that moment. Coin lookups first turn the world id
 * into one with coins of its own, then read a column of that world's row, and come back empty when
 * there is no row.
 */
#include "player/HotelUtils.h"

#include <algorithm>
#include <climits>

#include "app/buses/EventDispatcher.h"
#include "app/util/TimeUtils.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "config/core/HotelConst.h"
#include "config/core/ItemIds.h"
#include "config/hub/AdPlacements.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "engine/data/Format.h"
#include "engine/data/Text.h"
#include "player/Whereabouts.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

namespace {

using Ferrunkit::Asset::ResourcesManager;
using Worlds = WorldConfigModel::Worlds;

int CurrentWorldId() { return Whereabouts::Instance().CurWorldId(); }

// The row can be missing, so whoever calls this tests it before reading a column.
Row<Worlds> CoinWorld(int worldId) { return WorldConfigModel::GetConfigWorld(HotelUtils::ConvertWorldId(worldId)); }

// The pointer to member chooses the column with the picture's name, so one function serves all
// kinds of coin.
SpritePtr CoinPicture(int worldId, std::string Worlds::* name) {
    auto world = CoinWorld(worldId);
    return world ? HotelUtils::GetCommonSprite(*world.*name) : nullptr;
}

// The common atlas goes first, and the world's own is the fallback, "World3Atlas/World3Atlas" for
// world 3. The row's WorldId is used because the conversion may have led to another world than the
// current one.
SpritePtr VictoryPicture(std::string Worlds::* name) {
    auto world = CoinWorld(CurrentWorldId());
    if (!world) return nullptr;
    SpritePtr shared = HotelUtils::GetCommonSprite(*world.*name);
    return shared ? shared : HotelUtils::GetSprite(Format("World{0}Atlas/World{0}Atlas", world->WorldId), *world.*name);
}

}  // namespace

// --- Levels ---------------------------------------------------------------------------------------------------------

bool HotelUtils::IsArrivedLevel(int levelId) { return HotelMapModel::Instance().IsArrivedLevel(levelId); }

// The latest level itself has offset 0 and so isn't passed yet, and neither is any level of a
// locked map.
bool HotelUtils::IsPassLevel(int levelId) { return ArrivedLevelOffset(levelId) < 0; }

// Negative for levels behind the latest one of their map, positive for those ahead: level 12 with
// 15 as the latest gives -3. A locked map gives 0, which can't be told from the latest level. The
// difference is taken in 64 bits and clamped, so that distant ids can't overflow.
int HotelUtils::ArrivedLevelOffset(int levelId) {
    auto& progress = HotelMapModel::Instance();
    int mapId = GetMapIdByLevelId(levelId);
    if (!progress.IsUnlock(mapId)) return 0;
    return int(std::clamp<int64_t>(int64_t(levelId) - progress.GetLatestLevelByMap(mapId), INT_MIN, INT_MAX));
}

// Only a loop level can be refused, and only when its map has the stars it needs while the next
// map is still locked. With a StarLevel of 60, 59 stars allow it, and 60 don't until the next map
// is unlocked. Without a row for this map or the next there is nothing to compare, so the level
// can be played.
bool HotelUtils::CanPlayLevel(int levelId) {
    int mapId = GetMapIdByLevelId(levelId);
    auto map = WorldConfigModel::GetConfigMap(mapId), next = WorldConfigModel::GetNextHotelMapConfig(mapId);
    if (!map || !next || !WorldConfigModel::IsLoopLevel(levelId)) return true;
    auto& progress = HotelMapModel::Instance();
    return progress.GetGotStartNumber(mapId) < map->StarLevel || progress.IsUnlock(next->MapId);
}

int HotelUtils::ConvertWorldId(int worldId) {
    auto world = WorldConfigModel::GetConfigWorld(worldId);
    // An activity world is replaced by the world of the player's latest level, whose id holds the
    // world above its last four digits: 30012 gives 3. A result below 1, as from 9999, falls back
    // to the current world, which isn't converted again.
    if (world && world->IsActivityWorld) worldId = HotelMapModel::Instance().GetLatestLevelId() / 10000;
    return worldId < 1 ? CurrentWorldId() : worldId;
}

// --- Pictures -------------------------------------------------------------------------------------------------------

SpritePtr HotelUtils::GetSprite(std::string_view atlas, std::string_view name) {
    return ResourcesManager::Instance().GetSprite(std::string(atlas), name);
}

SpritePtr HotelUtils::GetCommonSprite(std::string_view name) { return GetSprite(HotelConst::CommonUIAtlas, name); }

SpritePtr HotelUtils::GetMapSprite(std::string_view name, int mapId) {
    // A picture in the shared atlas hides one of the same name in the map's own. A mapId of 0
    // stands for the current map.
    if (SpritePtr shared = GetSprite(HotelConst::MapCommonAtlas, name)) return shared;
    return GetSprite(HotelConst::GetMapAtlasPath(mapId ? mapId : Whereabouts::Instance().CurMapId()), name);
}

TemplatePtr HotelUtils::GetCommonText() {
    return ResourcesManager::Instance().LoadResource<Template>("UI/HotelUI/CommonText");
}

SpritePtr HotelUtils::GetMainObjectiveSprite(eConditionType condition) {
    switch (condition) {
        case eConditionType::Like: return GetCommonSprite("icon_likes");
        case eConditionType::Satisfaction: return GetCommonSprite("icon_smile");
        case eConditionType::MatchRoom: return GetCommonSprite("icon_favourite_room");
        // Any other condition is shown with the coin of the current world.
        default: return GetCurCoinSprite();
    }
}

SpritePtr HotelUtils::GetCurGameCoinSprite() { return CoinPicture(CurrentWorldId(), &Worlds::GameCoin); }
SpritePtr HotelUtils::GetCurGameCoinDoubleSprite() { return CoinPicture(CurrentWorldId(), &Worlds::GameCoinDouble); }
SpritePtr HotelUtils::GetCurCheckoutCoin() { return CoinPicture(CurrentWorldId(), &Worlds::CheckoutCoin); }
SpritePtr HotelUtils::GetCurLevelVectoryCoin() { return VictoryPicture(&Worlds::LevelVectoryCoin); }
SpritePtr HotelUtils::GetCurLevelVectoryCoinDouble() { return VictoryPicture(&Worlds::LevelVectoryCoinDouble); }
SpritePtr HotelUtils::GetCurDailyBonusCoinSprite() { return GetDailyBonusCoinSpriteByWorldID(CurrentWorldId()); }
SpritePtr HotelUtils::GetCurCoinSprite() { return GetWorldCoinSprite(CurrentWorldId()); }
std::string HotelUtils::GetCurWorldCoinEff() { return GetWorldCoinEffByWorldID(CurrentWorldId()); }

SpritePtr HotelUtils::GetDailyBonusCoinSpriteByWorldID(int worldId) {
    return CoinPicture(worldId, &Worlds::DailyBonusCoin);
}

SpritePtr HotelUtils::GetDailyBonusCoinSprite() {
    // This takes the highest world and not the current one, unlike GetCurDailyBonusCoinSprite.
    return GetDailyBonusCoinSpriteByWorldID(Whereabouts::Instance().MaxWorldID());
}

SpritePtr HotelUtils::GetWorldCoinSprite(int worldId) {
    auto world = CoinWorld(worldId);
    return world ? HotelItemModel::GetItemSprite(world->CoinId) : nullptr;
}

std::string HotelUtils::GetWorldCoinEffByWorldID(int worldId) {
    auto world = CoinWorld(worldId);
    return world ? world->FlyCoinEffect : "";
}

void HotelUtils::SetUIBgTheme(const Ref<Node>& background) { CommonUtils::SetUIBgTheme(background); }

// --- Times, items, offers -------------------------------------------------------------------------------------------

int HotelUtils::GetDiamondByTime(int64_t seconds) {
    // DeliveryPrice is how many seconds one diamond pays for, and at least 1, so that the division
    // can't fail. A started span costs a full diamond: at 60, 120 seconds cost 2 and 121 cost 3.
    int secondsEach = std::max(1, HotelConfigManager::Instance().HotelGlobalConfig->DeliveryPrice);
    return int(seconds / secondsEach + (seconds % secondsEach > 0));
}

std::string HotelUtils::GetFormatTimeString(int64_t seconds) {
    return Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", seconds);
}

bool HotelUtils::IsInstallOverDays(int days) {
    uint64_t installedAt = Save::Common().InstalledAt;
    // Both times are in milliseconds. The signed difference keeps a clock set to before the
    // installation from looking like a huge age. The comparison is strict: for 3 days it takes
    // 259,201 full seconds.
    return (Ferrunkit::Utils::GetTimeStamp() - int64_t(installedAt)) / 1000 > days * 86'400LL;
}

int HotelUtils::DaysBetweenQuestions() {
    // The longer span has to be tested first, since whoever is past 30 days is past 3 as well. Ten
    // days after installing gives 2, exactly three days still 1.
    if (IsInstallOverDays(30)) return 7;
    return IsInstallOverDays(3) ? 2 : 1;
}

bool HotelUtils::IsLocalConfigValid(std::string_view stamp) {
    return CommonUtils::IsLocalConfigValid(stamp,
                                           HotelConfigManager::Instance().HotelGlobalConfig->SeverActivityDataFetchCD);
}

bool HotelUtils::IsCurrencyType(eBoosterType type) {
    using enum eBoosterType;
    return type == Diamond || type == Coin || type == Energy || type == EnergyInfinite || type == EnergyUpperLimit;
}

eAdReward HotelUtils::GetReviveAdType(LevelChanceType reviveType) {
    return reviveType == LevelChanceType::GuestOver ? eAdReward::Revive : eAdReward::ReviveMoreChance;
}

void HotelUtils::OpenLevelChanceUI() {
    // Offers register themselves, so a new one needs no change here.
    for (const LevelChanceOffer& offer : Registered<LevelChanceOffer>::All()) offer.Open();
}

void HotelUtils::SendItemChangeEventOnFlyEnd(int itemId) {
    // Every event gets a 0 after its own values, so listeners must expect one argument more than
    // the cases below pass.
    auto tell = [](const char* event, auto... values) { CommonEvent::DispatchEvent(event, values..., 0); };
    // Numbers are read when the event is sent, so the item must be in its model by then, or
    // listeners are told the old count.
    auto count = [](int id) { return HotelItemModel::Instance().ItemNumber(id); };
    switch (HotelItemModel::GetItemTypeById(itemId)) {
        using enum eBoosterType;
        case Diamond: return tell(EventEnum::CHANGE_DIAMOND, HotelDiamondModel::Instance().DiamondNumber());
        case Coin:
        case AutoConvertCoin: return tell(EventEnum::CHANGE_GOLD, HotelCoinModel::Instance().CoinNumber());
        case Star: return tell(EventEnum::STAR_CHANGED, StarModel::Instance().StarNumber());
        // Counts the cup token itself, whichever item of this type was passed in.
        case ChallengeCupToken: return tell(EventEnum::DECOCOIN_CHANGED, count(ItemId::CupToken));
        case ExhibitionFurniture: return tell(EventEnum::EXHIBITION_FURNITURE_CHANGED, count(itemId));
        case Energy:
        case EnergyInfinite:
        case EnergyUpperLimit: {
            const auto& energy = HotelEnergyModel::Instance();
            // All three kinds of energy send one event, as each can change both whether energy is
            // unlimited and the number shown.
            return tell(EventEnum::CHANGE_ENERGY, energy.IsEnergyUnlimited(), energy.DisplayEnergyNumber());
        }
        case MoveSpeedAddition:
        case WorkTimeAddition:
        case CoinAddition:
        case ResetPatient:
        case FinishNow: return tell(EventEnum::CHANGE_ITEM, itemId, count(itemId));
        // Items of other types send nothing.
        default: return;
    }
}
