/*
 * Finds the registered info for a scene node by climbing from it through its parents, starting
 * either at a given node or at the first hit under a screen point.
 */
#include "assets/objects/GameplayInfoManager.h"

#include "engine/ui/Pointer.h"

namespace Framework {

static const Offered<GameplayInfoManager> NAMELESS;

std::optional<GameplayInfo> GameplayInfoManager::QueryByTransform(Ref<Node> scenode, int queryDeep) const {
    // A queryDeep of 1 looks at the node alone, 2 at its parent too.
    for (; scenode && queryDeep > 0; scenode = scenode->Parent(), --queryDeep) {
        auto info = _infos.find(scenode);
        if (info != _infos.end()) return info->second;
    }
    return std::nullopt;
}

std::optional<GameplayInfo> GameplayInfoManager::QueryByRaycast(Vec2 screen, int queryDeep) const {
    auto hits = Input::Instance().HitTest(screen);
    return hits.empty() ? std::nullopt : QueryByTransform(hits.front(), queryDeep);
}

}  // namespace Framework
