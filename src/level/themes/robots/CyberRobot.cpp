/*
 * Brings the map's cyber robot to life from a figure that is already in the map, and switches it
 * between its two forms. CurForm chooses the names of its animations, ChangeForm plays the passage
 * from one form to the other, and BackToSpawnPoint sends it home in the resting form.
 */
#include "level/themes/robots/CyberRobot.h"

#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "ui/sound/AudioManager.h"

void CyberRobot::ReSetEmployee(Node&, float roleScale, int spawnPoint, bool resetPoint) {
    Ref<CyberRobot>& robot = ClientMgr::Instance().CyberRobot;
    // The figure is looked for only while there is no robot, so later calls can do no more than
    // move it. A map without the child leaves the slot empty.
    if (Ref<Node> figure = robot ? nullptr : MapBaseController()->Host().Find("CyberRobot")) {
        figure->SetActive(true);
        robot = figure->Add<CyberRobot>();
        robot->Init();
        robot->SetScale(roleScale);
        robot->SetVisiable(true);
    }
    if (robot && resetPoint) robot->SetPoint(spawnPoint);
}

void CyberRobot::Init() {
    SetUp(EmployeeType::CYBERROBOT, false);
    Employee::Init();
    ReSetGameInfo(true);
    InitSpeed(HotelConfigManager::Instance().HotelGlobalConfig->CyberRobotSpeed);
}

void CyberRobot::ReSetGameInfo(bool resetLocalPosition) {
    CurForm = RestingForm;
    Employee::ReSetGameInfo(resetLocalPosition);
}

void CyberRobot::ChangeForm(int newForm, Action callback) {
    if (newForm != 1 && newForm != 2) return;
    // Already in that form: the callback runs at once, with no sound or animation.
    if (newForm == CurForm) return callback();
    // The old form is still needed for the sound and the animation: from 2 to 1 it plays "2_1",
    // while CurForm is 1 already.
    int oldForm = std::exchange(CurForm, newForm);
    AudioManager::PlaySound(oldForm == 1 ? "sfx_bionicman_Transformation1" : "sfx_bionicman_Transformation2");
    ChangeAnimation(Format("{0}_{1}", oldForm, newForm), false, std::move(callback));
}

void CyberRobot::BackToSpawnPoint() {
    ReSetGameInfo(false);
    // Recorded like a station's call, so that a station tapped during the walk home sees that the
    // robot isn't on its way there.
    CurTargetPoint = MapBaseController()->GetKeyPoint(eScenePointType::SpawnCyberRobot);
    MoveTo(CurTargetPoint);
}
