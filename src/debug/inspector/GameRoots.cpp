/*
 * Describes the running game to the inspector by hand-written type tables and draws them as its
 * top rows. A Box function pairs a static table of named getters with a live object or a freshly
 * made list, and the getters run when the inspector opens that node. FindType() maps a typed name
 * to a table whose static members lead on to further boxes. InspectGame() is called with the same
 * typeName from frame to frame, since the caller's string is what remembers the text typed in.
 */
#include "debug/inspector/GameRoots.h"

#include "app/platform/Settings.h"
#include "config/world/WorldConfigModel.h"
#include "debug/inspector/Describe.h"
#include "debug/inspector/EngineTypes.h"
#include "debug/inspector/Inspector.h"
#include "debug/inspector/SavedTypes.h"
#include "debug/inspector/TableTypes.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "save/Save.h"
#include "start/entry/QualityMgr.h"
#include "ui/window/UIManager.h"

namespace DataInspector {
namespace {

using Gameplay::RoomManager;

template <class T>
Boxed Pointing(const TypeInfo& type, T& object) {
    // The box holds the address of the object, not a copy, so the object has to outlive the
    // drawing, and an edit of a member reaches the game itself.
    return {&type, &object};
}

Boxed BoxOptions(Inspector::Options& options) {
    using O = Inspector::Options;
    // Static, because boxes keep a pointer to it and the inspector caches its choice of visualizer
    // under that address. A table made anew for each frame would leave stale keys in that cache.
    static const TypeInfo type{
        .Name = "Options",
        .Members = {Field("labelWidth", &O::labelWidth), Field("indentOffset", &O::indentOffset),
                    Field("listBucketSize", &O::listBucketSize), Field("showSearchAtSize", &O::showSearchAtSize),
                    Field("showNonPublicFields", &O::showNonPublicFields),
                    Field("showStaticFields", &O::showStaticFields), Field("showProperties", &O::showProperties),
                    Field("sortFields", &O::sortFields)}};
    return Pointing(type, options);
}

Boxed BoxShownRoom(const Boxed&) {
    static const TypeInfo type{
        .Name = "Room",
        .Members = {{"Storage", [](auto& room) { return BoxSaved(Unbox<Room>(room).Data().GetStorageRoom()); }},
                    {"Transform", [](auto& room) { return BoxObject(Unbox<Room>(room).Transform()); }},
                    Property("Id", &Room::Id),
                    Property("NeedClean", &Room::NeedClean),
                    Property("OwnNodeCount", &Room::OwnNodeCount),
                    Property("NodeCount", &Room::NodeCount)}};
    // The current room is looked up again at each read. Instance() is reached here as a member of
    // the RoomManager box, which is opened only when there is an instance.
    auto room = RoomManager::Instance().CurrentInRoom();
    // With no room entered the box has a type but no content: the row shows a typed null, and the
    // getters above, which need a real Room, are not run.
    return room ? Pointing(type, *room) : Boxed{&type};
}

Boxed BoxRoomManager() {
    static const TypeInfo type{.Name = "RoomManager",
                               .Members = {Field("PlayingChapterId", &RoomManager::PlayingChapterId),
                                           Field("LastEnterRoomId", &RoomManager::LastEnterRoomId),
                                           Field("FirstEnterRoom", &RoomManager::FirstEnterRoom),
                                           {"CurrentInRoom", &BoxShownRoom},
                                           Property("CurrentStorageRoomId", &RoomManager::GetCurrentStorageRoomId),
                                           Property("CurrentMaxUnlockRoom", &RoomManager::CurrentMaxUnlockRoom)}};
    // HasInstance() is asked first, so that looking at the rows does not call Instance() while
    // there is no manager.
    return RoomManager::HasInstance() ? Pointing(type, RoomManager::Instance()) : Boxed{&type};
}

Boxed BoxQualitySettings() {
    static const TypeInfo type{.Name = "QualitySettings",
                               .Members = {{"IsSDTexture", [](auto&) { return Box(QualityMgr::IsSDTexture()); }},
                                           {"ScreenSize", [](auto&) { return Box(Screen::Instance().Size()); }},
                                           Field("SafeArea", &Screen::SafeArea)}};
    // The box points to the Screen because SafeArea is read from it; the other two getters ignore
    // the box and ask their own sources.
    return Pointing(type, Screen::Instance());
}

Boxed BoxWindows(const Boxed&) {
    std::vector<Boxed> windows;
    // A new list for each read: it holds the host object of each window, and changing the list
    // itself does not open or close a window.
    for (const auto& window : UIRoot::Instance().Host().GetAll<UIWindow>())
        windows.push_back(BoxObject(&window->Host()));
    return BoxList(std::move(windows));
}

Boxed BoxUIManager() {
    static const TypeInfo type{.Name = "UIManager",
                               .Members = {{"Windows", &BoxWindows}, Property("IsOpShow", &UIManager::IsOpShow)}};
    return Pointing(type, UIManager::Instance());
}

Boxed BoxClient() {
    // Edits of the level go through SetCurLevelId instead of a plain write to a field. This member
    // is built at each call but copied into the static table in the first one only.
    auto level = Field<ClientMgr, int, int>("CurLevelId", &ClientMgr::CurLevelId, &ClientMgr::SetCurLevelId);
    static const TypeInfo type{.Name = "ClientMgr",
                               .Members = {level, Field("MaxLevel", &ClientMgr::MaxLevel, &ClientMgr::SetMaxLevel),
                                           Field("IsDynamicDifficultyEnabled", &ClientMgr::IsDynamicDifficultyEnabled),
                                           Field("Debug_PatienceInfinite", &ClientMgr::Debug_PatienceInfinite),
                                           Field("Debug_LevelTimeInfinite", &ClientMgr::Debug_LevelTimeInfinite),
                                           Property<ClientMgr, int>("CurMapId", &ClientMgr::CurMapId)}};
    return Pointing(type, ClientMgr::Instance());
}

Boxed BoxClock() {
    // Ticks in one millisecond. Clock milliseconds times this, added to CTIME_BEGIN, give the
    // ticks of a DateTime: 2000 ms move it on by two times TicksPerSecond.
    constexpr int64_t Millisecond = DateTime::TicksPerSecond / 1000;
    static const TypeInfo type{
        .Name = "Clock",
        .Members = {
            Field("Scale", &Clock::Scale, &Clock::SetScale),
            {"Now",
             [](auto&) {
                 // The cast to int64_t in SinceStart below comes before the multiplication, so a
                 // part of a second is dropped: 12.7 seconds are shown as 12.
                 return Box(DateTime{DateTime::CTIME_BEGIN + Clock::Instance().UtcMilliseconds() * Millisecond,
                                     DateTime::Utc});
             }},
            {"SinceStart",
             [](auto&) { return Box(TimeSpan{int64_t(Clock::Instance().SinceStart()) * DateTime::TicksPerSecond}); }},
            Property("Frame", &Clock::Frame)}};
    return Pointing(type, Clock::Instance());
}

Boxed BoxHotels() {
    std::vector<Boxed> hotels;
    // The hotels are read from the configuration at each call, one box of fields for a row.
    for (const auto& row : WorldConfigModel::GetConfigMaps(false)) hotels.push_back(BoxFields(*row));
    return BoxList(std::move(hotels));
}

// The types whose names can be typed in.
const TypeInfo* FindType(const std::string& name) {
    // These three are copied into both "Framework.Main" and "Save" below. They hold functions, not
    // values, so each read asks Save for its present state.
    static const Member hotel = Static("Hotel", [] { return BoxSaved(Save::Hotel()); }),
                        common = Static("Common", [] { return BoxSaved(Save::Common()); }),
                        home = Static("Home", [] { return BoxSaved(Save::Home()); });
    static const TypeInfo types[] = {
        {.Name = "Framework.Main",
         .Members = {hotel, common, home, Static("Client", &BoxClient), Static("Clock", &BoxClock),
                     Static("Hotels", &BoxHotels),
                     Static("Scene", [] { return BoxObject(World::Instance().SceneRoot()); }),
                     Static("Staying", [] { return BoxObject(World::Instance().StayingRoot()); })}},
        {.Name = "Save", .Members = {hotel, common, home}},
        {.Name = "ClientMgr", .Members = {Static("Instance", &BoxClient)}},
        {.Name = "Clock", .Members = {Static("Instance", &BoxClock)}},
        {.Name = "Settings",
         .Members = {Static("Application", [] { return BoxFields(ApplicationSettings::Instance()); }),
                     Static("Debug", [] { return BoxFields(DebugConfigController::Instance()); })}},
    };
    // The whole name has to match, with the same case: "Save" is found, "save" and "Sav" are not.
    // The answer points into the static array, so it stays valid from frame to frame.
    auto found = std::ranges::find(types, name, &TypeInfo::Name);
    return found == std::end(types) ? nullptr : found;
}

}  // namespace

void InspectGame(Inspector& inspector, std::string& typeName) {
    // Drawn first for two reasons: changed options already hold for the rows below, and this call
    // sets the label width that the text field in the next line relies on. The results of these
    // calls can be ignored, as members store their own edits.
    inspector.Inspect("Inspector Options", "options", BoxOptions(inspector.options));
    typeName = inspector.Gui.TextField("Input Type", typeName);
    const TypeInfo* type = FindType(typeName);
    // The name serves as the path too, so each type typed in keeps its own open and closed nodes.
    // An unknown name gives a box without a type, which the visualizer for primitives and null
    // draws.
    inspector.Inspect(typeName, typeName, type ? Boxed{&Types::Type, type} : Boxed());
    inspector.Inspect("RoomManager", "RoomManager", BoxRoomManager());
    inspector.Inspect("QualitySettings", "QualitySettings", BoxQualitySettings());
    inspector.Inspect("UIManager", "UIManager", BoxUIManager());
}

}  // namespace DataInspector
