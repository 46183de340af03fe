#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/data/Archive.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/Clip.h"
#include "engine/motion/Figure.h"
#include "engine/sound/Audio.h"

class TemplatePtr;

// Finds what is named by a path ("Atlas/sprite", "UI/HotelUI/Login", "Audios/Sound/click"), without regard to case and
// doubled slashes, and keeps what it has read. Most files lie in bundles, one for a folder and what is below it: those
// of "ui/home" in "ui/home.ab". What the game needs before it has any bundles lies by itself.
class Content : public Singleton<Content> {
public:
    Content();

    using Source = std::function<bool(const std::string& path, std::string& bytes)>;  // path in lower case, with ending
    void SetFolder(const std::string& folder);
    void AddSource(Source source);  // asked before the bundles and all earlier sources

    // Whoever keeps bundles says where they are; without one they are taken from where the packer has put them.
    using BundleFinder = Delegate<ArchivePtr(const std::string& name)>;
    void SetBundles(BundleFinder find);
    static std::string PackedBundle(const std::string& name);  // its file below the content folder, or ""

    bool Has(std::string_view path);
    bool Read(std::string_view path, std::string& bytes);  // with the file's ending
    std::string Text(std::string_view path);               // "" when there is none

    SpritePtr FindSprite(std::string_view path);  // "Atlas/name"
    AtlasPtr FindAtlas(std::string_view name);
    TexturePtr FindTexture(std::string_view path);
    AudioClipPtr FindSound(std::string_view path);
    std::shared_ptr<const ClipSet> FindClips(std::string_view path);
    FigurePtr FindFigure(std::string_view path);
    TemplatePtr FindTemplate(std::string_view path);

    // The caches. What is in use stays, and is found again.
    void Forget();
    void Forget(std::string_view path);  // what lies there and below
    // Its files have changed, or those of all bundles: they are read anew. Whoever uses what was made of them keeps
    // that.
    void ForgetBundle(const std::string& name = "");

    // All there is of a kind (".xml": templates, ".figure"), by path: for tools that look at them all.
    std::vector<std::string> PathsOf(std::string_view ending);

private:
    struct Cache;
    ArchivePtr FindBundle(const std::string& plain, std::string& name);
    std::function<std::string()> ReadLater(const std::string& plain);

    std::shared_ptr<Cache> _cache;
};
