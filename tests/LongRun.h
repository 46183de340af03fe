#pragma once
#include <cstdint>
#include <cstdlib>

// Some tests play a sample, and all of it only for ./test --long [SEED].
namespace LongRun {

inline bool IsOn() { return std::getenv("HOTEL_LONG") != nullptr; }

inline uint64_t Seed() {
    const char* seed = std::getenv("HOTEL_SEED");
    return seed && *seed ? std::strtoull(seed, nullptr, 10) : 1;
}

}  // namespace LongRun
