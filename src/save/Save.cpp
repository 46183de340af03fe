/*
 * Hands out the root records that StorageManager holds. One template looks a root up by its type
 * and turns a missing one into a logic_error that names it.
 */
#include "save/Save.h"

#include <stdexcept>

#include "save/StorageManager.h"

template <class Root>
static Root& RootOfSave() {
    Root* root = StorageManager::Instance().GetStorage<Root>();
    if (!root) throw std::logic_error(std::string(Root::TypeName) + " is asked for before the save has been read");
    return *root;
}

StorageCommon& Save::Common() { return RootOfSave<StorageCommon>(); }
StorageHotel& Save::Hotel() { return RootOfSave<StorageHotel>(); }
StorageHome& Save::Home() { return RootOfSave<StorageHome>(); }
