/*
 * Checks how ResourcesManager finds a resource by its path, in the content of the game or in
 * bundles among the downloads, and how long it holds what it has read. BundleGame gives a test an
 * empty folder for downloads: Put packs a bundle into it and Text loads one text from there.
 * Several cases change or remove a bundle on disk and tell from the text that comes back whether
 * it was read again. Time and frames pass when the test runs them, which shows the limits of
 * keeping and the steps of asynchronous loads.
 */
#include "assets/resources/ResourcesManager.h"

#include "PackedContent.h"
#include "TestEngine.h"
#include "TestFolder.h"
#include "assets/download/AssetEvents.h"
#include "assets/resources/FilePathTools.h"
#include "assets/versions/VersionManager.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/data/Archive.h"
#include "engine/draw/Sprite.h"

using namespace Ferrunkit;
using namespace Ferrunkit::Asset;

namespace {
// A game whose folder for downloads holds only what the test puts there.
struct BundleGame : TestEngine {
    // The folder comes before the manager, since members are set up in this order: the downloads
    // are already in place when the manager is fetched here.
    TestFolder Downloads{Folder::Downloads};
    ResourcesManager& Resources = ResourcesManager::Instance();

    BundleGame() {
        Log::SetSink([](LogLevel, std::string_view) {});  // much is missing on purpose
    }
    void Put(const std::string& bundle, const std::vector<std::pair<std::string, std::string>>& files) {
        // A bundle that couldn't be written ends the test here, instead of looking like a resource
        // that wasn't found.
        REQUIRE(Files::Write(Folder::Downloads, bundle, Archive::Pack(files)) == FileResult::Done);
    }
    std::string Text(const std::string& path) {
        auto text = Resources.LoadResource<TextAsset>(path);
        return text ? text->Text : "none";
    }
};
}  // namespace

TEST_CASE("resources are found by path and kind, in whatever case") {
    TestEngine engine;
    auto& resources = ResourcesManager::Instance();
    auto text = resources.LoadResource<TextAsset>("Configs\\CommonConfig/GAME");
    REQUIRE(text);
    CHECK(text->Text.starts_with('{'));
    // The same object comes back, not an equal copy: separators and case are made uniform before
    // the resource is looked up.
    CHECK(resources.LoadResource<TextAsset>("configs/commonconfig/game") == text);
    CHECK_FALSE(resources.LoadResource<Template>("configs/commonconfig/game"));
    CHECK(resources.LoadResource<Template>("UI/TarvikUI/Setting/Language"));

    SpritePtr sprite = resources.GetSprite("TarvikCommonAtlas/TarvikCommon", "icon_currency_coins");
    REQUIRE(sprite);
    CHECK(sprite->Name == "icon_currency_coins");
    // A variant is found by its atlas folder alone.
    CHECK(resources.GetSpriteVariant("TarvikCommonAtlas", "ICON_currency_coins") == sprite);
    CHECK_FALSE(resources.GetSprite("TarvikCommonAtlas/TarvikCommon", "nothing"));
    CHECK_FALSE(resources.GetSprite("NoAtlas/NoAtlas", "icon_currency_coins"));
}

TEST_CASE("a resource comes from the bundle of its folder, and only from the folder for downloads") {
    BundleGame game;
    CHECK(game.Text("Configs/CommonConfig/game") == "none");  // it came with the game, but nobody has put it there yet
    game.Put("ui/home.ab", {{"one.txt", "1"}, {"below/two.json", "2"}});
    CHECK(game.Text("UI//Home/One") == "1");
    // There is no bundle for "ui/home/below", so the one further up is used, with "below/two" as
    // the name inside it.
    CHECK(game.Text("UI/Home/Below/Two") == "2");
    CHECK(game.Text("UI/Home/Three") == "none");
    CHECK_THROWS(game.Resources.LoadResource<Template>("UI/Home/Three")->Make());  // who wanted it goes without
    // The last argument is the name inside the bundle. If it doesn't fit, nothing is found, even
    // though the path itself would lead to a text.
    CHECK(game.Resources.LoadResource<TextAsset>("UI/Home/Below/Two", false, "Below/Two")->Text == "2");
    CHECK_FALSE(game.Resources.LoadResource<TextAsset>("UI/Home/One", false, "Elsewhere/One"));

    // A damaged one goes, so that it is downloaded again.
    for (const char* bytes : {"", "bundle 1 9", "bundle 1 99999999999999999999999\nx"}) {
        // The last of these has a number that doesn't fit into 64 bits, so the head must be read
        // with care for overflow as well as for a sudden end.
        Files::Write(Folder::Downloads, "ui/shop.ab", bytes);
        CHECK(game.Text("UI/Shop/One") == "none");
        CHECK_FALSE(Files::Has(Folder::Downloads, "ui/shop.ab"));
    }
}

