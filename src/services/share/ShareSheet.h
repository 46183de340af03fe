#pragma once
#include "app/platform/PlatformBridge.h"
#include "meta/levelui/LevelDialog.h"

// The system's choice of where to share. A desktop has none: there the text goes to the clipboard, and this window says
// so and tells where the picture lies. As on a phone, the game is put aside until it is closed.
class ShareSheet : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/Share/ShareSheet";

    // A post without a file may name the picture that its link would show.
    static void Offer(const Ferrunkit::SharedPost& post, const std::string& linkPicture = "");

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool) override;
    void ShowPicture(const std::string& file);
};
