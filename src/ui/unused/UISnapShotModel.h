#pragma once
#include <string>

#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

// Draws a template to a JPEG file of the player's folder, without showing it. For sharing what isn't on the screen.
namespace UISnapShotModel {

// Fills the node first. Answers what the file then holds; nothing when there is no such template.
std::string SnapShot(const std::string& templet, const std::string& file, const Delegate<void(Node&)>& fill = nullptr);

template <class T>
std::string SnapShot(const std::string& templet, const std::string& file, const Delegate<void(T&)>& fill = nullptr) {
    return SnapShot(templet, file, Delegate<void(Node&)>([&](Node& node) { fill(node.GetOrAdd<T>()); }));
}

}  // namespace UISnapShotModel
