#pragma once

// The window in which the objects of the running game can be looked into and edited.
namespace Framework::InGameMemInspector {

bool IsOn();
void SetOn(bool isOn);

}  // namespace Framework::InGameMemInspector
