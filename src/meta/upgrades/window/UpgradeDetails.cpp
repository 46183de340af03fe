/*
 * Fills the details panel for one facility from its config row and, once it is unlocked, its
 * upgrade item. Show picks the state, switches the matching groups on and fills them. While a
 * delivery runs, RefrshDeliveryTime can be called again by itself to renew the bars, the time and
 * the price without redrawing the rest. The attribute rows are made once and reused for every
 * facility.
 */
#include "meta/upgrades/window/UpgradeDetails.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Layout.h"
#include "level/ClientMgr.h"
#include "meta/upgrades/window/UpgradeAttributes.h"
#include "meta/upgrades/window/UpgradeCells.h"
#include "player/HotelUtils.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "services/ads/AdLogicManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

static bool DeliversByAir() { return ClientMgr::Instance().UpgradeModel->IsUnLockUpgradeAcceleratePack(); }

// The rows are made in advance and start hidden, because a hidden row is what ShowAttributes takes
// for a free one.
static std::vector<Ref<UIUpgradeAttrItem>> MakeAttributeRows(const char* path, Node& parent) {
    constexpr int rowsOfAKind = 3;
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    std::vector<Ref<UIUpgradeAttrItem>> rows;
    for (int i = 0; i < rowsOfAKind; ++i) {
        rows.push_back(source->MakeIn(parent).Add<UIUpgradeAttrItem>());
        rows.back()->Hide();
    }
    return rows;
}

void UpgradeDetails::OnCreate() {
    Node& group = *Host().Find("UpgradeDetailGroup");
    _otherRows = MakeAttributeRows("UI/TarvikUI/UpgradeUp/HotelUpgradeUpRight", group);
    _workTimeRows = MakeAttributeRows("UI/TarvikUI/UpgradeUp/HotelUpgradeUpLeft", group);
}

void UpgradeDetails::Write(std::string_view path, std::string text) {
    Host().Get<Label>(path)->SetText(std::move(text));
}

void UpgradeDetails::Show(int facilityId) {
    const HotelUpgradeModel& model = *ClientMgr::Instance().UpgradeModel;
    auto row = model.GetConfigByID(facilityId);
    // Leaves the panel as it was, still showing the facility before.
    if (!row) return Ferrunkit::DebugUtil::LogError("数据异常{0}", facilityId);
    auto item = model.GetUpgradeItemByID(facilityId);
    // Exactly one of four states holds: locked (no item), at the top level, delivering or ready.
    // The top level wins over a delivery, and it needs no branch below, as there is nothing to pay
    // or wait for.
    bool isMax = item && item->IsMax(), isDelivering = item && !isMax && item->IsUpgrading();
    bool isReady = item && !isMax && !isDelivering;

    ShowLooks(*row, !item, isMax);
    ShowAttributes(facilityId, isMax);
    Switch("LockText", !item);
    Switch("FiniShText", isMax);
    Switch("Delivering", isDelivering);
    Switch("SpeedUpGroup", isDelivering);
    Switch("DeliveryNote", isReady);
    Switch("UpgradeButton", isReady);
    if (!item) {
        Ferrunkit::DebugUtil::Log("未解锁");
        Write("LockText", Localized("UI_common_unlock_level", HotelUtils::GetLevelCntByLevelId(row->UnlockLevelId)));
    } else if (isDelivering) {
        ShowVehicle("Delivering/ProgressbarCar/Fill Area/Fill");
        // Asks with analytics, once for each Show. The refresh that follows asks again without, so
        // the repeated calls from the window's tick are not reported.
        ShowAdvertButton();
        RefrshDeliveryTime(*item);
    } else if (isReady) {
        ShowDeliveryNote(*row);
        ShowPrice(*row);
    }
}

void UpgradeDetails::ShowLooks(const HotelUpgradeConfig& row, bool isLocked, bool isMax) {
    const HotelUpgradeModel& model = *ClientMgr::Instance().UpgradeModel;
    SetTerm(*Host().Get<Label>("NameText"), row.Name);
    SetTerm(*Host().Get<Label>("DescriptionText"), row.Desc);
    ShowLevelPips(*Host().Find("ItemBackground"), row.Level, model.GetMaxConfig(row.ItemId)->Level);
    Image& picture = *Host().Get<Image>("ItemBackground/ItemImage");
    picture.SetSprite(HotelUtils::GetMapSprite(row.Demonstration));
    picture.Grey = isLocked;

    // A locked facility or one at its top level gets no preview. Otherwise the small picture
    // appears only if the next level changes the look.
    auto next = isLocked || isMax ? nullptr : model.GetNextConfigByID(row.ItemId);
    bool willLookNew = next && next->Demonstration != row.Demonstration;
    Switch("ItemBackground/Next", willLookNew);
    if (!willLookNew) return;
    Host().Get<Image>("ItemBackground/Next/Picture")->SetSprite(HotelUtils::GetMapSprite(next->Demonstration));
}

