#pragma once
#include "engine/scene/Node.h"

// The daily ladder's button. Home has the first ladder's in its place, and never asks for this one.
namespace AdTaskV2::FreeAdsButton {

inline bool IsShow() { return false; }
Ref<Node> Create(Node& parent);

}  // namespace AdTaskV2::FreeAdsButton
