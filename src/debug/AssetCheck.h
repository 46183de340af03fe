#pragma once
#include <atomic>
#include <string>
#include <vector>

#include "app/buses/SdkEventBus.h"
#include "assets/versions/VersionManager.h"

namespace Ferrunkit::SDKEvents {
struct AssetCheckClearEvent : Subject<AssetCheckClearEvent> {};  // the running game ends for the check below
}  // namespace Ferrunkit::SDKEvents

namespace Ferrunkit::Asset {

// Tells whether all content can be got, opened and shown: it empties the folder for downloads, puts in what came with
// the game, fetches everything else, and looks into each bundle. Debug builds have it in the settings, behind five taps
// on the player's number and five on the version.
class AssetCheck : public Object {
public:
    Routine Check();
    std::string Text() const;
    bool HasFailed() const { return _hasFailed; }
    Action OnChanged;

    static void CheckStart();  // in place of the running game

private:
    using Bundles = OrderedMap<std::string, std::string>;  // with their MD5s
    Routine CopyInitialPacket(Bundles bundles);
    Routine DownloadAll(Bundles bundles);
    Routine LookInto(Bundles bundles);
    void Hear(LogLevel level, std::string_view text);

    void Say(const std::string& line, bool isProgress = false);  // progress takes the place of earlier progress
    void Fail(const std::string& line);
    void Progress(const char* what, size_t done, size_t all);

    std::vector<std::string> _lines;
    bool _endsWithProgress = false, _hasFailed = false;
    std::atomic<int> _errors = 0;  // in the log since the check began; any thread may write there
};

}  // namespace Ferrunkit::Asset
