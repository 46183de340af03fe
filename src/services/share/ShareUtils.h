#pragma once
#include <string>

#include "config/features/HomeConfigs.h"
#include "engine/core/Log.h"
#include "engine/draw/Texture.h"

// Hands a picture to whatever the player wants to share it with.
struct ShareUtils {
    static void ShareImg(const TexturePtr&, const std::string& /*title*/, const std::string& /*content*/) {
        NOT_BUILT("sharing: a picture");
    }
};

// Shares the rooms of post cards as links.
struct ShareModel {
    using PostCard = Tamberlo::Config::PostCard::PostCard;
    static void ShareStaticRoom(const PostCard&) { NOT_BUILT("sharing: the picture of a post card"); }
    static void ShareRoom(const PostCard&, const std::string& /*pictureUrl*/) { NOT_BUILT("sharing: a room's photo"); }
};
