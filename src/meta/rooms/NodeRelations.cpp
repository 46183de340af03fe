/*
 * Parses the small text lists in a node's row into typed links to other nodes. SplitList cuts and
 * trims, ReadNodeIds and ReadPartsByNode turn its pieces into ids and pairs, and the constructor
 * gathers the results. Entries with too few fields or no readable number drop out without a log.
 */
#include "meta/rooms/NodeRelations.h"

#include <algorithm>

#include "config/home_tables/HomeTables.h"
#include "engine/data/Text.h"

std::vector<std::string> SplitList(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (size_t from = 0, to = 0; from < text.size(); from = to + 1) {
        // Past the last separator find gives npos; min makes that the end of the text, so the last
        // piece is kept and to + 1 can't wrap to zero.
        to = std::min(text.find(separator, from), text.size());
        if (std::string_view piece = Trim(text.substr(from, to - from)); !piece.empty()) pieces.emplace_back(piece);
    }
    return pieces;
}

std::vector<int64_t> ReadNodeIds(std::string_view text, char separator) {
    std::vector<int64_t> ids;
    for (const std::string& piece : SplitList(text, separator)) {
        if (auto id = ToNumber<int64_t>(piece)) ids.push_back(*id);
    }
    return ids;
}

int64_t NodeOfStyle(std::string_view itemId) {
    return ToNumber<int64_t>(itemId.substr(0, itemId.find('_'))).value_or(0);
}

static std::vector<NodeRelations::PartByNode> ReadPartsByNode(std::string_view text) {
    std::vector<NodeRelations::PartByNode> parts;
    for (const std::string& entry : SplitList(text, ',')) {
        auto pair = SplitList(entry, '#');
        if (pair.size() < 2) continue;
        if (auto node = ToNumber<int64_t>(pair[1])) parts.push_back({pair[0], *node});
    }
    return parts;
}

NodeRelations::NodeRelations(const TableRoom_Node& row)
    : PartShowByOtherNode(ReadPartsByNode(row.partShowByOtherNode)),
      PartHideByOtherNode(ReadPartsByNode(row.partHideByOtherNode)),
      AnimateOtherNodes(ReadNodeIds(row.animateOther, '#')) {
    for (std::string& entry : SplitList(row.showAlongWithNodeItem, '|')) {
        std::ranges::replace(entry, '\\', '/');
        auto pair = SplitList(entry, ',');
        if (pair.size() < 2) continue;
        // NodeOfStyle answers 0 for an unreadable id, which drops the entry here.
        if (int64_t node = NodeOfStyle(pair[0])) PartAlongWithItems.push_back({pair[0], pair[1], node});
    }
}
