/*
 * Lists four kinds of booster fragment, each with its picture, name, description and a bar of how
 * many are held against the number needed for one item. The cells are filled on each opening from
 * the player's current amounts, and a tap on the root closes the window.
 */
#include "meta/decoration/windows/UIFragmentCollectBubbleController.h"

#include "engine/data/Format.h"
#include "meta/present/UIItemData.h"
#include "player/wallet/ItemFragmentSubSystem.h"
#include "player/wallet/UserData.h"
#include "ui/widgets/UIProgress.h"

WINDOW_CLASS(UIFragmentCollectBubbleController)

void UIFragmentCollectBubbleController::PrivateAwake() {
    BindClick("Root", [this](Node&) { CloseWindowWithinUIMgr(true); });
}

void UIFragmentCollectBubbleController::OnOpenWindow(const Args&) {
    using Gameplay::UserData;
    int index = 0;
    // The order matters: the first id fills UIFragmentBoostCell0, the fourth UIFragmentBoostCell3.
    for (int id : {UserData::fragment_double_price, UserData::fragment_combo_twister, UserData::fragment_instant_cook,
                   UserData::fragment_ultra_cooker}) {
        Node& cell = *GetItem(Format("Root/BoostContent/UIFragmentBoostCell{0}", index++));
        bool hasOwnPicture = bool(UserData::GetResourceIcon(id));
        UIItemData(cell, "Root/Icon", "Root/Board/NameText")
            .SetData({id, 0}, UIItemData::ValueTextFormat::OnlyNumber, hasOwnPicture, false);
        cell.Get<Label>("Root/Board/DescText")->SetText(UserData::GetResourceDesc(id));
        UIProgress(cell, "Root/Board/Slider", "Root/Board/Slider/Fill Area/Number")
            .SetData(UserData::GetRes(id), ItemFragmentSubSystem::Instance().GetFragment2ItemCost(id));
    }
}
