#pragma once

// How the hotel that is played sounds. Its bells lie beside its music, in the same key.
namespace LevelSound {

constexpr float LivelySeconds = 30;  // left of a level

void PlayMusic();    // the hotel's tune, or towards the end of a level its livelier form
void FollowClock();  // the same, unless Santa has brought his own music
void RingForWish();  // somebody wants something: one of several bells in turn
void RingForBill();  // a guest wants to pay

}  // namespace LevelSound
