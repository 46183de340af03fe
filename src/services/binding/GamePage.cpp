/*
 * Gives the OK and the close button the same work: a click sound, then closing.
 */
#include "services/binding/GamePage.h"

WINDOW_CLASS_AT(GamePage, GamePage::Path)

void GamePage::PrivateAwake() {
    for (const char* button : {"Root/OKButton", "Root/BGGroup/CloseButton"}) {
        OnClick(button, [this] {
            PlayClickSound();
            Dismiss();
        });
    }
}
