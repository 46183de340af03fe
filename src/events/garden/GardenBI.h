#pragma once
#include <string>

// What analytics hear of the garden path.
namespace EventGarden {

void SendIconShowBI();
void SendIconClickBI();
void SendPopShowBI();
void SendPopClickBI();
void SendMainUIShowBI();
void SendGradeShowBI(int startIndex, int endIndex);
void SendWarningUIShowBI();
void SendWarningUIClickBI(const std::string& buttonName);

}  // namespace EventGarden
