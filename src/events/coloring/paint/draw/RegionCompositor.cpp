/*
 * Keeps a picture in memory in step with a material and repaints as little of it as it can.
 * Compose compares the material with the copy that the picture was last made from: another regions
 * or original texture starts everything over, then looks, spreads and veils are checked in turn.
 * The copy is renewed last, so that each check sees the state before. A region is painted in
 * layers: its own look, then a spread, then the flash and the mask.
 */
#include "events/coloring/paint/draw/RegionCompositor.h"

#include <algorithm>
#include <cstring>

#include "engine/draw/Painter.h"

namespace ColorSubMoudle {

static constexpr Color Paper{0.914f, 0.906f, 0.933f, 1};  // a little grey: what is painted white must differ

// Leaves the pixel opaque whatever it was before. Half is added so that the cast rounds to the
// nearest value: black with an alpha of 0.3 over 200 gives 140.
static void Blend(uint8_t* pixel, const Color& over) {
    const float channels[] = {over.R, over.G, over.B};
    for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(Lerp(pixel[i], channels[i] * 255, over.A) + 0.5f);
    pixel[3] = 255;
}

// A picture as it looks on the paper, in this size.
static Pixels OnPaper(const Pixels& picture, int width, int height) {
    if (picture.Empty()) return {};
    Pixels laid{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
    for (int y = 0; y < height; ++y) {
        // Takes one source pixel for each target pixel, without smoothing: from 200 rows to 100,
        // row 3 reads row 6.
        const uint8_t* row = picture.At(0, y * picture.Height / height);
        uint8_t* to = laid.At(0, y);
        for (int x = 0; x < width; ++x, to += 4) {
            const uint8_t* from = row + x * picture.Width / width * 4;
            std::memcpy(to, from, 4);
            // The paper covers the pixel by as much as it lets through: an alpha of 51 lays the
            // paper on at 0.8.
            if (from[3] < 255) Blend(to, {Paper.R, Paper.G, Paper.B, 1 - float(from[3]) / 255});
        }
    }
    return laid;
}

const LiveTexture& RegionCompositor::Compose() {
    if (Material.MainTex != _composed.MainTex || Material.OriginalImageTex != _composed.OriginalImageTex) StartOver();
    RefreshLooks();
    RefreshSpreads();
    RefreshVeil(Material.Flash, _composed.Flash);
    RefreshVeil(Material.Mask, _composed.Mask);
    _composed = Material;
    return _picture;
}

void RegionCompositor::StartOver() {
    // The reset below clears the public material too, so it is held aside and put back. _composed
    // stays empty, which makes RefreshLooks doubt all regions of the new map.
    RegionMaterial material = Material;
    *this = {};
    Material = std::move(material);
    if (!Material.MainTex) return;
    const RegionMap& map = *Material.MainTex;
    _picture = LiveTexture(map.Width(), map.Height());
    _original = OnPaper(PixelsOf(Material.OriginalImageTex), map.Width(), map.Height());
    // The look starts as Unknown, which LookOf never returns, so each region is painted once. The
    // shape points into the map, which MainTex and later _composed keep alive.
    for (const auto& [id, shape] : map.Regions()) _regions.emplace(id, Shown{id, &shape, {}});
}

// --- What has changed -----------------------------------------------------------------------------------------------

void RegionCompositor::RefreshLooks() {
    if (Material.HighlightTex != _composed.HighlightTex) {
        Pixels pattern = PixelsOf(Material.HighlightTex);
        _highlight = OnPaper(pattern, pattern.Width, pattern.Height);
    }
    const RegionStatusTexture* status = Material.ColoredStatusTex.get();
    uint64_t version = status ? status->Version() : 0;
    size_t changes = status ? status->Changes().size() : 0;
    // These changes can touch any region. Going through them all is cheap, as RefreshLook paints
    // only where the look differs.
    bool areAllInDoubt = Material.MainTex != _composed.MainTex || version != _statusVersion ||
                         Material.ColoredStatusTex != _composed.ColoredStatusTex ||
                         Material.HighlightTex != _composed.HighlightTex || Material.IsFinished != _composed.IsFinished;
    if (areAllInDoubt) {
        for (auto& [id, region] : _regions) RefreshLook(region);
    } else {
        // While the version stays the same the list only grows, so the last count marks where to
        // go on: with 3 seen and 5 there now, entries 3 and 4 are looked at.
        for (size_t i = _statusChanges; i < changes; ++i) {
            if (auto found = _regions.find(status->Changes()[i]); found != _regions.end()) RefreshLook(found->second);
        }
    }
    _statusVersion = version;
    _statusChanges = changes;
}

void RegionCompositor::RefreshLook(Shown& region) {
    Look look = LookOf(region.Id);
    if (look == region.Now) return;
    region.Now = look;
    PaintRegion(region);
}

RegionCompositor::Look RegionCompositor::LookOf(int regionId) const {
    const RegionStatusTexture* status = Material.ColoredStatusTex.get();
    if (!status || !status->Find(regionId)) {
        // An id without a paintable record, such as the space between regions, shows the original
        // only once the picture is finished. The colour is Paper either way, so without an
        // original it still looks like paper.
        return {Material.IsFinished ? Look::Kind::Painted : Look::Kind::Paper, Paper};
    }
    RegionStatusTexture::Column column = status->At(regionId);
    if (column.Paint.A > 0) return {Look::Kind::Painted, column.Paint};
    return {column.Selected && !_highlight.Empty() ? Look::Kind::Highlighted : Look::Kind::Paper, Paper};
}

void RegionCompositor::RefreshSpreads() {
    for (const auto& [id, spread] : Material.Spreads) {
        auto region = _regions.find(id);
        auto before = _composed.Spreads.find(id);
        // A grown spread is painted straight over its smaller self, without the layers below. That
        // is enough while it only widens, but one that shrinks would leave its old edge behind.
        bool hasGrown = before == _composed.Spreads.end() || before->second != spread;
        if (hasGrown && region != _regions.end()) PaintSpread(region->second, spread);
    }
}

void RegionCompositor::RefreshVeil(const RegionMaterial::Veil& now, const RegionMaterial::Veil& before) {
    if (now == before) return;
    // When the veil moves, the region it left and the one it reaches are both repainted. When only
    // the tint changes, the first id becomes -1, which no region has, so the region isn't painted
    // twice.
    for (int id : {before.RegionId == now.RegionId ? -1 : before.RegionId, now.RegionId}) {
        if (auto region = _regions.find(id); region != _regions.end()) PaintRegion(region->second);
    }
}

// --- Painting -------------------------------------------------------------------------------------------------------

void RegionCompositor::PaintRegion(const Shown& region) {
    // The region's own look has to go down first: a veil blends with the pixels it finds, so laid
    // over its earlier self it would grow stronger with each change.
    for (const RegionMap::Run& run : region.Shape->Runs) PaintRun(run, region.Now);
    if (auto spread = Material.Spreads.find(region.Id); spread != Material.Spreads.end()) {
        PaintSpread(region, spread->second);
    }
    for (const RegionMaterial::Veil& veil : {Material.Flash, Material.Mask}) {
        if (veil.RegionId != region.Id) continue;
        for (const RegionMap::Run& run : region.Shape->Runs) VeilRun(run, veil.Tint);
    }
    _picture.Changed(region.Shape->Box);
}

void RegionCompositor::PaintSpread(const Shown& region, const RegionMaterial::Spread& spread) {
    // Paint that starts with an initWidth of 0 has no radius yet, and the division below needs
    // one.
    if (spread.Radius.Y <= 0) return;
    // Spreads count from the bottom and runs from the top: in a picture 100 high, a centre at 30
    // lies at 70.
    float middleRow = float(Material.MainTex->Height()) - spread.Center.Y;
    PixelBox painted;
    for (const RegionMap::Run& run : region.Shape->Runs) {
        // How far the middle of the row is from the centre, as a part of the radius. At 0.6 the
        // ellipse is still 0.8 of its full width, by the root below.
        float away = (float(run.Row) + 0.5f - middleRow) / spread.Radius.Y;
        if (std::abs(away) >= 1) continue;
        float reach = spread.Radius.X * std::sqrt(1 - away * away);
        int from = std::max(run.From, int(spread.Center.X - reach)),
            to = std::min(run.To, int(spread.Center.X + reach));
        if (from >= to) continue;
        PaintRun({run.Row, from, to}, {Look::Kind::Painted, spread.Paint});
        painted.Include({from, run.Row, to, run.Row + 1});
    }
    _picture.Changed(painted);
}

void RegionCompositor::PaintRun(const RegionMap::Run& run, const Look& look) {
    uint8_t* to = _picture.At(run.From, run.Row);
    // Painted without an original falls through to the last branch, which fills with the palette's
    // or the spread's colour.
    if (look.Shows == Look::Kind::Painted && !_original.Empty()) {
        std::memcpy(to, _original.At(run.From, run.Row), size_t(run.To - run.From) * 4);
    } else if (look.Shows == Look::Kind::Highlighted) {
        // The tiles are counted from the picture's corner and not the region's, so the pattern
        // runs on across neighbours. It can't be empty here, as LookOf chooses Highlighted only
        // when there is one.
        const uint8_t* pattern = _highlight.At(0, run.Row % _highlight.Height);
        for (int x = run.From; x < run.To; ++x, to += 4) std::memcpy(to, pattern + x % _highlight.Width * 4, 4);
    } else {
        uint8_t plain[4] = {};
        Blend(plain, look.Paint);
        for (int x = run.From; x < run.To; ++x, to += 4) std::memcpy(to, plain, 4);
    }
}

void RegionCompositor::VeilRun(const RegionMap::Run& run, const Color& tint) {
    uint8_t* to = _picture.At(run.From, run.Row);
    for (int x = run.From; x < run.To; ++x, to += 4) Blend(to, tint);
}

void RegionImage::Paint(Painter& painter) {
    const LiveTexture& picture = _compositor.Compose();
    if (!picture.Read().Empty()) painter.Quad(picture.ToDraw(), Host().Area(), {0, 0, 1, 1}, Tint);
}

}  // namespace ColorSubMoudle
