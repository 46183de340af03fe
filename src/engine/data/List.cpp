/*
 * Counts the holders of a shared object and destroys it with the last one; the list types in
 * common use are compiled here too.
 */
#include "engine/data/List.h"

#include <stdexcept>

template class List<SharedObject>;
template class List<int>;
template class List<float>;
template class List<std::string>;

SharedObject::SharedObject(const SharedObject& other) : _object(other._object) {
    if (_object) static_cast<Head*>(_object)[-1].Holders++;
}

// Gives the place just after the head, so stepping back one Head finds the count.
void* SharedObject::Allocate(size_t size, void (*destroy)(void*)) {
    return new (::operator new(sizeof(Head) + size)) Head{1, destroy} + 1;
}

void SharedObject::Release() {
    Head* head = static_cast<Head*>(_object) - 1;
    if (head->Holders.load() > 1 && --head->Holders > 0) return;  // the last holder needs no lock
    // The object is destroyed first, as its destroyer is read from the head.
    head->Destroy(_object);
    ::operator delete(head);
}

void ThrowBadIndex(size_t index, size_t size) {
    throw std::out_of_range("item " + std::to_string(index) + " of a list of " + std::to_string(size));
}

void ThrowNoRow() { throw std::logic_error("a row that is none was used"); }
