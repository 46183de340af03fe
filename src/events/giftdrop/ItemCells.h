#pragma once
#include "meta/present/Rewards.h"

class Node;

// A cell shows an item on its Image, and how much of it on its Number.
namespace ChristmasCarnival {

void ShowItem(Node& cell, const ItemData& item);
// In a row that holds nothing but cells; the first is copied until there are enough. Answers those that are shown.
std::vector<Ref<Node>> ShowItems(Node& row, const Rewards::Items& items);

}  // namespace ChristmasCarnival
