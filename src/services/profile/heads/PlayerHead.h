#pragma once
#include "engine/ui/Graphic.h"

// A portrait in its frame: the one way in which a player is shown, in a row of a board as on the home screen. A
// template only keeps a square node free for it:
//   PlayerHead::In(*row.Find("Head")).Show(entry.PortraitId, entry.FrameId);
class PlayerHead : public Component {
public:
    static constexpr const char* Templet = "HotelUI/HeadPortrait";

    static PlayerHead& In(Node& place);  // as large as the place; made at the first call, so rows may be used again

    void Show(int portraitId, int frameId);  // unknown ids show the plain ones
    void ShowOwn();                          // the player's, also when they choose another

private:
    void OnFrame() override;
    void Draw(int portraitId, int frameId);
    Image& Portrait() const { return *Host().Get<Image>("Icon"); }

    bool _isOwn = false;
    int _portraitId = 0, _frameId = 0;
};
