/*
 * Clones the parts that the cooking windows share and fills them from the model, reusing the
 * children of a container and hiding surplus ones instead of destroying them. In the cook book,
 * Init finds the nodes first, ShowGroup then sets the open group's recipes, and tabs, cells and
 * selection all index into those, ending in OnSelectCookbook. The ingredient row takes its recipe
 * in SwapTo, between sliding together and apart, and ThrowInto works on that same recipe. The
 * board button follows the rank that the player saw last, until it is told to show the real one.
 */
#include "events/cooking/views/KitchenParts.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Layout.h"
#include "events/cooking/views/UIRankComMain.h"
#include "meta/levelui/LevelDialog.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace MarchCooking2022 {

Node& MakePart(const std::string& name, Node& parent) {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    return resources.LoadResource<Template>("UI/EventMarchCooking2022/" + name)->MakeIn(parent);
}

// Callers count up from 0, so at most one part is lacking at a time. A reused part still holds its
// old texts, pictures and listeners, so the caller has to set all that can differ.
Node& ReusePart(const std::string& name, Node& parent, size_t index) {
    Node& part = index < parent.ChildCount() ? parent.Child(index) : MakePart(name, parent);
    part.SetActive(true);
    return part;
}

void HideFrom(Node& parent, size_t index) {
    for (; index < parent.ChildCount(); ++index) parent.Child(index).SetActive(false);
}

void ShowNumber(Node& parent, const char* path, int number) {
    parent.Get<Label>(path)->SetText(std::to_string(number));
}

// The old move is killed first, or two of them would write the bar in turn. The new one starts
// from where the bar stands now, and a goal above 1 ends at a full bar: 1.3 becomes 1.
Tween MoveBar(Slider& bar, float to, float seconds) {
    Tween::KillAll(bar);
    auto show = [&bar](float value) { bar.SetValue(value); };
    return Tween::Change(bar, bar.Value(), std::min(to, 1.f), seconds, show).SetEase(Ease::Linear);
}

// --- The tip --------------------------------------------------------------------------------------------------------

constexpr float TipSeconds = 0.15f;

// A second press on the same owner closes the bubble, while another owner takes it over and it
// grows again from nothing.
void KitchenTip::Toggle(Node& owner, const std::string& text) {
    if (_owner == owner) return Hide();
    _owner = owner;
    Host().SetActive(true);
    Host().Get<Label>("Content")->SetText(text);
    Host().SetLocalScale(0);
    // A shrink still under way from Hide would otherwise go on and switch the bubble off just
    // after it was shown.
    _growing.Kill();
    _growing = Tween::Scale(Host(), 1, TipSeconds).SetEase(Ease::OutBack);
}

void KitchenTip::Hide() {
    // The owner is cleared at once, though the bubble stays active until it has shrunk. A second
    // Hide thus does nothing, and a press on the same cell meanwhile opens it anew.
    if (!std::exchange(_owner, nullptr)) return;
    _growing.Kill();
    _growing = Tween::Scale(Host(), 0, TipSeconds).OnComplete({this, [this] { Host().SetActive(false); }});
}

// A press on the owner is left to Toggle. If it were hidden here too, the owner would be gone by
// then and the click would open it again.
void KitchenTip::OnFrame() {
    const Input& input = Input::Instance();
    if (input.PrimaryDown() && input.Selected() != _owner) Hide();
}

// --- The cook book --------------------------------------------------------------------------------------------------

void UICookBook::Init() {
    _tabs = Host().Find("CookBookMenu");
    _cells = Host().Get<ScrollRect>("CookBookList")->Content;
    _tip = Host().Find("Tip")->Add<KitchenTip>();
    // Groups count from 1 and children from 0, so the tab of group 3 is child 2. ShowTabs relies
    // on this order.
    for (int group = 1; group <= Model::Instance().GroupCount(); ++group) {
        MakePart("UIBookItem", *_tabs).Get<Button>()->Clicked.Add({this, [this, group] { OnTab(group); }});
    }
}

void UICookBook::OpenAtCurrentLevel() { ShowGroup(Model::Instance().Level() + 1); }
void UICookBook::OnNewLevel() { ShowTabs(Model::Instance().Level() + 1); }

// The open group is read from its first recipe, so a group with recipes must have been shown
// before. A press on the open tab keeps the scroll position and the selection.
void UICookBook::OnTab(int group) {
    PlayClickSound();
    if (group != _recipes.front()->Group) ShowGroup(group);
}

