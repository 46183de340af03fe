/*
 * Gives the count back unchanged, whether or not it takes effect.
 */
#include "services/store/DebtsModel.h"

#include "engine/core/Log.h"

int Debts::Model::FixDiamondCount(int count, bool) {
    NOT_BUILT("debts of diamonds");
    return count;
}
