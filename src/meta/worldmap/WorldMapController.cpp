/*
 * Holds the map of one world in a window, counts the pauses on it and leads from it into rooms.
 * Each opening clears Root, makes the chapter anew and hands it the hotel and the way of arrival.
 * The way to the newest room looks for lacking files, loads the version list if there are some,
 * looks again, downloads and only then enters. Each world opened is remembered, so that its assets
 * can be released when the window is destroyed.
 */
#include "meta/worldmap/WorldMapController.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "assets/versions/VersionManager.h"
#include "config/home_tables/DataVisiter.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/RoomManager.h"
#include "meta/worldmap/MapParts.h"
#include "meta/worldmap/WorldMapChapter.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "services/content/UIDownload.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(WorldMapController)

static std::string ChapterPath(int worldId) { return Format("UI/TarvikMaps/World{0}/WorldMap{0}", worldId); }

Ref<WorldMapController> WorldMapController::Opened() {
    return UIManager::Instance().GetOpenedWindowByPath<WorldMapController>(UINameConst::WorldMap);
}

void WorldMapController::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    _clickMask = FindObj("Mask")->Get<Graphic>();
    _buttons = FindObj("Root2")->Get<CanvasGroup>();
    BindClick("Root2/CurrentWorldBtn", {this, &WorldMapController::OnClickBackToLatest}, nullptr, false);
}

void WorldMapController::OnOpenWindow(const Args& args) {
    const ClientMgr& client = ClientMgr::Instance();
    // Takes the world from the arguments, else the one shown before, else the client's current
    // one; 0 means none was shown yet. Reopened without arguments after world 2, it shows world 2
    // again.
    _chapterId = args.Get<int>(0, _chapterId ? _chapterId : client.CurWorldId());
    if (!args.Empty()) _showArrive = args.Get<bool>(2);
    Ferrunkit::DebugUtil::Log("chapter id  = {0}", _chapterId);

    Ref<Node> root = FindObj("Root");
    root->DestroyChildren();
    // Noted before the map is made, so a world whose map fails is released at the end as well.
    _loadedChapters.insert(_chapterId);
    _map = MapParts::Make<WorldMapChapter>(ChapterPath(_chapterId), *root);
    if (!_map) return Ferrunkit::DebugUtil::LogError("world {0} has no map", _chapterId);
    _map->OnOpenWindow(_chapterId, args.Get<int>(1, client.CurMapId()), _showArrive);
}

Hold WorldMapController::PauseInteractive() {
    CountPause(1);
    return Hold([window = Ref(this)] {
        // A routine may keep its hold longer than the window lives, hence the check.
        if (window) window->CountPause(-1);
    });
}

// A count rather than a flag lets pauses overlap: with two holds it goes 0, 1, 2, and when one
// ends it is 1, so the mask still takes the touches. Only at 0 do the buttons come back.
void WorldMapController::CountPause(int change) {
    constexpr float fadeSeconds = 0.25f;
    _pauses += change;
    if (!_clickMask || !_buttons) return;
    _clickMask->TakesHits = _pauses > 0;
    // A fade from the previous change may still run and would work against the new one.
    Tween::KillAll(*_buttons);
    Tween::Fade(*_buttons, _pauses > 0 ? 0 : 1, fadeSeconds);
}

// --- Into a room ----------------------------------------------------------------------------------------------------

void WorldMapController::OnLateFrame() {
    const std::string& key = Input::Instance().TypedText();
    if (key != "l" && key != "L") return;
    // The key obeys the pause by its own check, since the mask only stops touches.
    if (_pauses == 0 && UIRoot::Instance().OnlyAssignedUIs()) OnClickBackToLatest();
}

// Joins what the room and its map lack, with the map's files added only if their key isn't listed
// yet: a, b and b, c give a, b, c. A missing answer counts as an empty list.
static DownloadUtils::FileList FilesLackingFor(int roomId, int mapId) {
    const auto& content = Gameplay::SubSystems::LevelResVisiter::Instance();
    auto files = content.GetRoomNeedDownloadRes(roomId).value_or(DownloadUtils::FileList());
    for (auto& file : content.GetMapNeedDownloadRes(mapId).value_or(DownloadUtils::FileList())) {
        if (std::ranges::none_of(files, [&](auto& listed) { return listed.Key == file.Key; })) files.push_back(file);
    }
    return files;
}

// Enters at once when nothing is lacking, so a complete room needs no connection. Otherwise the
// version list comes first, and FetchAndEnter goes on from there.
void WorldMapController::OnClickBackToLatest() {
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    Row<TableRoom> room = DataVisiter::Instance().GetRoomCfg(Save::Home().CurrentMaxUnlockRoom);
    if (!room) return;
    int roomId = room->id, mapId = room->mapId;
    if (FilesLackingFor(roomId, mapId).empty()) return EnterRoom(roomId, mapId);
    auto& versions = Ferrunkit::Asset::VersionManager::Instance();
    if (versions.IsCutOff()) return MapParts::TellOfNoInternet();
    if (versions.ProtectMode()) versions.EndProtect();  // only the server's list knows all that a hotel lacks
    versions.LoadVersionFile({this, [=, this](bool hasList) { FetchAndEnter(roomId, mapId, hasList); }});
}

void WorldMapController::FetchAndEnter(int roomId, int mapId, bool hasList) {
    if (!hasList) return Gameplay::SubSystems::LevelResVisiter::Instance().TipDownLoadError();
    // Asked again because the list just loaded may change what is lacking; if nothing is left, the
    // download window is skipped.
    auto files = FilesLackingFor(roomId, mapId);
    if (files.empty()) return EnterRoom(roomId, mapId);
    auto enter = [=](bool hasCome) {
        // A download that didn't succeed leaves the player on the map.
        if (hasCome) EnterRoom(roomId, mapId);
    };
    UIDownload::Open(std::move(files), {this, enter});
}

void WorldMapController::EnterRoom(int roomId, int mapId) {
    HotelMapModel::Instance().MarkShowMapUnlock = false;  // else the next visit would celebrate whatever it looks at
    // Set ahead of the scene change, whose own arguments carry the map but not the room.
    Gameplay::RoomManager::Instance().SetEnterRoomId(roomId);
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Home, {.BgMapId = mapId});
}

// --- Its end --------------------------------------------------------------------------------------------------------

void WorldMapController::OnDestroy() {
    UIWindowController::OnDestroy();
    if (!UIManager::HasInstance() || !Ferrunkit::Asset::ResourcesManager::HasInstance()) return;  // the game ends
    if (auto screen = UIMainGroupController::Instance()) screen->UpdateBtn4Map(false);
    ReleaseRes();
}

void WorldMapController::ReleaseRes() {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    // The set holds each world once, so a world visited several times is still released once.
    for (int worldId : _loadedChapters) {
        resources.ReleaseRes(ChapterPath(worldId), true);
        resources.UnloadSpriteAtlasImmediateVariant(Format("World{0}Atlas", worldId));
        resources.UnloadSpriteAtlasImmediateVariant(Format("World{0}BgAtlas", worldId));
    }
    // The room icons are shared by all worlds, so they go once, after the loop.
    resources.UnloadSpriteAtlasImmediateVariant("WorldRoomIcon");
    resources.UnLoadAllCache();
}
