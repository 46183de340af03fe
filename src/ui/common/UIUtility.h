#pragma once
#include "app/core/DebugUtil.h"
#include "engine/ui/Graphic.h"

namespace UIUtility {

// Takes the colour out of a picture, or gives it back.
inline void SetImageGray(const Ref<Image>& image, bool isGrey) {
    if (!image) return Ferrunkit::DebugUtil::Log("image is null ,please check!");
    image->Grey = isGrey;
}

}  // namespace UIUtility
