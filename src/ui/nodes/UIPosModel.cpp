/*
 * Keeps one flat point for a node, kind of place and domain together, so recording the same three
 * again overwrites the earlier point.
 */
#include "ui/nodes/UIPosModel.h"

static Vec2 PlaceNow(const Node& node, UIPosModel::PosType type) {
    if (type == UIPosModel::PosType::AnchorPos) return node.AnchoredPosition();
    return (type == UIPosModel::PosType::Pos ? node.Position() : node.LocalPosition()).Flat();
}

void UIPosModel::Record(PosType type, Domain domain, const std::vector<Ref<Node>>& nodes) {
    auto& places = Instance()._places;
    // Entries whose node reference has become empty are dropped before the new places go in.
    std::erase_if(places, [](const auto& entry) { return !std::get<0>(entry.first); });
    for (const Ref<Node>& node : nodes) places[{node, type, domain}] = PlaceNow(*node, type);
}

Vec2 UIPosModel::Get(const Ref<Node>& node, PosType type, Domain domain) {
    const auto& places = Instance()._places;
    auto found = places.find({node, type, domain});
    return found == places.end() ? Vec2() : found->second;
}
