#pragma once
#include <string_view>

// An area that is folded behind a button, which is itself an entrance of another area.
struct EntranceFold {
    // Tells of a folded area: its number, the highest order in it, and whether a red point is lit there.
    static constexpr const char* StateEvent = "RefreshMergeEntranceState";

    int Area;
    std::string_view Entrance;
    const char* Templet;
};

// The home screen has no fourth area at present, so the left one is never shown.
inline constexpr EntranceFold EntranceFolds[] = {
    {3, "MergeButton", "HotelUI/MergeButton"},
    {4, "LeftMergeButton", "HotelUI/MergeButtonToRight"},
};
