/*
 * Turns what happens in the game into events of one protobuf schema and hands them to the network.
 * The typed senders each fill a payload and pass it to the SendEvent that takes any message, which
 * wraps it by its type. If the save has been read, the event gets a header with the player's
 * progress and leaves at once; otherwise it waits in a queue that SendOneThatWaits empties, one
 * event a call. The header is written at the moment of sending, so an event that waited tells the
 * progress of that later moment.
 */
#include "player/analytics/ZovuzAD.h"

#include <deque>

#include "app/core/DebugUtil.h"
#include "app/util/StringUtils.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "net/APIManager.h"
#include "net/BIManager.h"
#include "player/LevelEnums.h"
#include "player/Whereabouts.h"
#include "player/analytics/LevelInfo.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/HotelCoinModel.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "zastro_haus_bi.pb.h"

using Schema = Protocol::BiEventZastrohaus;

// --- Names ----------------------------------------------------------------------------------------------------------

template <class Enum>
static std::optional<int> ParseName(std::string_view name, const char* kind) {
    constexpr std::string_view Prefix = "ItemChangeReason";
    std::string codeName = Framework::StringUtils::UPPER_UNDERLINE_2_UpperCamelCase(name);
    // The prefix goes wherever it stands, so ITEM_CHANGE_REASON_IAP and IAP both end as Iap, the
    // form in which the value is looked up.
    for (size_t at; (at = codeName.find(Prefix)) != codeName.npos;) codeName.erase(at, Prefix.size());
    if (auto value = Messages::EnumValue<Enum>(codeName)) return *value;
    // Tried after the names. A number is taken as it is, without asking whether the schema knows
    // it.
    if (auto number = ToNumber<int>(codeName)) return number;
    Log::Error(Format("parse bi {0} error: {1}", kind, name));
    return std::nullopt;
}

std::optional<int> ZovuzAD::GameEventNumber(std::string_view name) {
    // The exact spelling of the schema comes first, as ParseName looks for names in another form.
    if (Schema::GameEventType type; Schema::GameEventType_Parse(std::string(name), &type)) return type;
    return ParseName<Schema::GameEventType>(name, "GameEventType");
}

ItemChangeReason ZovuzAD::ParseItemChangeReason(std::string_view name) {
    return ItemChangeReason(ParseName<Schema::ItemChangeReason>(name, "ItemChangeReason").value_or(0));
}

std::string ZovuzAD::ItemChangeReasonName(ItemChangeReason reason) {
    return Messages::EnumName(Schema::ItemChangeReason(reason));
}

// --- What goes with each event --------------------------------------------------------------------------------------

static std::string UpgradesAsText() {
    // The model belongs to the map that is built, so outside of one the header carries an empty
    // text. The same goes for a map without upgrades: no empty JSON object is sent.
    const auto& upgrades = Whereabouts::Instance().UpgradeModel;
    if (!upgrades) return "";
    Json levels = Json::Object();
    for (auto& [item, level] : upgrades->DicUpgradeItemLvMap()) levels.Set(std::to_string(item), level);
    return levels.IsEmpty() ? "" : levels.Write();
}

// From the save alone: a level's events must not have a room built.
static uint32_t CountBoughtStyles(int roomId) {
    constexpr int Received = 2;
    auto room = Save::Home().Rooms.Get(roomId);
    if (!room) return 0;
    uint32_t count = 0;
    for (auto [id, node] : room->Nodes) {
        // Adds 1 for each style received, not for each node: a node with two of them counts twice.
        for (const auto& style : node->Items) count += style->Status == Received;
    }
    return count;
}

// Reads the hotel, home and common roots of the save, so all three must be there before it is
// called; IsSaveRead asks for just these.
static void DescribeProgress(Schema::Common& header) {
    StorageHotel& hotel = Save::Hotel();
    int room = Save::Home().CurrentMaxUnlockRoom;
    header.set_current_diamond(uint64_t(hotel.DiamondData.GetValue()));
    // The field is unsigned: a coin number of -1 would arrive as 18446744073709551615, so anything
    // below 0 is sent as 0.
    header.set_current_coin(uint64_t(std::max(HotelCoinModel::Instance().CoinNumber(), 0)));
    header.set_current_energy(uint64_t(hotel.EnergyData.GetValue()));
    header.set_max_level_id(uint32_t(hotel.MaxLevel));
    // Level ids are map * 1000 + number: 21005 gives map 21.
    header.set_max_map_id(uint32_t(hotel.MaxLevel / 1000));
    header.set_upgrade(UpgradesAsText());
    header.set_setting_language(Save::Common().Locale.Get());
    header.set_offline(!Ferrunkit::Network::API::APIManager::Instance().HasNetwork());
    header.set_usergroupad(uint32_t(Save::Common().AdsPredictUserGroup));
    header.set_current_room_id(uint32_t(room));
    header.set_current_room_completion(CountBoughtStyles(room));
}

