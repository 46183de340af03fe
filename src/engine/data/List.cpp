#include "engine/data/List.h"

#include <stdexcept>

template class List<SharedObject>;
template class List<int>;
template class List<float>;
template class List<std::string>;

SharedObject::SharedObject(void* object, void (*destroy)(void*)) : _object(object, destroy) {}
SharedObject::SharedObject(const SharedObject& other) = default;
SharedObject::SharedObject(SharedObject&& other) noexcept = default;
SharedObject& SharedObject::operator=(const SharedObject& other) = default;
SharedObject& SharedObject::operator=(SharedObject&& other) noexcept = default;
SharedObject::~SharedObject() = default;

void ThrowBadIndex(size_t index, size_t size) {
    throw std::out_of_range("item " + std::to_string(index) + " of a list of " + std::to_string(size));
}

void ThrowNoRow() {
    throw std::logic_error("a row that is none was used");
}
