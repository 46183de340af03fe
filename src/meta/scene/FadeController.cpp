/*
 * Tweens the alpha of the image on the root canvas's "Fade" node, which gets this component on
 * first use. Show leaves the node on; Hide switches it off before it calls onDone.
 */
#include "meta/scene/FadeController.h"

#include "engine/ui/Graphic.h"
#include "ui/window/UIRoot.h"

FadeController& FadeController::Instance() {
    return UIRoot::Instance().mRootCanvas->Host().Find("Fade")->GetOrAdd<FadeController>();
}

Tween FadeController::Fade(float from, float to, float seconds) {
    Image& sheet = *GetComponent<Image>();
    // An older fade would go on writing the same alpha against the new one.
    Tween::KillAll(sheet);
    sheet.SetAlpha(from);
    return Tween::Fade(sheet, to, seconds);
}

void FadeController::Show(float seconds, Action onDone) {
    Host().SetActive(true);
    Fade(0, 1, seconds).OnComplete(std::move(onDone));
}

void FadeController::Hide(float seconds, Action onDone) {
    if (!Host().IsOn()) return onDone();
    auto end = [this, onDone] {
        Host().SetActive(false);
        onDone();
    };
    Fade(1, 0, seconds).OnComplete({this, end});
}
