/*
 * Turns the protobuf message of a picture's data file into a palette and a list of region records.
 * Numbers are limited on the way, so that later code can calculate with plain ints.
 */
#include "events/coloring/paint/RegionFile.h"

#include <algorithm>
#include <climits>

#include "color/color_common.pb.h"
#include "events/coloring/paint/ColorUtils.h"

namespace ColorSubMoudle {

// A value above INT_MAX would turn negative as an int; 4000000000 becomes 2147483647 instead.
static int ToCount(uint32_t number) { return int(std::min<uint32_t>(number, INT_MAX)); }

// No picture is this large: what a damaged file says beyond it can't overflow a sum.
static int ToPixels(uint32_t number) { return int(std::min<uint32_t>(number, UINT16_MAX)); }

static ColorRegionInfo ToRecord(const ColorSchema::ByNumberRegionInfo& info) {
    return {.regionId = ToCount(info.region_id()),
            .centerX = ToPixels(info.center_x()),
            .centerY = ToPixels(info.center_y()),
            .centerR = ToPixels(info.center_r()),
            .left = ToPixels(info.left()),
            .top = ToPixels(info.top()),
            .width = ToPixels(info.width()),
            .height = ToPixels(info.height()),
            .colorIndex = info.color_index(),
            .area = ToCount(info.area()),
            .colorVariance = ToCount(info.color_variance())};
}

std::optional<RegionFile> RegionFile::Parse(std::string_view bytes) {
    ColorSchema::ByNumberRegionFile message;
    // Bytes that aren't a valid message give no file at all, rather than one half filled. A valid
    // message may still hold no colours or regions.
    if (!message.ParseFromArray(bytes.data(), int(bytes.size()))) return std::nullopt;
    RegionFile file;
    // The file's order is kept, because a region names its colour by position in this list.
    for (uint32_t color : message.colors()) file.Colors.push_back(ColorUtils::ParseColor32(color));
    for (const ColorSchema::ByNumberRegionInfo& info : message.region_infos())
        file.RegionInfos.push_back(ToRecord(info));
    return file;
}

}  // namespace ColorSubMoudle
