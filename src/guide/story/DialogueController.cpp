/*
 * Plays the lines of one chapter in a window. OnOpenWindow resets the stage and calls ShowNext,
 * which then moves on at each tap that finds nothing left to hurry. A line reaches Appear or
 * ShowLine, directly or after an effect routine, and TextAppear starts its typing, at once or when
 * the box has come in. The end passes through OnDialogueEnd once: it either closes the window and
 * calls the end action afterwards, or calls the action and leaves the window open for
 * CloseDialogue.
 */
#include "guide/story/DialogueController.h"

#include "app/core/DebugUtil.h"
#include "app/platform/DeviceHelper.h"
#include "config/features/HomeConfigs.h"
#include "engine/content/Content.h"
#include "engine/draw/Screen.h"
#include "meta/home/UIMainGroupController.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/EffectManager.h"
#include "ui/nodes/UIPosModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/PointerListeners.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS_AT(DialogueController, UINameConst::DialogueUI)
WINDOW_CLASS_AT(DialogueController, UINameConst::DialogueUIOp)

constexpr float TopBarAway = 78, BottomBarAway = -116, BarSeconds = 0.5f;
// With alpha 0 the cover can't be seen but still takes the taps; PlayBlackOut fades it from here
// to black.
constexpr Color ClearBlack{0, 0, 0, 0};

void DialogueController::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    _animator = Host().Get<Animator>();
    PaneloEventListener::Get(*FindObj("Root/Culling_BG")).onClick = {this, &DialogueController::ClickOnBG};
    _skipButton = BindClick("Root/SkipButton", {this, &DialogueController::ClickOnSkip});
    _scene = FindObj("Root/Culling_BG/BGGroup");
    _topBar = FindObj("Root/Culling_BG/BG_up");
    _bottomBar = FindObj("Root/Culling_BG/BG_Bottom");
    _backgroundFigure = FindObj("Root/Culling_BG/Character/LeftBG")->Child(0).Get<FigureGraphic>();
    _left = {*FindObj("Root/Character/Left"), 'L'};
    _right = {*FindObj("Root/Character/Right"), 'R'};
    _dialog = FindObj("Root/Dialog");
    _leftBox = FindObj("Root/Dialog/Dialog_Left");
    _rightBox = FindObj("Root/Dialog/Dialog_Right");
    _text = GetItem<Label>("Root/Dialog/DialogContent_Label");
    _cover = GetItem<Graphic>("Root/WhiteIn");
    // Recorded before anything moves, since FitProfiledScreen adds its shifts to these positions.
    UIPosModel::Record(UIPosModel::PosType::AnchorPos, UIPosModel::Domain::Origin,
                       {_left.Root(), _right.Root(), _dialog});
}

void DialogueController::AddEventListener() {
    AddEvent(EventEnum::SCREEN_ORIENTATION_CHANGED, {this, &DialogueController::FitProfiledScreen});
}

void DialogueController::OnOpenWindow(const Args& args) {
    ResetPos();
    FitProfiledScreen();
    _chapterId = args.Get<int>(0);
    _lines = args.Get<Rows<DialogueLine>>(1);
    _onEnd = args.Get<Action>(2);
    _autoClose = args.Get<bool>(3);
    _hidesSkip = args.Get<bool>(4);
    // _next at 0 makes ShowNext treat the line as the first, and _isEnding must be false before
    // the call, or it would return at once.
    _next = 0;
    _line = nullptr;
    _isEnding = false;
    ShowNext();
}

// However it is closed, home gets its buttons back, and its music.
void DialogueController::OnCloseWindow(bool) {
    auto home = UIMainGroupController::Instance();
    // Only the first line's music is ever started by ShowNext, so only a chapter that has one
    // there gives the map's music back.
    if (home && !_lines.empty() && !_lines.front()->Bgm.empty()) home->PlayCurMapBgm();
    CommonEvent::DispatchEvent(EventEnum::OnDialogueExit);
}

// Keeps speakers and text away from the notch.
void DialogueController::FitProfiledScreen() {
    constexpr float Notch = 45;
    Orientation turned = Screen::Instance().Turned;
    bool isOnLeft = turned == Orientation::LandscapeLeft;
    if (!Ferrunkit::DeviceHelper::IsFullScreenIOS() || (!isOnLeft && turned != Orientation::LandscapeRight)) return;
    // Counts from the recorded position, so turning the device again and again doesn't add up.
    // With LandscapeLeft the left speaker and the text move by 45 and the right speaker by 0,
    // which also undoes its -45 from the other orientation.
    auto shift = [](Node& node, float by) {
        node.SetAnchoredPosition(UIPosModel::Get(node, UIPosModel::PosType::AnchorPos, UIPosModel::Domain::Origin) +
                                 Vec2(by, 0));
    };
    shift(_left.Root(), isOnLeft ? Notch : 0);
    shift(_right.Root(), isOnLeft ? 0 : -Notch);
    shift(*_dialog, isOnLeft ? Notch : -Notch);
}

