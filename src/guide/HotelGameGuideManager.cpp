#include "guide/HotelGameGuideManager.h"

#include "app/core/EventDispatcher.h"
#include "engine/core/Log.h"

static bool NoLevelGuides() {
    NOT_BUILT("guides inside of levels");
    return false;
}

void HotelGuideGameEvent::Send(HotelGGEventTypeEnum type, int paramId) {
    CommonEvent::DispatchEvent(EventEnum::GUIDE_GAME_EVENT, type, paramId);
}

void HotelGameGuideManager::InitGameGuideManager(HotelLevelCollection&) { NoLevelGuides(); }
void HotelGameGuideManager::OnLevelStart() { NoLevelGuides(); }
void HotelGameGuideManager::Tick() { NoLevelGuides(); }
void HotelGameGuideManager::Reset() { NoLevelGuides(); }
void HotelGameGuideManager::RollBack(bool) { NoLevelGuides(); }
bool HotelGameGuideManager::IsAreaIdInBlackList(int) const { return NoLevelGuides(); }
bool HotelGameGuideManager::CheckIfCanProvideFood(int, int) const { return !NoLevelGuides(); }
bool HotelGameGuideManager::GetGameGuideState(int) const { return NoLevelGuides(); }
void HotelGameGuideManager::SaveGameGuide() { NoLevelGuides(); }
void HotelGameGuideManager::SaveGameGuide(int) { NoLevelGuides(); }
