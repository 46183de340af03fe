#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/Clip.h"
#include "engine/motion/Figure.h"
#include "engine/sound/Audio.h"

class Template;

// Finds what is named by a path ("Atlas/sprite", "UI/HotelUI/Login", "Audios/Sound/click"), without regard to case and
// doubled slashes, and keeps what it has read. The files are those packed with the game, until the game puts a source
// of its own before them.
class Content : public Singleton<Content> {
public:
    Content();

    using Source = std::function<bool(const std::string& path, std::string& bytes)>;  // path in lower case, with ending
    void SetFolder(const std::string& folder);
    void AddSource(Source source);  // asked before the folder and all earlier sources

    bool Has(std::string_view path);
    bool Read(std::string_view path, std::string& bytes);  // with the file's ending
    std::string Text(std::string_view path);               // "" when there is none

    SpritePtr FindSprite(std::string_view path);  // "Atlas/name"
    AtlasPtr FindAtlas(std::string_view name);
    TexturePtr FindTexture(std::string_view path);
    AudioClipPtr FindSound(std::string_view path);
    std::shared_ptr<const ClipSet> FindClips(std::string_view path);
    FigurePtr FindFigure(std::string_view path);
    std::shared_ptr<const Template> FindTemplate(std::string_view path);

    void Forget();  // the caches; what is in use stays
    void ForgetSound(std::string_view path);

    // Every template there is, by path: for tools that look at them all.
    std::vector<std::string> TemplatePaths();

private:
    struct Cache;
    std::shared_ptr<Cache> _cache;
};
