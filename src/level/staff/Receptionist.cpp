#include "level/staff/Receptionist.h"

#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/RoomComponent.h"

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
        if (CurrentPoint == map->GetKeyPoint(hers)) return TurnTowards(map->GetKeyPoint(guests));
    }
}

void Receptionist::AddEventListener() {
    FloorStaff::AddEventListener();
    AddEvent(EventEnum::CLICK_HOTEL_COMPONENT, {this, &Receptionist::OnClick});
}

std::vector<WorkPtr> Receptionist::Greetings() const {
    std::vector<WorkPtr> jobs = WorkContainer->AllWorks();
    std::erase_if(jobs, [](auto& job) { return !job->IsAtDesk() || job->Target->HungNode() == "ReceptionCheckOut"; });
    return jobs;
}

// Rooms that are tapped after a desk are for those who are greeted there next, in this order. The last ones of her jobs
// hold them: the first may be for guests who leave.
void Receptionist::OnClick(const BaseEvent& event) {
    auto tapped = event.Get<Ref<HotelBaseComponent>>();
    auto room = tapped ? tapped->As<RoomComponent>() : nullptr;
    if (!room || !(room->IsFree() || room->IsBeingCleaned()) || MapBaseController()->SelectGuest) return;
    std::vector<WorkPtr> jobs = Greetings();
    if (jobs.empty()) return;
    auto place = std::find_if(jobs.rbegin(), jobs.rend(), [](auto& job) { return !job->ChosenRoom; });
    if (place == jobs.rend()) place = jobs.rbegin();  // the player has changed their mind
    for (; place != jobs.rbegin(); --place) (*place)->ChosenRoom = (*std::prev(place))->ChosenRoom;
    (*place)->ChosenRoom = room;
}

Ref<RoomComponent> Receptionist::TakeChosenRoom() {
    Ref<RoomComponent> room;
    for (const WorkPtr& job : Greetings()) {
        job->IsForNextGuest = true;
        if (!room) room = std::exchange(job->ChosenRoom, nullptr);
    }
    return room;
}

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
    if (water && effect && water->ChildCount() == 0) effect->MakeIn(*water);
}
