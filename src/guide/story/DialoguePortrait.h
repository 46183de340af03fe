#pragma once
#include <string>

#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"

// One side of a dialogue. It has two views, so that one speaker can make way for the next.
class DialoguePortrait {
public:
    DialoguePortrait() = default;
    DialoguePortrait(Node& side, char letter);  // as its clips have it: Character_L_replace_0

    // Who stands here on the coming line; "": nobody. True when that takes a Replace.
    bool Prepare(const std::string& speaker, const std::string& animation, bool isNewScene);
    void Replace(Action onReplaced);
    void Play(const std::string& animation);  // if the speaker has it
    Node& Root() const { return *_root; }

    static FigurePtr LoadFigure(const std::string& name);  // logs one that is missing

private:
    FigureGraphic& View(size_t index) const { return *_root->Child(index).Get<FigureGraphic>(); }
    void SetUp(FigureGraphic& view, const std::string& speaker, const std::string& animation);

    Ref<Animator> _animator;
    Ref<Node> _root;
    char _letter = 'L';
    size_t _front = 0;
    std::string _speaker;
};