TEST_CASE("whichever bit of a bundle has changed, nothing wrong is shown and the bundle goes") {
    BundleGame game;
    auto come = [](const std::string& bundle, const std::string& bytes) {
        Files::Write(Folder::Downloads, bundle, bytes);
        // The event makes the manager forget the bundle as it was. Without it the text of the
        // round before would be returned and the damage never met.
        EventManager::Instance().Trigger<SDKEvents::DownloadFileEvent>().Data(bundle, "finish", 0).Trigger();
    };
    const std::string whole = Archive::Pack({{"x.txt", "right"}, {"y.txt", "also"}});
    int gone = 0;
    for (size_t i = 0; i < whole.size(); ++i) {
        CAPTURE(i);
        std::string damaged = whole;
        // Each byte has one bit changed, and which one goes round with the position: byte 10 gets
        // bit 10 % 8 = 2, so it is changed by 4.
        damaged[i] ^= char(1 << i % 8);
        come("a.ab", damaged);
        std::string text = game.Text("a/x");
        bool isThere = Files::Has(Folder::Downloads, "a.ab");
        // Two outcomes are allowed: the bundle stays and its text is right, or it goes and there
        // is no text.
        CHECK(text == (isThere ? "right" : "none"));
        gone += !isThere;
    }
    CHECK(gone > int(whole.size()) - 15);  // only the blanks in its head don't matter

    // What came with the game takes the place of its own damaged bundle at once, with what was noted of that.
    const std::string name = "configs/commonconfig.ab";
    std::string shipped, kept;
    // The bundle that came with the game, as bytes, to compare with what lies in the downloads
    // afterwards.
    REQUIRE(Files::Read(Folder::Content, "assetpack/" + name, shipped) == FileResult::Done);
    std::string damaged = shipped;
    damaged[shipped.size() / 2] ^= 1;
    come(name, damaged);
    // A file of notes beside the bundle. It belongs to the damaged one and must go with it.
    Files::Write(Folder::Downloads, name + ".0123", "");
    CHECK(game.Text("Configs/CommonConfig/game").starts_with('{'));
    Files::Read(Folder::Downloads, name, kept);
    CHECK(kept == shipped);
    CHECK_FALSE(Files::Has(Folder::Downloads, name + ".0123"));
}

TEST_CASE("what was loaded is kept for two minutes, its bundle for twenty seconds") {
    BundleGame game;
    game.Put("a.ab", {{"x.txt", "old"}, {"y.txt", "old"}});
    CHECK(game.Text("a/x") == "old");
    game.Put("a.ab", {{"x.txt", "new"}, {"y.txt", "new"}});
    // The file on disk is already new, but the bundle opened for x is still held and y is read
    // from that.
    CHECK(game.Text("a/y") == "old");  // the open one stays as it was
    // Past the twenty seconds the bundle is closed, yet x is kept on its own for longer.
    game.Run(21);
    CHECK(game.Text("a/x") == "old");
    // Released, y has to be read again. The bundle is opened anew for it, which brings the new
    // text.
    game.Resources.ReleaseRes("A/y");
    CHECK(game.Text("a/y") == "new");
    game.Run(121);
    CHECK(game.Text("a/x") == "old");  // until something else has to be read
    // Looking for something that isn't kept makes the manager drop what is too old. After that x
    // is read anew.
    CHECK(game.Text("a/none") == "none");
    CHECK(game.Text("a/x") == "new");

    // A download takes effect at once.
    game.Put("a.ab", {{"x.txt", "newest"}});
    // Replacing the file isn't noticed by itself. The event below is what makes the manager let go
    // of the text and the bundle.
    CHECK(game.Text("a/x") == "new");
    EventManager::Instance().Trigger<SDKEvents::DownloadFileEvent>().Data("a.ab", "finish", 0).Trigger();
    CHECK(game.Text("a/x") == "newest");
}

