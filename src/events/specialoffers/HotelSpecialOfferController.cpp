/*
 * Shows an offer in a popup and starts its purchase. OnOpenWindow takes the bundle from the
 * arguments and fills in texts and rewards once; after that Tick refreshes just the clock. The
 * purchase itself is left to the model, and its success comes back as a pay event with the
 * bundle's id. OnPay then hides the panel at once but dismisses the window later.
 */
#include "app/buses/EventEnum.h"
#include "engine/ui/Graphic.h"
#include "events/specialoffers/HotelSpecialOfferButtonController.h"
#include "events/specialoffers/SpecialOfferModel.h"
#include "level/ClientMgr.h"
#include "level/facts/GameBIManager.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelPlayerModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/StoreModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UINameConst.h"

namespace SpecialOffer {
namespace {

// A bundle's contents, price and time, for every type of offer. It stays open when the time is up, but sells no more.
class HotelSpecialOfferController : public LevelDialog {
    using Self = HotelSpecialOfferController;

    std::vector<std::string> TaskCheckNameList() const override { return {CheckSpecialPack}; }

    void PrivateAwake() override {
        _timeText = GetItem<Label>("Root/Text");
        OnClick("Root/close", {this, &Self::OnClickClose});
        OnClick("Root/Button", {this, &Self::OnClickBuy});
        AddEvent(EventEnum::HOTEL_SPECIALOFFER_PAY, {this, &Self::OnPay});
        AddEvent(EventEnum::HOTEL_SPECIALOFFER_CLOSEALL, {this, &Self::OnReceiveClose});
    }

    void OnOpenWindow(const Args& args) override {
        _specialOffer = args.Get<SharedBundle>(0);
        // Without a bundle the window goes before a label is filled. The clock and the pay handler
        // test for null too, as both can run on their own.
        if (!_specialOffer) return DismissNow();
        const Row<BundleRow>& bundle = _specialOffer->Bundle;
        GetItem<Label>("Root/Title/Text")->SetText(Localized(bundle->Title));
        GetItem<Label>("Root/DescribeText/Text")->SetText(Localized(bundle->Desc));
        GetItem<Label>("Root/discount/Text")->SetText(bundle->Discount);
        GetItem<Label>("Root/Button/Text")->SetText(Model::GetCurrentPrice(bundle));
        HotelPlayerModel::Instance().SetNoAdActive(Host(), "Root/Button/NoAdsIcon");
        ShowRewards(Rewards::Of(bundle->RewardItemList, bundle->RewardItemCountList));
        ShowTime();
        Appear();
    }

    void Tick(float) override { ShowTime(); }

    void ShowRewards(const Rewards::Items& items) {
        for (const Ref<Node>& slot : FindObj("Root/goods")->Children()) {
            // The index test has to come first, since it guards the access to items. With 3 items
            // and 5 slots, slots 3 and 4 are switched off, as is a slot whose item has no
            // configuration.
            slot->SetActive(slot->Index() < items.size() && HotelItemModel::GetItemConfigByID(items[slot->Index()].Id));
            if (!slot->IsOn()) continue;
            auto [id, count] = items[slot->Index()];
            slot->Get<Image>("Image")->SetSprite(HotelItemModel::GetItemSprite(id));
            slot->Get<Label>("Text")->SetText(CommonUtils::GetItemText(id, count));
        }
    }

    void ShowTime() {
        int64_t left = _specialOffer ? _specialOffer->RemainingTime() : 0;
        // The text is set only when the whole second changes: 3,500 ms stores 3 and writes, 3,400
        // ms finds 3 again and skips. At 0 or NoLimit the label keeps its last text.
        if (left > 0 && std::exchange(_leftSeconds, left / 1000) != left / 1000) _timeText->SetText(ClockText(left));
    }

    void Report(const char* ofStarterPack, const char* ofOthers) const {
        SpecialOfferType type = _specialOffer->OfferType();
        // A bundle without a chain has the type None and sends no report.
        if (type == SpecialOfferType::None) return;
        ZovuzAD::SendGameEvent(type == SpecialOfferType::NewPlayer ? ofStarterPack : ofOthers);
    }

    void OnClickBuy() {
        // Sent before the online check, so it counts taps on the button, not completed sales.
        Report("GAME_EVENT_STARTER_PACK_PURCHASE", "GAME_EVENT_WINNER_PACK_PURCHASE");
        GameBIManager::Instance().SendOneTimeBI("GAME_EVENT_FIRST_RECHARGE",
                                                std::to_string(ClientMgr::Instance().MaxLevel()));
        PlayClickSound();
        if (StoreModel::CheckOnlineForOffer()) Model::Purchase(_specialOffer);
    }

    void OnClickClose() {
        Report("GAME_EVENT_STARTER_PACK_CLOSE", "GAME_EVENT_WINNER_PACK_CLOSE");
        PlayCancelSound();
        Dismiss();
    }

    // Unseen, it keeps the next popup waiting until the rewards have landed.
    void OnPay(const BaseEvent& event) {
        // The event reaches every open offer window, so the id picks out the one whose bundle was
        // paid for.
        if (IsClosing() || !_specialOffer || event.Get<int>() != _specialOffer->Bundle->Id) return;
        EnableMask(true);
        CommonUtils::TweenClose(FindObj("Root"), {this, &Self::HidePanel}, true);
        // The dismissal hangs on the end of the reward flight, not on that of the closing tween,
        // so the window outlives its visible panel.
        EffectManager::Instance().SetEndCallback(RewardFlight().Seconds, {this, [this] { DismissNow(); }});
    }

    void HidePanel() {
        GetItem<Graphic>("Shade")->Tint.A = 0;
        FindObj("Root")->SetActive(false);
    }

    void OnReceiveClose(const BaseEvent&) { Dismiss(); }

    // A shared owner: the bundle can still be read here after its chain has let go of it.
    SharedBundle _specialOffer;
    Ref<Label> _timeText;
    int64_t _leftSeconds = 0;
};

WINDOW_CLASS(HotelSpecialOfferController)
WINDOW_CLASS_AT(HotelSpecialOfferController, UINameConst::StarterOfferUI)
WINDOW_CLASS_AT(HotelSpecialOfferController, UINameConst::OtherSpecialOfferUI)

}  // namespace
}  // namespace SpecialOffer
