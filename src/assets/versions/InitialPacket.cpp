/*
 * Brings the folder for downloads in line with the installed build. The stored list is compared
 * with the shipped one: depending on build and form, the folder is emptied, pruned bundle by
 * bundle or left as it is. Then the shipped list is stored in place of the old one, and the
 * shipped bundles are linked in over several frames. The build's UniqueID goes into the
 * preferences only after every bundle has arrived, so an incomplete export is taken up again by
 * the next call.
 */
#include <array>
#include <chrono>

#include "app/core/DebugUtil.h"
#include "assets/download/AssetEvents.h"
#include "assets/resources/ResourcesManager.h"
#include "assets/versions/AssetConfigController.h"
#include "assets/versions/AssetUtils.h"
#include "assets/versions/VersionManager.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/draw/Card.h"

// The first start after the game was installed, for the first time or over an older one: bundles are only ever read
// from the folder for downloads, so those that came with the game are put there.

namespace Ferrunkit::Asset {

static constexpr const char* ExportedKey = "InInitialPacketExported";  // the build whose bundles are all there

// Big, middle and least number of "2024.1.0f1".
using KestleVersion = std::array<int, 3>;
// Arrays compare from the first number on, so {2020, 3, 33} is below this and {2021, 0, 0} above
// it.
static constexpr KestleVersion FirstToKeep{2020, 3, 34};  // what was downloaded before can't be read any more

// Cuts at each '.' or 'f' and reads the number before it: "2024.1.0f1" gives 2024, then 1 from
// "1.0f1", then 0 from "0f1"; the last "1" is ignored. Missing or unreadable parts become 0, so an
// empty text gives {0, 0, 0}, which is older than any real version.
static KestleVersion GetKestleVersion(std::string_view text) {
    KestleVersion version{};
    for (int& number : version) {
        size_t end = std::min(text.find_first_of(".f"), text.size());
        number = ToNumber<int>(text.substr(0, end)).value_or(0);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return version;
}

bool VersionManager::IsFirstInstall() const { return !Files::Has(Folder::Downloads, FileName); }

// Goes by Version, whereas the check for an installation over an older one goes by UniqueID. A
// missing or damaged stored list counts as different in both.
bool VersionManager::IsNeedCopyFilesToDownloadPath() {
    DebugUtil::Log("Start IsNeedCopyFilesToDownloadPath");
    VersionPtr stored = LoadVersionFileInDownloadPath();
    return !stored || stored->Version != ShippedVersion()->Version;
}

void VersionManager::SaveInitialVersionFileToDownloadPath() { Store(*ShippedVersion()); }

bool VersionManager::IsNeedPatchVersionAfterOverLayInstall() const {
    if (!Files::HasFolder(Folder::Downloads)) return false;  // content is read from where the packer has put it
    VersionPtr stored = LoadVersionFileInDownloadPath();
    return !stored || stored->UniqueID != ShippedVersion()->UniqueID;
}

Routine VersionManager::PatchVersionAfterOverLayInstall() {
    DebugUtil::Log("PatchVersionAfterOverLayInstall begin");
    std::string log;
    auto tell = [&](const std::string& line) {
        DebugUtil::Log(line);
        log += line + '\n';
    };
    VersionPtr shipped = ShippedVersion();
    if (!IsFirstInstall()) {
        VersionPtr stored = LoadVersionFileInDownloadPath();
        // An empty list stands in for a damaged one. Its UniqueID is empty, so the folder is
        // cleared below.
        if (!stored) stored = std::make_shared<VersionInfo>();
        KestleVersion then = GetKestleVersion(stored->KestleVersion), now = GetKestleVersion(shipped->KestleVersion);
        for (auto& [whose, version] : {std::pair("download", then), std::pair("local", now)}) {
            tell(
                Format("PatchVersionAfterOverLayInstall {0}KestleBigVersion : {1}, {0}KestleMiddleVersion : {2}, "
                       "{0}KestleMinVersion : {3}",
                       whose, version[0], version[1], version[2]));
        }
        // True only when this update crosses the limit: from {2019, 4, 0} to {2021, 3, 0} it is,
        // from {2020, 3, 40} to {2021, 3, 0} it isn't.
        bool isTooOld = then < FirstToKeep && now >= FirstToKeep;
        // A change of the big number clears the folder in either direction, so a step back from
        // 2022 to 2021 does so too.
        if (stored->UniqueID.empty() || isTooOld || then[0] != now[0]) {
            Files::RemoveAll(Folder::Downloads);
            tell(
                "PatchVersionAfterOverLayInstall clear persistentDataPath_Platform because overlayinstall in old "
                "version.");
        } else if (stored->UniqueID != shipped->UniqueID) {
            Prune(*stored, *shipped);
        }
    } else {
        DebugUtil::Log("PatchVersionAfterOverLayInstall SaveInitialVersionFileToDownloadPath");
    }
    // Has to come after RemoveAll, which would delete the list again, and after Prune, whose
    // changes of State are to be written with it.
    Store(*shipped);
    // Looks before PatchLog.txt is written, since that file would make the list of files longer
    // than one.
    if (Files::List(Folder::Downloads) == std::vector<std::string>{FileName}) {
        tell(Format("PatchVersionAfterOverLayInstall only {0} exist.", FileName));
    }
    Files::Write(Folder::Downloads, "PatchLog.txt", log + '\n');
    // Forced, because the preferences or files left by another build mustn't make the export skip
    // anything.
    co_await CheckInInitialPacketExport(true);
    DebugUtil::Log("PatchVersionAfterOverLayInstall end");
}

// Keeps of the bundles that the game knows those that are as they came with it.
void VersionManager::Prune(const VersionInfo& stored, VersionInfo& shipped) {
    // Groups are used without a check for null, which Parse has already ruled out. Files that the
    // shipped list doesn't name are not looked at here.
    for (auto& [group, item] : shipped.ResGroups) {
        for (auto& [name, info] : item->AssetBundles) {
            if (!Files::Has(Folder::Downloads, name)) continue;
            std::string hash = stored.GetAssetBundleHash(group, name);
            // With a stored hash the two lists are compared without opening the file. When the old
            // list has none for this bundle, only the file itself can tell, so its MD5 is
            // computed.
            if (hash.empty() ? AssetUtils::BuildFileMd5(name) == info.Md5 : hash == info.HashString) {
                // info refers into the shipped list, so the caller's Store writes this state.
                info.State = AssetState::ExistInDownLoad;
                DebugUtil::Log("PatchVersionAfterOverLayInstall sync : {0} group : {1}", name, group);
            } else {
                DebugUtil::Log("PatchVersionAfterOverLayInstall delete : {0} group : {1} ,because with different md5",
                               name, group);
                Files::Remove(Folder::Downloads, name);
            }
        }
    }
}

static void TellOfFullDisk() {
    auto event = EventManager::Instance().Trigger<SDKEvents::ConfirmWindowEvent>();
    event.DescString = "UI_storagefull_notice_text";
    event.Trigger();
}

// Without forceExport it ends early when this build was exported completely before, and otherwise
// fills in only what is missing. With it, every bundle is linked anew.
Routine VersionManager::CheckInInitialPacketExport(bool forceExport) {
    if (!Files::HasFolder(Folder::Downloads)) co_return;
    DebugUtil::Log("CheckInInitialPacketExport enter");
    const std::string build = ShippedVersion()->UniqueID;
    if (!forceExport && Preferences::Instance().GetText(ExportedKey) == build) co_return;
    DebugUtil::Log("CheckInInitialPacketExport start");

    std::vector<std::string> bundles;
    for (const BundleGroup& group : AssetConfigController::Instance().Groups) {
        for (bool inside : {true, false}) {
            for (const std::string& path : group.GetInInitialPacketPaths(inside)) bundles.push_back(path + ".ab");
        }
    }
    using Clock = std::chrono::steady_clock;  // how long this frame has taken already
    constexpr auto perFrame = std::chrono::milliseconds(10);
    auto start = Clock::now();
    bool isDiskFull = false, isComplete = true;
    DebugUtil::Log("desFolderName--------->{0}", Files::Path(Folder::Downloads, ""));
    for (const std::string& bundle : bundles) {
        if (!forceExport && Files::Has(Folder::Downloads, bundle)) continue;
        FileResult result = Files::Link(Folder::Content, "assetpack/" + bundle, Folder::Downloads, bundle);
        // std::exchange returns the old value, so the first full disk opens the window and later
        // ones in the same run don't. The loop still tries the remaining bundles.
        if (result == FileResult::DiskFull && !std::exchange(isDiskFull, true)) TellOfFullDisk();
        if (result != FileResult::Done) DebugUtil::LogError("{0} copy error:{1}", bundle, int(result));
        isComplete &= result == FileResult::Done;
        // Where nothing is drawn nobody waits for a frame, and a start takes as many of them on any machine.
        if (!Card::IsOpen() || Clock::now() - start < perFrame) continue;
        co_await NextFrame();
        // Without a new start the time spent waiting would count as well, and after the first 10
        // ms every bundle would cost a frame.
        start = Clock::now();
    }
    DebugUtil::Log("Copy InitialPacket to download end");
    if (forceExport) ResourcesManager::Instance().Clear();  // what was there before is of another build
    // The key stays unwritten after any failure, so the next unforced call goes through the
    // bundles again and links those that are missing.
    if (!isComplete) co_return;
    Preferences::Instance().SetText(ExportedKey, build);
    DebugUtil::Log("CheckInInitialPacketExport finish");
}

}  // namespace Ferrunkit::Asset
