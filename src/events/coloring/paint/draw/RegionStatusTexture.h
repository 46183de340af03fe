#pragma once
#include <cstdint>
#include <vector>

#include "events/coloring/paint/RegionFile.h"

namespace ColorSubMoudle {

// How each region of a picture is to be shown: one column for each id.
class RegionStatusTexture {
public:
    static constexpr int SmallestWidth = 1024;

    struct Column {
        Color Paint{0, 0, 0, 0};  // its colour of the palette; the alpha is 1 once it shows as completed
        bool Selected = false;    // it is of the selected colour
    };

    // All unpainted. The width is doubled until there are as many columns as records. A record whose id has no column
    // or is taken, or whose colour the palette lacks, is logged and left out.
    explicit RegionStatusTexture(const RegionFile& file, int width = SmallestWidth);

    int Width() const { return int(_columns.size()); }
    const std::vector<ColorRegionInfo>& Paintable() const { return _paintable; }  // in the order of the file
    const ColorRegionInfo* Find(int regionId) const;                              // none unless it is paintable
    Column At(int regionId) const;                                                // clear unless it is paintable

    bool ShowCompleted(int regionId);  // false, and nothing happens, unless it is paintable
    void ClearStatus();                // all unpainted again
    void Select(int colorIndex);
    void SelectNone() { Select(-1); }

    // For whoever draws it: the version grows when many columns change, and the list has the single ones since then.
    uint64_t Version() const { return _version; }
    const std::vector<int>& Changes() const { return _changes; }

private:
    void AllChanged();

    std::vector<ColorRegionInfo> _paintable;
    std::vector<Column> _columns;
    std::vector<int> _records;  // by id: its place among the paintable, or -1
    uint64_t _version = 0;
    std::vector<int> _changes;
};

}  // namespace ColorSubMoudle
