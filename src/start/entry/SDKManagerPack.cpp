/*
 * Brings up resources, downloads, tables, links, the SDK, crash reports and remote settings in one
 * fixed order, as a subsystem that MyGame lists near the front. Init does the bringing up; Start
 * decides on offline mode.
 */
#include "app/core/DebugUtil.h"
#include "app/core/SubSystem.h"
#include "assets/download/DownloadManager.h"
#include "assets/resources/ResourcesManager.h"
#include "config/home_tables/TableManager.h"
#include "net/account/CrashReportInit.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "services/content/ContentUpdates.h"
#include "services/content/NetworkSubSystem.h"
#include "services/plugins/SDK.h"
#include "start/entry/DeepLinkPlugin.h"
#include "start/entry/QualityMgr.h"

namespace Framework {

// Brings up what everything else uses.
class SDKManagerPack : public GlobalSystem<SDKManagerPack> {
public:
    // MyGame finds the maker by this text, so it must match the entry in the list there.
    static constexpr const char* TypeName = "Framework.SDKManagerPack";

    void Init() override {
        Ferrunkit::Asset::ResourcesManager::Instance();
        Ferrunkit::Asset::DownloadManager::Instance().SetMaxDownloadsCount(1);
        TableManager::Instance().InitLocation("configs/home");
        // This only starts a routine; the link itself is handled a frame later.
        DeepLinkPlugin::Init();
        bool isWeak = QualityMgr::IsSDTexture();
        Ferrunkit::DebugUtil::Log("Arvo Before init SDK, isSD = {0}", isWeak);
        Tivlet::SDK::Instance().Initialize(isWeak);
        Ferrunkit::CrashReportInit::Instance();
        Ferrunkit::Asset::ChangeableConfig::Instance().FetchDataAsync();
    }

    void Start() override {
        // NetworkSubSystem comes after this one in MyGame's list, so it is asked here and not in
        // Init.
        if (!Gameplay::NetworkSubSystem::Instance().UseNetwork()) ContentUpdates::Instance().StartOfflineMode();
    }
};
static const Offered<SDKManagerPack> NAMELESS;

}  // namespace Framework
