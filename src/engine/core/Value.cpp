#include "engine/core/Value.h"

#include "engine/data/Format.h"

std::string Value::ToText() const {
    if (IsNone()) return "";
    if (auto text = Exactly<std::string>()) return *text;
    if (auto yes = Exactly<bool>()) return *yes ? "True" : "False";
    if (auto whole = Exactly<int64_t>()) return std::to_string(*whole);
    if (auto fraction = Exactly<double>()) return FormatArg(float(*fraction)).Print();
    return "(object)";
}
