#pragma once
#include "level/actors/Character.h"

// Sits in a panda park and amuses itself. On its way to the other park it walks, crawls or rolls, as the map says.
class Panda : public Character {
public:
    enum class MoveStyle { Walk, Crawl, Roll };

    void Init() override;
    void Show();
    void Hide() { CRoot->SetActive(false); }
    void SetMoveStyle(int currentPointId, int nextPointId);

    float MoveTimeScale() const override { return CurrentSpeed / 80; }
    std::string GetRunAniName() override;
    std::string GetIdleAniName() override;  // any of its pastimes

private:
    void OnFrame() override;
    Course BeforeHop(Walk& walk) override;

    MoveStyle _moveStyle = MoveStyle::Walk;
    float _pastimeLeft = 0;  // seconds until it takes up another
};
