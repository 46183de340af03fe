#pragma once
#include "level/staff/Employee.h"

// Works the map's robot stations, each in the one of its two forms that the station needs. It has no queue: a station
// that is tapped calls it away from whatever it does. Its figure is the map's child "CyberRobot".
class CyberRobot : public Employee {
public:
    static constexpr int RestingForm = 2;

    static void ReSetEmployee(Node& parent, float roleScale, int spawnPoint, bool resetPoint);

    void Init() override;
    void ReSetGameInfo(bool resetLocalPosition) override;

    void Idle() { ChangeAnimation(GetIdleAniName()); }
    void Perform() { ChangeAnimation(GetWorkAniName()); }
    void ChangeForm(int newForm, Action callback = nullptr);  // to 1 or 2; any other is never called back
    void BackToSpawnPoint();

    float MoveTimeScale() const override { return Character::MoveTimeScale(); }
    std::string GetRunAniName() override { return InForm("walk"); }
    std::string GetIdleAniName() override { return InForm("idle"); }
    std::string GetWorkAniName() override { return InForm("work"); }

    int CurForm = RestingForm;  // the new one as soon as a change begins
    int CurTargetPoint = 0;     // where a station has last sent it

private:
    std::string InForm(const std::string& animation) const { return CurForm == 1 ? animation : animation + "2"; }
};
