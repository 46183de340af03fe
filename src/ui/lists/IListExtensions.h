#pragma once
#include <stdexcept>
#include <string>

#include "engine/core/Random.h"

// Draws from lists: anything with size() and [].
namespace VariVovir::IListExtensions {

// Fractional weights draw from a source of their own, so that they don't change what the rest of the game draws.
struct SharedRandom : Singleton<SharedRandom> {
    ::Random Source;
};

template <class L>
decltype(auto) Random(L&& list) {
    if (list.size() == 0) throw std::out_of_range("List needs at least one entry to call Random()");
    return list[list.size() == 1 ? 0 : size_t(::Random::Instance().Range(0, int(list.size())))];
}

template <class L>
void Shuffle(L& list, int start, int end) {
    for (int last = end - 1; last > start;) {
        int other = ::Random::Instance().Range(start, end);
        if (end >= 3 && other == last) continue;  // each one moves
        std::swap(list[size_t(last)], list[size_t(other)]);
        --last;
    }
}
template <class L>
void Shuffle(L& list) {
    Shuffle(list, 0, int(list.size()));
}

// Random::PlaceByWeight for those who know the sum of the weights, or weigh by fractions: W is int or float. Without a
// sum the weights are added up; one that is larger than they are can end beyond the list, which throws.
template <class W = int, class L, class F>
size_t WeightedSelectionIndex(const L& elements, std::type_identity_t<W> weightSum, const F& getElementWeight) {
    constexpr bool Whole = std::is_integral_v<W>;
    if (Whole ? weightSum < 1 : weightSum <= 0) {
        weightSum = 0;
        for (const auto& element : elements) weightSum += getElementWeight(element);
    }
    using Drawn = std::conditional_t<Whole, int, double>;
    Drawn drawn;
    if constexpr (Whole) {
        drawn = ::Random::Instance().Range(0, weightSum);
    } else {
        drawn = Drawn(SharedRandom::Instance().Source.Unit()) * weightSum;
    }
    if (elements.size() == 0) throw std::logic_error("Cannot perform selection on an empty collection");
    if (int place = ::Random::PlaceAt(drawn, elements, getElementWeight); place >= 0) return size_t(place);
    throw std::invalid_argument("Weighted selection exceeded indexable range. Is your weightSum correct? weightSum:" +
                                std::to_string(weightSum));
}

template <class W = int, class L, class F>
decltype(auto) WeightedSelection(L&& elements, std::type_identity_t<W> weightSum, const F& getElementWeight) {
    return elements[WeightedSelectionIndex<W>(elements, weightSum, getElementWeight)];
}

}  // namespace VariVovir::IListExtensions
