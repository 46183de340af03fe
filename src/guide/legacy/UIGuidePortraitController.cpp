/*
 * The window for one guide row: on opening it hands the row to the mask, sets arrows at the
 * flagged targets and places the speaker. While it is open, a click on the background may finish
 * the guide, and the loss of the first target cancels it. Both go through GuideSubSystem, which
 * closes the window.
 */
#include "guide/legacy/Arrow.h"
#include "guide/legacy/GuideSubSystem.h"
#include "guide/legacy/TutorialMask.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/PointerListeners.h"
#include "ui/window/UIRoot.h"

namespace {

// Shows a row of GuideSubSystem, which it is opened with: the mask, arrows, and what the speaker says.
class UIGuidePortraitController : public UIWindowController {
    void PrivateAwake() override {
        isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
        // OnOpenWindow uses the mask, so it has to be there before a row is shown.
        _holedScreen = Host().Add<TutorialMask>();
        PaneloClickListener::Get(Host()).onClick = {this, &UIGuidePortraitController::OnClickBackground};
    }

    void OnOpenWindow(const Args& args) override {
        _config = args.Get<Row<TableGuide>>(0);
        if (!_config) return;
        _holedScreen->SetConfig(*_config);
        ShowArrows();
        ShowSpeaker();
    }

    // One whose target has gone would leave no way out.
    void Tick(float) override {
        if (_config && !EndsByAnyClick() && !GuideSubSystem::Instance().GetTarget(*_config, 0)) {
            // Cancelled, not finished, so the guide isn't marked and can come again.
            GuideSubSystem::Instance().CancelCurrent();
        }
    }

    void ShowArrows() {
        using enum Arrow::Side;
        constexpr Arrow::Side sides[] = {Left, Right, Above, Below};
        // arrowPos 0 to 3 means left, right, above, below, which isn't the order of Side. A
        // negative number becomes a huge size_t and so gives None too.
        Arrow::Side side = size_t(_config->arrowPos) < std::size(sides) ? sides[_config->arrowPos] : None;
        Ref<Node> arrows = FindObj("TARGET_ARROW_ROOT");
        arrows->DestroyChildren();
        for (size_t i = 0; i < _config->handsGuide.size(); ++i) {
            Ref<Node> target = GuideSubSystem::Instance().GetTarget(*_config, i);
            // Entries of handsGuide share their index with the targets; one beyond the last target
            // finds null and gets no arrow.
            if (target && _config->handsGuide[i] == 1) arrows->AddChild("Arrow").Add<Arrow>().SetTarget(target, side);
        }
    }

    // Above a target in the lower half of the screen, else below it.
    void ShowSpeaker() {
        constexpr float topMargin = 60;
        Ref<Node> speaker = FindObj("UIGuideNPC");
        speaker->SetActive(!_config->textGuide.empty());
        SetTerm(*GetItem<Label>("UIGuideNPC/BgImage/Text"), _config->textGuide);
        if (!_config->npcName.empty()) {
            UIUtils::SetAtlasImage(GetItem<Image>("UIGuideNPC/BgImage/NPCAvater/AvatarImage"), "GuideAtlas",
                                   _config->npcName);
        }
        float y = 0;
        if (Ref<Node> target = GuideSubSystem::Instance().GetTarget(*_config, 0)) {
            y = Host().ToLocal(target->Position()).Y;
            // With a target at -200, a radius of 60 and a speaker 150 high, y is -200 + 210 = 10.
            // Without a target it stays 0.
            y += (y < 0 ? 1.f : -1.f) * (_holedScreen->GetRadius() + speaker->Size().Y);
        }
        speaker->SetAnchoredPosition({0, y});
        UIRoot::Instance().FitUIPos(speaker, topMargin);
    }

    // In both cases the mask keeps every touch, as no target is near when there are none, so a
    // click anywhere has to end the guide.
    bool EndsByAnyClick() const { return _config->blockAll || _config->targetTypes.empty(); }

    void OnClickBackground() {
        // Without a row the click still closes the window, since FinishCurrent begins with
        // CancelCurrent.
        if (!_config || EndsByAnyClick()) GuideSubSystem::Instance().FinishCurrent();
    }

    Ref<TutorialMask> _holedScreen;
    Row<TableGuide> _config;
};
WINDOW_CLASS(UIGuidePortraitController)

}  // namespace
