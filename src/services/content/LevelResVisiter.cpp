/*
 * Works out which bundle files a world, map, room or colouring picture still lacks; it downloads
 * nothing itself. Add fills an id into a table of path patterns and gathers the resulting folders
 * with their groups. CheckNeedUpdateFile then turns folders into bundle names, follows what those
 * bundles borrow, and collects the files that the version data lists for update. An absent result
 * means that settings or tables lack something, while an empty list means that nothing is left to
 * fetch; IsReady tells these two apart.
 */
#include "services/content/LevelResVisiter.h"

#include <algorithm>
#include <array>

#include "app/core/DebugUtil.h"
#include "assets/resources/AtlasConfigController.h"
#include "assets/resources/FilePathTools.h"
#include "assets/resources/PathManager.h"
#include "assets/resources/ResourcesManager.h"
#include "assets/versions/AssetConfigController.h"
#include "assets/versions/AssetUtils.h"
#include "assets/versions/GroupEnum.h"
#include "assets/versions/VersionManager.h"
#include "config/home_tables/DataUtils.h"
#include "config/home_tables/DataVisiter.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Text.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeController.h"
#include "ui/window/UIManager.h"

using namespace Ferrunkit::Asset;
using Ferrunkit::DebugUtil;

namespace Gameplay::SubSystems {

static const Framework::Offered<LevelResVisiter> NAMELESS;

static constexpr int FirstWorld = 1;  // comes with the game

// What one thing that can be shown consists of, with its id for {0}: a path whose folder is a bundle, or an atlas.
struct LevelResVisiter::Resource {
    // With Atlas set, the filled-in text is the name of an atlas still to be looked up, such as
    // World2Atlas for id 2; otherwise it is the path itself.
    const char* Pattern;
    const char* Group;
    // Null marks a plain path. Any other value switches Add to the atlas lookup, so an atlas entry
    // without it would be taken for a folder.
    const char* Atlas = nullptr;  // whose, in the log
};
const LevelResVisiter::Resource LevelResVisiter::World[] = {
    {"UI/TarvikMaps/World{0}", GroupEnum::World},
    {"World{0}Atlas", GroupEnum::World, "world"},
    {"World{0}BgAtlas", GroupEnum::World, "world Bg"},
};
const LevelResVisiter::Resource LevelResVisiter::Map[] = {
    {PathManager::MAP_CONFIG_PATH, GroupEnum::Config},
    {"UI/TarvikMaps/Map{0}", GroupEnum::Map},
    {"Audios/BGM/bg_Hotel{0}", GroupEnum::Map},
    {"HotelMap{0}Atlas", GroupEnum::Map, "map"},
};
const LevelResVisiter::Resource LevelResVisiter::Room[] = {
    {PathManager::ROOM_TEMPLET_PATH, GroupEnum::HomeRoom},
    {PathManager::ROOM_BLUEPRINT_PATH, GroupEnum::HomeRoom},
    {PathManager::ROOM_CONFIG_PATH, GroupEnum::HomeRoom},
    {PathManager::ROOM_MATERIAL_PATH, GroupEnum::HomeRoom},
    {"{0}", GroupEnum::HomeRoom, "room"},
    {"Icon{0}", GroupEnum::HomeRoom, "icon"},
};
const LevelResVisiter::Resource LevelResVisiter::Home[] = {
    // of all rooms
    {PathManager::ROOM_ANIM_PATH, GroupEnum::HomeRoom},
    {PathManager::ROOM_COMMON_MATERIAL_PATH, GroupEnum::HomeRoom},
};
const LevelResVisiter::Resource LevelResVisiter::Color[] = {
    {PathManager::COLOR_ORIGIN_PATH, GroupEnum::Color},
    {PathManager::COLOR_RES_PATH, GroupEnum::Color},
    {PathManager::COLOR_THUMBNAILS_PATH, GroupEnum::Color},
};

// False when the settings lack an atlas of them.
bool LevelResVisiter::Add(CheckMap& folders, std::span<const Resource> resources, const std::string& id) {
    // A missing atlas is remembered but doesn't end the loop, so the other folders still get in.
    // GetHomeNeedDownloadRes relies on this and uses what was found, while the world, map and room
    // queries give up on false.
    bool isComplete = true;
    for (const Resource& resource : resources) {
        std::string path = Format(resource.Pattern, id);
        if (resource.Atlas) {
            auto atlas = AtlasConfigController::Instance().GetAtlasPath(path);
            if (!atlas) {
                DebugUtil::LogWarning("不存在{0}图集，{1}", resource.Atlas, path);
                isComplete = false;
                continue;
            }
            // The bundle is named after the folder of the atlas, and SD and HD lie under separate
            // paths, so just the variant in use is asked for.
            path = FilePathTools::GetDirectoryName(ResourcesManager::Instance().IsSdVariant() ? atlas->SdPath
                                                                                              : atlas->HdPath);
        }
        // The path is the key, so a folder that several resources share is held once.
        folders.Set(path, resource.Group);
    }
    return isComplete;
}

std::optional<LevelResVisiter::FileList> LevelResVisiter::GetWorldNeedDownloadRes(int worldId) const {
    // An empty list, not none: IsWorldResReady is then true without a look at the settings.
    if (worldId == FirstWorld) return FileList();
    CheckMap folders;
    if (!Add(folders, World, std::to_string(worldId))) return {};
    return CheckNeedUpdateFile(folders);
}

std::optional<LevelResVisiter::FileList> LevelResVisiter::GetMapNeedDownloadRes(int mapId) const {
    CheckMap folders;
    if (!WorldConfigModel::IsConfigExistMap(mapId) || !Add(folders, Map, std::to_string(mapId))) return {};
    auto map = WorldConfigModel::GetConfigMapExtend(mapId);
    // A map may have no extended entry; then there are no rooms to go through and the map's own
    // folders are compared alone.
    for (const Row<TableRoom>& room : map ? map->HomeRoomList : nullptr) {
        // The test for a coming-soon room stands first, so its atlases are never looked up. For
        // any other room a missing atlas makes the whole map unknown, rather than shortening the
        // list.
        if (room->RoomRes_id == DataUtils::ComingSoonId || Add(folders, Room, std::to_string(room->RoomRes_id)))
            continue;
        DebugUtil::LogWarning("HomeResCheckError==> room Id: {0}, roomResId:{1}", room->id, room->RoomRes_id);
        return {};
    }
    return CheckNeedUpdateFile(folders);
}

std::optional<LevelResVisiter::FileList> LevelResVisiter::GetRoomNeedDownloadRes(int roomId) const {
    Row<TableRoom> room = DataVisiter::Instance().GetRoomCfg(roomId);
    CheckMap folders;
    if (!room || !Add(folders, Room, std::to_string(room->RoomRes_id))) return {};
    // The settings are checked before the switch for bundles, so an unknown room gives none in
    // either mode; a known one has nothing to download when bundles aren't used.
    return AssetConfigController::Instance().ResPubLibraryUseAssetBundle ? CheckNeedUpdateFile(folders) : FileList();
}

std::optional<LevelResVisiter::FileList> LevelResVisiter::GetColorNeedDownloadRes(const std::string& colorId) const {
    if (colorId.empty()) return {};
    CheckMap folders;
    // The result can be ignored, as the table for colours has no atlas and Add fails for nothing
    // else.
    Add(folders, Color, colorId);
    return AssetConfigController::Instance().ResPubLibraryUseAssetBundle ? CheckNeedUpdateFile(folders) : FileList();
}

// Gathers as much as it can find: a missing atlas or an unknown room shortens or empties the list,
// and the caller can't tell that from having everything.
LevelResVisiter::FileList LevelResVisiter::GetHomeNeedDownloadRes(int roomId) const {
    Row<TableRoom> room = DataVisiter::Instance().GetRoomCfg(roomId);
    if (!room) return {};
    CheckMap folders;
    Add(folders, Room, std::to_string(room->RoomRes_id));
    Add(folders, Home, "");
    Add(folders, Map, std::to_string(room->mapId));
    // The world is the map id without its last digit: map 23 gives 23 / 10 = 2, so world 2 is
    // added, while map 17 gives 1, which needs no download.
    if (int world = room->mapId / 10; world != FirstWorld) Add(folders, World, std::to_string(world));
    return CheckNeedUpdateFile(folders);
}

bool LevelResVisiter::IsRoomExist(int roomId) const {
    Row<TableRoom> room = DataVisiter::Instance().GetRoomCfg(roomId);
    // The coming-soon id has to be ruled out here, because GetRoomNeedDownloadRes doesn't treat it
    // specially.
    return room && room->RoomRes_id != DataUtils::ComingSoonId && IsRoomResReady(roomId);
}

// What the player is reading, such as that the disk is full, isn't taken away.
static Routine TellAfterOpenNotice(NoticeUIData notice) {
    while (UIManager::Instance().IsWindowOpen(NoticeController::Path)) co_await NextFrame();
    CommonUtils::OpenCommonConfirmWindow(notice);
}

void LevelResVisiter::TipDownLoadError(Action onOk) const {
    const char* text = VersionManager::Instance().IsCutOff() ? "UI_no_internet_tips" : "UI_download_resources_error";
    // The notice is handed over by value, since the routine may wait for many frames after this
    // call has returned. A close button appears just when there is no callback, so a caller that
    // passes one gets its answer through OK.
    Routines::Start(TellAfterOpenNotice({.DescString = text, .OKCallback = onOk, .HasCloseButton = !onOk}));
}

// Others of its group that a bundle can't be shown without, as one hotel has pictures of another.
static std::vector<std::string> BorrowedBy(const std::string& bundle, const std::string& group) {
    const auto& remote = VersionManager::Instance().GetRemoteVersion();
    Row<VersionItemInfo> all = remote ? remote->GetVersionItemInfo(group) : nullptr;
    // A group that is updated as a whole needs no search for single dependencies, so it gives an
    // empty list, as does an unknown bundle or a missing remote version.
    const AssetBundleInfo* info = all && !all->UpdateWholeGroup ? all->AssetBundles.Find(bundle) : nullptr;
    if (!info) return {};
    std::vector<std::string> borrowed(info->DependenciesBundleNames.begin(), info->DependenciesBundleNames.end());
    // Dependencies outside the group are dropped, because the caller would look them up under this
    // same group.
    std::erase_if(borrowed, [&](const std::string& name) { return !all->AssetBundles.Find(name); });
    return borrowed;
}

LevelResVisiter::FileList LevelResVisiter::CheckNeedUpdateFile(const CheckMap& folders) const {
    // Both the list of work and the record of what has been seen: borrowed bundles are appended
    // while the loop below runs.
    std::vector<std::pair<std::string, std::string>> bundles;  // with their groups
    auto add = [&](const std::string& bundle, const std::string& group) {
        // Passing over known pairs is also what ends the loop when two bundles borrow from each
        // other.
        if (!std::ranges::count(bundles, std::pair(bundle, group))) bundles.emplace_back(bundle, group);
    };
    for (auto& [folder, group] : folders) {
        // The dot counts only behind the last slash. "Configs/Room1.json" has name = 8 and dot =
        // 13 and becomes "configs/room1.ab"; "a.b/c" has name = 4 and dot = 1, so it stays whole
        // and becomes "a.b/c.ab". Without a slash, npos + 1 wraps to 0 and the name starts at the
        // front.
        size_t name = folder.rfind('/') + 1, dot = folder.rfind('.');  // an ending gives way to that of bundles
        add(LowerCase(dot == folder.npos || dot < name ? folder : folder.substr(0, dot)) + ".ab", group);
    }
    FileList files;
    // Goes by index and reads the size anew each time, since add may lengthen the vector and move
    // its elements.
    for (size_t i = 0; i < bundles.size(); ++i) {
        // A copy, not a reference, for the same reason: add may reallocate while bundle and group
        // are still in use.
        auto [bundle, group] = bundles[i];
        for (auto& [key, md5] : GetUpdateFilesDict(group, bundle)) files.push_back({group, key, md5});
        for (const std::string& borrowed : BorrowedBy(bundle, group)) add(borrowed, group);
    }
    return files;
}

// Two rooms have been given out with wrong files under the right hashes: what is there of them is compared itself.
OrderedMap<std::string, std::string> LevelResVisiter::GetUpdateFilesDict(const std::string& group,
                                                                         const std::string& bundle) {
    static const std::array patterns{"roomres/templets/room/room{0}.ab", "roomres/configs/room/room{0}.ab",
                                     "spriteatlas/{0}.ab", "spriteatlas/icon{0}.ab"};
    const VersionManager& versions = VersionManager::Instance();
    auto files = VersionManager::Instance().GetUpdateFilesDict(group, bundle);
    // For 3006 the first pattern gives "roomres/templets/room/room3006.ab"; four patterns and two
    // rooms make eight names for which the extra comparison is done.
    bool isDoubtful = std::ranges::any_of(
        patterns, [&](auto pattern) { return bundle == Format(pattern, 3006) || bundle == Format(pattern, 3007); });
    if (!isDoubtful || !versions.GetRemoteVersion()) return files;

    std::string key = versions.GetRemoteVersion()->GetAssetBundleByKeyAndName(group, bundle);
    std::string md5 = versions.GetRemoteVersion()->GetAssetBundleMd5(group, bundle);
    bool isThere = FilePathTools::IsFileExists(versions.GetLocalVersion()->GetAssetBundleByKeyAndName(group, bundle));
    // Adds the file just when it exists locally, the remote list knows it, it isn't due for
    // download already and its content doesn't have the remote hash.
    if (isThere && !key.empty() && !files.Has(key) && !AssetUtils::HasMd5(bundle, md5)) files.Set(key, md5);
    return files;
}

}  // namespace Gameplay::SubSystems
