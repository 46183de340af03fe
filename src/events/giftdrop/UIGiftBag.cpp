/*
 * Fills the cells of the bundle window from the bundle table and sells what is in them. Bind
 * matches rows to cells by id, and each cell then looks after itself: SetData draws what does not
 * change, and ShowButton keeps switching between the price and the wait. A tap asks the model
 * again before it buys.
 */
#include "events/giftdrop/UIGiftBag.h"

#include "app/core/DebugUtil.h"
#include "config/hub/StoreModules.h"
#include "engine/motion/Tween.h"
#include "events/giftdrop/ItemCells.h"
#include "events/giftdrop/Model.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace ChristmasCarnival {

WINDOW_CLASS_AT(UIGiftBag, UIGiftBag::Path)

// One bundle: what is in it, and its price, or else when it can be had again.
class GiftBagCell : public Component {
public:
    void SetData(Row<Config::BundleConfig> rule);

private:
    void ShowButton();
    void OnTap();

    Row<Config::BundleConfig> _rule;
    Row<Bundle> _bundle;
};

void GiftBagCell::SetData(Row<Config::BundleConfig> rule) {
    constexpr float refreshSeconds = 0.25f;
    _rule = std::move(rule);
    _bundle = Model::GetBundle(_rule->Bundle);
    // A row whose bundle is unknown leaves its cell hidden, and neither the button nor the timer
    // below is set up. ShowButton relies on this, as it uses the bundle without a test.
    Host().SetActive(bool(_bundle));
    if (!_bundle) return Ferrunkit::DebugUtil::Log("圣诞节礼包信息丢失！");

    ShowItems(*Host().Find("Commodities"), Rewards::Of(_bundle->Items, _bundle->ItemsCount));
    Host().Find("Magnet")->SetActive(_rule->Magnet);
    // The tag is shown for neither 0 nor 100.
    Host().Find("Discount")->SetActive(_bundle->Discount != 0 && _bundle->Discount != 100);
    Host().Get<Label>("Discount/Count")->SetText(Localized("UI_shop_tag_discount", _bundle->Discount));
    Host().Get<Label>("BuyButton/Text")->SetText(Model::GetBundlePrice(_bundle->Id));
    CommonUtils::AddClickListener(Host().Get<Button>("BuyButton"), {this, &GiftBagCell::OnTap});
    // Called once directly, so the button is right from the start and not only after the first
    // quarter of a second.
    ShowButton();
    Tween::Repeat(refreshSeconds, refreshSeconds, {this, &GiftBagCell::ShowButton}).SetOwner(this);
}

void GiftBagCell::ShowButton() {
    const Model& model = Model::Instance();
    if (!model.Entity()) return;
    bool canBuy = model.BundleCanBuy(_bundle->Id);
    Host().Find("BuyButton")->SetActive(canBuy);
    Host().Find("Bought")->SetActive(!canBuy);
    if (canBuy) return;
    std::string wait = CommonUtils::FormatLongToTimeStr(model.GetBundleNextValidLeftTime(_bundle->Id));
    // Only a daily limit has a wait worth counting down; the other limits show a fixed text.
    Host()
        .Get<Label>("Bought/Text")
        ->SetText(_rule->LimitType == Model::PerDay ? wait : Localized("UI_Christmas_GiftGet"));
}

void GiftBagCell::OnTap() {
    Model& model = Model::Instance();
    PlayClickSound();
    // What the button shows can be a quarter of a second old, so both conditions are asked again
    // at the tap.
    if (model.IsActivityActive() && model.BundleCanBuy(_bundle->Id)) model.BuyBundle(_bundle->Id);
    ShowButton();
}

UIGiftBag::UIGiftBag() : EventWindow(Model::Instance()) {}

void UIGiftBag::Open() {
    Model::Instance().Open<UIGiftBag>(Path, UIWindowType::Normal);
    Model::SendUIShowBI("gift");
}

Ref<UIGiftBag> UIGiftBag::Get() { return UIManager::Instance().GetUIWindow<UIGiftBag>(Path); }
void UIGiftBag::Close() { UIManager::Instance().CloseWindow(Path, true); }

void UIGiftBag::Bind() {
    Node& cells = *FindObj("Root/Content");
    // All cells start hidden, so those without a row in the table never show.
    for (const Ref<Node>& cell : cells.Children()) cell->SetActive(false);
    for (const auto& rule : Model::Tables().BundleConfigList) {
        Ref<Node> cell = FindObj(std::to_string(rule->Id), &cells);
        if (!cell) continue;
        cell->Add<GiftBagCell>().SetData(rule);
        // Ends as the last visible cell in table order, which GetGuideCellRect uses; it stays null
        // if no cell is shown.
        if (cell->IsOn()) _lastCell = cell;
    }
}

}  // namespace ChristmasCarnival
