#include "app/platform/RijndaelManager.h"

#include "app/core/DebugUtil.h"
#include "app/platform/Settings.h"
#include "engine/data/Codec.h"
#include "engine/data/Preferences.h"

namespace Ferrunkit {

namespace Util {

struct Keys {
    std::string Key = Codec::FromHex(CipherSettings::Instance().SaveKey).value_or("");
    std::string Vector = Codec::FromHex(CipherSettings::Instance().SaveVector).value_or("");
};

std::optional<std::string> RijndaelManager::EncryptStringToBytes(std::string_view text) {
    Keys keys;
    return text.empty() ? std::nullopt : Codec::EncryptAes256Cbc(text, keys.Key, keys.Vector);
}

std::optional<std::string> RijndaelManager::DecryptStringFromBytes(std::string_view bytes) {
    Keys keys;
    return bytes.empty() ? std::nullopt : Codec::DecryptAes256Cbc(bytes, keys.Key, keys.Vector);
}

}  // namespace Util

void Utils::SaveToLocal(const std::string& key, std::string_view text) {
    if (auto bytes = Util::RijndaelManager::EncryptStringToBytes(text)) {
        Preferences::Instance().SetText(key, Codec::Base64(*bytes));
    }
}

std::string Utils::ReadFromLocal(const std::string& key, const std::string& otherwise) {
    if (!Preferences::Instance().Has(key)) return otherwise;
    auto bytes = Codec::FromBase64(Preferences::Instance().GetText(key));
    auto text = bytes ? Util::RijndaelManager::DecryptStringFromBytes(*bytes) : std::nullopt;
    if (!text) DebugUtil::LogError("the text kept as {0} can't be read", key);
    return text.value_or(otherwise);
}

}  // namespace Ferrunkit
