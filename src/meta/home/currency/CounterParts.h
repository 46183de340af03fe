#pragma once
#include <cstdint>
#include <optional>
#include <string>

class Node;

// What the bar along the top and the counters inside of windows do alike.
namespace CounterParts {
std::optional<std::string> EnergyClock();  // in place of the count, while energy is unlimited or all gone
std::string WhyNoRefill();
void TellOfLimitedEnergy();

bool IsFreeGiftWaiting();
void OpenShop(bool isContinueCheck);
void RestartFeedback(Node& icon);
}  // namespace CounterParts