void DialogueController::RegistShowDialogAction(Action action, int index) {
    _beforeLine = std::move(action);
    _beforeLineIndex = index;
}

void DialogueController::SetTextParam(const std::string& text) {
    // An empty text keeps the earlier parameter, which TextAppear puts into every line from then
    // on.
    if (!text.empty()) _param = text;
}

// --- The player -----------------------------------------------------------------------------------------------------

void DialogueController::ClickOnBG() {
    if (_isEnding || !_canTouch) return;
    // One tap while the box comes in shows the whole text: the jump runs TextAppear, and the
    // typing it starts is completed just below. It takes another tap to reach ShowNext.
    if (_appearing) _animator->JumpToEnd(_appearing);  // which begins the typing
    if (_typing.Running()) return _typing.Complete();
    ShowNext();
}

void DialogueController::ClickOnSkip() {
    if (_isEnding) return;
    // There is no line between the end of a blackout and the ShowNext that follows it.
    if (_line)
        ZovuzAD::SendGameEvent("GAME_EVENT_FTE_STORY_SKIP", std::to_string(_chapterId),
                               std::to_string(_line->DialogueId));
    OnDialogueEnd();
}

void DialogueController::OnDialogueEnd() {
    // Both the skip button and running out of lines lead here; the exchange lets only the first of
    // them through.
    if (std::exchange(_isEnding, true)) return;
    if (_autoClose) return CloseDialogue(true);
    std::exchange(_onEnd, nullptr)();
}

void DialogueController::CloseDialogue(bool withEffect) {
    // Set before the closing effect, so that taps and ShowNext do nothing while the window fades.
    // CloseWithEffect comes back here with false to do the actual closing.
    _isEnding = true;
    if (withEffect) return Run(CloseWithEffect());
    CloseWindowWithinUIMgr(true);
    // Runs after the window has closed. The action is taken out first, so it can't be called a
    // second time; without _autoClose the call belongs to OnDialogueEnd.
    if (_autoClose) std::exchange(_onEnd, nullptr)();
}

// --- A line ---------------------------------------------------------------------------------------------------------

void DialogueController::ShowNext() {
    if (_isEnding) return;
    _typing.Kill();
    // Comes before the check for the end, so a last line with BlackOutAfter still goes black.
    // PlayBlackOut clears _line and calls ShowNext again, which then gets past this point.
    if (_line && _line->EffectType == BlackOutAfter) return Run(PlayBlackOut());
    if (_next >= _lines.size()) return OnDialogueEnd();
    // Taken out before the call, so the action runs once and may itself register the next one.
    if (int(_next) == _beforeLineIndex) std::exchange(_beforeLine, nullptr)();

    // Has to be worked out before _line is replaced: a null _line with _next above 0 is the mark
    // that PlayBlackOut leaves.
    bool isFirst = _next == 0, isAfterBlackOut = !isFirst && !_line;
    _line = _lines[_next++];
    CommonEvent::DispatchEvent(EventEnum::OnDialogueContext, _line->ChapterId, _line->DialogueId);
    if (isFirst && !_line->Bgm.empty()) AudioManager::PlayMusic(_line->Bgm);
    _skipButton->SetActive(!_hidesSkip);
    _cover->Host().SetActive(false);
    ShowScene();
    ShowBackgroundFigure();

    // The side of the line before moves into _spokeLeft, for ShowLine to compare. Going from
    // SpeakerPosition 0 to 1 gives _spokeLeft true and _speaksLeft false, so the right box plays
    // its entrance.
    _spokeLeft = std::exchange(_speaksLeft, _line->SpeakerPosition == 0);
    ShowBoxes(_speaksLeft, !_speaksLeft);
    SetTerm(*(_speaksLeft ? _leftBox : _rightBox)->Get<Label>("Name_BG/Name_Label"), _line->ModleName);
    // Otherwise the old text would stand in the new box until TextAppear runs.
    _text->SetText(" ");

    int effect = _line->EffectType;
    // In these cases the stage is built anew, so Prepare puts the speakers in place without a
    // replacement clip.
    bool isNewScene = effect == WhiteIn || effect == Opening || isAfterBlackOut;
    bool leftChanges = _left.Prepare(_line->ModleLeft, _line->LeftAnima, isNewScene);
    bool rightChanges = _right.Prepare(_line->ModleRight, _line->RightAnima, isNewScene);
    // Only logged; the line then goes on like a Normal one.
    if (effect < Normal || effect > Opening) {
        Ferrunkit::DebugUtil::LogError("chapter {0} of the story has the unknown effect {1}", _chapterId, effect);
    }
    if (effect == WhiteIn) return Run(PlayWhiteIn());
    if (effect == Opening) return Run(PlayOpening());
    if (isFirst || isAfterBlackOut) return Appear();
    if (leftChanges || rightChanges) return Run(ReplaceSpeakers(leftChanges, rightChanges));
    ShowLine();
}

