/*
 * Turns the current activity status into asset folders and paths, using the status as an index
 * into one table.
 */
#include "player/flights/DecorationEvent.h"

namespace {

struct DecorationEventLook {
    const char *Folder, *Trail;
    bool HasLackPanel = true;
};

// In the order of ActivityStatus.
constexpr DecorationEventLook DecorationEventLooks[] = {
    {"HotelEffects", "vfx_FlyTrail_Star_001", false},  {"SummerActivity", "vfx_Trail_BPExperience"},
    {"AutumnActivity", "vfx_Trail_BPExperience"},      {"WinterActivity", "vfx_Trail_BPExperience"},
    {"EventBPValentine2022", "vfx_Trail_Valentine"},   {"EventBPMarch2022", "Vfx_Trail_March2022"},
    {"EventColor", "Vfx_Trail_EventColor", false},     {"EventBPEaster2022", "vfx_Trail_BPEaster2022"},
    {"EventBPMayParty2022", "vfx_Trail_BPExperience"},
};

const DecorationEventLook& CurrentLook() {
    // The index isn't checked, so a new status needs its row at the same position. EventColor is 6
    // and picks the seventh row, giving "UI/EventColor/Vfx_Trail_EventColor" as trail and "" as
    // panel folder.
    return DecorationEventLooks[size_t(DecorationEvent::Instance().CurActivityStatus)];
}

}  // namespace

std::string DecorationEvent::StarTrail() {
    return std::string("UI/") + CurrentLook().Folder + "/" + CurrentLook().Trail;
}
std::string DecorationEvent::LackPanelFolder() { return CurrentLook().HasLackPanel ? CurrentLook().Folder : ""; }
