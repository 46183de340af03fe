#include "debug/AssetCheck.h"

#include <optional>

#include "assets/download/DownloadManager.h"
#include "assets/resources/ResourcesManager.h"
#include "assets/versions/AssetConfigController.h"
#include "assets/versions/AssetUtils.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/scene/World.h"
#include "engine/ui/Graphic.h"
#include "ui/window/UIManager.h"

namespace Ferrunkit::Asset {

// --- What it says ---------------------------------------------------------------------------------------------------

std::string AssetCheck::Text() const {
    std::string text;
    for (const std::string& line : _lines) text += line + '\n';
    return text;
}

void AssetCheck::Say(const std::string& line, bool isProgress) {
    if (isProgress && _endsWithProgress) _lines.pop_back();
    _endsWithProgress = isProgress;
    _lines.push_back(line);
    OnChanged();
}

void AssetCheck::Fail(const std::string& line) {
    _hasFailed = true;
    Say("<color=#880000FF>" + line + "</color>");
}

void AssetCheck::Progress(const char* what, size_t done, size_t all) {
    Say(Format("{0} progress: {1:F1}%", what, all ? 100.f * float(done) / float(all) : 100.f), true);
}

// --- What it does ---------------------------------------------------------------------------------------------------

// What a template lacks is told to the log alone.
void AssetCheck::Hear(LogLevel level, std::string_view text) {
    if (level < LogLevel::Error) return;
    ++_errors;
    std::fprintf(stderr, "%.*s\n", int(text.size()), text.data());
}

Routine AssetCheck::Check() {
    Log::SetSink({this, &AssetCheck::Hear});
    Hold listening([] { Log::SetSink(nullptr); });
    VersionManager& versions = VersionManager::Instance();
    versions.EndProtect();
    std::optional<bool> isLoaded;
    versions.LoadRemoteVersionFile({this, [&](bool isThere) { isLoaded = isThere; }});
    co_await Until([&] { return isLoaded.has_value(); });
    if (!*isLoaded) co_return Fail("The content server has no list of versions. Try again later.");
    Say("init version done");

    Bundles shipped, all;
    VersionPtr local = VersionInfo::Parse(Content::Instance().Text("versionfile/version.txt"));
    for (const BundleGroup& group : AssetConfigController::Instance().Groups) {
        for (bool inside : {true, false}) {
            for (const std::string& path : group.GetInInitialPacketPaths(inside)) {
                shipped.Set(path + ".ab", local ? local->GetAssetBundleMd5(group.GroupName, path + ".ab") : "");
            }
        }
    }
    for (auto& [name, group] : versions.GetRemoteVersion()->ResGroups) {
        for (auto& [bundle, info] : group->AssetBundles) all.Set(bundle, info.Md5);
    }
    co_await CopyInitialPacket(shipped);
    co_await LookInto(shipped);
    Say("check initpackage done");
    co_await DownloadAll(all);
    co_await LookInto(all);
    Say("check all asset done");
    Say(_hasFailed ? "<color=#880000FF>fail!!!</color>" : "<color=#00FF00FF>success!!!</color>");
}

Routine AssetCheck::CopyInitialPacket(Bundles bundles) {
    Files::RemoveAll(Folder::Downloads);
    Say("clean initpackage done");
    size_t done = 0;
    for (auto& [bundle, md5] : bundles) {
        FileResult result = Files::Link(Folder::Content, "assetpack/" + bundle, Folder::Downloads, bundle);
        if (result != FileResult::Done) {
            Fail("can not copy file: " + bundle);
        } else if (!AssetUtils::HasMd5(bundle, md5)) {
            Fail(bundle + " md5 not equal version record");
        }
        Progress("copy", ++done, bundles.size());
        co_await NextFrame();
    }
    Say("copy initpackage done");
}

Routine AssetCheck::DownloadAll(Bundles bundles) {
    std::vector<DownloadPtr> downloads;
    for (auto& [bundle, md5] : bundles) {
        downloads.push_back(DownloadManager::Instance().DownloadInSeconds(bundle, md5, nullptr));
    }
    for (size_t done = 0; done < downloads.size(); co_await NextFrame()) {
        done = size_t(std::ranges::count_if(downloads, [](auto& one) { return one->IsFinished; }));
        Progress("download", done, downloads.size());
    }
    for (const DownloadPtr& one : downloads) {
        if (one->Result != DownloadResult::Success) Fail("can not download: " + one->Url);
    }
    Say("download all asset done");
}

// Whether a file of a bundle is what its ending says.
static bool IsSound(const std::string& name, const std::string& bytes) {
    if (name.ends_with(".png") || name.ends_with(".jpg")) return !Pixels::Decode(bytes).Empty();
    if (name.ends_with(".json")) return !Json::Parse(bytes).IsAbsent();
    if (!name.ends_with(".xml")) return true;
    Template::Parse(bytes, name)->MakeIn(World::Instance().SceneRoot()).Destroy();
    return true;
}

Routine AssetCheck::LookInto(Bundles bundles) {
    size_t done = 0;
    for (auto& [bundle, md5] : bundles) {
        ArchivePtr archive = Archive::Open(Files::Path(Folder::Downloads, bundle));
        if (!archive) Fail("can not load bundle file: " + bundle);
        for (const std::string& name : archive ? archive->Names() : std::vector<std::string>()) {
            std::string bytes;
            bool isSound = false;
            int errors = _errors;
            Guarded(name.c_str(), [&] { isSound = archive->Read(name, bytes) && IsSound(name, bytes); });
            if (!isSound || _errors > errors) Fail(name + " can't be used, in bundle: " + bundle);
        }
        Progress("object", ++done, bundles.size());
        co_await NextFrame();
    }
}

// --- Its window, and the way there ----------------------------------------------------------------------------------

namespace {
class AssetCheckController : public UIWindow {
    void PrivateAwake() override {
        _text = GetItem<Label>("List/Viewport/Content/Text");
        _list = GetItem<ScrollRect>("List");
        _check.OnChanged = {this, [this] { StartRoutine(Show()); }};
    }
    void OnOpenWindow(const Args&) override { StartRoutine(_check.Check()); }
    Routine Show() {
        _text->SetText(_check.Text());
        co_await EndOfFrame();
        _list->SetPosition({0, 0});
    }

