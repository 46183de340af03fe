/*
 * Loads the signed patches named in a list into the current HotFixRuntime and can take them out
 * again. Init is run as a start step; it unloads what an earlier run loaded, then checks each
 * listed name for presence, repetition and signature before the patch reaches the runtime. _loaded
 * holds the names that got through, which is what Clear works from.
 */
#include "start/entry/RevletManager.h"

#include <algorithm>
#include <sstream>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/platform/Settings.h"
#include "config/ConfigText.h"
#include "engine/data/Codec.h"

namespace Ferrunkit::Asset {

static const Registered<StartStep> NAMELESS{
    {"Ferrunkit.Asset.RevletManager", [] { RevletManager::Instance().Init(); }}};

namespace {
struct PatchSettings : SettingsAsset<PatchSettings> {
    static constexpr const char* Path = "Settings/PatchSettings";

    std::string PublicKey;  // Ed25519 as Base64; "": no patch is taken
    FIELDS(PatchSettings, PublicKey)
};

struct Current : Singleton<Current> {
    std::unique_ptr<HotFixRuntime> Runtime = std::make_unique<HotFixRuntime>();
};
}  // namespace

HotFixRuntime& HotFixRuntime::Instance() { return *Current::Instance().Runtime; }
void HotFixRuntime::Use(std::unique_ptr<HotFixRuntime> other) { Current::Instance().Runtime = std::move(other); }

static bool IsGenuine(const std::string& patch, const std::string& signature) {
    auto key = Codec::FromBase64(PatchSettings::Instance().PublicKey), sign = Codec::FromBase64(signature);
    // The order matters: key and signature are dereferenced only after both have decoded. Text
    // that isn't Base64 makes the patch fail here.
    return key && sign && Codec::IsSignedBy(*key, patch, *sign);
}

void RevletManager::Init() {
    Clear();
    std::istringstream list(LoadText("Patches/patchlist"));
    for (std::string name; std::getline(list, name);) {
        if (name.empty()) continue;
        NullableText patch = LoadText("Patches/" + name);
        // A bad entry is logged and passed over, and the lines after it are still tried. Since
        // _loaded holds only accepted names, a name refused earlier is checked again if it is
        // listed again.
        if (patch.IsNull() || std::ranges::count(_loaded, name)) {
            DebugUtil::LogError("The patch {0} is missing, or listed twice.", name);
        } else if (!IsGenuine(patch, LoadText("Patches/" + name + ".sig"))) {
            DebugUtil::LogError("The patch {0} isn't signed by the makers of this game.", name);
        } else {
            HotFixRuntime::Instance().Load(patch);
            _loaded.push_back(name);
        }
    }
}

void RevletManager::Clear() {
    // Load gets the patch's content, but Unload the module's name: "Lobby.patch" becomes "Lobby".
    // A name without ".patch" is passed whole, as substr then takes everything.
    for (const std::string& name : _loaded) HotFixRuntime::Instance().Unload(name.substr(0, name.rfind(".patch")));
    _loaded.clear();
}

}  // namespace Ferrunkit::Asset