static void SendNow(Schema& event) {
    DescribeProgress(*event.mutable_common());
#ifdef CHECKED
    using Ferrunkit::DebugUtil;
    // Comes after the header is filled, so the log shows the event just as it is sent.
    if (DebugUtil::LogEnable) DebugUtil::LogTagged(Messages::ToJson(event), "BiEventZastrohaus:");
#endif
    Ferrunkit::Network::BI::BIManager::Instance().SendEvent(event);
}

namespace {
struct EarlyEvents : Singleton<EarlyEvents> {
    std::deque<Schema> Waiting;
};
}  // namespace

// Tests of single windows have a save without the game's roots, or none.
static bool IsSaveRead() {
    // Asks the manager for each root by itself, since one may be there while another is not.
    // Whoever makes DescribeProgress read a further root must add it here.
    const StorageManager& storage = StorageManager::Instance();
    return storage.GetStorage<StorageHotel>() && storage.GetStorage<StorageCommon>() &&
           storage.GetStorage<StorageHome>();
}

void ZovuzAD::SendEvent(const google::protobuf::Message& payload) {
    Schema event;
    // The payload's type name picks its place in the event. This is checked before the queue, so a
    // wrong type throws at its caller even while the save is still unread.
    if (!Messages::SetMessage(event, Messages::TypeName(payload), payload)) {
        throw std::invalid_argument(Messages::TypeName(payload) + " is no event of the game");
    }
    if (IsSaveRead()) return SendNow(event);
    // Waits without a header, which can't be filled yet. Events sent once the save is read don't
    // queue up behind those that still wait, so they may overtake them.
    EarlyEvents::Instance().Waiting.push_back(std::move(event));
}

void ZovuzAD::SendOneThatWaits() {
    auto& waiting = EarlyEvents::Instance().Waiting;
    // One event a call spreads a long queue over several frames.
    if (waiting.empty() || !IsSaveRead()) return;
    Schema event = std::move(waiting.front());
    // Taken off before it is sent, so an event whose sending throws is not tried again in every
    // later frame.
    waiting.pop_front();
    SendNow(event);
}

// --- The kinds of event ---------------------------------------------------------------------------------------------

void ZovuzAD::SendGameEvent(std::string_view name, const std::string& data1, const std::string& data2,
                            const std::string& data3, const std::string& status, bool isAuto) {
    auto type = GameEventNumber(name);
    // ParseName has logged the unknown name by now; the event is dropped instead of being sent
    // with a false type.
    if (!type) return;
    Schema::GameEvent event;
    event.set_game_event_type(Schema::GameEventType(*type));
    event.set_is_auto(isAuto);
    event.set_status(status);
    event.set_data1(data1);
    event.set_data2(data2);
    event.set_data3(data3);
    SendEvent(event);
}

void ZovuzAD::SendItemChangeEvent(std::string_view item, int64_t amount, int64_t balance,
                                  const ItemChangeReasonArgs& reason) {
    if (!reason) return;
    eMapMode mode = Whereabouts::Instance().CurMapMode;
    Schema::ItemChange event;
    // "Fashion" is sent as ITEM_FASHION.
    event.set_item("ITEM_" + UpperCase(item));
    event.set_amount(amount);
    event.set_current(uint64_t(balance));
    event.set_reason(Schema::ItemChangeReason(reason.Reason));
    event.set_boost_id(uint32_t(reason.BoostId));
    // A mode without a name is sent as its number, 4 as "4", so that it can still be told apart
    // from the others.
    event.set_game_mode(*ToText(mode) ? ToText(mode) : std::to_string(int(mode)));
    event.set_data1(reason.Data1);
    event.set_data2(reason.Data2);
    event.set_data3(reason.Data3);
    SendEvent(event);
}

