#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "app/core/Registered.h"
#include "meta/present/Rewards.h"

namespace Activity {

// Something that the player has reached, and that nobody has handed over yet.
struct OwedReward {
    std::string Id;  // names it within its run, once and for all
    Rewards::Items Items;
    ItemChangeReasonArgs Reason;
    ChestType Chest{};
    Action Settle;         // notes in the debtor's own record that it is paid
    uint64_t Until = 0;    // in place of the debtor's PaysUntil
    bool IsDrawn = false;  // by chance: home pays what has been noted first
    std::string Text;      // none: one that names the debtor
    std::vector<std::string> TextValues;
    std::string Report;  // for analytics, when home pays it
    std::vector<std::string> ReportValues;
};

// Whoever may owe rewards. It tells which, and pays them in windows of its own. What it hasn't paid when its run is
// over, however that comes, home hands over in a chest: each time the save is written, what is owed is noted there too.
class Debtor {
public:
    virtual ~Debtor() = default;

    // From its record and tables alone: it mustn't change anything, nor depend on the time.
    virtual std::vector<OwedReward> Owes() { return {}; }
    virtual std::string DebtorType() const = 0;  // for analytics
    virtual std::string DebtorId() const = 0;
    virtual std::string EntranceId() const { return ""; }  // of its button at home
    std::string TermOfName() const;                        // as players know it, by that button; "" without one
    virtual std::string RunKey() const = 0;                // of the run that it tells of; "": of none
    virtual uint64_t PaysUntil() const = 0;                // server's milliseconds
    virtual bool CanPay() { return true; }                 // false: the player can't get at its windows any more

    // Pays it now, and shows it in a chest. False when it isn't owed.
    bool HandOver(const std::string& id, Action onClosed = nullptr);
    // Home pays all of it, from now on. Call this before something takes away what has been reached.
    void SendOwed();
};

struct DebtorRow {
    Debtor* (*Find)();
};

// A debtor that is no live event; one line in the model's own file:
//   static const Activity::OtherDebtor<Model> NAMELESS;
template <class T>
struct OtherDebtor : Registered<DebtorRow> {
    OtherDebtor() : Registered({[]() -> Debtor* { return T::HasInstance() ? &T::Instance() : nullptr; }}) {}
};

namespace OwedRewards {

void SendDue();                                       // once a second, and before events are given other runs
void ForgetPaid(const std::set<std::string>& inUse);  // the marks of runs that are over

}  // namespace OwedRewards

}  // namespace Activity
