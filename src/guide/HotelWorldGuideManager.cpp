#include "guide/HotelWorldGuideManager.h"

#include "engine/core/Log.h"

static void SayNotBuilt() { NOT_BUILT("guides outside of levels"); }

void HotelWorldGuideManager::CheckGuide(HotelWorldGuideStep, int) { SayNotBuilt(); }
void HotelWorldGuideManager::CheckContinue() { SayNotBuilt(); }
