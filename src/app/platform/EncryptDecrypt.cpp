/*
 * Enciphers texts with AES-128 in ECB mode and wraps the bytes in Base64; Decrypt undoes the two
 * steps in reverse. Both take TextKey, so a text can only be read with the key it was made with.
 */
#include "app/platform/EncryptDecrypt.h"

#include "app/core/DebugUtil.h"
#include "app/platform/Settings.h"
#include "engine/data/Codec.h"

namespace Ferrunkit::Asset::EncryptDecrypt {

std::optional<std::string> Encrypt(const std::string& text) {
    if (text.empty()) return std::nullopt;
    auto bytes = Codec::EncryptAes128Ecb(text, CipherSettings::Instance().TextKey);
    return bytes ? std::optional(Codec::Base64(*bytes)) : std::nullopt;
}

std::optional<std::string> Decrypt(const std::string& text) {
    if (text.empty()) return std::nullopt;
    auto bytes = Codec::FromBase64(text);
    auto plain = bytes ? Codec::DecryptAes128Ecb(*bytes, CipherSettings::Instance().TextKey) : std::nullopt;
    // Bad Base64 and a failed deciphering both end here; an empty text has left before, without a
    // message.
    if (!plain) DebugUtil::LogError("a text that came with the game can't be deciphered");
    return plain;
}

}  // namespace Ferrunkit::Asset::EncryptDecrypt