void UICookBook::ShowTabs(int openGroup) const {
    for (int group = 1; group <= int(_tabs->ChildCount()); ++group) {
        ShowTab(_tabs->Child(size_t(group - 1)), group, group == openGroup);
    }
}

void UICookBook::ShowGroup(int group) {
    ShowTabs(group);
    _recipes = Model::Instance().RecipesOf(group);
    for (size_t i = 0; i < _recipes.size(); ++i) ShowCell(ReusePart("UICookBookCell", *_cells, i), i);
    HideFrom(*_cells, _recipes.size());
    _cells->SetAnchoredPosition({});
    // This has to come before Select. The first cell is the same node for each group, so if it
    // still owned the tip of a locked recipe, Toggle would close the tip instead of showing the
    // new one.
    _tip->Hide();
    Select(0);
}

void UICookBook::ShowTab(Node& tab, int group, bool isOpen) const {
    bool isLocked = !Model::Instance().IsUnlockCookBookGroup(group);
    Image& icon = *tab.Get<Image>("Icon");
    icon.SetSprite(Model::GetSprite(Model::ConfigBase().LevelIcon[size_t(group - 1)]));
    icon.Grey = isLocked;
    tab.Find("Lock")->SetActive(isLocked);
    tab.Find("Chosen")->SetActive(isOpen);
}

void UICookBook::ShowCell(Node& cell, size_t index) {
    const CookBook& recipe = *_recipes[index];
    bool isLocked = !Model::Instance().IsUnlockCookBookGroup(recipe.Group);
    cell.Get<Image>("Icon")->SetSprite(Model::GetSprite(recipe.Icon));
    cell.Get<Image>("Icon")->Grey = cell.Get<Image>("PointLogo")->Grey = isLocked;
    cell.Get<Label>("Name")->SetText(Localized(recipe.Name));
    ShowNumber(cell, "Num", recipe.Points);
    cell.Get<Label>("Num")->Tint = NamedColor(isLocked ? "grey-light" : "white");
    cell.Find("BGNormal")->SetActive(!isLocked);
    cell.Find("BGLock")->SetActive(isLocked);
    cell.Find("Lock")->SetActive(isLocked);

    Listeners<>& clicked = cell.Get<Button>()->Clicked;
    // The cell may have served another group. With its old listeners left in, one click would
    // select twice, and for a locked recipe the second Toggle would close the tip that the first
    // had opened.
    clicked.Clear();
    clicked.Add(&PlayClickSound);
    clicked.Add({this, [this, index] { Select(index); }});
}

// With a goal of 500 and a score of 320 the tip names 180 points; past the goal it names 0. The
// first %s is filled in, and a text without one stays as it is.
static std::string LockTipOf(const CookBook& recipe) {
    const Model& model = Model::Instance();
    std::string text = Localized(recipe.LockTip);
    int missing = std::max(model.GetLevelGoal(recipe.UnlockLevel - 1) - model.Score(), 0);
    if (size_t gap = text.find("%s"); gap != text.npos) text.replace(gap, 2, std::to_string(missing));
    return text;
}

// A locked recipe is announced to OnSelectCookbook as well, so it can be looked at. The one tip is
// moved to the height of the cell before it is toggled.
void UICookBook::Select(size_t index) {
    for (size_t i = 0; i < _recipes.size(); ++i) _cells->Child(i).Find("BGCheck")->SetActive(i == index);
    const CookBook& recipe = *_recipes[index];
    if (!Model::Instance().IsUnlockCookBookGroup(recipe.Group)) {
        Node &cell = _cells->Child(index), &tip = _tip->Host();
        tip.SetPosition({tip.Position().X, cell.Position().Y, tip.Position().Z});
        _tip->Toggle(cell, LockTipOf(recipe));
    }
    OnSelectCookbook(recipe.Id);
}

// --- Ingredients ----------------------------------------------------------------------------------------------------

constexpr size_t CrowdedRow = 5;  // from so many ingredients on, they stand smaller and in a zigzag

