/*
 * Turns the enciphered plug-in settings into typed records and answers lookups by plug-in name.
 * The constructor reads and decrypts the text, then passes it to Load, which fills m_Map through
 * Read. Find gives out pointers into m_Map, so they last only until another Load clears it.
 */
#include "services/plugins/PluginsInfoManager.h"

#include "app/core/DebugUtil.h"
#include "app/platform/EncryptDecrypt.h"
#include "engine/content/Content.h"
#include "engine/data/Json.h"
#include "services/plugins/PluginStructs.h"

namespace Tivlet {

using Ferrunkit::DebugUtil;

// The first match wins if a key is listed twice, and a missing key looks the same as one with an
// empty value.
static std::string ValueOf(const Rows<KVPair>& pairs, std::string_view key) {
    for (auto& pair : pairs) {
        if (pair->key == key) return pair->value;
    }
    return "";
}

std::string AdjustConfigInfo::GetValue(std::string_view event) const { return ValueOf(events, event); }
std::string AdjustConfigInfo::GetTrackerToken(std::string_view tracker) const { return ValueOf(trackers, tracker); }

PluginsInfoManager::PluginsInfoManager() {
    std::string text;
    if (!Content::Instance().Read("Settings/PluginsConfig.txt", text)) {
        DebugUtil::LogError("the PluginConfig.txt file is not exist!!");
    }
    Load(Ferrunkit::Asset::EncryptDecrypt::Decrypt(text).value_or(""));
}

void PluginsInfoManager::Load(std::string_view json) {
    m_Map.clear();
    if (Read(json, m_Map)) return DebugUtil::Log("Load PluginConfig.txt from Resources Complete!");
    // Read fills the map as it goes, so records taken before or after a bad one have to be dropped
    // again.
    m_Map.clear();
    DebugUtil::LogWarning("Load Plugin Config Failed!!");
}

bool PluginsInfoManager::Read(std::string_view json, std::map<std::string, Info>& into) {
    using namespace Constants;
    const Json config = Json::Parse(json);
    bool isSound = config.IsObject();
    // The record's type fixes what GetPluginConfig must be asked for: Admob is kept as
    // AdsPluginInfo, so asking for it as PlainPluginInfo gives null. An absent name is skipped and
    // doesn't count as a failure.
    auto take = [&](auto record, std::initializer_list<const char*> names) {
        for (const char* name : names) {
            if (!config["m_Map"].Has(name)) continue;
            decltype(record) read;
            isSound &= ReadFields(config["m_Map"][name], read);
            into.emplace(name, std::move(read));
        }
    };
    take(AdsPluginInfo(), {Admob, AdColony, Audience, Chartboost, IronSource, KestleAds, AppLovin, MAX, Tapjoy});
    take(AdjustConfigInfo(), {Adjust});
    take(PlainPluginInfo(), {FireBase, FaceBook, OneSignal, APT});
    return isSound;
}

const PluginsInfoManager::Info* PluginsInfoManager::Find(const std::string& pluginName) const {
    auto entry = m_Map.find(pluginName);
    if (entry != m_Map.end()) return &entry->second;
    DebugUtil::LogError("Don't contain the plugin config : {0}", pluginName);
    return nullptr;
}

}  // namespace Tivlet
