#pragma once
#include "engine/core/Delegate.h"

class UIWindow;

// The player's stay among the pictures. Home is out of sight meanwhile: the canvas lies behind all windows.
namespace EventColor::Studio {

void BehindCover(Action change);                 // while the screen is black
void Enter();                                    // before one of its three windows opens
void Leave();                                    // closes them, and brings home back
void LeaveUnlessInUse(const UIWindow& closing);  // by another of the three

}  // namespace EventColor::Studio
