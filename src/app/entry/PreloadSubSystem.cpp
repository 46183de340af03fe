/*
 * Offers the subsystem to the game and keeps its tag in the preferences alone, so the object holds
 * no copy.
 */
#include "app/entry/PreloadSubSystem.h"

#include "engine/data/Preferences.h"

namespace Gameplay {

static const Framework::Offered<PreloadSubSystem> s_offered;
static const char* const s_key = "PlayerPrefs_TimeLimit_ExceptTag";

int PreloadSubSystem::ExceptTag() const { return Preferences::Instance().GetInt(s_key); }
void PreloadSubSystem::SetExceptTag(int tag) { Preferences::Instance().SetInt(s_key, tag); }

}  // namespace Gameplay
