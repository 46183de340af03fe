#pragma once
#include "TestGame.h"
#include "services/plugins/ads/Mediation.h"

// A TestGame has no adverts. These are the two ways to get some.

// The game's own films, as a player has them, under the shipped rules: videos are offered from level 11004 on.
namespace HouseFilms {
void Load(TestGame& game);        // waits until the next video is ready
void Watch(TestGame& game);       // the one that has been asked for, to its end and until it is answered
void CloseEarly(TestGame& game);  // or by its cross
}  // namespace HouseFilms

// Videos that are to be had at once, at any level and without limits. Each runs unseen, with the game going on, until
// the test ends it. After a restart make another.
class Videos {
public:
    Videos();
    int Shown() const;
    void End(bool watched);  // it is answered within this call, and the next one is ready

private:
    class Network;
    Network* _network;
};
