/*
 * Builds resource paths for rooms and chapters from patterns in the global string table, so the
 * layout of the folders is data, not code. The functions with AB in their names fill in the
 * number; the others join a resource name to that result.
 */
#include "config/unused/HomePaths.h"

#include "assets/resources/PathManager.h"
#include "config/home_tables/DataVisiter.h"
#include "engine/data/Format.h"

namespace PathManager {

// Looks the pattern up and formats it again on each call; nothing is kept.
static std::string FromTable(std::string_view key, int id) {
    return Format(DataVisiter::Instance().GetGlobalStringConfig(key), id);
}

// Item paths, too, go by the number of the room, not of an item.
std::string GetItem2DResAB(int roomId) { return FromTable("item_icon_path", roomId); }
std::string GetItem3DResAB(int roomId) { return FromTable("item_path", roomId); }
std::string GetRoom3DResAB(int roomId) { return FromTable("room_path", roomId); }
std::string GetRoomBGMResAB(int roomId) { return FromTable("room_bgm_path", roomId); }
std::string GetRoomAnimationResAB(int roomId) { return FromTable("room_animator_path", roomId); }
std::string GetChapter2DResAB(int chapterId) { return FromTable("chapter_2d_img_path", chapterId); }
std::string GetChapterTempletResAB(int chapterId) { return FromTable("chapter_templet_path", chapterId); }

std::string GetItem2DRes(int roomId, const std::string& resName) { return Join(GetItem2DResAB(roomId), resName); }
std::string GetItem3DRes(int roomId, const std::string& resName) { return Join(GetItem3DResAB(roomId), resName); }
std::string GetRoom3DRes(int roomId, const std::string& resName) { return Join(GetRoom3DResAB(roomId), resName); }
std::string GetRoomAnimationRes(int roomId, const std::string& resName) {
    return Join(GetRoomAnimationResAB(roomId), resName);
}

}  // namespace PathManager
