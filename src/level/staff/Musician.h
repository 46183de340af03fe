#pragma once
#include "level/staff/Employee.h"

// Plays for the lovers. His figure is a part of the map, and his stage tells him where to go.
class Musician : public Employee {
public:
    static void ReSetEmployee(Node& parent, float roleScale, int spawnPoint, bool resetPoint);

    void Init() override;
    void Idle() { ChangeAnimation(GetIdleAniName()); }
    void Perform() { ChangeAnimation(GetWorkAniName()); }

    std::string GetRunAniName() override { return "run"; }
    void ChangeAnimation(const std::string& name, bool loop = true, Action callback = nullptr, float duration = 0,
                         float timeScale = 1) override;

private:
    Ref<Node> _effectRoot;
};
