/*
 * Finds a font for each character and renders glyphs into shared texture pages. Find gives the
 * index of a face, WithGlyph may swap it for one that has the character, and Draw takes that index
 * with a glyph's number and answers with its place on a page. HarfBuzz looks up characters and
 * measures, FreeType renders, both from the same bytes. Answers are kept in maps, those of
 * pictures until the pages are thrown away.
 */
#include "engine/draw/Typeface.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb-ot.h>
#include <hb.h>

#include <cmath>

#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/draw/Card.h"

// The standard font first; each of the others is asked for what those before it lack.
static const char* const s_fallbacks[] = {
    "fonts/Baloo2-ExtraBold.ttf",
    "fonts/Nunito-Black.ttf",
    "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc",
    "/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansArabic-Bold.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansHebrew-Bold.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansDevanagari-Bold.ttf",
    "/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf",
    "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf",
};

Typefaces::Typefaces() {
    FT_Init_FreeType(&_library);
    if (Fallback(0) < 0) Log::Error("the game's standard font is missing: is the content packed?");
}

Typefaces::~Typefaces() {
    for (auto& face : _faces) hb_font_destroy(face->Shape);
    FT_Done_FreeType(_library);
}

int Typefaces::Load(const std::string& file) {
    // The -1 is entered before anything is tried, so a file that fails is remembered and neither
    // read nor logged again.
    auto [known, isNew] = _files.emplace(file, -1);
    if (!isNew) return known->second;
    hb_blob_t* blob = nullptr;
    std::string bytes;
    if (file.starts_with('/')) {
        blob = hb_blob_create_from_file_or_fail(file.c_str());
    } else if (Content::Instance().Read(file, bytes)) {
        // Copies, because bytes ends with this call while the font needs its data for as long as
        // it lives.
        blob = hb_blob_create(bytes.data(), unsigned(bytes.size()), HB_MEMORY_MODE_DUPLICATE, nullptr, nullptr);
    }
    if (!blob) return -1;
    auto face = std::make_unique<Typeface>();
    unsigned size = 0;
    auto* data = reinterpret_cast<const FT_Byte*>(hb_blob_get_data(blob, &size));
    // FreeType doesn't copy the data, so the blob must outlive the face. Both libraries open face
    // 0, which makes their glyph numbers agree, also in a .ttc that holds several fonts.
    if (FT_New_Memory_Face(_library, data, FT_Long(size), 0, &face->Drawn) == 0 && FT_IS_SCALABLE(face->Drawn)) {
        hb_face_t* shape = hb_face_create(blob, 0);  // keeps the blob, for both
        face->Shape = hb_font_create(shape);
        // With 1000 units to the size, Unit is 0.001, and an H that reaches up to 700 gives a
        // CapHeight of 0.7.
        face->Unit = 1 / float(hb_face_get_upem(shape));
        hb_face_destroy(shape);
        hb_codepoint_t capital = 0;
        hb_glyph_extents_t extents;
        if (hb_font_get_nominal_glyph(face->Shape, 'H', &capital) &&
            hb_font_get_glyph_extents(face->Shape, capital, &extents)) {
            face->CapHeight = float(extents.y_bearing) * face->Unit;
        }
        known->second = int(_faces.size());
        _faces.push_back(std::move(face));
    } else {
        Log::Error("can't use the font " + file);
    }
    hb_blob_destroy(blob);
    return known->second;
}

int Typefaces::Fallback(size_t place) { return Load(s_fallbacks[place]); }

// An unknown name ends at the standard font, and LanguageFont, if set, takes its place; another
// font that was found stays. Without either the answer is -1.
int Typefaces::Find(const std::string& name) {
    int found = name.empty() ? -1 : Load("fonts/" + name + ".ttf");
    if (found < 0) found = Fallback(0);
    return found == Fallback(0) && LanguageFont >= 0 ? LanguageFont : found;
}

static bool HasGlyph(const Typeface& face, char32_t code) {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(face.Shape, code, &glyph);
}

int Typefaces::WithGlyph(int wanted, char32_t code) {
    if (wanted >= 0 && HasGlyph(*_faces[size_t(wanted)], code)) return wanted;
    // Kept by character alone, since the search doesn't depend on the wanted font. A failed search
    // stays as -1 and isn't repeated; wanted is then returned as it came.
    auto [known, isNew] = _substitutes.emplace(code, -1);
    for (size_t i = 0; isNew && i < std::size(s_fallbacks) && known->second < 0; ++i) {
        int face = Fallback(i);
        if (face >= 0 && HasGlyph(*_faces[size_t(face)], code)) known->second = face;
    }
    return known->second >= 0 ? known->second : wanted;
}

