#pragma once
#include <functional>
#include <string>

#include "engine/data/List.h"

class OssaController;

// The figure plays one animation after the other, for as long as it lives.
void KeepPosing(OssaController& figure, std::function<std::string()> next);
void KeepPosing(OssaController& figure, List<std::string> animations);  // any of these each time
