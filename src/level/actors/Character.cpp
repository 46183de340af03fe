#include "level/actors/Character.h"

#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "level/map/MapTransformsController.h"

void Character::ReSetGameInfo(bool resetLocalPosition) {
    PathMover::ReSetGameInfo(resetLocalPosition);
    InitSpeed(InitialSpeed);
}

void Character::Turn(bool needTurnRight) {
    PathMover::Turn(needTurnRight);
    if (CarDriveNow) CarDriveNow->SetCarOrientation();
}

void Character::OnSetPoint() {
    if (CarDriveNow) CarDriveNow->SetCarSortingOrder();
    CommonEvent::DispatchEvent(EventEnum::OnSetCharacterInPoint, Ref<Character>(this), CurrentPoint);
}

// --- Speeds ---------------------------------------------------------------------------------------------------------

void Character::InitSpeed(float speed) { InitialSpeed = NormalSpeed = TempSpeed = CurrentSpeed = speed; }

void Character::SetAndUseSpeed(SpeedType type, float speed) {
    switch (type) {
        case SpeedType::InitialSpeed: InitialSpeed = speed; break;
        case SpeedType::NormalSpeed: NormalSpeed = speed; break;
        case SpeedType::TempSpeed: TempSpeed = speed; break;
    }
    CurrentSpeed = speed;
}

void Character::UseSpeed(SpeedType type, float newTempSpeed) {
    switch (type) {
        case SpeedType::InitialSpeed: CurrentSpeed = InitialSpeed; break;
        case SpeedType::NormalSpeed: CurrentSpeed = NormalSpeed; break;
        case SpeedType::TempSpeed: CurrentSpeed = newTempSpeed >= 0 ? newTempSpeed : TempSpeed; break;
    }
}

// --- Stretches on which one is carried ------------------------------------------------------------------------------

static Ref<HotelMapResController> SpecialsOfMap() {
    auto map = Character::MapBaseController();
    return map ? map->MapResController : nullptr;
}

bool Character::SetIsOnEscalator(int currentPointId, int nextPointId) {
    auto map = MapBaseController();
    Passage hop{currentPointId, nextPointId};
    IsOnEscalator = map && (hop == Passage{map->ElevatorUpEnterPoint, map->ElevatorUpExitPoint} ||
                            hop == Passage{map->ElevatorDownEnterPoint, map->ElevatorDownExitPoint});
    return IsOnEscalator;
}

bool Character::IsOnEscalatorExitPoint() const {
    auto map = MapBaseController();
    return map && (CurrentPoint == map->ElevatorUpExitPoint || CurrentPoint == map->ElevatorDownExitPoint);
}

bool Character::SetIsInSpacePipeline(int currentPointId, int nextPointId) {
    auto specials = SpecialsOfMap();
    IsInSpacePipeline = specials && std::ranges::count(specials->SpacePipelinePathPoints, currentPointId) &&
                        std::ranges::count(specials->SpacePipelinePathPoints, nextPointId);
    return IsInSpacePipeline;
}

bool Character::SetIsInSeaPipeline(int currentPointId, int nextPointId) {
    auto specials = SpecialsOfMap();
    IsInSeaPipline = specials && std::ranges::count(specials->SeaPipelinePaths, currentPointId, &Passage::From) &&
                     std::ranges::count(specials->SeaPipelinePaths, nextPointId, &Passage::To);
    return IsInSeaPipline;
}

void Character::EnterSegment(int nextPointId, CarriedSpeed factors) {
    bool wasCarried = IsOnEscalator || IsInSeaPipline;
    if (SetIsOnEscalator(CurrentPoint, nextPointId)) {
        UseSpeed(SpeedType::TempSpeed, NormalSpeed * factors.Escalator);
    } else if (SetIsInSeaPipeline(CurrentPoint, nextPointId)) {
        UseSpeed(SpeedType::TempSpeed, NormalSpeed * factors.SeaPipeline);
        if (auto trays = MapTransformsController::Instance()) trays->SetTray(Host(), CurrentPoint, nextPointId);
    } else if (wasCarried || IsOnEscalatorExitPoint()) {
        UseSpeed(SpeedType::NormalSpeed);
        if (auto trays = MapTransformsController::Instance()) trays->ReleaseTray(Host(), CurrentPoint);
    }
    SetIsInSpacePipeline(CurrentPoint, nextPointId);
}
