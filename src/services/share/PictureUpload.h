#pragma once
#include <string>

#include "engine/core/Delegate.h"

// Puts a picture on the game's server, where a post can point to it. The player waits meanwhile. The log names the
// sender.
void UploadPicture(const char* sender, const std::string& jpeg, Delegate<void(const std::string& url)> onUploaded,
                   Action onFailed);
