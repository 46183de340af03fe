#pragma once
#include <map>
#include <stdexcept>
#include <string>
#include <variant>

using FactValue = std::variant<int, float, double, std::string>;
using Facts = std::map<std::string, FactValue, std::less<>>;

struct ExpressionError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Tells whether a condition such as "[PassLevel]=1&&([Likes]>=5||[Smiles]>=5)" holds. It is read from left to right:
// && binds no tighter than ||. What can't be answered throws ExpressionError.
class ExpressionParser {
public:
    static bool GetResult(std::string_view condition, const Facts& facts);

    static bool JudgeValid(std::string_view condition);
    static bool MosaicLambda(std::string_view comparisons, const Facts& facts);  // of a text without brackets
    static FactValue TryGetType(std::string_view literal);
    static bool Compare(const FactValue& left, std::string_view sign, const FactValue& right);
};
