#pragma once
#include <span>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

class Image;
enum class eConditionType;
enum class eFaildConditionType;

// A kind of main goal: its cell in the windows around a level, and its texts.
struct ObjectiveKind {
    eConditionType Type;
    const char *Cell, *Title, *Description;

    static std::span<const ObjectiveKind> All();
    static const ObjectiveKind* Of(eConditionType type);  // null for one that has no cell
};

// The same for what must not happen in a level. Two rules have no cell: only a guide tells them.
struct FailKind {
    eFaildConditionType Type;
    const char *Cell, *Description, *Failure;

    static std::span<const FailKind> WithCell();
    static const FailKind* Of(eFaildConditionType type);
    static const FailKind* Among(std::span<const eFaildConditionType> broken);  // the one to name; null without any
};

// The goals of a level in a window: one cell of the objectives, and a cell for each rule.
class GoalRows {
public:
    GoalRows() = default;
    GoalRows(Ref<Node> objectives, Ref<Node> rules) : _objectives(objectives), _rules(rules) {}
    explicit GoalRows(Ref<Node> rules) : GoalRows(rules->Find("MainObjective"), rules) {}

    Ref<Node> ShowObjective(eConditionType type);  // hides all others; answers its cell, or none
    void ShowRules(const std::vector<eFaildConditionType>& types);
    void ShowOutcome();  // how the running level stands: "12/30", ticks and crosses

    Ref<Node> Rule(eFaildConditionType type) const;

private:
    Ref<Node> _objectives, _rules;
};

// A world that has no picture of its own for something keeps that of the template.
void ShowSprite(const Ref<Image>& image, const SpritePtr& sprite);
