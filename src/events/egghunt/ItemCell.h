#pragma once
#include "engine/scene/Node.h"
#include "player/wallet/ItemData.h"

namespace Easter2022 {

void ShowItem(Node& cell, const ItemData& item);        // a reward, on its children Icon and Count
Node& MakeCell(const std::string& name, Node& parent);  // from a template of the egg hunt

}  // namespace Easter2022
