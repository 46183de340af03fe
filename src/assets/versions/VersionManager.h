#pragma once
#include <memory>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "assets/versions/VersionInfo.h"
#include "engine/core/Delegate.h"

struct HttpReply;

namespace Ferrunkit::Asset {

enum class AppUpdateResult;
using VersionPtr = std::shared_ptr<VersionInfo>;

// Knows which bundles this machine has and which the content server offers, and so what there is to download.
class VersionManager : public Manager<VersionManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Asset.VersionManager";

    // --- The two lists ---------------------------------------------------------------------------------------------
    // Reads both; false when the server doesn't answer. Answers at once while the server's list is less than a day old.
    void LoadVersionFile(Delegate<void(bool)> onComplete);
    bool IsVersionInfoValid() const;
    void LoadLocalVersionFile();
    void LoadRemoteVersionFile(Delegate<void(bool)> onComplete);
    static void FetchRemoteVersion(Delegate<void(VersionPtr)> onFetched);  // only to look at it; none after a failure
    void SetRemoteVersion(VersionPtr remote) { _remote = std::move(remote); }

    const VersionPtr& GetLocalVersion() const { return _local; }    // never none
    const VersionPtr& GetRemoteVersion() const { return _remote; }  // none before the first loading
    float GetLastDownloadRemoteVersionTime() const { return _lastDownloadRemoteVersionTime; }
    std::string GetResRootVersion() const { return _remote ? std::string(_remote->Version) : "v0_0_0"; }
    std::string GetResDesplayVersion() const;  // "v1.0.0", for the player
    static int GetVersionCode();
    static std::string RemoteVersionFileName();

    bool OfflineMode() const { return _isOffline; }  // nobody asks the content server
    bool IsCutOff() const;                           // in that mode, or without a network
    void StartOfflineMode();                         // until the game server can be reached again

    // A new player starts with what came along, and no server is asked, until something else is wanted.
    void StartProtect();
    void StartProtectAndMergeDownloadedVersions(const VersionPtr& downloaded);  // keeps what only that list has
    void EndProtect();
    bool ProtectMode() const { return _isProtected; }

    // --- Bundles ---------------------------------------------------------------------------------------------------
    // What is to be downloaded, with the MD5 of each: all of a group that is updated as a whole, else the one bundle.
    OrderedMap<std::string, std::string> GetUpdateFilesDict(const std::string& group, const std::string& bundle = "");
    std::vector<std::string> GetUpdateFiles(const std::string& group, const std::string& bundle = "");  // their names
    // These have been downloaded.
    void RefreshRemoteToLocal(const std::vector<std::string>& bundles);
    void RefreshRemoteToLocal(const std::string& group, const std::string& bundle);

    AssetBundleInfo GetAssetBundleInfo(std::string_view bundle) const;   // as this machine has it
    std::string GetRemoteAssetBundleUrl(std::string_view bundle) const;  // "" when the server doesn't list it
    Row<VersionItemInfo> GetGroupVersion(std::string_view group) const { return _local->GetVersionItemInfo(group); }
    std::vector<std::string> GetFilesInGroup(const std::string& group) const;

    // --- The first start after an installation ---------------------------------------------------------------------
    bool IsFirstInstall() const;
    static VersionPtr LoadVersionFileInDownloadPath();  // none when it's missing or damaged
    static bool IsNeedCopyFilesToDownloadPath();        // that list is of another version than the game's
    static void SaveInitialVersionFileToDownloadPath();
    bool IsNeedPatchVersionAfterOverLayInstall() const;
    // Throws away what doesn't fit the game that is installed now, and puts in what came with it.
    Routine PatchVersionAfterOverLayInstall();
    // Puts the bundles that came with the game where it looks for them; those that an earlier time has left out too.
    Routine CheckInInitialPacketExport(bool forceExport);

    // --- The game itself -------------------------------------------------------------------------------------------
    // Asks the game server, once a day, whether this game is recent enough. The answer is that of the time before,
    // unless that was Force: then the server has so many seconds to tell.
    void CheckAppVersion(Delegate<void(AppUpdateResult)> callback, float nextWaitTimeWhenForce);
    void CheckAppVersionSync(Delegate<void(AppUpdateResult)> callback);  // waits for the server, however long

private:
    static constexpr const char* FileName = "Version.txt";  // of the list of what this machine has
    static constexpr float OnceADay = 86400;                // seconds for which an answer of a server holds
    struct AppCheck;

    void InitImmediately() override;
    static VersionPtr ShippedVersion();  // of what came with the game
    void TakeRemoteVersion(const VersionPtr& remote, const Delegate<void(bool)>& onComplete);
    static void Store(const VersionInfo& version);
    void SaveVersionFile() const { Store(*_local); }
    Routine ShouldQuitOffline();
    static void Prune(const VersionInfo& stored, VersionInfo& shipped);
    bool AskForAppVersion(const std::shared_ptr<AppCheck>& check);
    void GiveUpAppCheck(AppCheck& check, const std::string& code, const std::string& text);
    void TakeAppVersion(AppCheck& check, const std::string& json);
    Routine AnswerAfter(float seconds, std::shared_ptr<AppCheck> check);

    VersionPtr _local, _remote;
    float _lastDownloadRemoteVersionTime = -1;  // of the game's clock
    float _lastCheckAppVersionTime = -1;
    AppUpdateResult _versionStatus{};
    bool _isOffline = false, _isProtected = false;
    RoutineHandle _offlineWatch;
};

}  // namespace Ferrunkit::Asset
