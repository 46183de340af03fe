#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"

class UIEntranceArea;

// Holds the areas in which live events and small features have their buttons at home. A feature gets one by
// ControlCenterModel::RegisterEntrance.
class UIEntrance : public Component {
public:
    static Ref<UIEntrance> AtHome();  // none unless the home screen is open

    Ref<UIEntranceArea> GetArea(int area) const;
    void UpdateState();
    void UpdateButtons();

    // For rewards that fly to a button, and for guides. None while it isn't there.
    Ref<Node> GetEntrance(const std::string& id) const;
    std::vector<Ref<Node>> GetEntrances(const std::string& id) const;  // of a kind that has several

private:
    friend struct EntrancesAtHome;
    void CreateAreas();

    std::vector<Ref<UIEntranceArea>> _areas;
};

// Has the areas look whether these entrances are to be shown: UIEntranceUpdate{{"PiggyBank"}}.Dispatch().
struct UIEntranceUpdate {
    std::vector<std::string> types;

    void Dispatch() const;
};

// A red point that moves an entrance up to its SpecialOrder, and lights the arrow or the button that it is behind.
//   static const Registered<EntranceBadge> NAMELESS{{"privilegecard", "PrivilegeCard"}};
struct EntranceBadge {
    std::string_view Name;  // the point's key
    std::string_view Entrance;
    bool (*IsLit)() = nullptr;  // asked in place of the point
};
