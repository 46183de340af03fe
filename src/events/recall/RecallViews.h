#pragma once
#include "meta/present/Rewards.h"

class Label;
class Node;

// What the windows and buttons of the welcome share.
namespace RecallViews {

// One on each child, with Image and Text, as far as there are children. Those that are left over are hidden.
void ShowItems(Node& cells, const Rewards::Items& items);
void FlyItems(Node& cells, const Rewards::Items& items);  // each from its cell
void KeepTimeLeft(Label& label);

}  // namespace RecallViews
