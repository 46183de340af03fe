#pragma once
#include "engine/motion/Tween.h"
#include "guide/story/DialogueModel.h"
#include "guide/story/DialoguePortrait.h"
#include "ui/window/UIWindow.h"

// Tells one chapter of the story: a scene, a speaker on each side, and a line at each tap. It opens with the chapter's
// id, its lines, the action at its end, whether it closes by itself, and whether it can't be skipped.
class DialogueController : public UIWindow {
public:
    void ShowNext();
    void CloseDialogue(bool withEffect);
    void RegistShowDialogAction(Action action, int index);  // called before the line with that index, from 0, shows
    void SetTouchEnable(bool canTouch) { _canTouch = canTouch; }
    void SetTextParam(const std::string& text);

private:
    enum Effect { Normal, BlackOutAfter, WhiteIn, Opening };

    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void FitProfiledScreen();

    void ClickOnBG();
    void ClickOnSkip();
    void OnDialogueEnd();

    void ShowScene();
    void ShowBackgroundFigure();
    void ShowBoxes(bool left, bool right);
    void ShowLine();
    void Appear();
    void PlayBoxIn(const char* state);
    void PlayVoiceAndFigures();
    void TextAppear();

    void ResetPos();
    void Run(Routine effect);
    void Cover(Color color);
    Routine ReplaceSpeakers(bool left, bool right);
    Routine Disappear();
    Routine PlayWhiteIn();
    Routine PlayOpening();
    Routine PlayBlackOut();
    Routine CloseWithEffect();

    Ref<Animator> _animator;
    Ref<Node> _scene, _topBar, _bottomBar, _skipButton, _dialog, _leftBox, _rightBox;
    Ref<FigureGraphic> _backgroundFigure;
    Ref<Label> _text;
    Ref<Graphic> _cover;  // while it is there it takes the taps, even when it is clear
    DialoguePortrait _left, _right;

    int _chapterId = 0;
    Rows<DialogueLine> _lines;
    size_t _next = 0;
    Row<DialogueLine> _line;
    std::string _param;
    bool _speaksLeft = true, _spokeLeft = true;
    const char* _appearing = nullptr;  // the state that brings the box in
    Tween _typing;
    RoutineHandle _effect;

    Action _onEnd, _beforeLine;
    int _beforeLineIndex = 0;
    bool _autoClose = true, _hidesSkip = false, _canTouch = true, _isEnding = false;
};
