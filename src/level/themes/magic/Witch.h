#pragma once
#include "level/staff/Employee.h"

class MagicPotComponent;

// Stands by the magic pot and takes no jobs. While its magic lasts she goes round it and casts spells; without it she
// is tired. Her figure is a part of the map.
class Witch : public Employee {
public:
    // All of these do nothing on a map without her.
    static void ReSetEmployee(float roleScale, int spawnPoint, bool resetPoint);
    static void ReSetInfo(bool resetLocalPosition);
    static void SetDisplay(bool show);
    static void Idle();
    static void Skill(const std::string& animationName = "");  // none: either of her two
    static void OnMagicBegins();
    static bool IsTired();
    static bool OnVisiting();

    void Init() override;
    void ReSetGameInfo(bool resetLocalPosition) override;
    std::string GetIdleAniName() override;
    void ChangeAnimation(const std::string& name, bool loop = true, Action callback = nullptr, float duration = 0,
                         float timeScale = 1) override;

    Ref<MagicPotComponent> TheMagicPot;
    bool IsVisiting = false;  // she walks between her two spots

private:
    bool HasMagic() const;
    void FacePot();
    void PlayIdel();
    void PlaySkill(const std::string& animationName);
    void AfterSkill();
    void ToVisit();
    bool MoveToVisit();
    void PlayVisit();
};
