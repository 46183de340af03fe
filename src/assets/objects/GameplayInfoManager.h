#pragma once
#include <map>
#include <optional>

#include "app/core/SubSystem.h"
#include "engine/scene/Node.h"

namespace Framework {

// Which thing of the game an object of the scene belongs to.
struct GameplayInfo {
    enum class GameInfoType { Unit, MatNode };
    int Id = 0;
    GameInfoType Type = GameInfoType::Unit;
};

// Finds the thing of the game that an object, or what lies under a finger, is a part of.
class GameplayInfoManager : public GlobalSystem<GameplayInfoManager> {
public:
    static constexpr const char* TypeName = "Framework.GameplayInfoManager";

    void Register(const Ref<Node>& scenode, GameplayInfo info) { _infos.emplace(scenode, info); }
    void UnRegister(const Ref<Node>& scenode) { _infos.erase(scenode); }

    // Looks at so many objects: this one, that above it, and so on.
    std::optional<GameplayInfo> QueryByTransform(Ref<Node> scenode, int queryDeep) const;
    std::optional<GameplayInfo> QueryByRaycast(Vec2 screen, int queryDeep) const;  // from the topmost one that is hit

private:
    std::map<Ref<Node>, GameplayInfo> _infos;
};

}  // namespace Framework
