#pragma once
#include "engine/scene/Node.h"

// What the home screen says of the challenge cup: a bubble that invites to it, and in its room the room's name and
// which hotel is played today. It stands on the screen's root.
class CupSigns : public Component {
public:
    void Refresh();
    static void ForgetVisit();  // the next one is told of the hotel again

private:
    Routine Invite();
    Routine AnnounceMap(int mapId);

    bool _hasInvited = false;
};
