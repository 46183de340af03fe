/*
 * Picks the warning whose turn comes first among those that hold, out of the registered rows and
 * the ones added at run time.
 */
#include "meta/levelui/LossWarning.h"

#include <map>

#include "engine/core/Singleton.h"

namespace {

struct AddedWarnings : Singleton<AddedWarnings> {
    std::map<int, LossWarning> ByNumber;
    int LastNumber = 0;
};

}  // namespace

int LossWarning::Add(LossWarning warning) {
    AddedWarnings& added = AddedWarnings::Instance();
    added.ByNumber[++added.LastNumber] = std::move(warning);
    return added.LastNumber;
}

void LossWarning::Remove(int number) { AddedWarnings::Instance().ByNumber.erase(number); }

const LossWarning* LossWarning::First(int LossWarning::* turn) {
    const LossWarning* first = nullptr;
    auto ask = [&](const LossWarning& warning) {
        // Of the turns 10, 0 and 5 the 0 is passed over and 5 takes the place of 10. On equal
        // turns the one asked earlier stays, so a row goes before an added warning.
        bool isEarlier = warning.*turn > 0 && (!first || warning.*turn < first->*turn);
        if (isEarlier && warning.Holds()) first = &warning;
    };
    for (const LossWarning& warning : Registered<LossWarning>::All()) ask(warning);
    for (const auto& [number, warning] : AddedWarnings::Instance().ByNumber) ask(warning);
    return first;
}
