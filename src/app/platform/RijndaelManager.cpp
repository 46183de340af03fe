#include "app/platform/RijndaelManager.h"

#include "app/core/DebugUtil.h"
#include "app/platform/Settings.h"
#include "engine/data/Codec.h"
#include "engine/data/Preferences.h"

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

std::optional<std::string> RijndaelManager::FromBase64(std::string_view text) const {
    auto bytes = Codec::FromBase64(text);
    return bytes ? DecryptStringFromBytes(*bytes) : std::nullopt;
}

void Ferrunkit::Utils::SaveToLocal(const std::string& key, std::string_view text) {
    if (!text.empty()) Preferences::Instance().SetText(key, RijndaelManager::Instance().ToBase64(text));
}

std::string Ferrunkit::Utils::ReadFromLocal(const std::string& key, const std::string& otherwise) {
    if (!Preferences::Instance().Has(key)) return otherwise;
    auto text = RijndaelManager::Instance().FromBase64(Preferences::Instance().GetText(key));
    if (!text) DebugUtil::LogError("the text kept as {0} can't be read", key);
    return text.value_or(otherwise);
}
