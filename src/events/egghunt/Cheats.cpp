/*
 * Cheat buttons that change the running hunt's record, guides or tickets. They go through
 * RunningHunt, which refuses when there is no run. Changes to the record also pass through
 * RecordToChange, which closes the main window before the new value is written.
 */
#include "events/egghunt/Model.h"
#include "events/egghunt/UIMain.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/cheats/Cheat.h"

namespace Easter2022 {

static Model& RunningHunt() {
    if (!Model::Instance().Entity()) throw CheatRefused("the egg hunt isn't running");
    return Model::Instance();
}

// The window would go on showing the record as it was.
static StorageEaster2022& RecordToChange() {
    // Fetched before the window closes, so a refused cheat leaves the window as it is.
    StorageEaster2022& record = RunningHunt().GetData();
    UIManager::Instance().CloseWindow(UIMain::Path, true);
    return record;
}

static void SetLevel(Saved<int> StorageEaster2022::* field, const CheatInput& input) {
    // An empty field leaves both the record and the window alone.
    if (input.Text().empty()) return;
    int level = input.CountOr(0);
    RecordToChange().*field = level;
}

static void ChangeTickets(TicketType type, int by) {
    int item = RunningHunt().Tables().GetTicketsByType(type).ItemId;
    if (by > 0) HotelItemModel::Instance().AddItem(item, by);
    // CostItem gets the amount as a positive number: -3 takes 3 tickets. With 0 neither branch
    // runs and just the event goes out.
    if (by < 0) HotelItemModel::Instance().CostItem(item, -by, {});
    CommonEvent::DispatchEvent(EventEnum::HOTEL_CHANGE_Ticket_Easter2022, -1);
}

static std::vector<DebugCfg> GetDebugCfg() {
    return {
        {"设置真实进度", "Set the progress (1: level)", [](auto& in) { SetLevel(&StorageEaster2022::Progress, in); }},
        {"设置奖励进度", "Set the progress seen (1: level)",
         [](auto& in) { SetLevel(&StorageEaster2022::ProgressViewed, in); }},
        {"设置抽奖券数量", "Add egg tickets (1: count)",
         [](auto& in) { ChangeTickets(TicketType::Egg, in.NumberOr(0)); }},
        {"设置复活券数量", "Add revive tickets (1: count)",
         [](auto& in) { ChangeTickets(TicketType::Revive, in.NumberOr(0)); }},
        {"清除引导", "Repeat the guides", [](auto&) { RunningHunt().RepeatGuides(); }},
        {"重置进度", "Reset", [](auto&) { RecordToChange().Clear(); }, CheatPanel::Closes}};
}

static const Registered<CheatTab> NAMELESS{{43, "复活节2022", "Egg hunt", &GetDebugCfg}};

}  // namespace Easter2022
