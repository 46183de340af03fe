#pragma once
#include "engine/ui/Controls.h"

struct UpgradeAttribute;

// A facility in the list of the upgrade window: its name, its level as pips, and what is going on with it.
class UIUpgradeItem : public Component {
public:
    static constexpr const char* TemplatePath = "UI/TarvikUI/UpgradeUp/HotelUpgradeItemButton";

    int ID() const { return _id; }
    void SetID(int id);
    void SetGroup(Node& list);
    void AddEvent(Delegate<void(int id)> onSelected);  // in place of the one before
    void Refresh();
    void Dispose();  // back into the pool
    Toggle& Choice() const { return *GetComponent<Toggle>(); }

private:
    int _id = 0;
};

// A row that compares one attribute of a facility with what the next upgrade makes of it.
class UIUpgradeAttrItem : public Component {
public:
    bool IsShow() const { return Host().IsOn(); }
    void Refresh(const UpgradeAttribute& attribute, bool isMax);
    void Hide() { Host().SetActive(false); }
};

// The pips "Level1" to "Level6" below a node: one for each upgrade there is, lit for those that the player has.
void ShowLevelPips(const Node& holder, int level, int maxLevel);
