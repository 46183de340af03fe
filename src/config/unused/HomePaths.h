#pragma once
#include <string>

namespace PathManager {

// Folders that the home's table of texts names; "" where it has no row. For rooms whose resources lie in folders by
// map.
std::string GetItem2DResAB(int roomId);
std::string GetItem3DResAB(int roomId);
std::string GetRoom3DResAB(int roomId);
std::string GetRoomBGMResAB(int roomId);
std::string GetRoomAnimationResAB(int roomId);
std::string GetChapter2DResAB(int chapterId);
std::string GetChapterTempletResAB(int chapterId);

// Resources in those folders.
std::string GetItem2DRes(int roomId, const std::string& resName);
std::string GetItem3DRes(int roomId, const std::string& resName);
std::string GetRoom3DRes(int roomId, const std::string& resName);
std::string GetRoomAnimationRes(int roomId, const std::string& resName);

}  // namespace PathManager
