/*
 * Keeps the balances of diamonds, stars and wands by one set of rules. Each call builds a small
 * Currency around the saved balance, so no second copy of it exists here. Add and Cost check the
 * amount, and Change then writes the balance, sends the events, logs and reports to analytics. The
 * models on top add what is special to one currency, such as a further event or a flag.
 */
#include "player/wallet/Currencies.h"

#include <utility>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "config/core/HotelConst.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/ItemData.h"
#include "save/Save.h"

namespace {

// What the three have in common.
struct Currency {
    const char* Name;                // for analytics
    const char *AddText, *CostText;  // for the log
    // A reference into the save, bound anew in each call, so that changes land there directly.
    StorageProtectedInt& Balance;
    const char* Event;
    // Null for a currency that has no such event.
    const char* UnfailingEvent = nullptr;  // also without disEvent

    bool Add(int count, const ItemChangeReasonArgs& reason, bool disEvent) const {
        // Zero and negative amounts are refused, so an Add can't lower a balance, nor a Cost raise
        // one.
        if (count < 1) return false;
        Change(count, reason, disEvent);
        return true;
    }

    bool Cost(int count, const ItemChangeReasonArgs& reason, bool disEvent) const {
        // All or nothing: with a balance of 5, a cost of 6 returns false and takes nothing.
        if (count < 1 || Balance.GetValue() < count) return false;
        Change(-count, reason, disEvent);
        return true;
    }

    void Change(int by, const ItemChangeReasonArgs& reason, bool disEvent) const {
        int balance = AddCapped(Balance.GetValue(), by);
        // The balance is written before the events go out, so a listener that reads it finds the
        // new value. The events carry that value and the signed change, -3 for a cost of 3.
        Balance.SetValue(balance);
        if (UnfailingEvent) CommonEvent::DispatchEvent(UnfailingEvent, balance, by);
        if (disEvent) CommonEvent::DispatchEvent(Event, balance, by);
        Ferrunkit::DebugUtil::Log("{0}{1}", by > 0 ? AddText : CostText, std::abs(by));
        ZovuzAD::SendItemChangeEvent(Name, by, balance, reason);
    }
};

Currency Diamonds() {
    return {"Diamond",
            "Add diamond : ",
            "Cost diamond : ",
            Save::Hotel().DiamondData,
            EventEnum::CHANGE_DIAMOND,
            EventEnum::OnDiamondChanged};
}
Currency Stars() { return {"Star", "Add Star : ", "Cost Star : ", Save::Hotel().StarData, EventEnum::STAR_CHANGED}; }
Currency Wands() {
    return {"MagicWand", "Add MagicWand : ", "Cost MagicWand : ", Save::Hotel().MagicWandData,
            EventEnum::MAGICWAND_CHANGED};
}

}  // namespace

// --- Diamonds -------------------------------------------------------------------------------------------------------

int HotelDiamondModel::DiamondNumber() const { return Diamonds().Balance.GetValue(); }
// Like the setters for stars and wands, this sends no event and no report to analytics.
void HotelDiamondModel::SetDiamondNumber(int count) { Diamonds().Balance.SetValue(count); }

bool HotelDiamondModel::AddDiamond(int count, const ItemChangeReasonArgs& reason, bool disEvent) {
    return Diamonds().Add(count, reason, disEvent);
}

bool HotelDiamondModel::CostDiamond(int count, const ItemChangeReasonArgs& reason, bool disEvent) {
    if (!Diamonds().Cost(count, reason, disEvent)) return false;
    // Sent after a successful payment even without disEvent, and with the amount as a positive
    // number.
    CommonEvent::DispatchEvent(EventEnum::CostDiamond, count);
    return true;
}

bool HotelDiamondModel::ChanageDiamond(int by) {
    // Zero goes to AddDiamond, which refuses it, so the result is false.
    return by < 0 ? CostDiamond(-by, ItemChangeReason::Debug) : AddDiamond(by, ItemChangeReason::Debug);
}

SpritePtr HotelDiamondModel::GetDiamondSprite() { return HotelUtils::GetCommonSprite(HotelConst::DiamondImageName); }

void HotelDiamondModel::OnDiamondIncreased(int balance, int added) {
    // Changes no balance. It sends the event that AddDiamond leaves out without disEvent, so a
    // caller can have the increase shown later.
    CommonEvent::DispatchEvent(EventEnum::CHANGE_DIAMOND, balance, added);
}

// --- Stars ----------------------------------------------------------------------------------------------------------

int StarModel::StarNumber() const { return Stars().Balance.GetValue(); }
void StarModel::SetStarNumber(int count) { Stars().Balance.SetValue(count); }

bool StarModel::AddStar(int count, const ItemChangeReasonArgs& reason, bool disEvent) {
    if (!Stars().Add(count, reason, disEvent)) return false;
    // This one goes out whatever disEvent says; only STAR_CHANGED depends on it. CostStar has no
    // counterpart.
    CommonEvent::DispatchEvent(EventEnum::AddStar, count);
    return true;
}

bool StarModel::CostStar(int count, const ItemChangeReasonArgs& reason, bool disEvent) {
    return Stars().Cost(count, reason, disEvent);
}

// --- Wands ----------------------------------------------------------------------------------------------------------

int MagicWandModel::MagicWandNumber() const { return Wands().Balance.GetValue(); }
void MagicWandModel::SetMagicWandNumber(int count) { Wands().Balance.SetValue(count); }
// Reading clears the flag, so each increase is reported to one caller only.
bool MagicWandModel::MagicWandIncreased() { return std::exchange(_isIncreased, false); }

bool MagicWandModel::AddMagicWand(int count, const ItemChangeReasonArgs& reason, bool disEvent) {
    if (!Wands().Add(count, reason, disEvent)) return false;
    // Silent additions don't raise the flag, but neither do they clear one that hasn't been read
    // yet.
    _isIncreased |= disEvent;
    return true;
}

bool MagicWandModel::CostMagicWand(int count, const ItemChangeReasonArgs& reason, bool disEvent) {
    return Wands().Cost(count, reason, disEvent);
}
