/*
 * Makes the one musician on a node that the map provides, instead of from a template, and ties his
 * effects to the working animation. While he exists, ReSetEmployee keeps him and at most moves him
 * to the spawn point.
 */
#include "level/staff/Musician.h"

#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"

void Musician::ReSetEmployee(Node&, float roleScale, int spawnPoint, bool resetPoint) {
    Ref<Musician>& musician = ClientMgr::Instance().Musician;
    auto map = MapBaseController();
    if (!musician && map && map->MapResController && map->MapResController->MusicianTransform) {
        musician = map->MapResController->MusicianTransform->Add<Musician>();
        musician->Init();
        musician->SetScale(roleScale);
        auto stage = map->GetComponentByType(eHotelComponentType::Musician);
        // Needs Init before it, since SetVisiable switches the Root that SetUp finds.
        musician->SetVisiable(stage && stage->IsUnlock());
    }
    if (musician && resetPoint) musician->SetPoint(spawnPoint);
}

void Musician::Init() {
    constexpr float Speed = 150;
    SetUp(EmployeeType::MUSICIAN, false);
    // Looked up before Employee::Init, whose idle animation already runs through ChangeAnimation
    // and switches this node.
    _effectRoot = Host().Find("EffectRoot");
    Employee::Init();
    ReSetGameInfo(true);
    InitSpeed(Speed);
}

void Musician::ChangeAnimation(const std::string& name, bool loop, Action callback, float duration, float timeScale) {
    PlayAnimation(name, loop, std::move(callback), duration, timeScale);
    if (_effectRoot) _effectRoot->SetActive(name == GetWorkAniName());
}
