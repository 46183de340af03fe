#include "engine/core/Singleton.h"

#include <vector>

static std::vector<std::function<void()>>& Undos() {
    static std::vector<std::function<void()>> undos;
    return undos;
}

void AtGameEnd(std::function<void()> undo) { Undos().push_back(std::move(undo)); }

void EndGame() {
    while (!Undos().empty()) {
        auto undo = std::move(Undos().back());
        Undos().pop_back();
        undo();
    }
}