// Two pictures, one over the other; one that is missing leaves that of the line before.
void DialogueController::ShowScene() {
    const List<std::string>& names = _line->Background;
    _scene->SetActive(!names.empty());
    _scene->SetLocalScale(1);
    for (size_t i = 0; i < 2; ++i) {
        RawImage& layer = *_scene->Child(i).Get<RawImage>();
        // The second layer stays off when it would repeat the first; names after the second are
        // ignored.
        layer.SetEnabled(i < names.size() && (i == 0 || names[1] != names[0]));
        if (!layer.Enabled()) continue;
        // A name with a slash counts as a full path, a bare one is looked up in the folder of
        // dialogue backgrounds.
        std::string folder = names[i].find_first_of("/\\") == std::string::npos ? "Textures/DialoguesMapsBG/" : "";
        if (auto picture = Content::Instance().FindTexture(folder + names[i])) layer.Picture = picture;
    }
}

void DialogueController::ShowBackgroundFigure() {
    if (_line->BackgroundOssa.empty()) return _backgroundFigure->Host().SetActive(false);
    // Without an animation, or when the figure can't be loaded, the method returns early and the
    // figure of the line before stays as it was.
    FigurePtr figure =
        _line->BackgroundOssaAnima.empty() ? nullptr : DialoguePortrait::LoadFigure(_line->BackgroundOssa);
    if (!figure) return;
    _backgroundFigure->Host().SetActive(true);
    _backgroundFigure->SetFigure(figure);
    _backgroundFigure->Play(_line->BackgroundOssaAnima, false);
    _backgroundFigure->SetAlpha(0);
    Tween::Fade(*_backgroundFigure, 1, 0.2f);
}

void DialogueController::ShowBoxes(bool left, bool right) {
    _leftBox->SetActive(left);
    _rightBox->SetActive(right);
}

// The whole stage comes in.
void DialogueController::Appear() {
    // ShowNext has already set the boxes and the button, but PlayWhiteIn and PlayOpening hide them
    // again before they get here.
    ShowBoxes(_speaksLeft, !_speaksLeft);
    _skipButton->SetActive(!_hidesSkip);
    for (Node& bar : {std::ref(*_topBar), std::ref(*_bottomBar)}) Tween::MoveAnchored(bar, {}, BarSeconds, {0, 1});
    PlayBoxIn(_speaksLeft ? "Dialogues_L_appear" : "Dialogues_R_appear");
    PlayVoiceAndFigures();
}

void DialogueController::ShowLine() {
    // The box is already there when the same side goes on speaking, so the text starts at once;
    // otherwise it waits for the entrance clip.
    if (_speaksLeft == _spokeLeft) {
        _animator->Play(_speaksLeft ? "Dialogues_Left_normal" : "Dialogues_Right_normal");
        TextAppear();
    } else {
        PlayBoxIn(_speaksLeft ? "Dialogues_Left_appear" : "Dialogues_Right_appear");
    }
    PlayVoiceAndFigures();
}

void DialogueController::PlayBoxIn(const char* state) {
    // Tells ClickOnBG which clip to jump to. It is set before Play, so that the clearing in
    // TextAppear comes after it.
    _appearing = state;
    _animator->Play(state, {this, &DialogueController::TextAppear});
}

void DialogueController::PlayVoiceAndFigures() {
    _left.Play(_line->LeftAnima);
    _right.Play(_line->RightAnima);
    if (!_line->Audio.empty()) AudioManager::PlaySound(_line->Audio);
}

void DialogueController::TextAppear() {
    constexpr float TypingSeconds = 1;
    _appearing = nullptr;
    std::string text = _param.empty() ? Localized(_line->DialogueText) : Localized(_line->DialogueText, _param);
    _typing = Tween::Write(*_text, text, TypingSeconds).SetEase(Ease::Linear);
}

