#pragma once
#include <memory>

#include "engine/core/Log.h"
#include "meta/decoration/DecorationPanel.h"

namespace Exhibition {

// The showroom's own panel, for as long as that room is shown. Without one it is furnished like any other.
inline std::unique_ptr<DecorationPanel> MakePanel(UIDecorationMainController&) {
    NOT_BUILT("showroom: its panel of styles");
    return nullptr;
}

}  // namespace Exhibition
