#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Singleton.h"

// The cipher of what the game keeps on the player's machine. What was written with one key and vector can be read with
// these alone.
class RijndaelManager : public Singleton<RijndaelManager> {
public:
    RijndaelManager();  // takes the build's key and vector

    // Nothing comes of an empty text, nor of bytes that this cipher hasn't made.
    std::optional<std::string> EncryptStringToBytes(std::string_view text) const;
    std::optional<std::string> DecryptStringFromBytes(std::string_view bytes) const;

    // The same with the bytes as Base64, as preferences hold them. A text that can't be enciphered gives "".
    std::string ToBase64(std::string_view text) const;
    std::optional<std::string> FromBase64(std::string_view text) const;

    std::string RijndaelKey, RijndaelIV;
};

namespace Ferrunkit::Utils {

// Keeps a text among the preferences, enciphered. One that can't be read any more reads as the default.
void SaveToLocal(const std::string& key, std::string_view text);
std::string ReadFromLocal(const std::string& key, const std::string& otherwise = "");

}  // namespace Ferrunkit::Utils