Routine IngredientRow::SwapTo(Row<CookBook> recipe) {
    constexpr float FirstSeconds = 0.05f, TogetherSeconds = 0.15f, ApartSeconds = 0.2f, FirstWidth = 180;
    constexpr struct {
        float Scale, Spacing;
    } Fits[2][2] = {{{0.9f, 50}, {0.7f, 15}}, {{0.8f, 15}, {0.55f, 15}}};  // by whether it is a tablet, and crowded
    // Five ingredients on a tablet give Fits[1][1]: scale 0.55 and spacing 15.
    auto fit = Fits[CommonUtils::IsLE_16_10()][recipe->FoodMaterialIds.size() >= CrowdedRow];
    float width = _recipe ? Cells().Child(0).Size().X : FirstWidth;

    // A spacing of minus the cell width lays the cells on top of each other, which hides the
    // change of recipe. At first there is no cell to measure, so a fixed width and a shorter time
    // are used. RecipeId gives the old recipe until this has ended.
    co_await Spread(Cells().Get<RowLayout>()->Spacing.X, -width, _recipe ? TogetherSeconds : FirstSeconds);
    _recipe = recipe;
    Host().SetLocalScale(fit.Scale);
    ShowCells();
    co_await Spread(-width, fit.Spacing, ApartSeconds);
}

Routine IngredientRow::Spread(float from, float to, float seconds) {
    auto space = [this](float spacing) {
        Cells().Get<RowLayout>()->Spacing.X = spacing;
        Cells().MarkLayout();
    };
    Tween::KillAll(*this);
    Tween move = Tween::Change(this, from, to, seconds, space).SetEase(Ease::Linear);
    co_await move.Ended();
}

void IngredientRow::ShowCells() {
    constexpr float Zigzag = 30;
    size_t count = _recipe->FoodMaterialIds.size();
    for (size_t i = 0; i < count; ++i) {
        // The zigzag moves the inner Cell, since the row layout places the part around it. An
        // unknown ingredient keeps its place without icon and tag, so that cells and ingredients
        // still share an index. With five, the heights go 30, -30, 30, -30, 30.
        Node& cell = *ReusePart("UICookingFoodCell", Cells(), i).Find("Cell");
        int id = _recipe->FoodMaterialIds[i], needed = _recipe->FoodMaterialCount[i];
        int held = Model::Instance().GetFoodCount(id);
        Row<FoodMaterial> food = Model::FindFood(id);
        cell.Find("Icon")->SetActive(bool(food));
        cell.Find("Tag")->SetActive(bool(food));
        if (food) cell.Get<Image>("Icon")->SetSprite(Model::GetSprite(food->Icon));
        cell.Get<Label>("Tag/Num")->SetText(Format("{0}/{1}", held, needed));
        cell.Find("Tag/Lacking")->SetActive(held < needed);
        cell.SetAnchoredPosition({0, count < CrowdedRow ? 0 : i % 2 ? -Zigzag : Zigzag});
    }
    HideFrom(Cells(), count);
}

Routine IngredientRow::ThrowInto(Ref<Node> pan) {
    constexpr float FlightSeconds = 0.3f;
    // The counts are refreshed first, so they show what is held at this moment. Copies do the
    // flying and the icons stay in the row.
    ShowCells();
    for (size_t i = 0; i < _recipe->FoodMaterialIds.size(); ++i) {
        Node& cell = *Cells().Child(i).Find("Cell");
        Node& copy = cell.Find("Icon")->CopyTo(cell);
        Tween::Scale(copy, 0, FlightSeconds).SetEase(Ease::Linear);
        Tween::Move(copy, pan->Position(), FlightSeconds).SetEase(Ease::Linear).OnComplete([&copy] { copy.Destroy(); });
    }
    co_await Seconds(FlightSeconds);
}

// --- The button of the board ----------------------------------------------------------------------------------------

void UIRankEntrance::ChangeRank() {
    ShowNumber(Host(), "Tag/Content", Model::Instance().GetData().RankData.PlayerRank);
}

void UIRankEntrance::TryOpen() {
    const StorageRank& board = Model::Instance().GetData().RankData;
    if (board.PlayerLastRank == board.PlayerRank) return;
    PlayClickSound();
    UIRankComMain::Open();
    ChangeRank();
}

void UIRankEntrance::OnFrame() {
    if (!Model::Instance().HasData()) return;
    int seen = Model::Instance().GetData().RankData.PlayerLastRank;
    // The text is written when the seen rank changes, not each frame. So if 8 was seen and
    // ChangeRank shows 5, the 5 stays until the seen rank moves.
    if (std::exchange(_lastRank, seen) != seen) ShowNumber(Host(), "Tag/Content", seen);
}

}  // namespace MarchCooking2022
