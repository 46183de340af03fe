/*
 * Encrypts text with AES-256 in CBC mode and turns it back, with Base64 around it for callers that
 * need plain characters. The key and the vector are decoded from hex once, when the object is
 * made, so later changes in the settings don't reach it.
 */
#include "save/RijndaelManager.h"

#include "app/platform/Settings.h"
#include "engine/data/Codec.h"

RijndaelManager::RijndaelManager()
    : RijndaelKey(Codec::FromHex(CipherSettings::Instance().SaveKey).value_or("")),
      RijndaelIV(Codec::FromHex(CipherSettings::Instance().SaveVector).value_or("")) {}

std::optional<std::string> RijndaelManager::EncryptStringToBytes(std::string_view text) const {
    if (text.empty()) return std::nullopt;
    return Codec::EncryptAes256Cbc(text, RijndaelKey, RijndaelIV);
}

std::optional<std::string> RijndaelManager::DecryptStringFromBytes(std::string_view bytes) const {
    if (bytes.empty()) return std::nullopt;
    return Codec::DecryptAes256Cbc(bytes, RijndaelKey, RijndaelIV);
}

std::string RijndaelManager::ToBase64(std::string_view text) const {
    return Codec::Base64(EncryptStringToBytes(text).value_or(""));
}

// Text that isn't Base64 and bytes that don't decrypt both give nothing, so the caller can't tell
// them apart.
std::optional<std::string> RijndaelManager::FromBase64(std::string_view text) const {
    auto bytes = Codec::FromBase64(text);
    return bytes ? DecryptStringFromBytes(*bytes) : std::nullopt;
}
