#pragma once
#include "level/staff/Employee.h"

// Staff who run at the player's taps: waiter, receptionist, cleaner robot and brooms. Their figure can change, and
// upgrades and levels make them faster.
class FloorStaff : public Employee {
public:
    void ResetInitSpeed();
    void ChangeSpeed();  // to the level's, unless something else has changed it
    void RefreshSpeedEffect(bool isOutMap);
    void ChangeAnimation(const std::string& name, bool loop = true, Action callback = nullptr, float duration = 0,
                         float timeScale = 1) override;

protected:
    virtual float BaseSpeed() const;                            // the waiter's
    virtual bool FollowsEndlessRounds() const { return true; }  // with its speed
    void InitFloorStaff(EmployeeType type);
    void AddEventListener() override;
    std::string OwnAnimation(const std::string& name);  // "idle" and "run" stand for its present way to do that
    void PlayDoubt(const std::string& name, float timeScale, Action callback);

    // Keeps the one that is there while it is that avatar of the folder. A new figure stands where the old one stood,
    // unless the point is reset.
    template <class Kind>
    static void Employ(Ref<Kind>& one, const char* folder, const std::string& avatar, const char* name, Node& parent,
                       float roleScale, int spawnPoint, bool resetPoint) {
        if (!one || one->AvatarName != avatar) {
            if (one && !resetPoint) spawnPoint = one->CurrentPoint;
            if (auto hired = Hire(folder + avatar, name, parent, roleScale, one)) {
                one = hired;
                one->AvatarName = avatar;
                resetPoint = true;
            }
        }
        if (one && resetPoint) one->SetPoint(spawnPoint);
    }

    // The same in the outfit that the player has chosen.
    template <class Kind>
    static void Dress(Ref<Kind>& one, EmployeeType type, const char* name, Node& parent, float roleScale,
                      int spawnPoint, bool resetPoint) {
        Employ(one, "Character/", OutfitOf(type), name, parent, roleScale, spawnPoint, resetPoint);
    }

private:
    static std::string OutfitOf(EmployeeType type);
    void OnLevelStart();
    void OnUpgrade(const BaseEvent& event);

    Ref<Node> _speedFx;
};
