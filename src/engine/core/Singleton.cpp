#include "engine/core/Singleton.h"

#include <vector>

#include "engine/core/GameEnd.h"

static bool s_isGameEnding = false;

bool IsGameEnding() { return s_isGameEnding; }

static std::vector<std::function<void()>>& Undos() {
    static std::vector<std::function<void()>> undos;
    return undos;
}

void AtGameEnd(std::function<void()> undo) { Undos().push_back(std::move(undo)); }

void EndGame() {
    s_isGameEnding = true;
    while (!Undos().empty()) {
        auto undo = std::move(Undos().back());
        Undos().pop_back();
        undo();
    }
    s_isGameEnding = false;
}
