#include "meta/levelui/GoalRows.h"

#include <algorithm>

#include "engine/data/Format.h"
#include "engine/ui/Graphic.h"
#include "level/run/HotelLevelCollection.h"
#include "player/HotelUtils.h"

static constexpr ObjectiveKind s_objectives[] = {
    {eConditionType::Money, "Objective1", "UI_level_goal_coin", "UI_level_goal_coin_desc"},
    {eConditionType::Like, "Objective2", "UI_level_goal_like", "UI_level_goal_like_desc"},
    {eConditionType::Satisfaction, "Objective3", "UI_level_goal_smile", "UI_level_goal_smile_desc"},
    {eConditionType::MatchRoom, "Objective4", "UI_level_goal_roomtype", "UI_level_goal_roomtype_desc"},
};
// Of several that are broken, the last in this order is named.
static constexpr FailKind s_rules[] = {
    {eFaildConditionType::CancelMoveStep, nullptr, nullptr, "UI_level_fail_cancel"},
    {eFaildConditionType::UnmathchRoom, nullptr, nullptr, "UI_level_fail_wrongroom"},
    {eFaildConditionType::MissGuest, "Goal1", "UI_level_condition_loseguest", "UI_level_fail_loseguest"},
    {eFaildConditionType::Drop, "Goal2", "UI_level_condition_loseitem", "UI_level_fail_loseitem"},
    {eFaildConditionType::MissOrder, "Goal3", "UI_level_condition_loseorder", "UI_level_fail_loseorder"},
};
static constexpr size_t RulesWithoutCell = 2;

std::span<const ObjectiveKind> ObjectiveKind::All() { return s_objectives; }
std::span<const FailKind> FailKind::WithCell() { return std::span(s_rules).subspan(RulesWithoutCell); }

const ObjectiveKind* ObjectiveKind::Of(eConditionType type) {
    auto found = std::ranges::find(s_objectives, type, &ObjectiveKind::Type);
    return found == std::end(s_objectives) ? nullptr : found;
}

const FailKind* FailKind::Of(eFaildConditionType type) {
    auto found = std::ranges::find(s_rules, type, &FailKind::Type);
    return found == std::end(s_rules) ? nullptr : found;
}

const FailKind* FailKind::Among(std::span<const eFaildConditionType> broken) {
    const FailKind* named = nullptr;
    for (auto& kind : s_rules) {
        if (std::ranges::count(broken, kind.Type) > 0) named = &kind;
    }
    return named;
}

void ShowSprite(const Ref<Image>& image, const SpritePtr& sprite) {
    if (sprite) image->SetSprite(sprite);
}

Ref<Node> GoalRows::ShowObjective(eConditionType type) {
    for (auto& kind : s_objectives) _objectives->Find(kind.Cell)->SetActive(kind.Type == type);
    const ObjectiveKind* kind = ObjectiveKind::Of(type);
    _objectives->SetActive(kind != nullptr);
    if (!kind) return nullptr;
    auto cell = _objectives->Find(kind->Cell);
    if (type == eConditionType::Money) ShowSprite(cell->Get<Image>("Icon"), HotelUtils::GetCurCoinSprite());
    return cell;
}

void GoalRows::ShowRules(const std::vector<eFaildConditionType>& types) {
    for (auto& kind : FailKind::WithCell())
        _rules->Find(kind.Cell)->SetActive(std::ranges::count(types, kind.Type) > 0);
}

static void ShowVerdict(const Node& cell, bool isMet) {
    cell.Find("Yes")->SetActive(isMet);
    cell.Find("No")->SetActive(!isMet);
}

void GoalRows::ShowOutcome() {
    auto& level = HotelLevelCollection::Instance();
    if (auto cell = ShowObjective(level.CompleteCondition)) {
        cell->Get<Label>("Count")->SetText(Format("{0}/{1}", level.GetCurrent(), level.CompleteTarget));
        ShowVerdict(*cell, level.IsComplete());
    }
    ShowRules(level.FaildConditions);
    for (auto& kind : FailKind::WithCell())
        ShowVerdict(*Rule(kind.Type), std::ranges::count(level.FaildReason, kind.Type) == 0);
}

Ref<Node> GoalRows::Rule(eFaildConditionType type) const {
    const FailKind* kind = FailKind::Of(type);
    return kind && kind->Cell ? _rules->Find(kind->Cell) : nullptr;
}
