/*
 * Chooses a mood and a line of text from the dialog type and the hunt's record, then shows both.
 * SetText asks LineFor, which hands the waiting case on to WaitingLine. The mood is played even
 * when there is no text, in which case the bubble is hidden.
 */
#include "events/egghunt/DialogBoxCtr.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "events/egghunt/Model.h"
#include "ui/texts/LocalizationManager.h"

namespace Easter2022 {

namespace {

struct HareLine {
    const char *Text, *Mood;
};

HareLine WaitingLine(const Model& model) {
    if (model.IsAllRewardClaimed()) return {"UI_Easter_2022_desc8", "happy"};
    if (model.IsSavePointNotClaim()) return {"UI_Easter_2022_desc7", "happy"};
    if (!model.GetData().IsFaildView) return {"UI_Easter_2022_desc1", "idle"};
    return {model.IsNextFree(TicketType::Revive) ? "UI_Easter_2022_desc5" : "UI_Easter_2022_desc6", "upset"};
}

HareLine LineFor(DialogType type, const Model& model) {
    switch (type) {
        case DialogType::Waiting: return WaitingLine(model);
        case DialogType::Shuffled: return {"UI_Easter_2022_desc2", "stand"};
        case DialogType::Picked:
            // IsFaild is the result of the draw, which is known when the egg is picked;
            // WaitingLine reads IsFaildView, which SettleRound sets from it.
            if (model.GetData().IsFaild) return {"UI_Easter_2022_desc4", "upset"};
            return {"UI_Easter_2022_desc3", "happy"};
        default: return {nullptr, "idle"};
    }
}

}  // namespace

// The bubble moves up while eggs or rewards need the middle.
void DialogBoxCtr::SetText(DialogType type) {
    const Model& model = Model::Instance();
    HareLine line = LineFor(type, model);
    Host().Get<FigureGraphic>("Root")->Play(line.Mood, true);

    Node& bubble = *Host().FindDeep("Bubble");
    bubble.SetActive(line.Text != nullptr);
    if (!line.Text) return;
    Node& point = *Host().Find(type == DialogType::Waiting && !model.IsSavePointNotClaim() ? "Point1" : "Point2");
    // Moved when it hangs elsewhere, so a repeated call for the same point leaves it in place.
    if (!bubble.IsBelow(point)) bubble.SetParent(point, false);
    bubble.Get<Label>("Text")->SetText(Localized(line.Text));
    bubble.Get<Animator>()->Play("appear");
}

}  // namespace Easter2022
