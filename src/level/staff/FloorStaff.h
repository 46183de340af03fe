#pragma once
#include "level/staff/Employee.h"

// The two whom every hotel has, waiter and receptionist: they wear outfits, and upgrades and levels make them faster.
class FloorStaff : public Employee {
public:
    void ResetInitSpeed();
    void ChangeSpeed();  // to the level's, unless something else has changed it
    void RefreshSpeedEffect(bool isOutMap);

protected:
    virtual float BaseSpeed() const = 0;
    void InitFloorStaff(EmployeeType type);
    void AddEventListener() override;
    void PlayDoubt(const std::string& name, float timeScale, Action callback);

    // Keeps the one that is there while it wears the chosen outfit. A new figure stands where the old one stood, unless
    // the point is reset.
    template <class Kind>
    static void Dress(Ref<Kind>& one, EmployeeType type, const char* name, Node& parent, float roleScale,
                      int spawnPoint, bool resetPoint) {
        std::string outfit = OutfitOf(type);
        if (!one || one->AvatarName != outfit) {
            if (one && !resetPoint) spawnPoint = one->CurrentPoint;
            if (auto hired = Hire("Character/" + outfit, name, parent, roleScale, one)) {
                one = hired;
                one->AvatarName = outfit;
                resetPoint = true;
            }
        }
        if (one && resetPoint) one->SetPoint(spawnPoint);
    }

private:
    static std::string OutfitOf(EmployeeType type);
    void OnLevelStart();

    Ref<Node> _speedFx;
};
