#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

// All that the rooms ask of the windows around them and of the challenge cup. A window that isn't open does nothing.
namespace RoomSurroundings {

void SlideHomeScreen(bool isIn);  // its buttons and counters
Ref<Node> ReputationIcon();

void CloseDecorationWindow();
bool DeployCleanState(bool isDirty);  // false without the decoration window
void UpdateBubbles();
bool IsBusyShowing();  // a style is chosen or put up, or the finished room plays: buttons make way
void OpenCompleteWindow(int roomResId, Action onStartDisappear, Action onEnd);
void CloseDialogue();

bool IsInCup();
bool IsPastAllMain();
bool HasCupCompletedCheck();
void EnterCupRoom(int roomId);

}  // namespace RoomSurroundings
