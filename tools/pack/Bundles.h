#pragma once
#include <filesystem>
#include <map>
#include <set>
#include <string>

// A file as the game will read it: its path as authored, and where its bytes are now.
struct PackedFile {
    std::string Name;
    std::filesystem::path Bytes;
};
using PackedFiles = std::map<std::string, PackedFile>;  // by path in lower case

// Puts the files where the game and its content server look for them:
//
//   settings/ export/ fonts/ ...   what the game needs before it has any bundles: each file by itself
//   assetpack/ui/home.ab           the folder UI/Home, as a bundle that comes with the game
//   online/ui/tarvikmaps/map21.ab  the same for bundles that the game fetches from a content server
//   versionfile/version.txt        the list of the bundles that the game has from the start
//   online/version.txt             the list of all
//
// The folder `server` gets all bundles and their list once more, laid out as a content server shows them.
//
// Settings/AssetConfigPrototype tells which folders are in which group, and which of them come with the game; what it
// doesn't name is in the first group and comes along.
void WriteBundles(const PackedFiles& files, const std::filesystem::path& to, const std::filesystem::path& server,
                  const std::filesystem::path& cache, std::set<std::filesystem::path>& wanted);
