#include "guide/HotelWorldGuideManager.h"

#include "engine/core/Log.h"

static bool NoWorldGuides() {
    NOT_BUILT("guides outside of levels");
    return false;
}

void HotelWorldGuideManager::CheckGuide(HotelWorldGuideStepEnum, int) { NoWorldGuides(); }
void HotelWorldGuideManager::CheckContinue() { NoWorldGuides(); }
bool HotelWorldGuideManager::CanDoGuide(HotelWorldGuideStepEnum, int) const { return NoWorldGuides(); }
bool HotelWorldGuideManager::IsFinished(HotelWorldGuideStepEnum) const { return NoWorldGuides(); }
bool HotelWorldGuideManager::HasMark(HotelWorldGuideStepEnum) const { return NoWorldGuides(); }