void ZovuzAD::SendDecorationEvent(const Decoration& decoration) {
    // Both lists are indexed by the enums of the header and must keep their order: a value put in
    // the middle of an enum needs its text at the same place here.
    constexpr const char* Features[] = {"enter_room", "purchase_style", "change_style", "complete_room",
                                        "preview_item"};
    constexpr const char* Reasons[] = {"", "FREE", "DIAMOND", "ADS", "EXHIBITION_TOKEN"};
    auto reason = size_t(decoration.Reason);
    Schema::Decoration event;
    event.set_feature(Features[size_t(decoration.Feature)]);
    // DEFAULT is sent as an empty text, and a reason beyond the list as its number: 5 gives "5".
    event.set_change_reason(reason < std::size(Reasons) ? Reasons[reason] : std::to_string(reason));
    event.set_room_id(uint32_t(decoration.RoomId));
    event.set_room_enter_time(uint32_t(decoration.RoomEnterTime));
    event.set_room_item_id(uint64_t(decoration.NodeId));
    event.set_item_style_id(decoration.ItemId);
    event.set_room_task_coin(uint32_t(decoration.UnPurchasedItem));
    SendEvent(event);
}

// Copies field by field, with no link between the two types: a field added to the struct reaches
// analytics once it has a line here and a field in the schema.
void ZovuzAD::SendEvent(const LevelInfo& level) {
    Schema::LevelInfo event;
    event.set_level_id(level.LevelId);
    event.set_level_config_id(level.LevelConfigId);
    event.set_map_id(level.MapId);
    event.set_level_time_config(level.LevelTimeConfig);
    event.set_level_time(level.LevelTime);
    event.set_level_mode(level.LevelMode);
    event.set_level_target(level.LevelTarget);
    event.set_level_fail_type_throw(level.LevelFailTypeThrow);
    event.set_level_fail_type_expired(level.LevelFailTypeExpired);
    event.set_level_fail_type_leave(level.LevelFailTypeLeave);
    event.set_enter_mode(level.EnterMode);
    event.set_enter_time(level.EnterTime);
    event.set_level_start_time(level.LevelStartTime);
    event.set_level_end_time(level.LevelEndTime);
    event.set_level_result(level.LevelResult);
    event.set_level_score(level.LevelScore);
    event.set_coin(level.Coin);
    event.set_like(level.Like);
    event.set_smile(level.Smile);
    event.set_match_key(level.MatchKey);
    event.set_orders(level.Orders);
    event.set_respawn_count(level.RespawnCount);
    event.set_respawn_ad_count(level.RespawnAdCount);
    event.set_respawn_sequence(level.RespawnSequence);
    event.set_boost_double_coin(level.BoostDoubleCoin);
    event.set_boost_sandglass(level.BoostSandglass);
    event.set_boost_flying_shoes(level.BoostFlyingShoes);
    event.set_boost_magic_wand(level.BoostMagicWand);
    event.set_boost_music(level.BoostMusic);
    event.set_fail_reason(level.FailReason);
    event.set_win_streak_level(level.WinStreakLevel);
    event.set_activity_data(level.ActivityData);
    event.set_star(level.Star);
    event.set_level_in_vip(level.LevelInVip);
    event.set_level_in_vip_guest_coin(level.LevelInVipGuestCoin);
    event.set_level_vip_guest_coin(level.LevelVipGuestCoin);
    event.set_vip_guest_count(level.VipGuestCount);
    event.set_vip_guest_proportion(level.VipGuestProportion);
    event.set_prestige(level.Prestige);
    event.set_level_rush_orders(level.LevelRushOrders);
    event.set_boost_double_coin_buff(level.BoostDoubleCoinBuff);
    event.set_boost_sand_glass_buff(level.BoostSandGlassBuff);
    event.set_boost_flying_shoes_buff(level.BoostFlyingShoesBuff);
    event.set_game_mode(level.GameMode);
    event.set_win_streak_2_level(level.WinStreak2Level);
    event.set_win_streak_plus_level(level.WinStreakPlusLevel);
    // The argument is now the schema's message, so this picks the overload for protobuf messages
    // and does not call itself again.
    SendEvent(event);
}