    AssetCheck _check;
    Ref<Label> _text;
    Ref<ScrollRect> _list;
};
WINDOW_CLASS(AssetCheckController)

class EnterAssetCheck : public Component {
    static constexpr int Taps = 5;

    void OnCreate() override {
        Host().Get<Button>("Left")->Clicked.Add({this, [this] { Count(_leftCount); }});
        Host().Get<Button>("Right")->Clicked.Add({this, [this] { Count(_rightCount); }});
    }
    void Count(int& taps) {
        ++taps;
        if (_leftCount == Taps && _rightCount == Taps) AssetCheck::CheckStart();
    }

    int _leftCount = 0, _rightCount = 0;
};

const bool NAMELESS = Template::AddComponent("EnterAssetCheck", [](Node& node) {
#ifdef CHECKED
    node.Add<EnterAssetCheck>();
#else
    node.SetActive(false);
#endif
});
const bool NAMELESS = [] {
    World::AddScene("AssetCheck", [](Node&) {});
    return true;
}();
}  // namespace

void AssetCheck::CheckStart() {
    EventManager::Instance().Trigger<SDKEvents::AssetCheckClearEvent>().Trigger();
    ResourcesManager::Instance().Clear();
    World::Instance().LoadScene("AssetCheck");
    UIManager::Instance().ClearAllWindows();
    UIManager::Instance().HideLoading();
    UIManager::Instance().OpenWindow("Debug/AssetCheck", UIWindowType::SystemPopupTip);
}

}  // namespace Ferrunkit::Asset
