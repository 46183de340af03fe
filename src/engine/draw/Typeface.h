#pragma once
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/draw/Texture.h"

struct hb_font_t;
struct FT_FaceRec_;
struct FT_LibraryRec_;

// A font file: what shapes its texts and what draws its glyphs.
struct Typeface {
    hb_font_t* Shape = nullptr;  // measures in the font's own units
    FT_FaceRec_* Drawn = nullptr;
    float Unit = 1;          // one of the font's units, as a part of the size
    float CapHeight = 0.7f;  // of capitals, as a part of the size
};

// All fonts in use, and pictures of their glyphs, side by side on a few textures so that texts are drawn in one go.
class Typefaces : public Singleton<Typefaces> {
public:
    Typefaces();
    ~Typefaces();

    std::string Language = "en";
    int LanguageFont = -1;  // in place of the standard one

    int Find(const std::string& name);         // by the name of its file; "": the standard font
    int WithGlyph(int wanted, char32_t code);  // that font, or the first that has the glyph
    const Typeface& operator[](int face) const { return *_faces[size_t(face)]; }

    struct Picture {
        TexturePtr Page;  // none: there is nothing to see
        Rect Uv;
        Rect Place;  // in pixels from the pen, y up
    };
    const Picture& Draw(int face, uint32_t glyph, bool bold, int size, float outline);  // in pixels

private:
    int Load(const std::string& file);  // -1: there is no such font
    int Fallback(size_t place);
    Picture MakePicture(int face, uint32_t glyph, bool bold, int size, float outline);

    FT_LibraryRec_* _library = nullptr;
    std::vector<std::unique_ptr<Typeface>> _faces;
    std::map<std::string, int> _files;
    std::unordered_map<char32_t, int> _substitutes;

    struct Key {
        uint32_t Glyph;
        uint16_t Face, Size, Outline;
        bool Bold;
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        size_t operator()(const Key& key) const;
    };
    std::unordered_map<Key, Picture, Hash> _pictures;
    std::vector<TexturePtr> _pages;
    int _x = 0, _y = 0, _rowHeight = 0;  // where the last page goes on
};
