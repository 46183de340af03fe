#pragma once
#include "app/core/Manager.h"

// The player's friends and their gifts, and when the popups of the social network are due.
class HotelFBModel : public Manager<HotelFBModel> {
public:
    static constexpr const char* TypeName = "HotelFBModel";

    bool IsFirstBindPop = false;
    int MainUiButtonIndex = -1;
    bool IsClickedLikeUsLater = false;

    bool ShouldPopUpFBLikeUs() const;
    void RecordLikeUsPopToday();
    void LikeUs();
};
