#pragma once

// How the hotel that is played sounds. Its bells lie beside its music, in the same key.
namespace LevelSound {

void RingForWish();  // somebody wants something: one of several bells in turn
void RingForBill();  // a guest wants to pay

}  // namespace LevelSound
