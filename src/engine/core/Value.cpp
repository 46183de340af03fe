#include "engine/core/Value.h"

#include <charconv>

std::string Value::ToText() const {
    if (IsNone()) return "";
    if (auto text = Exactly<std::string>()) return *text;
    if (auto yes = Exactly<bool>()) return *yes ? "True" : "False";
    if (auto whole = Exactly<int64_t>()) return std::to_string(*whole);
    if (auto fraction = Exactly<double>()) {
        char digits[32];
        auto end = std::to_chars(digits, digits + sizeof digits, float(*fraction)).ptr;
        return std::string(digits, end);
    }
    return "(object)";
}
