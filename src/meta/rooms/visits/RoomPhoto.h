#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"

class Camera;

TexturePtr TakePhoto(Camera& camera, int width, int height);
// What a camera sees, at half the size of the screen: of four pixels the lower left one.
TexturePtr ScreenShotCamera(Camera& camera);

// A window that shares the photo of a room.
class TakesRoomPhoto {
public:
    virtual Ref<Image> CaptureImage() = 0;

protected:
    ~TakesRoomPhoto() = default;
};
