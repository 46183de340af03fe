#pragma once
#include <optional>
#include <string>

namespace Ferrunkit::Util {

// The cipher of what the game keeps on the player's machine: the save, and texts from the servers.
class RijndaelManager {
public:
    static std::optional<std::string> EncryptStringToBytes(std::string_view text);  // none for an empty text
    static std::optional<std::string> DecryptStringFromBytes(std::string_view bytes);
};

}  // namespace Ferrunkit::Util

namespace Ferrunkit::Utils {

// Keeps a text among the preferences, enciphered. One that can't be read any more reads as the default.
void SaveToLocal(const std::string& key, std::string_view text);
std::string ReadFromLocal(const std::string& key, const std::string& otherwise = "");

}  // namespace Ferrunkit::Utils