TEST_CASE("bundles open with those that they need, also over several frames") {
    BundleGame game;
    // "a" needs b and c, which need each other; d has gone missing.
    auto group = Row(VersionItemInfo());
    for (auto& [name, needs] : std::map<std::string, List<std::string>>{
             {"a", {"b.ab", "d.ab"}}, {"b", {"c.ab"}}, {"c", {"b.ab"}}, {"d", {}}, {"e", {}}}) {
        group->AssetBundles.Set(name + ".ab", {.AssetBundleName = name + ".ab", .DependenciesBundleNames = needs});
        // All of them are in the list, but d gets no file.
        if (name != "d") game.Put(name + ".ab", {{"x.txt", name}});
    }
    // The needs of a bundle are taken from the local list, so the group must be there before the
    // first load.
    VersionManager::Instance().GetLocalVersion()->ResGroups.Set("G", group);

    std::string heard;
    auto load = [&](const std::string& path) {
        game.Resources.LoadResourceAsync<TextAsset>(
            path, [&heard](AssetPtr<TextAsset> text) { heard += text ? text->Text : "-"; }, false);
    };
    load("a/x");
    load("A/x");
    load("d/x");
    load("nowhere/x");
    CHECK(heard == "");
    game.Frames(10);
    // The two that can't be had are answered first, while "a" waits for its bundles. That d is
    // missing doesn't keep "a" from loading, and the two spellings of its path are both served.
    CHECK(heard == "--aa");
    Files::Remove(Folder::Downloads, "c.ab");
    // The file of c is gone from the disk, so this text can only come from the bundle that is
    // already open.
    CHECK(game.Text("c/x") == "c");  // it was opened along with a

    // What has been closed meanwhile is opened again.
    game.Resources.Clear();
    game.Put("a.ab", {{"x.txt", "A"}});
    load("a/x");
    game.Frames(10);
    CHECK(heard == "--aaA");
    game.Resources.LoadResource<TextAsset>("a/x");
    load("a/x");  // known by now
    // No frame has run since the call: what is known is handed over at once, within it.
    CHECK(heard == "--aaAA");

    // Loaded at once, it opens the others too.
    game.Resources.Clear();
    CHECK(game.Text("a/x") == "A");
    Files::Remove(Folder::Downloads, "b.ab");
    // The file was removed before this, so b must have been opened by the load of "a" above.
    CHECK(game.Text("b/x") == "b");
}

TEST_CASE("an atlas is sought under each prefix, and held until it is unloaded") {
    TestEngine engine;
    auto& resources = ResourcesManager::Instance();
    std::vector<AssetPtr<Atlas>> heard;
    auto load = [&] {
        resources.LoadSpriteAtlasAsync("TarvikCommon", [&](AssetPtr<Atlas> atlas) { heard.push_back(atlas); });
        engine.Frames(10);
    };
    load();
    resources.AddAtlasPrefix("SpriteAtlas/TarvikCommonAtlas");
    // The failure before the prefix was added isn't remembered, so the same name is found now.
    load();
    REQUIRE(heard.size() == 2);
    CHECK_FALSE(heard[0]);
    REQUIRE(heard[1]);
    CHECK(resources.GetAllCachedAtlasName() == std::vector<std::string>{"TarvikCommon"});
    CHECK(resources.LoadSpriteAtlas("TarvikCommon") == heard[1]);

    const std::string bundle = resources.GetNormalSpriteAtlasPath("TarvikCommonAtlas");
    // The atlas holds its bundle in memory, so only the unknown name is reported.
    CHECK(resources.AssetBundleCache().GetNoOnMemoryNames({"none.ab", bundle}) == std::vector<std::string>{"none.ab"});
    resources.UnloadSpriteAtlasImmediate("TarvikCommon");
    CHECK(resources.GetAllCachedAtlasName().empty());
    // The bundle is let go although heard still has a pointer to the atlas.
    CHECK_FALSE(resources.AssetBundleCache().CheckAssetBundleExists(bundle));
}
