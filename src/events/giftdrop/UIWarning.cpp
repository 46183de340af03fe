/*
 * Asks the player whether to leave the level and lose the picked gifts. Two callbacks come in
 * through Open, and Answer runs the chosen one.
 */
#include "events/giftdrop/UIWarning.h"

#include "events/giftdrop/ItemCells.h"
#include "events/giftdrop/Model.h"

namespace ChristmasCarnival {

void UIWarning::Open(Action quit, Action goOn) {
    // If the window can't open, the level goes on at once, so the caller isn't left waiting.
    if (!Model::Instance().Open<UIWarning>(Path, UIWindowType::PopupTip, quit, goOn)) goOn();
}

void UIWarning::Bind() {
    OnClick("Root/BottomGroup/Quit", [this] { Answer(_quit); });
    OnClick("Root/BottomGroup/Continue", {this, &UIWarning::OnClose});
}

void UIWarning::Show(const Args& args) {
    // Index 0 holds the window type given in Open, so the callbacks start at 1.
    _quit = args.Get<Action>(1);
    _goOn = args.Get<Action>(2);
    ShowItems(*FindObj("Root/Items"), PickedGifts());
}

// Takes the callback by value, so the answer doesn't depend on the window's own fields once
// Dismiss has run.
void UIWarning::Answer(Action answer) {
    PlayClickSound();
    Dismiss();
    answer();
}

}  // namespace ChristmasCarnival
