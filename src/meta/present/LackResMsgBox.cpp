#include "player/wallet/UserData.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"

using Gameplay::UserData;

void UIInterface::ShowLackResMsgBox(int resourceId, Action onClose) {
    bool isShown = resourceId == UserData::Star || resourceId == UserData::Diamond;
    ShowMsgBoxWithTexture(
        {.title = Localized("UI_HOME_LACKCOINS_Title"),
         .content = Localized("UI_HOME_LACKCOINS_Content"),
         .txtOk = Localized("UI_HOME_LACKCOINS_BUTTON_StartColoring"),
         .onButtonOk = onClose,
         .onButtonCancel = onClose,
         .atlasName = isShown ? "NormalAtlas" : "",
         .imgName = resourceId == UserData::Star ? "ui_home_icon_pinkstar" : "ui_home_icon_coingroup_2"});
}
