#pragma once
#include <string>

#include "engine/scene/Node.h"

// A friend's photo in a ring. Until it has come, and if it doesn't, a silhouette stands there.
class HotelFriendHeadController : public Component {
public:
    static HotelFriendHeadController& MakeIn(Node& place);  // as large as the place, instead of one that is there

    std::string HeadUrl;
    void UpdateImage();
};
