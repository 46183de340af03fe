/*
 * Fills a window with the player's balance of five items against the amount each one needs, and
 * reports where it was opened from. Open passes the source on as the window's argument. The
 * numbers are read once in PrivateAwake, while OnOpenWindow starts the tween and sends the event.
 */
#include "meta/present/tips/UIPropsDescriptionController.h"

#include "engine/data/Format.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

// Each name is also that of a node in the window's scroll list, so the two have to match.
static const std::pair<int, const char*> s_props[] = {
    {801, "prop_rocket"}, {802, "prop_clock"}, {803, "prop_double"}, {804, "prop_lollipop"}, {805, "prop_broom"},
};

static const char* const s_path = "UIPropsDescription/UINotice";
WINDOW_CLASS_AT(UIPropsDescriptionController, s_path)

void UIPropsDescriptionController::PrivateAwake() {
    BindClick("Root/BtnClose", {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
    for (auto& [id, name] : s_props) {
        auto item = HotelItemModel::GetItemConfigByID(id);
        auto place = FindObj(std::string("Root/Scroll View/Viewport/Content/") + name + "/ItemBg/BG2");
        // An item without a config or a place in the layout is skipped, and the others are still
        // filled.
        if (!item || !place) continue;
        int balance = HotelItemModel::Instance().ItemNumber(id), amount = item->CompositeAmount;
        // 3 of 10 fill the bar to 0.3; as whole numbers they would give 0. An amount of 0 leaves
        // it empty instead of dividing by it.
        place->Get<Slider>("Exp")->SetValue(amount > 0 ? float(balance) / float(amount) : 0);
        place->Get<Label>("Text")->SetText(Format("{0}/{1}", balance, amount));
    }
}

void UIPropsDescriptionController::OnOpenWindow(const Args& args) {
    CommonUtils::TweenOpen(FindObj("Root"));
    // An opening without an argument sends no event.
    if (!args.Empty()) ZovuzAD::SendGameEvent("GAME_EVENT_POP_SHOW", Format("{0}", args));
}

void UIPropsDescriptionController::Open(const std::string& from) {
    UIManager::Instance().OpenWindow<UIPropsDescriptionController>(s_path, UIWindowType::PopupTip, {from});
}
