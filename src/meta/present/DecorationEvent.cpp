/*
 * Picks the effect path of the star's trail by the current activity status.
 */
#include "meta/present/DecorationEvent.h"

#include "engine/core/Log.h"

std::string DecorationEvent::StarTrail() {
    // The status is the index, so the order must follow its values from 0 to 8, and a further
    // status needs an entry here.
    static const char* const trails[] = {
        "UI/HotelEffects/vfx_FlyTrail_Star_001",
        "UI/SummerActivity/vfx_Trail_BPExperience",
        "UI/AutumnActivity/vfx_Trail_BPExperience",
        "UI/WinterActivity/vfx_Trail_BPExperience",
        "UI/EventBPValentine2022/vfx_Trail_Valentine",
        "UI/EventBPMarch2022/Vfx_Trail_March2022",
        "UI/EventColor/Vfx_Trail_EventColor",
        "UI/EventBPEaster2022/vfx_Trail_BPEaster2022",
        "UI/EventBPMayParty2022/vfx_Trail_BPExperience",
    };
    NOT_BUILT("decoration: its window keeps CurActivityStatus here");
    return trails[size_t(Instance().CurActivityStatus)];
}
