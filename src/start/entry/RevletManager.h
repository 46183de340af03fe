#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"

namespace Ferrunkit::Asset {

// Can put a patch's code in place of the running game's. This is the form for a game that can't: nothing happens.
class HotFixRuntime {
public:
    static HotFixRuntime& Instance();
    static void Use(std::unique_ptr<HotFixRuntime> other);  // until the game ends
    virtual ~HotFixRuntime() = default;

    virtual void Load(const std::string& /*patch*/) {}
    virtual void Unload(const std::string& /*module*/) {}
};

// Loads the patches that Patches/patchlist names, a line each: "Lobby.patch" is one for the module Lobby. Beside it
// lies its signature by the makers of the game, "Lobby.patch.sig"; without that it counts for nothing.
class RevletManager : public Singleton<RevletManager> {
public:
    void Init();
    void Clear();  // the game runs as it was built

private:
    std::vector<std::string> _loaded;
};

}  // namespace Ferrunkit::Asset
