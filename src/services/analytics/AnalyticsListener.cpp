/*
 * Turns events of the main bus into calls to ZovuzAD and runs BIManager along with the game.
 * OnCreate starts BIManager and adds one listener for each event; each listener picks its values
 * out of the event by position, so the order in which the sender puts them is part of the
 * contract. Every frame ZovuzAD gets one call for what waits, and on quitting the local backup is
 * asked for and the preferences are flushed.
 */
#include "services/analytics/AnalyticsListener.h"

#include "app/buses/EventDispatcher.h"
#include "config/hub/ConfigHubManager.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "net/BIManager.h"
#include "player/analytics/ZovuzAD.h"

using Ferrunkit::Network::BI::BIManager;
using Feature = ZovuzAD::DecorFeatureType;

// Visits are counted once a room is complete.
static void OnRoomEntered(const BaseEvent&) {
    Ref<Room> room = Gameplay::RoomManager::Instance().CurrentInOrStrorageRoom();
    if (!room) return;
    Saved<uint32_t>& visits = room->Data().GetStorageRoom().EnterTime;
    // An unfinished room is set back to 1 on each visit. Three visits before completion all report
    // 1, and the first one after it reports 2. As visits is a reference, this writes to the room's
    // own storage.
    visits = room->IsRoomComplete() ? visits + 1 : 1;
    auto [bought, all] = room->Data().GetPurchasedItemCount();
    ZovuzAD::SendDecorationEvent({.Feature = Feature::enter_room,
                                  .RoomId = room->Id(),
                                  .RoomEnterTime = int(visits),
                                  .UnPurchasedItem = all - bought});
    ZovuzAD::SendGameEvent("GAME_EVENT_FTE_ENTER_BACKROOM_1", std::to_string(room->Id()));
}

static void OnRoomCompleted(const BaseEvent& event) {
    ZovuzAD::SendDecorationEvent({.Feature = Feature::complete_room, .RoomId = event.Get<int>(0)});
}

// The event's values: room, visits, node, style, and but for a preview how it was got.
template <Feature What>
static void OnStyleChosen(const BaseEvent& event) {
    // The node comes as text and is read as a 64-bit number. If it isn't one, the exception leaves
    // before anything is sent.
    auto node = ToNumber<int64_t>(event.Datas[2].ToText());
    if (!node) throw std::invalid_argument(event.Type + " names no node");
    // A preview carries no fifth value, so index 4 is read only for the other two kinds, and a
    // preview gets reason 0. What is known when compiling, so each kind has a listener of its own.
    ZovuzAD::SendDecorationEvent(
        {What, event.Get<int>(0), event.Get<int>(1), *node, event.Datas[3].ToText(),
         ZovuzAD::DecorRoomItemChangeReason(What == Feature::preview_item ? 0 : event.Get<int>(4))});
}

static void OnStoryLine(const BaseEvent& event) {
    ZovuzAD::SendGameEvent("GAME_EVENT_FTE_STORY_ROOM_2", event.Datas[0].ToText(), event.Datas[1].ToText());
}

static void OnReputationRaised(const BaseEvent& event) {
    ZovuzAD::SendGameEvent("GAME_EVENT_PRESTIGE_UPGRADE", event.Datas[0].ToText(), event.Datas[1].ToText());
}

// Handed over as a function, so BIManager can ask for the groups when it needs them instead of
// getting a copy now.
static BIManager::TextMap GroupsOfModules() {
    BIManager::TextMap groups;
    for (auto& [module, group] : Tamberlo::ConfigHub::ConfigHubManager::Instance().GetStatusInfo())
        groups[module] = group;
    return groups;
}

void AnalyticsListener::OnCreate() {
    // The source is set before Start, so that whatever Start does can already use it.
    BIManager::Instance().SetUserGroupSource(&GroupsOfModules);
    BIManager::Instance().Start();
    // The three style events share one template and differ only in the feature they report.
    const std::pair<const char*, void (*)(const BaseEvent&)> listeners[] = {
        {EventEnum::OnEnterRoom, OnRoomEntered},
        {EventEnum::OnCompleteRoom, OnRoomCompleted},
        {EventEnum::OnDecoItemChange, OnStyleChosen<Feature::change_style>},
        {EventEnum::ONNodeFirstPurchased, OnStyleChosen<Feature::purchase_style>},
        {EventEnum::OnPreviewRoomItem, OnStyleChosen<Feature::preview_item>},
        {EventEnum::OnDialogueContext, OnStoryLine},
        {EventEnum::OnReputationUpLv, OnReputationRaised}};
    for (auto [name, listener] : listeners) {
        // The lambda copies the function pointer, since the table is local and gone once OnCreate
        // returns.
        EventDispatcher::Instance().AddEventListener(name,
                                                     {this, [listener](const BaseEvent& event) { listener(event); }});
    }
}

void AnalyticsListener::OnFrame() { ZovuzAD::SendOneThatWaits(); }

void AnalyticsListener::OnQuit() {
    BIManager::Instance().LocalBackupImmediately();
    Preferences::Instance().Flush();
}
