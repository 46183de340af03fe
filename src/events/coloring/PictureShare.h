#pragma once
#include "engine/core/Delegate.h"
#include "engine/draw/Texture.h"

class Camera;
class Node;

// Shows a finished picture to the player's friends.
namespace EventColor::PictureShare {

using OnShare = Delegate<void(bool isSuccess, int levelId)>;

Pixels ScreenShotCamera(Camera& camera, const Node& target);  // what it sees of that rectangle, at half the size
void ShareColor_Capture(int levelId, const Pixels& picture, OnShare onShare);  // uploads it, then posts it

}  // namespace EventColor::PictureShare
