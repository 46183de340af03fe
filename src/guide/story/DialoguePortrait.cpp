/*
 * Shows the speaker on one side using two views, with _front as the index of the current one.
 * Prepare comes first on each line: it either fills the front view directly or loads a changed
 * speaker into the back view and returns true. The caller must then call Replace, which makes that
 * view the front one, before Play.
 */
#include "guide/story/DialoguePortrait.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Content.h"

DialoguePortrait::DialoguePortrait(Node& side, char letter)
    : _animator(side.Get<Animator>()), _root(side.Find("Image")), _letter(letter) {}

FigurePtr DialoguePortrait::LoadFigure(const std::string& name) {
    std::string path = name.find_first_of("/\\") == name.npos ? "DialogueCharacter/" + name : name;
    FigurePtr figure = Content::Instance().FindFigure(path);
    if (!figure) Ferrunkit::DebugUtil::LogError("the story has no figure {0}", path);
    return figure;
}

// A speaker wears its figure's skin "own".
void DialoguePortrait::SetUp(FigureGraphic& view, const std::string& speaker, const std::string& animation) {
    FigurePtr figure = LoadFigure(speaker);
    if (!figure) return;
    view.SetFigure(figure, figure->Skins.contains("own") ? "own" : "");
    view.Play(view.Has("normal") ? "normal" : animation, false);
    view.Host().SetActive(true);
}

bool DialoguePortrait::Prepare(const std::string& speaker, const std::string& animation, bool isNewScene) {
    std::string before = std::exchange(_speaker, speaker);
    _root->SetActive(!speaker.empty());
    if (speaker.empty()) return false;
    // With nobody to make way, the front view is filled at once and no clip is needed.
    if (isNewScene || before.empty()) {
        View(1 - _front).Host().SetActive(false);
        SetUp(View(_front), speaker, animation);
        return false;
    }
    if (speaker != before) SetUp(View(1 - _front), speaker, animation);
    return speaker != before;
}

void DialoguePortrait::Replace(Action onReplaced) {
    // Switched before the clip is named: on side L, going from 0 to 1 plays
    // "Character_L_replace_1". Play reaches the new speaker from here on.
    _front = 1 - _front;
    _animator->Play(Format("Character_{0}_replace_{1}", std::string(1, _letter), _front), std::move(onReplaced));
}

void DialoguePortrait::Play(const std::string& animation) {
    FigureGraphic& view = View(_front);
    if (view.Has(animation)) view.Play(animation, true);
}
