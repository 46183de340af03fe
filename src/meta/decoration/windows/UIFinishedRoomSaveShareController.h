#pragma once
#include "engine/draw/Texture.h"
#include "ui/window/UIWindow.h"

// A photo of the finished room, to look at and to share. Its argument is what follows when the player closes it.
class UIFinishedRoomSaveShareController : public UIPopWindowController {
public:
    static void Open(Action then);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    Routine TakePhoto();
    void BtnClose_Click();
    void BtnShare_Click();

    Action _callBack;
    TexturePtr _photo;
};
