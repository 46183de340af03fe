#include "meta/levelui/LossWarning.h"

const LossWarning* LossWarning::First(int LossWarning::* turn) {
    const LossWarning* first = nullptr;
    for (const LossWarning& warning : Registered<LossWarning>::All()) {
        bool isEarlier = warning.*turn > 0 && (!first || warning.*turn < first->*turn);
        if (isEarlier && warning.Holds()) first = &warning;
    }
    return first;
}
