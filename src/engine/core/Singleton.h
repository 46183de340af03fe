#pragma once
#include <functional>

// Things to undo when the game ends, the latest first.
void AtGameEnd(std::function<void()> undo);
void EndGame();

// A service of which the game has one: made at its first use, gone with the game, so that a test starts afresh.
// Nothing in the game keeps changing state in plain statics: it would leak from one test into the next.
// One that holds much and is asked by many has its constructor and destructor in its own file: else all compile them.
template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!s_instance) {
            s_instance = new T();
            AtGameEnd([] {
                delete s_instance;
                s_instance = nullptr;
            });
        }
        return *s_instance;
    }
    static bool HasInstance() { return s_instance; }

private:
    static inline T* s_instance = nullptr;
};
