/*
 * Keeps the look of each paintable region in a table indexed by region id, and tells whoever draws
 * it what to look at again. The constructor fills in the palette's colours; from then on
 * completing a region sets only its alpha, and selecting a colour only the flags. Single
 * completions are added to a list, while wide changes raise the version and empty that list, so a
 * reader must compare versions before going on from its old place.
 */
#include "events/coloring/paint/draw/RegionStatusTexture.h"

#include <string>

#include "engine/core/Log.h"

namespace ColorSubMoudle {

RegionStatusTexture::RegionStatusTexture(const RegionFile& file, int width) {
    // 1500 records double the 1024 columns once, to 2048.
    size_t columns = size_t(std::max(width, SmallestWidth));
    while (columns < file.RegionInfos.size()) columns *= 2;
    _columns.resize(columns);
    _records.assign(columns, -1);
    int leftOut = 0;
    for (const ColorRegionInfo& region : file.RegionInfos) {
        if (region.colorIndex < 0) continue;
        size_t id = size_t(region.regionId), color = size_t(region.colorIndex);
        // A negative id becomes a huge size_t and fails the first test, which has to come before
        // _records is read. Of two records with one id the first is kept.
        if (id >= columns || _records[id] >= 0 || color >= file.Colors.size()) {
            ++leftOut;
            continue;
        }
        _records[id] = int(_paintable.size());
        _paintable.push_back(region);
        _columns[id].Paint = file.Colors[color];
    }
    if (leftOut > 0) Log::Error("regions with a wrong id or colour are left out: " + std::to_string(leftOut));
    ClearStatus();
}

const ColorRegionInfo* RegionStatusTexture::Find(int regionId) const {
    int record = size_t(regionId) < _records.size() ? _records[size_t(regionId)] : -1;
    return record < 0 ? nullptr : &_paintable[size_t(record)];
}

RegionStatusTexture::Column RegionStatusTexture::At(int regionId) const {
    return size_t(regionId) < _columns.size() ? _columns[size_t(regionId)] : Column();
}

bool RegionStatusTexture::ShowCompleted(int regionId) {
    if (!Find(regionId)) return false;
    _columns[size_t(regionId)].Paint.A = 1;
    _changes.push_back(regionId);
    return true;
}

void RegionStatusTexture::ClearStatus() {
    for (Column& column : _columns) column.Paint.A = 0;
    AllChanged();
}

void RegionStatusTexture::Select(int colorIndex) {
    for (const ColorRegionInfo& region : _paintable) {
        // Paintable regions have no negative colour, so -1 clears the flag on all of them.
        _columns[size_t(region.regionId)].Selected = region.colorIndex == colorIndex;
    }
    AllChanged();
}

void RegionStatusTexture::AllChanged() {
    ++_version;
    _changes.clear();
}

}  // namespace ColorSubMoudle
