#pragma once
#include "ui/window/UIWindow.h"

// The base of the dialogs around a level: a panel "Root" that springs up over a "Shade". Once it has begun to close it
// takes no more clicks, so that nothing is paid or left twice.
class LevelDialog : public UIWindow {
public:
    bool IsClosing() const { return _isClosing; }
    void OpenAsTab();  // of another window, which the manager knows in its place

protected:
    void Appear(Action onDone = nullptr);
    void Dismiss(Action beforeClose = nullptr);  // it disappears, and is destroyed
    virtual void Disappear(Action onDone);       // with a last bounce
    void DismissNow();
    void ApplyTheme();                                        // of the map, to "Root/BGGroup"
    Ref<Node> OnClick(std::string_view path, Action action);  // the action plays its own sound

private:
    bool _isClosing = false;
};

// What the buttons of these windows sound like.
void PlayClickSound();
void PlayCancelSound();
