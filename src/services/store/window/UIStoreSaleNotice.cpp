/*
 * Announces a running sale with a countdown and leads to the shop. Opening asks the catalogue for
 * the sale and closes again at once when there is none; after that Tick rewrites the time left
 * until the player closes the window or goes to the shop.
 */
#include "services/store/window/UIStoreSaleNotice.h"

#include "app/util/TimeUtils.h"
#include "engine/ui/Graphic.h"
#include "meta/levelui/LevelDialog.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"
#include "services/store/catalogue/Catalogue.h"
#include "services/store/window/UIStore.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

namespace Store {

WINDOW_CLASS_AT(UIStoreSaleNotice, UIStoreSaleNotice::Path)

void UIStoreSaleNotice::Open() { UIManager::Instance().OpenWindow<UIStoreSaleNotice>(Path, UIWindowType::PopupTip); }

void UIStoreSaleNotice::PrivateAwake() {
    _root = FindObj("Root");
    _timer = GetItem<Label>("Root/FGGroup/TimeGroup/TimeText");
    BindClick("Root/BGGroup/CloseButton", {this, &UIStoreSaleNotice::OnClickClose}, nullptr, false);
    BindClick("Root/FGGroup/FirstButton", {this, &UIStoreSaleNotice::OnClickGo}, nullptr, false);
}

void UIStoreSaleNotice::OnOpenWindow(const Args&) {
    _sale = Model::Instance().GetDiscountOne();
    if (!_sale) return CloseWindowWithinUIMgr(true);
    ZovuzAD::SendGameEvent("GAME_EVENT_SALE_EVENT_POP", std::to_string(Save::Common().AdsPredictUserGroup));
    CommonUtils::TweenOpen(_root);
    // Writes the time right away, so the layout's placeholder isn't seen.
    Tick(0);
}

void UIStoreSaleNotice::Tick(float) {
    if (!_sale) return;
    int64_t left = int64_t(_sale->EndTime) - Ferrunkit::Utils::GetTimeStamp();
    // After the end the difference is negative, and the last text stays in place of a negative
    // time.
    if (left >= 0) _timer->SetText(CommonUtils::FormatLongToTimeStr(left));
}

void UIStoreSaleNotice::OnClickClose(Node& button) {
    // The closing animation takes a while, and a second press during it would start another.
    button.Get<Button>()->SetEnabled(false);
    PlayCancelSound();
    CommonUtils::TweenClose(_root, {this, [this] { CloseWindowWithinUIMgr(true); }});
}

void UIStoreSaleNotice::OnClickGo() {
    PlayClickSound();
    ZovuzAD::SendGameEvent("GAME_EVENT_SALE_GOTOSHOP_CLICK");
    UIStore::Open(true);
    CloseWindowWithinUIMgr(true);
}

}  // namespace Store
