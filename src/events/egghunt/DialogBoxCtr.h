#pragma once
#include "engine/scene/Component.h"

namespace Easter2022 {

enum class DialogType { None, Waiting, Shuffled, Picked };

// The hare who leads the hunt: her mood, and what she says in her bubble.
class DialogBoxCtr : public Component {
public:
    void SetText(DialogType type);
};

}  // namespace Easter2022