// --- Effects --------------------------------------------------------------------------------------------------------

void DialogueController::ResetPos() {
    // Stops the old text from being written on, and clearing _appearing keeps a tap from jumping
    // to a clip that no longer plays.
    _typing.Kill();
    _appearing = nullptr;
    ShowBoxes(false, false);
    _animator->Play("Dialogues_Init");
    _scene->SetAnchoredPosition({});
    _topBar->SetAnchoredPosition({0, TopBarAway});
    _bottomBar->SetAnchoredPosition({0, BottomBarAway});
}

// One at a time.
void DialogueController::Run(Routine effect) {
    _effect.Stop();
    _effect = StartRoutine(std::move(effect));
}

void DialogueController::Cover(Color color) {
    // A fade left over from an earlier effect would go on changing the new tint.
    Tween::KillAll(*_cover);
    _cover->Tint = color;
    _cover->Host().SetActive(true);
}

Routine DialogueController::ReplaceSpeakers(bool left, bool right) {
    Cover(ClearBlack);
    // Starts at 2 when both sides change and at 1 for one side; each finished clip takes one off.
    // It is shared because a callback may still come after Run has stopped this routine and its
    // locals are gone.
    auto waiting = std::make_shared<int>(left + right);
    if (left) _left.Replace([waiting] { --*waiting; });
    if (right) _right.Replace([waiting] { --*waiting; });
    co_await Until([&] { return *waiting == 0; });
    _cover->Host().SetActive(false);
    ShowLine();
}

Routine DialogueController::Disappear() {
    _typing.Kill();
    _appearing = nullptr;
    _skipButton->SetActive(false);
    if (_backgroundFigure->IsActive()) _backgroundFigure->Play("disappear", false);
    // A blackout on the last line is followed by CloseWithEffect, which comes through here again;
    // the clip isn't played twice then.
    bool isOnStage = _animator->State() != "Dialogues_Init" && _animator->State() != "Dialogues_disappear";
    if (isOnStage) _animator->Play("Dialogues_disappear");
    Tween::MoveAnchored(*_bottomBar, {0, BottomBarAway}, BarSeconds);
    Tween::MoveAnchored(*_topBar, {0, TopBarAway}, BarSeconds);
    co_await Seconds(BarSeconds);
}

Routine DialogueController::PlayWhiteIn() {
    _skipButton->SetActive(false);
    ResetPos();
    Cover({});
    co_await Tween::Fade(*_cover, 0, 1.5f).Ended();
    _cover->Host().SetActive(false);
    Appear();
}

// From the roof, where the sun breaks through, down to the whole scene.
Routine DialogueController::PlayOpening() {
    _skipButton->SetActive(false);
    ResetPos();
    Cover({});
    _scene->SetAnchoredPosition({0, -382});
    _scene->SetLocalScale({2, 2, 1});
    // The cover stays active after it has faded, so taps are held off for the whole opening: 1.5 +
    // 2 + 3 + 3 = 9.5 seconds.
    co_await Tween::Fade(*_cover, 0, 1.5f).Ended();
    co_await Tween::MoveAnchored(*_scene, {0, -216}, 2).Ended();
    AudioManager::PlaySound("sfx_room_decor_selectedwall");
    EffectManager::Instance().PlayEffect("vfx_Sunshine_001", EffectManager::Instance().EffectRoot(), 3);
    co_await Seconds(3);
    Tween::MoveAnchored(*_scene, {}, 3);
    // The move above isn't awaited, but it takes the same 3 seconds as this scaling.
    co_await Tween::Scale(*_scene, 1, 3).Ended();
    _cover->Host().SetActive(false);
    Appear();
}

Routine DialogueController::PlayBlackOut() {
    Cover(ClearBlack);
    co_await Disappear();
    _text->SetText(" ");
    ShowBoxes(false, false);
    Tween::Scale(*_scene, 1.8f, 1);
    // Together with the 0.5 seconds of Disappear and the delay this makes 2 seconds. The enlarged
    // scene is set back to 1 by ShowScene on the next line.
    co_await Tween::Fade(*_cover, 1, 1).SetDelay(0.5f).Ended();
    _line = nullptr;
    // Not called directly, because Run stops _effect, and that is still this routine.
    Tween::Call(0, {this, &DialogueController::ShowNext});  // which may run the next effect
}

Routine DialogueController::CloseWithEffect() {
    Tween::Fade(Host().GetOrAdd<CanvasGroup>(), 0, BarSeconds).SetEase(Ease::InQuad);
    co_await Disappear();
    CloseDialogue(false);
}
