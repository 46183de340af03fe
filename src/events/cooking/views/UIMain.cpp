/*
 * Turns the model's stored state into bars, numbers and a laid out recipe, and passes clicks back
 * to the model. Show puts the bars in place at once; OnAppeared opens waiting bags before the
 * recipe is laid out. Cooking goes to the model first: the throw, the dish window and the flying
 * points come after, and the bars move once OnPointsChange is called at the end of that chain.
 * _currentSelectBook holds the chosen recipe, while the ingredient row keeps the id of the one it
 * shows. A new swap or filling stops the one before it.
 */
#include "events/cooking/views/UIMain.h"

#include "engine/motion/Animator.h"
#include "events/common/views/CommonWindows.h"
#include "events/cooking/views/KitchenParts.h"
#include "events/cooking/views/SmallWindows.h"
#include "events/cooking/views/UIRankComMain.h"
#include "player/fashion/EmployeeType.h"
#include "player/fashion/HotelFashionModel.h"
#include "ui/common/BlockInput.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/texts/LocalizationManager.h"

namespace MarchCooking2022 {

constexpr float BarSeconds = 0.3f;

WINDOW_CLASS_AT(UIMain, UIMain::Path)

UIMain::UIMain() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

void UIMain::Open() { Model::Instance().Open<UIMain>(Path); }
Ref<UIMain> UIMain::Get() { return UIManager::Instance().GetOpenedWindowByPath<UIMain>(Path); }
Ref<Node> UIMain::FindFristCookbook() const { return _book->FirstCell(); }

void UIMain::Bind() {
    _level = FindObj("Root/LeftGroup/Progress");
    _levelProgress = _level->Get<Slider>("Slider");
    _totalProgress = GetItem<Slider>("Root/MiddleGroup/Progress");
    _totalProgressTip = FindObj("Root/MiddleGroup/Progress/Tip")->Add<KitchenTip>();
    _cookPan = FindObj("Root/MiddleGroup/Pan");
    _cookBtn = GetItem<Button>("Root/MiddleGroup/Cook");
    _ingredients = FindObj("Root/MiddleGroup/FoodGroupParent")->Add<IngredientRow>();
    _fridgeButton = FindObj("Root/RightGroup/UIFridgeEntrance");
    _rankEntrance = FindObj("Root/RightGroup/UIRankEntrance")->Add<UIRankEntrance>();
    _book = FindObj("Root/LeftGroup")->Add<UICookBook>();
    _book->Init();
    _book->OnSelectCookbook = {this, &UIMain::SetShowFoodDetail};

    OnClick("Root/MiddleGroup/Cook", {this, &UIMain::OnClickCookCall});
    OnButton("Root/LeftGroup/Help", [this] { Activity::HelpWindow::Open(_model, "EventMarchCooking2022/UIHelp"); });
    OnButton("Root/RightGroup/UIFridgeEntrance", &UIFridge::Open);
    OnButton("Root/RightGroup/UIRankEntrance", &UIRankComMain::Open);
    OnButton("Root/MiddleGroup/Progress/ShowBtn", [this] {
        _totalProgressTip->Toggle(*_totalProgress->Host().Find("ShowBtn"), Localized("UI_cooking_goal_tip"));
    });
    FashionOssaManager::Instance().CreateTask(HotelFashionModel::Instance().GetOssaName(EmployeeType::WAITER),
                                              {this, &UIMain::PlaceWaiter});
}

void UIMain::PlaceWaiter(Ref<OssaController> figure) {
    // The figure is handed over by a task and may be null; the waiter's place then stays empty.
    if (!figure) return;
    CommonUtils::AddChild(*FindObj("Root/BGGroup/PlayerRoot"), *figure->RootTransform());
    figure->PlayLoop(figure->HasAnimation("idle1") ? "idle1" : "idle");
}

void UIMain::Show(const Args&) {
    while (_model.HasReachedNextLevel()) _model.AddLevel();  // the last visit has ended before the bar was full
    _book->OpenAtCurrentLevel();
    ShowLevel();
    _levelProgress->SetValue(LevelProgress());
    _totalProgress->SetValue(TotalGoalProgress());
    ShowNumber(_totalProgress->Host(), "MaxNum", _model.Score());
    _model.Report(Activity::OpsAction::Play);
}

void UIMain::OnAppeared() {
    // Without bags the callback runs directly, so the recipe is laid out and the guide called on
    // both paths.
    if (!_model.HasBagsToOpen()) return FoodMaterialShowCallBack();
    UIClaimFoodMaterial::Open(_model.OpenBags(), _fridgeButton->Position(), {this, &UIMain::FoodMaterialShowCallBack});
}

void UIMain::OnEventEnd() {
    StopRoutines();
    EventWindow::OnEventEnd();
}

void UIMain::Tick(float seconds) {
    EventWindow::Tick(seconds);
    // Asked on each tick, so the button follows the stock and the selection without being told of
    // changes.
    _cookBtn->SetInteractable(_model.CanCook(_currentSelectBook));
}

// --- The recipe -----------------------------------------------------------------------------------------------------

void UIMain::SetShowFoodDetail(int recipeId) {
    // The exchange stores the new id and yields the old one, so choosing the same recipe again
    // doesn't restart its animation.
    if (std::exchange(_currentSelectBook, recipeId) == recipeId) return;
    _swap.Stop();
    _swap = StartRoutine(ShowRecipe(nullptr));
}

void UIMain::FoodMaterialShowCallBack() {
    _swap.Stop();
    // The guide step is passed as the ending of the swap, so it waits until the ingredients lie
    // there.
    _swap = StartRoutine(ShowRecipe([this] { _model.DOGuide(Model::Guide2); }));
}

Routine UIMain::ShowRecipe(Action onComplete) {
    co_await _ingredients->SwapTo(_model.FindRecipe(_currentSelectBook));
    onComplete();
}

// --- Cooking --------------------------------------------------------------------------------------------------------

void UIMain::OnClickCookCall() {
    bool isLaidOut = _ingredients->RecipeId() == _currentSelectBook;
    // Cook stands last in the chain: it is not called while a dish is still being thrown, or while
    // the row shows another recipe than the chosen one.
    if (_cooking.Running() || !isLaidOut || !_model.Cook(_currentSelectBook)) return;
    PlayClickSound();
    _cooking = StartRoutine(ShowCooking());
}

Routine UIMain::ShowCooking() {
    // Read before the first wait, so the window at the end shows the dish that was cooked even if
    // the selection has changed by then.
    Row<CookBook> recipe = _model.FindRecipe(_currentSelectBook);
    Hold mask = BlockInput();
    co_await _ingredients->ThrowInto(_cookPan);
    mask.Release();
    _cookPan->Get<Animator>()->Play("toss");
    UIClaimFood::Open(recipe, _level->Find("CurrentLevel")->Position(), {this, &UIMain::OnPointsChange});
}

void UIMain::OnPointsChange() {
    // The points may arrive while the window is closing; nothing new is started then.
    if (IsClosing()) return;
    _rankEntrance->ChangeRank();
    ShowNumber(_totalProgress->Host(), "MaxNum", _model.Score());
    MoveBar(*_totalProgress, TotalGoalProgress(), BarSeconds);
    _filling.Stop();
    // Stopping the old filling loses nothing, because each pass reads the score and the goal from
    // the model again.
    _filling = StartRoutine(FillLevelBar());
    if (Model::IsGuideDue(Model::Guide3) || _model.Rank().CheckCanGetRewardByPoints()) UIRankComMain::Open();
}

// --- The bars -------------------------------------------------------------------------------------------------------

// Each time that it is full, the next group of recipes opens.
Routine UIMain::FillLevelBar() {
    for (;;) {
        ShowLevel();
        Tween move = MoveBar(*_levelProgress, LevelProgress(), BarSeconds);
        co_await move.Ended();
        // With a score of 120 and goals of 100 and then 200, the first pass ends here with the
        // level reached; the bar drops to 0, the level goes up, and the second pass moves it to
        // 120 / 200 = 0.6 and returns.
        if (!_model.HasReachedNextLevel()) co_return;
        _levelProgress->SetValue(0);
        _model.AddLevel();
        _book->OnNewLevel();
        // Switched off first, so that the effect starts anew when levels follow one another.
        _level->Find("vfx_LevelUp")->SetActive(false);
        _level->Find("vfx_LevelUp")->SetActive(true);
    }
}

void UIMain::ShowLevel() {
    // Both numbers are points and not levels: the score, and the goal at which the next level
    // opens.
    ShowNumber(*_level, "CurrentLevel/Num", _model.Score());
    ShowNumber(*_level, "NextLevel/Num", _model.GetUpgradeNextLevelGoal());
    _level->Find("NextLevel")->SetActive(!_model.IsMaxlevel());
}

// A goal of 0 gives an empty bar instead of a division by zero. The result isn't capped: 150 of
// 100 gives 1.5.
static float PartOf(int score, int goal) { return goal > 0 ? float(score) / float(goal) : 0; }

float UIMain::LevelProgress() const { return PartOf(_model.Score(), _model.GetUpgradeNextLevelGoal()); }

// When all goals have been claimed, what is left to reach is the best cook.
float UIMain::TotalGoalProgress() const {
    ::Rank::Model& board = _model.Rank();
    int goals = int(board.GetRewardsByType(::Rank::RewardKind::ForPoints).size());
    if (goals == 0) return 0;
    // GetRewardPoints counts the goals that are claimed. With 5 goals and 4 claimed the bar
    // measures against the top goal; from the fifth on, 1500 points against a leader with 2000
    // give 0.75.
    bool hasClaimedAll = board.Storage().GetRewardPoints >= goals;
    return PartOf(_model.Score(), hasClaimedAll ? board.GetFristPlayer().MyScore : board.TopGoal());
}

}  // namespace MarchCooking2022
