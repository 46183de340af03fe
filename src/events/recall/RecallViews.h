#pragma once
#include "meta/present/Rewards.h"

class Label;
class Node;

// What the windows and buttons of the welcome share.
namespace RecallViews {

void FlyItems(Node& cells, const Rewards::Items& items);  // each from its cell
void KeepTimeLeft(Label& label);

}  // namespace RecallViews
