#pragma once
#include <map>
#include <tuple>

#include "engine/core/Singleton.h"
#include "engine/scene/Node.h"

// Remembers where parts of windows stood, for them to slide back there. Anchored places outlast a change of the
// screen's size; the other two don't.
class UIPosModel : public Singleton<UIPosModel> {
public:
    enum class PosType { LocalPos, Pos, AnchorPos };
    enum class Domain { Origin, AfterScreenFit };

    static void Record(PosType type, Domain domain, const std::vector<Ref<Node>>& nodes);
    static Vec2 Get(const Ref<Node>& node, PosType type, Domain domain);  // 0, 0 when it was never recorded

private:
    std::map<std::tuple<Ref<Node>, PosType, Domain>, Vec2> _places;
};
