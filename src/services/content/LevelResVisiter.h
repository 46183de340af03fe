#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "app/core/SubSystem.h"
#include "engine/core/Delegate.h"
#include "engine/data/OrderedMap.h"

namespace Gameplay::SubSystems {

// Tells which bundles a world, a hotel, a room of the home or a picture to colour still lacks on this machine.
class LevelResVisiter : public Framework::GlobalSystem<LevelResVisiter> {
public:
    static constexpr const char* TypeName = "Gameplay.SubSystems.LevelResVisiter";

    // A bundle to download, by its name in the server's list.
    struct FileInfo {
        std::string Group, Key, Md5;
    };
    using FileList = std::vector<FileInfo>;

    // The bundles of a world, with its id for {0}.
    static constexpr const char* WORLD_RES_TEMPLATES[] = {
        "spriteatlas/world{0}atlas.ab", "spriteatlas/world{0}bgatlas.ab", "ui/tarvikmaps/world{0}.ab"};

    // None for what the settings and tables don't know: it can't be shown, and there is nothing to download either.
    std::optional<FileList> GetWorldNeedDownloadRes(int worldId) const;
    std::optional<FileList> GetMapNeedDownloadRes(int mapId) const;  // with its rooms
    std::optional<FileList> GetRoomNeedDownloadRes(int roomId) const;
    std::optional<FileList> GetColorNeedDownloadRes(const std::string& colorId) const;
    bool IsWorldResReady(int worldId) const { return IsReady(GetWorldNeedDownloadRes(worldId)); }
    bool IsMapResReady(int mapId) const { return IsReady(GetMapNeedDownloadRes(mapId)); }
    bool IsRoomResReady(int roomId) const { return IsReady(GetRoomNeedDownloadRes(roomId)); }

    // What is seen on the way home, when the player was last in this room.
    FileList GetHomeNeedDownloadRes(int roomId) const;

    bool IsRoomExist(int roomId) const;  // and can be entered at once
    bool TryShowHomeLackRes(int roomId) const { return !IsRoomExist(roomId); }
    void TipDownLoadError(Action onOk = nullptr) const;

    // For folders of the caller's own, each with its group: {{"Audios/BGMActivity", GroupEnum::Map}}.
    using CheckMap = OrderedMap<std::string, std::string>;
    FileList CheckNeedUpdateFile(const CheckMap& folders) const;

private:
    struct Resource;
    static const Resource World[], Map[], Room[], Home[], Color[];
    static bool Add(CheckMap& folders, std::span<const Resource> resources, const std::string& id);
    static bool IsReady(const std::optional<FileList>& files) { return files && files->empty(); }
    static OrderedMap<std::string, std::string> GetUpdateFilesDict(const std::string& group, const std::string& bundle);
};

}  // namespace Gameplay::SubSystems
