#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct TableRoom_Node;

// What the row of a node says of other nodes, in its small lists. A broken entry is left out.
struct NodeRelations {
    struct PartByNode {  // "01/lamp#300102,..."
        std::string Path;
        int64_t Node = 0;
    };
    struct PartAlongWithItem {  // "300103_1,01/vase_1|...": while that style stands there, only this part is seen
        std::string Item, Path;
        int64_t Node = 0;
    };

    explicit NodeRelations(const TableRoom_Node& row);

    std::vector<PartByNode> PartShowByOtherNode, PartHideByOtherNode;
    std::vector<PartAlongWithItem> PartAlongWithItems;
    std::vector<int64_t> AnimateOtherNodes;
};

std::vector<int64_t> ReadNodeIds(std::string_view text, char separator);
int64_t NodeOfStyle(std::string_view itemId);                               // "300101_2": 300101; 0 when it names none
std::vector<std::string> SplitList(std::string_view text, char separator);  // trimmed, without empty pieces
