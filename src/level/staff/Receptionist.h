#pragma once
#include "engine/draw/Sprite.h"
#include "level/staff/FloorStaff.h"

class TemplatePtr;

// Checks guests in and out; where there are plant beds, she also waters them.
class Receptionist : public FloorStaff {
public:
    static void ReSetEmployee(Node& parent, float roleScale, int spawnPoint, bool resetPoint);
    static void ReSetInfo(bool resetLocalPosition);

    void Init() override;
    void Turn(bool needTurnRight) override;
    void ReviseOrientation() override;  // faces the guest at her counter

    std::string GetRunAniName() override;
    std::string GetIdleAniName() override { return IsInSpacePipeline ? "agravity" : "idle1"; }
    void ShowDoubt(Action callback = nullptr) override { PlayDoubt("doubt", 1, std::move(callback)); }

    void SetKettleVisiable(bool visiable);
    void SetKettleImage(const SpritePtr& sprite);
    void SetKettleEffect(const TemplatePtr& effect);  // the first one stays

private:
    float BaseSpeed() const override;
    bool FollowsEndlessRounds() const override { return false; }

    Ref<Node> _kettle;
};
