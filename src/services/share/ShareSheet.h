#pragma once
#include "app/platform/PlatformBridge.h"
#include "services/share/AwayDialog.h"

// The system's choice of where to share. A desktop has none: there the text goes to the clipboard, and this window
// shows what is shared and says so.
class ShareSheet : public AwayDialog {
public:
    static constexpr const char* Path = "TarvikUI/Share/ShareSheet";

    // A page that goes along with the words, and the picture that it would show.
    struct Link {
        std::string Address, Picture;
    };
    static void Offer(Ferrunkit::SharedPost post, const Link& link = {});

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void ShowPicture(const std::string& file);
};