// Hides all rows and then gives each attribute the first hidden row of its kind. Refresh turns
// that row on, so the next attribute passes it over. A fourth attribute of the same kind finds no
// row and is left out.
void UpgradeDetails::ShowAttributes(int facilityId, bool isMax) {
    constexpr float rowsThatFit = 3;
    for (auto& row : _workTimeRows) row->Hide();
    for (auto& row : _otherRows) row->Hide();
    if (!ClientMgr::Instance().UpgradeModel->IsUnlock(facilityId)) return;

    float shown = 0;
    for (const UpgradeAttribute& attribute : UpgradeAttribute::Of(facilityId)) {
        auto& rows = attribute.IsWorkTime ? _workTimeRows : _otherRows;
        auto unused = std::ranges::find_if(rows, [](auto& row) { return !row->IsShow(); });
        if (unused == rows.end()) continue;
        (*unused)->Refresh(attribute, isMax);
        ++shown;
    }
    // Shrinks the group once more than three rows are shown: 3 or fewer give 3/3 = 1, 4 give 3/4 =
    // 0.75, and 6 give 0.5. The max also keeps an empty list from dividing by zero.
    Host().Find("UpgradeDetailGroup")->SetLocalScale(rowsThatFit / std::max(shown, rowsThatFit));
}

void UpgradeDetails::ShowPrice(const HotelUpgradeConfig& row) {
    Node& price = *Host().Find("UpgradeButton/CurrencyGroup");
    price.Find("GoldCell")->SetActive(row.Coins != 0);
    price.Get<Image>("GoldCell/CoinsImage")->SetSprite(HotelUtils::GetCurCoinSprite());
    price.Get<Label>("GoldCell/CoinsValue")->SetText(std::to_string(row.Coins));
    price.Find("DiamondCell")->SetActive(row.Diamond != 0);
    price.Get<Label>("DiamondCell/DiamondValue")->SetText(std::to_string(row.Diamond));
    // The layout is rebuilt last, after cells were switched and texts changed, since both alter
    // the widths.
    Layout::Rebuild(price);
}

// With the pack the full time stands struck out below the halved one.
void UpgradeDetails::ShowDeliveryNote(const HotelUpgradeConfig& row) {
    constexpr float raisedBy = 15;
    auto seconds = int64_t(row.DeliveryTime);
    // With the pack, 600 seconds read as 300 with 600 below. An odd 601 also gives 300, because
    // the division drops the remainder. A time of 0 reads as instant and is not halved.
    bool isHalved = DeliversByAir() && seconds > 0;
    ShowVehicle("DeliveryNote");
    Write("DeliveryNote/TimeText", seconds == 0 ? Localized("UI_upgrade_delivery_instant")
                                                : HotelUtils::GetFormatTimeString(isHalved ? seconds / 2 : seconds));
    Write("DeliveryNote/NormalTimeText", HotelUtils::GetFormatTimeString(seconds));
    Switch("DeliveryNote/NormalTimeText", isHalved);
    Node& time = *Host().Find("DeliveryNote/TimeText");
    // Set in both cases, so that the time moves back down when the next facility shown has no
    // halved time.
    time.SetAnchoredPosition({time.AnchoredPosition().X, isHalved ? raisedBy : 0});
}

void UpgradeDetails::ShowVehicle(const std::string& holder) {
    Switch(holder + "/CarImage", !DeliversByAir());
    Switch(holder + "/AccelerateImage", DeliversByAir());
}

void UpgradeDetails::ShowAdvertButton(bool withAnalytics) {
    bool hasAdvert = AdLogicManager::Instance().ShouldShowRV(eAdReward::SpeedUp, withAnalytics);
    Switch("SpeedUpGroup/AdsButton", hasAdvert);
    Switch("SpeedUpGroup/AdsDisableButton", !hasAdvert);
}

// Both the label and the purchase take their price from here, so the free one holds for both. It
// follows the time left and has to be asked for again at the moment of buying.
int UpgradeDetails::SpeedUpPrice(const HotelUpgradeItem& item) const {
    return IsSpeedUpFree ? 0 : HotelUtils::GetDiamondByTime(item.RemainingTime());
}

void UpgradeDetails::RefrshDeliveryTime(const HotelUpgradeItem& item) {
    int64_t left = item.RemainingTime();
    // Of 600 seconds with 150 left, 1 - 150/600 = 0.75 is done. A delivery without duration counts
    // as done instead of dividing by zero, and the clamp holds the bar within 0 to 1 if more time
    // is left than the row says.
    float whole = item.Config()->DeliveryTime, done = whole > 0 ? Clamp01(1 - float(left) / whole) : 1;
    Host().Get<Slider>("Delivering/Progressbar")->SetValue(done);
    Host().Get<Slider>("Delivering/ProgressbarCar")->SetValue(done);
    Write("Delivering/TimeText", HotelUtils::GetFormatTimeString(left));
    Write("SpeedUpGroup/SpeedUpButton/DiamondValue",
          IsSpeedUpFree ? Localized("UI_common_free") : std::to_string(SpeedUpPrice(item)));

    ShowAdvertButton(false);  // the next video takes a moment to load
    // Compares the time left with the configured limit, which is included: at a limit of 300, 300
    // seconds left offer the end at once and 301 offer half. Both buttons get the text, since
    // either may be the one on show.
    bool advertEndsIt = left <= AdLogicManager::Instance().AdBaseConfig.AdDeliveryTime;
    std::string offer = Localized(advertEndsIt ? "UI_button_right_now" : "UI_button_time_half");
    Write("SpeedUpGroup/AdsButton/CoinsValue", offer);
    Write("SpeedUpGroup/AdsDisableButton/CoinsValue", offer);
}
