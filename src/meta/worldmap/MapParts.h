#pragma once
#include <string>

#include "engine/scene/Node.h"

// What the pieces of a world's map share.
namespace MapParts {

Ref<Node> Make(const std::string& templatePath, Node& parent);  // none when there is no such template

template <class T>
Ref<T> Make(const std::string& templatePath, Node& parent) {
    Ref<Node> node = Make(templatePath, parent);
    return node ? &node->Add<T>() : nullptr;
}

// A hand that points at what to do next, with a few words.
class Hint {
public:
    void Show(Node& parent, Vec2 place, const std::string& textKey);  // unless it is shown already
    void Hide();

private:
    Ref<Node> _bubble;
};

int NewestMapId();          // the highest one that the player has opened
bool IsMapHere(int mapId);  // nothing of it has to be downloaded
void TellOfNoInternet();

}  // namespace MapParts
