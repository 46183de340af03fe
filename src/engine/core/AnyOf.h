#pragma once
#include <iterator>
#include <type_traits>

#include "engine/core/Random.h"

// One of a list, each as likely as any other. Of an empty list: 0, none or empty.
template <class Choices>
auto AnyOf(const Choices& choices) {
    using Choice = std::remove_cvref_t<decltype(choices[0])>;
    int count = int(std::size(choices));
    return count == 0 ? Choice() : Choice(choices[size_t(Random::Instance().Range(0, count))]);
}
