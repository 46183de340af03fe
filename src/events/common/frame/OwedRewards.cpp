/*
 * Sees to it that rewards reached but not collected still get to the player. NoteAll writes what
 * each debtor owes into the save, under run and reward id, and runs before each save as well as
 * from SendDue. Send moves a note into a chest of the reward centre and leaves an empty mark in
 * its place. At its next turn a debtor that still claims a marked reward is told to settle it.
 * ForgetPaid clears the marks once they are old.
 */
#include "events/common/frame/OwedRewards.h"

#include <algorithm>

#include "app/util/StringExtension.h"
#include "engine/core/Log.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/Utils.h"
#include "guide/queue/RewardSendCenter.h"
#include "player/progress/ControlCenterModel.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "save/records/StorageHotelActivity.h"

namespace Activity {

using Note = RewardSendCenter::Model::Record;

// By run and id. One without rewards is a mark: home has that reward, whatever its debtor's record says. So nothing is
// paid twice when a run comes back after its end, as with a clock that was wrong.
static auto& Notes() { return Configure::GetData().OwedRewards; }
// Because no items means "paid", a reward without items must never be noted; NoteAll and SendOwed
// both skip those.
static bool IsMark(const Note& note) { return note->RewardIds.empty(); }
static std::string KeyOf(const Debtor& debtor, const OwedReward& reward) { return debtor.RunKey() + "/" + reward.Id; }
// Cuts at the last slash, so a reward's id mustn't contain one: "Activity_105/3" belongs to
// "Activity_105".
static std::string RunOf(const std::string& key) { return key.substr(0, key.rfind('/')); }

static std::vector<Debtor*> AllDebtors() {
    std::vector<Debtor*> debtors;
    if (Model::HasInstance()) debtors = Model::Instance().Debtors();
    for (const DebtorRow& row : Registered<DebtorRow>::All()) debtors.push_back(row.Find());
    // Drops debtors that don't exist yet, and those that have no run to file a note under.
    std::erase_if(debtors, [](Debtor* debtor) { return !debtor || debtor->RunKey().empty(); });
    return debtors;
}

// Ids and counts are parallel lists, matched by place. The time of sending is left for NoteReward
// to set.
static Note NoteOf(const Debtor& debtor, const OwedReward& reward) {
    Note note = Note::New();
    note->EventType = debtor.DebtorType();
    note->EventId = debtor.DebtorId();
    for (const ItemData& item : reward.Items) {
        note->RewardIds.Add(item.Id);
        note->RewardCounts.Add(item.Count);
    }
    note->BiReason = std::to_string(int(reward.Reason.Reason));
    note->BiReasonParams.AddRange({reward.Reason.Data1, reward.Reason.Data2, reward.Reason.Data3});
    note->Content = reward.Text;
    note->ContentParams.AddRange(reward.TextValues);
    note->BoxType = int(reward.Chest);
    note->BiEvent = reward.Report;
    note->BiEventParams.AddRange(reward.ReportValues);
    return note;
}

static bool IsSame(const auto& noted, const auto& values, auto what) {
    if (noted.size() != values.size()) return false;
    for (size_t i = 0; i < values.size(); ++i) {
        if (noted[i] != std::invoke(what, values[i])) return false;
    }
    return true;
}

// Decides whether a note must be rewritten. Only items, counts and the two lists of values are
// compared, so a change of the chest or the reason alone leaves the note as it was.
static bool Holds(const StorageRewardSendCenter& note, const OwedReward& reward) {
    return IsSame(note.RewardIds, reward.Items, &ItemData::Id) &&
           IsSame(note.RewardCounts, reward.Items, &ItemData::Count) &&
           IsSame(note.ContentParams, reward.TextValues, std::identity()) &&
           IsSame(note.BiEventParams, reward.ReportValues, std::identity());
}

std::string Debtor::TermOfName() const {
    auto entrance = ControlCenterModel::Instance().GetConfigEntrance(EntranceId());
    return entrance ? "&key." + entrance->Name : "";
}

static void NoteReward(const Debtor& debtor, OwedReward reward) {
    if (reward.Text.empty()) {
        const std::string name = debtor.TermOfName();  // the player may read it in another language
        reward.Text = name.empty() ? "UI_event_owed" : "UI_event_owed_by";
        if (!name.empty()) reward.TextValues = {name};
    }
    const std::string key = KeyOf(debtor, reward);
    Note note = Notes().Get(key);
    // A drawn reward keeps its first note: if 5 coins were noted and a later draw says 8, home
    // pays 5. Others are rewritten when their content differs.
    if (!note || (!reward.IsDrawn && !Holds(*note, reward))) Notes().Set(key, note = NoteOf(debtor, reward));
    // Set each time, even on a note that is kept, since the end of a run may have moved.
    note->SendTime = std::to_string(reward.Until ? reward.Until : debtor.PaysUntil());
}

// Brings the notes into line with what each debtor says: what it has paid since, in this very step, is owed no more.
// Answers who owes something.
static std::vector<Debtor*> NoteAll() {
    std::vector<Debtor*> owing;
    std::set<std::string> runs, owed;
    for (Debtor* debtor : AllDebtors()) {
        Guarded("what an event owes", [&] {
            const std::vector<OwedReward> rewards = debtor->Owes();
            if (!rewards.empty()) owing.push_back(debtor);
            for (const OwedReward& reward : rewards) {
                const std::string key = KeyOf(*debtor, reward);
                owed.insert(key);
                Note note = Notes().Get(key);
                if (note && IsMark(note)) {
                    // Home has already paid this one, so the debtor's record only has to catch up.
                    reward.Settle();
                } else if (!reward.Items.empty()) {
                    NoteReward(*debtor, reward);
                }
            }
            // Comes last on purpose: if reading the debtor throws, its run isn't listed here, and
            // the loop below doesn't take its notes for paid.
            runs.insert(debtor->RunKey());
        });
    }
    for (const std::string& key : Notes().Keys()) {
        // Only runs that have just spoken lose notes. Those of a run that no debtor holds any more
        // stay until they are due, and marks stay in any case.
        if (runs.contains(RunOf(key)) && !owed.contains(key) && !IsMark(Notes()[key])) Notes().Remove(key);
    }
    return owing;
}

static const Registered<BeforeSave> NAMELESS{{[] { NoteAll(); }}};

// What a run owes comes in one chest, as long as that has room.
static void AddTo(const Note& chest, const Note& note) {
    // Adds up what both have: 5 of an item and 3 more make 8, and an item that is new to the chest
    // is appended. Text and reason remain those of the first note.
    for (size_t i = 0; i < note->RewardIds.size(); ++i) {
        int place = chest->RewardIds.IndexOf(note->RewardIds[i]);
        if (place < 0) {
            chest->RewardIds.Add(note->RewardIds[i]);
            chest->RewardCounts.Add(note->RewardCounts[i]);
        } else {
            chest->RewardCounts.Set(place, chest->RewardCounts[place] + note->RewardCounts[i]);
        }
    }
}

static void Send(const std::string& key) {
    // A chest is named after its run, and a "+" is added while the named one is too full. With 10
    // kinds in it, a note of 2 still fits, but one of 3 opens the next chest. Kinds that both
    // share are counted twice.
    constexpr size_t room = 12;
    Note note = Notes()[key];
    auto& waiting = Save::Hotel().RewardSendCenter;
    std::string chest = RunOf(key);
    while (waiting.Has(chest) && waiting[chest]->RewardIds.size() + note->RewardIds.size() > room) chest += "+";

    Note mark = Note::New();
    mark->SendTime = std::to_string(Utils::GetServerTime());
    // The mark replaces the note before anything is handed on, so the reward can't be sent a
    // second time. Its time is that of payment, which ForgetPaid goes by.
    Notes().Set(key, mark);
    if (Note first = waiting.Get(chest)) return AddTo(first, note);
    note->SendTime = mark->SendTime;
    RewardSendCenter::Model::Instance().Resigter(chest, note);
}

bool Debtor::HandOver(const std::string& id, Action onClosed) {
    for (const OwedReward& reward : Owes()) {
        if (reward.Id != id) continue;
        // Settled before it is granted, so a save written in between no longer counts it as owed.
        // If nothing matches the id, onClosed is never called.
        reward.Settle();
        Rewards::GrantInChest(reward.Items, reward.Reason, reward.Chest, std::move(onClosed));
        return true;
    }
    return false;
}

void Debtor::SendOwed() {
    for (const OwedReward& reward : Owes()) {
        const std::string key = KeyOf(*this, reward);
        if (reward.Items.empty()) continue;
        // With a mark there is nothing left to send and only the settling remains. Otherwise the
        // note is written first, since Send reads it from the save.
        if (Note note = Notes().Get(key); !note || !IsMark(note)) {
            NoteReward(*this, reward);
            Send(key);
        }
        reward.Settle();
    }
}

namespace OwedRewards {

static int64_t TimeOf(const Note& note) { return StringExtension::ToLong(std::string(note->SendTime)); }

// Sends in two rounds: first all that is owed by debtors whose windows can't be reached any more,
// whatever its time, then each note whose time has come, even if its debtor is gone.
void SendDue() {
    for (Debtor* debtor : NoteAll()) {
        Guarded("what an event owes", [&] {
            if (!debtor->CanPay()) debtor->SendOwed();
        });
    }
    const auto now = int64_t(Utils::GetServerTime());
    bool hasSent = false;
    for (const std::string& key : Notes().Keys()) {
        Note note = Notes()[key];
        if (IsMark(note) || TimeOf(note) > now) continue;
        Send(key);
        hasSent = true;
    }
    if (hasSent) NoteAll();  // their debtors settle
}

void ForgetPaid(const std::set<std::string>& inUse) {
    constexpr int64_t week = 7 * Utils::Day;
    const auto now = int64_t(Utils::GetServerTime());
    for (const std::string& key : Notes().Keys()) {
        Note note = Notes()[key];
        // Only marks go, and only when their run is out of use and they were paid more than a week
        // ago: one from day 10 goes after day 17.
        if (IsMark(note) && !inUse.contains(RunOf(key)) && TimeOf(note) + week < now) Notes().Remove(key);
    }
}

}  // namespace OwedRewards

}  // namespace Activity
