/*
 * Adds to floor staff what the receptionist needs for herself: her own base speed, a kettle, and
 * the side she faces at a counter. Both static entry points work on the instance in ClientMgr and
 * end with ReviseOrientation, because placing or resetting her may leave her turned away from the
 * guests.
 */
#include "level/staff/Receptionist.h"

#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"

void Receptionist::ReSetEmployee(Node& parent, float roleScale, int spawnPoint, bool resetPoint) {
    Dress(ClientMgr::Instance().Receptionist, EmployeeType::RECEPTIONIST, "ReceptionistAvatar", parent, roleScale,
          spawnPoint, resetPoint);
    if (auto receptionist = ClientMgr::Instance().Receptionist) receptionist->ReviseOrientation();
}

void Receptionist::ReSetInfo(bool resetLocalPosition) {
    Ref<Receptionist> receptionist = ClientMgr::Instance().Receptionist;
    if (!receptionist) return;
    receptionist->ReSetGameInfo(resetLocalPosition);
    receptionist->ReviseOrientation();
}

void Receptionist::Init() {
    _kettle = Host().Find("Kettle");
    InitFloorStaff(EmployeeType::RECEPTIONIST);
}

float Receptionist::BaseSpeed() const {
    return HotelConfigManager::Instance().HotelGlobalConfig->ReceptionistMoveSpeed;
}

void Receptionist::Turn(bool needTurnRight) {
    Employee::Turn(needTurnRight);
    // Mirrored the other way round from the acceleration effect: -1 when she faces right.
    if (_kettle) _kettle->SetLocalScale({needTurnRight ? -1.f : 1.f, 1, 1});
}

void Receptionist::ReviseOrientation() {
    using Point = eScenePointType;
    static constexpr std::pair<Point, Point> counters[] = {{Point::ReceptionQueueTarget, Point::ReceptionCheck},
                                                           {Point::CheckInQueueTarget, Point::CheckIn},
                                                           {Point::CheckOutQueueTarget, Point::CheckOut}};
    auto map = MapBaseController();
    if (!map) return;
    for (auto [hers, guests] : counters) {
        // At ReceptionQueueTarget she faces ReceptionCheck, for instance; at a point that is none
        // of the three she keeps her direction.
        if (CurrentPoint == map->GetKeyPoint(hers)) return TurnTowards(map->GetKeyPoint(guests));
    }
}

// FloorStaff asks here what "run" stands for, so in a pipeline she is carried along in her idle
// pose.
std::string Receptionist::GetRunAniName() { return IsInSpacePipeline || IsInSeaPipline ? GetIdleAniName() : "run"; }

void Receptionist::SetKettleVisiable(bool visiable) {
    if (_kettle) _kettle->SetActive(visiable);
}

void Receptionist::SetKettleImage(const SpritePtr& sprite) {
    auto image = _kettle ? _kettle->Get<Image>("KettleImage") : nullptr;
    if (image && sprite) image->SetSprite(sprite);
}

void Receptionist::SetKettleEffect(const TemplatePtr& effect) {
    auto water = _kettle ? _kettle->Find("Water") : nullptr;
    // Made once: while Water has a child, a later effect is ignored and the first stays.
    if (water && effect && water->ChildCount() == 0) effect->MakeIn(*water);
}
