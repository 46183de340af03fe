#pragma once
#include "events/cooking/CookingModel.h"

// What the windows of the cooking event are made of.
namespace MarchCooking2022 {

Node& MakePart(const std::string& name, Node& parent);                 // from one of the event's templates
Node& ReusePart(const std::string& name, Node& parent, size_t index);  // the child at that place, made when it lacks
void HideFrom(Node& parent, size_t index);
void ShowNumber(Node& parent, const char* path, int number);
Tween MoveBar(Slider& bar, float to, float seconds);  // in place of any move before

// A bubble with a text. A press on anything but what it belongs to takes it away.
class KitchenTip : public Component {
public:
    void Toggle(Node& owner, const std::string& text);
    void Hide();

private:
    void OnFrame() override;

    Ref<Node> _owner;  // none while it is hidden
    Tween _growing;
};

// The cook book: a tab for each group of recipes, and a card for each recipe of the open one. What is locked can be
// looked at, and tells what it takes.
class UICookBook : public Component {
public:
    Delegate<void(int recipeId)> OnSelectCookbook;

    void Init();
    void OpenAtCurrentLevel();
    void OnNewLevel();  // its tab is lit, and the recipes stay as they are
    Ref<Node> FirstCell() const { return _cells->ChildCount() ? &_cells->Child(0) : nullptr; }

private:
    void OnTab(int group);
    void ShowGroup(int group);
    void ShowTabs(int openGroup) const;
    void ShowTab(Node& tab, int group, bool isOpen) const;
    void ShowCell(Node& cell, size_t index);
    void Select(size_t index);

    Ref<Node> _tabs, _cells;
    Ref<KitchenTip> _tip;
    Rows<CookBook> _recipes;  // of the open group
};

// The ingredients of a recipe in a row, each with how many are held and needed.
class IngredientRow : public Component {
public:
    int RecipeId() const { return _recipe ? _recipe->Id : 0; }  // 0 until the first one has slid in
    Routine SwapTo(Row<CookBook> recipe);                       // the cells slide together, and apart with the new ones
    Routine ThrowInto(Ref<Node> pan);

private:
    Node& Cells() const { return *Host().Find("FoodGroup"); }
    Routine Spread(float from, float to, float seconds);
    void ShowCells();

    Row<CookBook> _recipe;
};

// The button of the board, with the player's rank as they have seen it last.
class UIRankEntrance : public Component {
public:
    void ChangeRank();  // to the real one, after new points
    void TryOpen();     // the board, if it has news

private:
    void OnFrame() override;

    int _lastRank = -1;
};

}  // namespace MarchCooking2022
