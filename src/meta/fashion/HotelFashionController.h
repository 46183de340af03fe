#pragma once
#include <array>

#include "player/fashion/EmployeeType.h"
#include "ui/window/UIWindow.h"

class FittingStand;
class HotelFashionItem;

// The wardrobe: waiter and receptionist on their stands, beside a column of outfits for each. The cards do all that can
// be done with an outfit.
class HotelFashionController : public UIWindow {
public:
    // --- What a guide points at -------------------------------------------------------------------------------------
    // The first outfit that is neither owned nor to be tried, best one that can be bought; else the list, and id 0.
    Ref<Node> GetFashionListRectTransform(int& id) const;
    Ref<Node> GetFashionItemRectTransform(int id) const;
    Ref<HotelFashionItem> GetFirstFashionCanTry() const;
    Ref<Node> GetFashion(EmployeeType type) const;  // its stand
    void ListRollToItem(int id);
    void ListRollToTop();

private:
    // All that the window has for one of the two.
    struct Column {
        Ref<FittingStand> Stand;
        std::vector<Ref<HotelFashionItem>> Cards;  // as they are shown
    };

    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void Tick(float seconds) override;
    void OnDestroy() override;
    std::vector<std::string> TaskCheckNameList() const override { return {"OpenFashionGuide"}; }

    Column MakeColumn(EmployeeType type, const char* group) const;
    Ref<HotelFashionItem> FindCard(const Delegate<bool(int id)>& fits) const;  // the waiter's come first
    Ref<FittingStand> StandOf(EmployeeType type) const;
    void OnDress(const BaseEvent& event);
    void OnClickClose();

    std::array<Column, 2> _columns;  // by EmployeeType
    Ref<ScrollRect> _list;
    bool _holdsCurrencyBar = false;
};
