#pragma once
#include "events/common/views/EventWindow.h"

class OssaController;

namespace MarchCooking2022 {

class IngredientRow;
class KitchenTip;
class Model;
class UICookBook;
class UIRankEntrance;

// The kitchen: the cook book on the left, the chosen recipe over the pan, the fridge and the board on the right. Bags
// that have been won open as soon as it is up.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventMarchCooking2022/UIMain";
    static void Open();
    static Ref<UIMain> Get();

    UIMain();
    Ref<Node> FindFristCookbook() const;
    void OnClickCookCall();

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override;
    void OnEventEnd() override;
    void Tick(float seconds) override;

    void PlaceWaiter(Ref<OssaController> figure);
    void SetShowFoodDetail(int recipeId);
    void FoodMaterialShowCallBack();
    Routine ShowRecipe(Action onComplete);
    Routine ShowCooking();
    void OnPointsChange();
    Routine FillLevelBar();
    void ShowLevel();
    float LevelProgress() const;
    float TotalGoalProgress() const;

    Model& _model;
    Ref<UICookBook> _book;
    Ref<IngredientRow> _ingredients;
    Ref<UIRankEntrance> _rankEntrance;
    Ref<KitchenTip> _totalProgressTip;
    Ref<Node> _level, _cookPan, _fridgeButton;
    Ref<Slider> _levelProgress, _totalProgress;
    Ref<Button> _cookBtn;
    RoutineHandle _swap, _cooking, _filling;
    int _currentSelectBook = 0;
};

}  // namespace MarchCooking2022
