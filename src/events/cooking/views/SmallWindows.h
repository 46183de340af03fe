#pragma once
#include "events/common/views/EventWindow.h"
#include "events/cooking/CookingModel.h"

// The windows that stand over the kitchen. They show what the model has stored already.
namespace MarchCooking2022 {

// Announces the event, and leads into the kitchen.
struct UINotice {
    static constexpr const char* Path = "EventMarchCooking2022/UINotice";
    static void Open();
};

// What was in the bags. Closing it sends it all flying into the fridge.
class UIClaimFoodMaterial : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventMarchCooking2022/UIClaimFoodMaterial";
    static void Open(const std::vector<FoodAmount>& found, Vec3 fridge, Action onClosed);

    UIClaimFoodMaterial();

private:
    void OnClose() override;
    Routine Unpack(std::vector<FoodAmount> found);
    Routine PutAway();
    void SendToFridge(Node& cell, size_t index, Tween& flights) const;

    Ref<Node> _fridge;  // a twin of the kitchen's, which lies in the shade
    Action _onClosed;
    RoutineHandle _unpacking;
};

// A dish that has been cooked. Closing it sends its points flying.
class UIClaimFood : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventMarchCooking2022/UIClaimFood";
    static void Open(const Row<CookBook>& recipe, Vec3 targetPos, Action onPointsArrive);

    UIClaimFood() : EventWindow(Model::Instance()) {}

private:
    void OnClose() override;
    Routine SendPoints();

    Vec3 _targetPos;
    Action _onPointsArrive;
};

// All ingredients with how many are held; those of locked recipes only are locked too.
class UIFridge : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventMarchCooking2022/UIFridge";
    static void Open() { Model::Instance().Open<UIFridge>(Path); }

    UIFridge() : EventWindow(Model::Instance()) {}

private:
    void Show(const Args& args) override;
};

}  // namespace MarchCooking2022