// --- Pictures of glyphs ---------------------------------------------------------------------------------------------

size_t Typefaces::Hash::operator()(const Key& key) const {
    uint64_t mixed = uint64_t(key.Glyph) << 32 | uint64_t(key.Face) << 24 | uint64_t(key.Size) << 10 | key.Outline;
    return size_t((mixed ^ uint64_t(key.Bold) << 60) * 0x9e3779b97f4a7c15 >> 16);
}

const Typefaces::Picture& Typefaces::Draw(int face, uint32_t glyph, bool bold, int size, float outline) {
    // Outlines are told apart in quarters of a pixel: 1.1 becomes 4 and so shares a picture with
    // 1.0.
    Key key{glyph, uint16_t(face), uint16_t(size), uint16_t(std::lround(outline * 4)), bold};
    auto known = _pictures.find(key);
    if (known != _pictures.end()) return known->second;
    constexpr size_t mostPages = 12;  // 4 MB each; what is still to be seen is soon drawn again
    // Pictures hold places on the pages, so both go together. References handed out earlier end
    // here: a caller must not keep one over a later Draw.
    if (_pages.size() > mostPages) {
        _pages.clear();
        _pictures.clear();
    }
    return _pictures.emplace(key, MakePicture(face, glyph, bold, size, outline)).first->second;
}

Typefaces::Picture Typefaces::MakePicture(int face, uint32_t index, bool bold, int size, float outline) {
    constexpr int pageSize = 1024, gap = 1;
    FT_Face drawn = _faces[size_t(face)]->Drawn;
    FT_Glyph glyph = nullptr;
    FT_Set_Pixel_Sizes(drawn, 0, FT_UInt(size));
    if (FT_Load_Glyph(drawn, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
    // In 64ths of a pixel: at size 48 this is 128, or 2 pixels. It must come before FT_Get_Glyph,
    // which copies the outline.
    if (bold) FT_Outline_Embolden(&drawn->glyph->outline, size * 64 / 24);
    if (FT_Get_Glyph(drawn->glyph, &glyph) != 0) return {};
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(_library, &stroker);
        FT_Stroker_Set(stroker, FT_Fixed(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border alone, so the result is a filled shape grown by the outline's
        // width, not a hollow ring.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    Picture picture;
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        auto* image = reinterpret_cast<FT_BitmapGlyph>(glyph);
        int width = int(image->bitmap.width), height = int(image->bitmap.rows);
        int full = width + 2 * gap, tall = height + 2 * gap;
        if (width > 0 && height > 0 && full <= pageSize && tall <= pageSize) {
            // Glyphs fill a page in rows: at _x 1000 a picture 30 wide begins a new row, below the
            // tallest of the last one. The page test after it needs the new _y.
            if (_x + full > pageSize) _x = 0, _y += std::exchange(_rowHeight, 0);
            if (_pages.empty() || _y + tall > pageSize) {
                _pages.push_back(
                    Texture::FromPixels({pageSize, pageSize, std::vector<uint8_t>(pageSize * pageSize * 4)}));
                _pages.back()->Inner().Shrinks = false;
                _pages.back()->Inner().Colourless = true;
                _x = _y = _rowHeight = 0;
            }
            Texture::Data& page = _pages.back()->Inner();
            for (int y = 0; y < height; ++y) {
                for (int x = 0; x < width; ++x) {
                    uint8_t* pixel = page.Copy.At(_x + gap + x, _y + gap + y);
                    pixel[0] = pixel[1] = pixel[2] = 255;
                    // Rows may be padded, so pitch and not width leads from one to the next.
                    pixel[3] = image->bitmap.buffer[y * image->bitmap.pitch + x];
                }
            }
            page.Changed(_y, _y + tall);
            constexpr float part = 1.f / pageSize;
            picture.Page = _pages.back();
            picture.Uv = {float(_x) * part, float(_y) * part, float(full) * part, float(tall) * part};
            // top counts upward from the baseline, so the lower edge is top minus height: 30 and
            // 40 give -10, and -11 with the gap.
            picture.Place = {float(image->left - gap), float(image->top - height - gap), float(full), float(tall)};
            _x += full;
            _rowHeight = std::max(_rowHeight, tall);
        }
    }
    FT_Done_Glyph(glyph);
    return picture;
}
